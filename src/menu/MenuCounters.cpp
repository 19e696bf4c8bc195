#include "menu/MenuCounters.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "menu/CoinMove.h"
#include "settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(MenuCounters)

using Currency = Economy::Currency;

void MenuCounters::Describe(Type& type) {
  VELORIA_FIELDS(MenuCounters, coin, ticket, lucky, level, ticketDonate, ticketDonateObj, ticketBlocked,
                 ticketBlockedObj, maxCoin, maxTicket, maxDonateTicket, coin3D, ticket3D, coin3DParent, targetCoin,
                 targetTicket, notEnoughMoney, notEnoughTickets);
}

void MenuCounters::Awake() {
  Economy::changed.Add(*this, [this](Currency currency) { ShowChange(currency); });
  Economy::gained.Add(*this, [this](const Economy::Gain& gain) { ShowGain(gain); });
  Economy::refused.Add(*this, [this](const Economy::Refusal& refusal) { ShowRefusal(refusal); });
  ShowAll();
}

void MenuCounters::ShowAll() {
  ShowCoin();
  SetTicket();
  SetLevel();
  SetLucky();
  SetTicketDonate();
  SetTicketBlock();
  CheckMaxResources();
}

void MenuCounters::ShowCoin() { coin->text = UIManager::SetNut(shownCoin_ = Economy::Coin()); }
void MenuCounters::SetTicket() { ticket->text = UIManager::SetNut(shownTicket_ = Economy::Ticket()); }
void MenuCounters::SetLucky() {
  for (const Ref<Text>& label : lucky) label->text = UIManager::SetNut(Economy::Lucky());
}

void MenuCounters::SetLevel() {
  for (const Ref<Text>& label : level) label->text = std::to_string(Economy::Level());
}

void MenuCounters::SetTicketDonate() {
  const int count = Economy::TicketDonate();
  ticketDonateObj->SetActive(count >= 1);
  if (count >= 1) ticketDonate->text = UIManager::SetNut(count);
}

void MenuCounters::SetTicketBlock() {
  const int count = Economy::TicketBlock();
  ticketBlockedObj->SetActive(count >= 1);
  if (count >= 1) ticketBlocked->text = " - " + std::to_string(count);
}

void MenuCounters::CheckMaxResources() {
  maxCoin->SetActive(Economy::Coin() >= GameSettings::MaxTotalCoin());
  maxTicket->SetActive(Economy::Ticket() >= GameSettings::MaxTotalTicket());
  maxDonateTicket->SetActive(Economy::TicketDonate() >= GameSettings::MaxTotalDonateTicket());
}

void MenuCounters::ShowChange(Currency currency) {
  CheckMaxResources();
  switch (currency) {
    case Currency::Coin:
      return ShowCoin();
    case Currency::Ticket:
      SetTicketBlock();
      return SetTicket();
    case Currency::DonateTicket:
      return SetTicketDonate();
    case Currency::Lucky:
      return SetLucky();
  }
}

void MenuCounters::ShowGain(const Economy::Gain& gain) {
  CheckMaxResources();
  const bool isCoin = gain.currency == Currency::Coin;
  if (isCoin && shownCoin_ == Economy::Coin()) {
    if (gain.onDone) gain.onDone();
    return;
  }
  PlaySound(AudioManager::instance->collectCoins);
  rang_ = Time::Now();
  if (isCoin) {
    if (gain.value > 0) StartRoutine(Obj3D(coin3D, targetCoin, 10, {}));
    StartRoutine(CountUp(coin, &shownCoin_, &Economy::Coin, gain.value > 100, 9, 2, gain.onDone));
  } else {
    if (gain.value > 0) StartRoutine(Obj3D(ticket3D, targetTicket, 5, {}));
    StartRoutine(CountUp(ticket, &shownTicket_, &Economy::Ticket, gain.value > 50, 4, 1.5f, gain.onDone));
  }
}

