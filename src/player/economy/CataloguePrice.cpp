/*
 * Sends a catalogue price to the functions of `Economy` for its currency. Call `CheckCanPay`
 * before `Pay`, because paying doesn't refuse: a price of 50 coins with a balance of 30 just
 * leaves 0.
 */
#include "player/economy/CataloguePrice.h"

#include "player/economy/Economy.h"
#include "services/analytics/GameAnalyticsUtil.h"

namespace veloria {

bool CataloguePrice::IsCharged() const {
  return type == Type::Coin || type == Type::Ticket || type == Type::DonateTicket;
}

bool CataloguePrice::CheckCanPay() const {
  if (type == Type::Coin) return Economy::CheckCanPayCoinPrice(amount, false);
  if (type == Type::Ticket) return Economy::CheckCanPayTicketPrice(amount, false);
  // Prices that are in none of the three currencies cost nothing, so they pass.
  return type != Type::DonateTicket || Economy::CheckCanPayDonateTicketPrice(amount);
}

void CataloguePrice::Pay(const std::string& sink) const {
  if (type == Type::Coin) Economy::DecreaseCoin(amount, sink);
  if (type == Type::Ticket) Economy::DecreaseTicket(amount, sink);
  if (type == Type::DonateTicket) Economy::DecreaseDonateTicket(amount, sink);
}

void CataloguePrice::GiveBack() const {
  // Gives the amount for the price's own currency and 0 for the others: 30 tickets become
  // `GiveBack(0, 30, 0)`.
  const auto in = [this](Type currency) { return type == currency ? amount : 0; };
  Economy::GiveBack(in(Type::Coin), in(Type::Ticket), in(Type::DonateTicket));
}

void CataloguePrice::Report(const std::string& item) const {
  if (type != Type::Coin && type != Type::Ticket) return;
  GameAnalyticsUtil::NewResourceEvent(
      FlowType::Sink, type == Type::Coin ? GameAnalyticsCurrencyType::Coin : GameAnalyticsCurrencyType::Ticket,
      static_cast<float>(amount), "Souvenir", item);
}

}  // namespace veloria
