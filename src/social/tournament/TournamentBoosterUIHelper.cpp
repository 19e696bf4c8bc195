/*
 * Sells tournament boosters and shows the active one in the main menu. The sale is registered with
 * Checkout at start; a cell passes just its id to Checkout::Buy, and the registered functions look
 * the pack up again in the app configuration. In the menu, Follow runs at changes of the
 * tournament or of the booster, and sets the offer, the icon and the half-hour warning from the
 * managers' current values. A tap on the icon opens the bubble with the remaining time, which
 * Update refreshes while it is open.
 */
#include "social/tournament/TournamentBoosterUIHelper.h"

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/Factors.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Translation.h"
#include "player/countdowns/TimeManager.h"
#include "player/tournament/TournamentBoosterManager.h"
#include "player/tournament/TournamentManager.h"
#include "rewards/KeptRewards.h"
#include "shop/checkout/Checkout.h"
#include "social/push/NotificationsManager.h"
#include "social/tournament/TournamentUIHelper.h"
#include "ui/UIManager.h"
#include "ui/menu/MenuSigns.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(TournamentBoosterHelper)
VELORIA_COMPONENT(TournamentBoosterPage)
VELORIA_COMPONENT(TournamentBoosterUIHelper)

namespace {

// Gives a copy, because the pointer from FindBy points into the local list, which is gone after
// the return. A disabled pack counts as unknown, so it can neither be offered nor given.
std::optional<TournamentBoosterInfo> FindPack(const std::string& id) {
  const std::vector<TournamentBoosterInfo> packs = TournamentBoosterInfo::ReadAll();
  const TournamentBoosterInfo* pack = FindBy(packs, &TournamentBoosterInfo::id, id);
  return pack && pack->enable ? std::optional(*pack) : std::nullopt;
}

VELORIA_AT_START {
  Checkout::Register(
      ItemType::TournamentBooster,
      {.find = [](const std::string& id) -> std::optional<Sale> {
         const auto pack = FindPack(id);
         // Boosters can only be bought while a tournament is running.
         if (!pack || !TournamentManager::isTournamentRunning) return std::nullopt;
         // Any currency other than "ticket" is taken as coins: a price of 20 in "ticket" gives 0
         // coins and 20 tickets. TournamentBoosterHelper::Init picks its currency picture by the
         // same test, so both must change together.
         const bool isInTickets = pack->currency == "ticket";
         const std::string factor = FormatNumber(pack->multiplier, 2);
         const std::string hours = FormatNumber(pack->duration, 2);
         return Sale{.title = {.fa = factor + " برابر، " + hours + " ساعت", .en = factor + "x, " + hours + " hours"},
                     .picture = Picture::Named("icons/booster"),
                     .coins = isInTickets ? 0 : pack->price,
                     .tickets = isInTickets ? pack->price : 0,
                     .sink = id};
       },
       .give =
           [](const std::string& id) {
             const auto pack = FindPack(id);
             if (!pack) return;
             UIManager::instance->ShowLoading(true);
             TournamentBoosterManager::BuyBooster(pack->duration, pack->multiplier, &UIManager::HideLoading);
           },
       .trade = TournamentBoosterManager::trade,
       .name = "TournamentBooster"});
}

}  // namespace

// --- The packs ---

void TournamentBoosterHelper::Describe(Type& type) {
  VELORIA_FIELDS(TournamentBoosterHelper, id, boosterDurationText, boosterMultiplierText, boosterMultiplier,
                 boosterPriceText, currency, tournamentIconImage);
  VELORIA_OPERATIONS(TournamentBoosterHelper, Buy);
}

