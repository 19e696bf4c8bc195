/*
 * Forwards a price to the matching Economy calls, chosen by its currency type. Coins, tickets and
 * donation tickets are charged; for any other type a check succeeds, and taking, giving back and
 * reporting do nothing. Take doesn't check the balance itself, so CanPay belongs before it, and
 * GiveBack adds the same amount again.
 */
#include "economy/CataloguePrice.h"

#include "analytics/GameAnalyticsUtil.h"
#include "economy/Economy.h"

namespace veloria {

using enum SouvenirPriceType;

bool CataloguePrice::IsCharged() const { return type == Coin || type == Ticket || type == DonateTicket; }

bool CataloguePrice::CanPay() const {
  if (type == Coin) return Economy::CheckCanPayCoinPrice(amount, false);
  if (type == Ticket) return Economy::CheckCanPayTicketPrice(amount, false);
  // A type that isn't charged passes here without asking Economy.
  return type != DonateTicket || Economy::CheckCanPayDonateTicketPrice(amount);
}

void CataloguePrice::Take(const std::string& sink) const {
  if (type == Coin) Economy::DecreaseCoin(amount, sink);
  if (type == Ticket) Economy::DecreaseTicket(amount, sink);
  if (type == DonateTicket) Economy::DecreaseDonateTicket(amount, sink);
}

void CataloguePrice::GiveBack() const {
  if (type == Coin) {
    // The balance is set before the event, so that listeners who read it see the new one.
    Economy::SetCoin(Economy::Coin() + amount);
    Economy::changed.Invoke(Economy::Currency::Coin);
  } else if (type == Ticket) {
    Economy::SetTicket(Economy::Ticket() + amount);
    Economy::changed.Invoke(Economy::Currency::Ticket);
  } else if (type == DonateTicket) {
    Economy::SetTicketDonate(Economy::TicketDonate() + amount);
    Economy::changed.Invoke(Economy::Currency::DonateTicket);
  }
}

void CataloguePrice::Report(const std::string& item) const {
  if (type != Coin && type != Ticket) return;
  GameAnalyticsUtil::NewResourceEvent(
      FlowType::Sink, type == Coin ? GameAnalyticsCurrencyType::Coin : GameAnalyticsCurrencyType::Ticket,
      static_cast<float>(amount), "Souvenir", item);
}

}  // namespace veloria