Routine MenuCounters::CountUp(Ref<Text> label, int* shown, int (*balance)(), bool isLarge, int mostSteps, float delay,
                              std::function<void()> onDone) {
  co_await Seconds(delay);
  // If another page covers the menu, the caller needn't wait: calls `onDone` at once, and lets the number of coins or
  // tickets rise only when the player sees the menu again.
  if (!CoinsAreSeen()) {
    if (onDone) std::exchange(onDone, {})();
    co_await SeenFor(0);
    co_await Seconds(delay);
  }
  for (int step = 0; *shown < balance() && (!isLarge || step < mostSteps); ++step) {
    *shown = std::min(*shown + 10, balance());
    label->text = UIManager::SetNut(*shown);
    co_await Seconds(0.1f);
  }
  *shown = balance();
  label->text = UIManager::SetNut(*shown);
  if (onDone) onDone();
}

void MenuCounters::ShowRefusal(const Economy::Refusal& refusal) {
  if (!refusal.words.en.empty()) Tell(refusal.words);
  if (!refusal.opensStore) return;
  const Ref<Object> popup = refusal.currency == Currency::Coin ? notEnoughMoney : notEnoughTickets;
  // If the player sits at a table, the window about missing coins or tickets has no button that leads to the shop.
  popup->Get("panel/keys/toShop").SetActive(!UIManager::instance->IsHeld());
  UIManager::instance->OpenPopup(popup);
  PlaySound(AudioManager::instance->dontPlay);
}

bool MenuCounters::CoinsAreSeen() const { return coin3DParent->IsShown(); }

Routine MenuCounters::SeenFor(float seconds) {
  co_await Seconds(seconds);
  if (!CoinsAreSeen()) co_await Until([this] { return CoinsAreSeen(); });
}

Routine MenuCounters::Obj3D(Ref<Object> pattern, Ref<Object> target, int count, std::function<void()> onDone) {
  constexpr float apart = 0.1f, rest = 0.2f, called = 0.08f, ringing = 1;
  if (!CoinsAreSeen()) {
    // Some coins may already be waiting to fly to this counter until the menu is visible. Then no further ones are
    // added for this prize.
    if (std::ranges::find(awaited_, target) != awaited_.end()) {
      if (onDone) onDone();
      co_return;
    }
    awaited_.push_back(target);
    co_await SeenFor(0);
    std::erase(awaited_, target);
    // Plays the sound for won coins again if the prize was won a while ago, because the player sees the coins only now.
    if (pattern == coin3D && Time::Now() > rang_ + ringing) PlaySound(AudioManager::instance->collectCoins);
  }
  co_await NextFrame();  // the window that tells of the prize opens just after it is given
  // As soon as the player goes on to another window, the coins hurry, so that they don't cover it.
  const auto pause = [top = UIManager::instance->Topmost()](float seconds) {
    return UIManager::instance->Topmost() == top ? seconds : seconds / 4;
  };
  Random& random = World::Get().random;
  std::vector<Ref<CoinMove>> flying;
  for (int i = 0; i < count; ++i) {
    Object& copy = Object::Copy(*pattern, coin3DParent.Get());
    CoinMove& move = copy.Get<CoinMove>();
    // In the menu the coins leave the counters readable. Out of a gift's window they come from its box.
    const Vec2 from{0, UIManager::instance->IsMenuOpen() ? -250.0f : 0};
    // Each coin first jumps to a random place nearby. The coins fly to the counter one after another, once all of them
    // have appeared.
    move.Toss(from,
              from + Vec2{static_cast<float>(random.Range(-200, 200)), static_cast<float>(random.Range(-60, 120))});
    copy.SetActive(true);
    flying.emplace_back(move);
    co_await SeenFor(pause(apart));
  }
  co_await Seconds(pause(rest));
  for (const Ref<CoinMove>& coinMove : flying) {
    if (coinMove) coinMove->target = target;
    co_await SeenFor(pause(called));
  }
  if (onDone) onDone();
}

}  // namespace veloria