// Leaves id alone: it must be set beforehand, since Fill finds the pack by it and Buy sends it to
// Checkout.
void TournamentBoosterHelper::Init(const TournamentBoosterInfo& pack) {
  const std::string factor = FormatNumber(pack.multiplier, 2);
  boosterDurationText->Set({.fa = TournamentBoosterInfo::GetBoosterDurationInString(pack.duration, false),
                            .en = TournamentBoosterInfo::GetBoosterDurationInString(pack.duration, true)});
  boosterMultiplierText->Set({.fa = "<color=#FFE9A8>" + factor + "</color> برابر امتیاز",
                              .en = "<color=#FFE9A8>" + factor + "x</color> points"});
  boosterMultiplier->text = ShortFactorText(factor);
  boosterPriceText->text = UIManager::SetNut(pack.price);
  currency->picture = Picture::Named(pack.currency == "ticket" ? "icons/ticket" : "icons/coin");
  tournamentIconImage->picture = TournamentManager::BadgeIcon();
}

void TournamentBoosterHelper::Buy() { Checkout::Buy(id, ItemType::TournamentBooster); }

void TournamentBoosterPage::Describe(Type& type) { VELORIA_FIELDS(TournamentBoosterPage, packs, timer, me); }

void TournamentBoosterPage::Fill(const std::vector<TournamentBoosterInfo>& sold) {
  me->ShowOwn();
  // The cells are fixed, and the packs decide which of them show. With cells "a" and "b" and just
  // pack "b" enabled, "a" is hidden and "b" is filled. A pack whose id no cell has doesn't appear.
  for (const Ref<TournamentBoosterHelper>& cell : packs) {
    const TournamentBoosterInfo* pack = FindBy(sold, &TournamentBoosterInfo::id, cell->id);
    const bool isSold = pack && pack->enable;
    cell->GetObject().SetActive(isSold);
    if (!isSold) continue;
    cell->Init(*pack);
    me->SetTournamentBooster(pack->multiplier);
  }
}

void TournamentBoosterPage::Update() {
  const int seconds = TournamentManager::SecondsLeft();
  // exchange stores the new value and returns the old one, so the text is written again just when
  // the second changes.
  if (std::exchange(shownSeconds_, seconds) != seconds) timer->text = GetTimeInString(seconds);
}

// --- The menu ---

void TournamentBoosterUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(TournamentBoosterUIHelper, mainBasePlayerTournamentBoosterIconObj,
                 mainBasePlayerTournamentBoosterMultiplierText, mainBasePlayerTournamentBoosterRemainingInfoObj,
                 mainBasePlayerTournamentBoosterRemainingInfoText);
  VELORIA_OPERATIONS(TournamentBoosterUIHelper, OpenBoostersPanel, OnClickMainBasePlayerBoosterIcon);
}

void TournamentBoosterUIHelper::Awake() {
  TournamentManager::changed.Add(*this, [this] { Follow(); });
  TournamentBoosterManager::changed.Add(*this, [this] { Follow(); });
  TournamentBoosterManager::expired.Add(*this, [] {
    TellOfTournament(
        {.fa =
             "مهلت شتاب‌دهندهٔ شما تمام شد! می‌توانید دوباره آن را تمدید کنید.",
         .en = "Your booster has expired! You can renew it again."});
  });
  // The player may have got a booster as a gift. It is stored as a text such as "24-1.5": it lasts 24 hours, and
  // multiplies the player's points by 1.5.
  KeptRewards::Register("tournament_booster", [](const std::string& booster) {
    const std::size_t dash = booster.find('-');
    TournamentBoosterManager::BuyBooster(static_cast<float>(ParseNumber<double>(booster.substr(0, dash))),
                                         static_cast<float>(ParseNumber<double>(booster.substr(dash + 1))));
  });
}

