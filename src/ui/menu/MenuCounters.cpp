#include "ui/menu/MenuCounters.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "engine/platform/Motion.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/menu/CoinMove.h"
#include "ui/menu/PageCounters.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(MenuCounters)

using Currency = Economy::Currency;

void MenuCounters::Describe(Type& type) {
  VELORIA_FIELDS(MenuCounters, coin, ticket, lucky, level, ticketDonate, ticketDonateObj, ticketBlocked,
                 ticketBlockedObj, maxCoin, maxTicket, maxDonateTicket, coin3D, ticket3D, coin3DParent, targetCoin,
                 targetTicket, targetLucky, notEnoughMoney, notEnoughTickets);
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

void MenuCounters::ShowCoin() { coin->text = UIManager::SetNut(coins_.number = coins_.Goal()); }
void MenuCounters::SetTicket() { ticket->text = UIManager::SetNut(tickets_.number = tickets_.Goal()); }
void MenuCounters::SetLucky() {
  // The page of the offline games shows at once how many cards can be used. The menu's counter rises when the player
  // sees them come.
  for (const Ref<Text>& label : lucky) label->text = UIManager::SetNut(Economy::Lucky());
  lucky.front()->text = UIManager::SetNut(luckyCards_.number = luckyCards_.Goal());
}

void MenuCounters::SetLevel() {
  for (const Ref<Text>& label : level) label->text = std::to_string(Economy::Level());
}

void MenuCounters::SetTicketDonate() {
  const int count = Economy::TicketDonate();
  ticketDonateObj->SetActive(count >= 1);
  ticketDonate->text = UIManager::SetNut(donateTickets_.number = donateTickets_.Goal());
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

MenuCounters::Way MenuCounters::WayOf(Currency currency) {
  switch (currency) {
    case Currency::Coin:
      return {.shown = coins_,
              .label = coin,
              .pattern = coin3D,
              .target = targetCoin,
              .pictures = 10,
              .flight = 2,
              .step = 10,
              .large = 100,
              .mostSteps = 9};
    case Currency::Ticket:
      return {tickets_, ticket, ticket3D, targetTicket};
    case Currency::DonateTicket:
      return {donateTickets_, ticketDonate, coin3DParent->Get("ticketDonate3D"), ticketDonateObj->Get("icon")};
    case Currency::Lucky:
      break;
  }
  return {.shown = luckyCards_,
          .label = lucky.front(),
          .pattern = coin3DParent->Get("lucky3D"),
          .target = targetLucky,
          .step = 1,
          .large = 10,
          .mostSteps = 9};
}

void MenuCounters::ShowGain(const Economy::Gain& gain) {
  CheckMaxResources();
  if (gain.currency == Currency::Coin && coins_.number == Economy::Coin()) {
    if (gain.onDone) gain.onDone();
    return;
  }
  // What several prizes of the same moment bring rings once.
  if (std::exchange(rang_, Time::Now()) != Time::Now()) PlaySound(AudioManager::instance->collectCoins);
  StartRoutine(Receive(WayOf(gain.currency), gain));
}

Routine MenuCounters::Receive(Way way, Economy::Gain gain) {
  Shown& shown = way.shown;
  // Whoever waits for the counting needn't do so while the player looks at something else.
  const auto goOn = [&gain] {
    if (gain.onDone) std::exchange(gain.onDone, {})();
  };
  // The window that tells of a gift has counters of its own, so the gift waits for it if it is about to open over the
  // menu. What a game has brought comes before such windows: it was added earlier, or somebody waits for its counting.
  const bool isGift = gain.added > 0 && !gain.onDone;
  const auto isTime = [this, &way, &gain, isGift] {
    if (!Landing(way.target, GiftInSight())) return false;
    if (!isGift) return true;
    UIManager& ui = *UIManager::instance;
    return ui.IsMenuOpen() ? WindowTurn::IsNext(WindowTurn::Rank::Counting)
                           : ui.Topmost()->Get<PageCounters>().Awaits(gain);
  };
  // No offer opens over coins that fly in the menu. What a game has brought also comes before gifts and news, even if
  // the player has left the menu meanwhile.
  std::optional<WindowTurn> turn(std::in_place, isGift ? WindowTurn::Rank::Counting : WindowTurn::Rank::Result,
                                 [] { return UIManager::instance->IsMenuOpen(); });
  const std::shared_ptr<void> filling = filling_;
  shown.coming += gain.added;
  co_await NextFrame();  // a window that tells of the prize opens just after it is given
  if (!isTime()) {
    goOn();
    co_await Until(isTime);
    constexpr float ringing = 1;
    // Plays the sound for won coins again if the prize was won a while ago, because the player sees the coins only now.
    if (way.pattern == coin3D && Time::Now() > rang_ + ringing) PlaySound(AudioManager::instance->collectCoins);
  }
  if (PageCounters* const page = PageInSight(); page && isGift) page->Take(gain);
  const int gift = GiftInSight();
  // Several prizes that have waited for the same moment let coins fly only once.
  const double now = Time::SinceStart();
  if ((gain.value > 0 || shown.number < shown.Goal()) && std::exchange(shown.flewAt, now) != now) {
    StartRoutine(Obj3D(way.pattern, way.target, way.pictures, gift));
  }
  co_await SeenFor(way.target, gift, way.flight, goOn);
  shown.coming -= gain.added;
  const bool isLarge = gain.value > way.large;
  for (int step = 0; shown.number < shown.Goal() && (!isLarge || step < way.mostSteps); ++step) {
    shown.number = std::min(shown.number + way.step, shown.Goal());
    way.label->text = UIManager::SetNut(shown.number);
    co_await Seconds(0.1f);
  }
  shown.number = std::max(shown.number, shown.Goal());
  way.label->text = UIManager::SetNut(shown.number);
  turn.reset();
  goOn();
}

bool MenuCounters::AreFilling() const { return filling_.use_count() > 1 && UIManager::instance->mainMenu->IsShown(); }

void MenuCounters::ShowRefusal(const Economy::Refusal& refusal) {
  if (!refusal.words.en.empty()) Tell(refusal.words);
  if (!refusal.opensStore) return;
  const Ref<Object> popup = refusal.currency == Currency::Coin ? notEnoughMoney : notEnoughTickets;
  // If the player sits at a table, the window about missing coins or tickets has no button that leads to the shop.
  popup->Get("panel/keys/toShop").SetActive(!UIManager::instance->IsHeld());
  UIManager::instance->OpenPopup(popup);
  PlaySound(AudioManager::instance->dontPlay);
}

Ref<Object> MenuCounters::Landing(const Ref<Object>& target, int gift) const {
  UIManager& ui = *UIManager::instance;
  if (ui.IsMenuOpen()) return target;
  const PageCounters* page = ui.IsLoading() || ui.cover ? nullptr : PageInSight();
  if (!page || (page->gift != 0 && page->gift != gift)) return {};
  const Ref<Text> label = target == targetCoin     ? page->coin
                          : target == targetTicket ? page->ticket
                          : target == targetLucky  ? page->lucky
                                                   : Ref<Text>();
  return label ? Ref(label->GetObject().Parent()->Get("icon")) : Ref<Object>();
}

PageCounters* MenuCounters::PageInSight() {
  const Ref<Object> top = UIManager::instance->Topmost();
  return top ? top->Find<PageCounters>() : nullptr;
}

int MenuCounters::GiftInSight() {
  const PageCounters* page = PageInSight();
  return page ? page->gift : 0;
}

Routine MenuCounters::SeenFor(Ref<Object> target, int gift, float seconds, std::function<void()> onAway) {
  for (float past = 0;; past += Time::DeltaTime()) {
    if (!Landing(target, gift)) {
      if (onAway) onAway();
      co_await Until([this, &target, gift] { return static_cast<bool>(Landing(target, gift)); });
    }
    if (past >= seconds) co_return;
    co_await NextFrame();
  }
}

Routine MenuCounters::Obj3D(Ref<Object> pattern, Ref<Object> target, int count, int gift) {
  if (Motion::isReduced) co_return;
  constexpr float apart = 0.1f, rest = 0.2f, called = 0.08f;
  if (!Landing(target, gift)) {
    // Something may already be waiting to fly there until the player sees the place. Then nothing further is added.
    if (std::ranges::find(awaited_, target) != awaited_.end()) co_return;
    awaited_.push_back(target);
    co_await SeenFor(target, gift, 0);
    std::erase(awaited_, target);
  }
  // As soon as the player goes on to another window, the coins hurry, so that they don't cover it.
  const auto pause = [top = UIManager::instance->Topmost()](float seconds) {
    return UIManager::instance->Topmost() == top ? seconds : seconds / 4;
  };
  Random& random = World::Get().random;
  std::vector<Ref<CoinMove>> flying;
  for (int i = 0; i < count; ++i) {
    Object& copy = Object::Copy(*pattern, coin3DParent.Get());
    CoinMove& move = copy.Get<CoinMove>();
    move.target = target;
    move.gift = gift;
    // In the menu the coins leave the counters readable. Out of a gift's window they come from its box.
    const Vec2 from{0, UIManager::instance->IsMenuOpen() ? -250.0f : 0};
    // Each coin first jumps to a random place nearby. The coins fly to the counter one after another, once all of them
    // have appeared.
    move.Toss(from,
              from + Vec2{static_cast<float>(random.Range(-200, 200)), static_cast<float>(random.Range(-60, 120))});
    copy.SetActive(true);
    flying.emplace_back(move);
    co_await SeenFor(target, gift, pause(apart));
  }
  co_await Seconds(pause(rest));
  for (const Ref<CoinMove>& coinMove : flying) {
    if (coinMove) coinMove->Call();
    co_await SeenFor(target, gift, pause(called));
  }
}

}  // namespace veloria