void TournamentBoosterUIHelper::Follow() {
  const bool isRunning = TournamentManager::isTournamentRunning;
  const float multiplier = TournamentBoosterManager::GetBoosterMultiplier();
  float highest = 0;
  // Finds the factor for "Up to": with enabled packs of 1.5 and 3 and a disabled one of 5, highest
  // is 3. It stays 0 if nothing is on sale, which also withdraws the offer below.
  for (const TournamentBoosterInfo& pack : TournamentBoosterInfo::ReadAll()) {
    if (pack.enable) highest = std::max(highest, pack.multiplier);
  }
  const bool canBuy = isRunning && multiplier == 0 && TournamentBoosterManager::response && highest > 0;
  if (canBuy) {
    const std::string factor = FormatNumber(highest, 2);
    MenuSigns::instance->Show("booster", {{.fa = "تا " + factor + " برابر", .en = "Up to " + factor + "x"}});
  } else {
    MenuSigns::instance->Hide("booster");
  }
  // The offer can end while its page is open, for example when a purchase makes the multiplier
  // positive or the tournament stops. page_ is null until the page has been opened for the first
  // time.
  if (!canBuy && page_ && page_->GetObject().IsActive()) UIManager::instance->ClosePanel(page_->GetObject());
  mainBasePlayerTournamentBoosterIconObj->SetActive(isRunning && multiplier > 0);
  mainBasePlayerTournamentBoosterMultiplierText->text = ShortFactorText(FormatNumber(multiplier, 2));
  if (multiplier == 0) mainBasePlayerTournamentBoosterRemainingInfoObj->SetActive(false);
  ScheduleBoosterFinishSoonPopup();
}

// Plans a message and a notification for half an hour before the booster ends. Follow calls this
// at each change, so it has to recognise a booster that is already planned for. It compares end
// times, because the remaining seconds shrink between calls.
void TournamentBoosterUIHelper::ScheduleBoosterFinishSoonPopup() {
  constexpr const char* timerName = "tournamentBoosterFinishSoon";
  constexpr int lead = 1800, tolerance = 5;
  const int left = TournamentBoosterManager::SecondsLeft();
  const int end = static_cast<int>(DateTime::Now().UnixSeconds()) + left;
  // The end is computed anew in whole seconds and can shift a little, so a difference of up to 4
  // seconds counts as the same booster. A renewal that moves the end further gets past this line.
  if (left > 0 && std::abs(end - warnedOf_) < tolerance) return;
  TimeManager& timers = *TimeManager::instance;
  // The old timer has to go before the return below; otherwise a booster that has ended could
  // still set off its warning.
  if (timers.HasTimer(timerName)) timers.RemoveTimer(timerName);
  warnedOf_ = left > 0 ? end : 0;
  // With half an hour or less left there is nothing to plan. With 7200 seconds left, the timer and
  // the notification both get a delay of 7200 - 1800 = 5400 seconds.
  if (left <= lead) return;
  timers.AddTimer(
      {.timerName = timerName, .timerDuration = left - lead, .onComplete = [] {
         TellOfTournament(
             {.fa =
                  "شتاب‌دهندهٔ شما نیم ساعت دیگر تمام می‌شود! از تورنومنت جا نمانید!",
              .en = "Your booster will expire in half an hour! Hurry, don't miss the tournament!"});
       }});
  NotificationsManager::SetNotification("tournamentBooster", left - lead);
}

void TournamentBoosterUIHelper::OpenBoostersPanel() {
  page_ = Panels::Page<TournamentBoosterPage>("main/boosters");
  page_->Fill(TournamentBoosterInfo::ReadAll());
  UIManager::instance->OpenPanel(page_->GetObject());
}

void TournamentBoosterUIHelper::OnClickMainBasePlayerBoosterIcon() {
  AudioManager& audio = *AudioManager::instance;
  Object& bubble = *mainBasePlayerTournamentBoosterRemainingInfoObj;
  const bool opens = TournamentBoosterManager::SecondsLeft() > 0 && !bubble.IsActive();
  // The text is refreshed before the bubble appears, because Update leaves it alone while the
  // bubble is hidden and it may show an old time.
  ShowTimeLeft();
  PlaySound(opens ? audio.buttonClick : audio.back);
  bubble.SetActive(opens);
}

void TournamentBoosterUIHelper::ShowTimeLeft() {
  const int left = TournamentBoosterManager::SecondsLeft();
  if (std::exchange(shownSeconds_, left) == left) return;
  mainBasePlayerTournamentBoosterRemainingInfoText->Set(
      {.fa = GetRemainingBoosterTimeInString(left, false), .en = GetRemainingBoosterTimeInString(left, true)});
}

void TournamentBoosterUIHelper::Update() {
  if (mainBasePlayerTournamentBoosterRemainingInfoObj->IsActive()) ShowTimeLeft();
}

}  // namespace veloria
