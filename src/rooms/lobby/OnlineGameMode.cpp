/*
 * Fills in the card of an online map and leads a tap on it through the checks and questions that
 * come before a table. A tap passes the level check, the VIP notice, the rules and the question
 * about the price, and reaches `NewStartMap`, which refuses with a message or goes on. Duels
 * between clans then need answers from the server about the season and the daily limit. The static
 * `CanOpenMap` stops taps on all these cards while the price question or the season request is
 * open. Callbacks that use the card hold a `Ref` and test it first, because the card may be gone
 * by then.
 */
#include "rooms/lobby/OnlineGameMode.h"

#include <cmath>

#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/Translation.h"
#include "games/maps/Goal.h"
#include "games/maps/OnlineDoor.h"
#include "player/clans/ClanSeason.h"
#include "player/economy/Economy.h"
#include "player/tournament/TournamentManager.h"
#include "rooms/lobby/SevenDevilsOptions.h"
#include "rooms/lobby/TutorialHelper.h"
#include "rooms/lobby/TutorialManager.h"
#include "services/backend/VelorServices.h"
#include "services/settings/GameSettings.h"
#include "services/settings/VelorNetConfig.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/widgets/TournamentBadgeHelper.h"

namespace veloria {

VELORIA_COMPONENT(OnlineGameMode)

namespace {

// The index is the value of `DisableReasonType`, so the order here must match the enum.
// `CantPlay`, for example, is 6 and gives "You can't play". The empty first entry belongs to
// `None` and clears the text of the cover.
const Words reasons[] = {{},
                         {.fa = "اتصال ضعیف است", .en = "Weak connection"},
                         {.fa = "بازی را به‌روزرسانی کنید", .en = "Update the game"},
                         {.fa = "فصل فعالی نیست", .en = "No active season"},
                         {.fa = "اکیپ ندارید", .en = "You have no clan"},
                         {.fa = "اطلاعات اکیپ دریافت نشد", .en = "Clan data missing"},
                         {.fa = "مجوز بازی ندارید", .en = "You can't play"},
                         {.fa = "فصل بازی دیگری است", .en = "Another game's season"}};

const Words seasonIsOver{.fa = "فصل دوئل به اتمام رسیده است", .en = "The season has finished"};
const Words noSeasonData{.fa = "اطلاعات فصل فعلی دریافت نشد، لطفاً دوباره تلاش کنید",
                         .en = "The season couldn't be loaded, please try again..."};

// What the player still has after paying for a game.
Words WhatIsLeft(int amount, bool isInCoins) {
  const std::string number = FormatInteger(amount);
  // In English only an amount of 1 goes without the "s": "1 coin", but "0 coins" and "5 coins".
  // The Persian noun keeps the same form after every number.
  return {.fa = number + (isInCoins ? " سکه" : " بلیت") + " برایتان می‌ماند",
          .en = "You'll have " + number + (isInCoins ? " coin" : " ticket") + (amount == 1 ? "" : "s") + " left"};
}

std::string Range(int low, int high) { return FormatInteger(low) + "-" + FormatInteger(high); }

// Whether this map may be played in this build of the game. Some maps are only for the builds of certain app stores.
bool IsForThisMarket(const OnlineGameModeInfo& map) {
  const VelorServicesSetting& setting = VelorServices::Setting();
  // Builds for Google Play have all maps, builds for the home market have those that aren't
  // exclusive, and other builds have none.
  return setting.publisher == VelorServicesSetting::Publisher::googlePlay || (setting.IsHomeMarket() && !map.exclusive);
}

// Whether this version of the program knows the present rules of the game that is played at these tables. All players
// at a table need the same rules.
bool IsNewEnough(const OnlineGameModeInfo& map) {
  const VelorNetConfig& own = VelorNetConfig::Shipped();
  if (IsShedding(map.mapType)) {
    // The settings name the lowest version that may play. An equal or newer version passes.
    return static_cast<int>(own.unoVersion) >= GameSettings::Setting("uno_version", 0);
  }
  // Only tables for two are held to the version of the duel rules. A map of type `Duel` for four
  // players passes without a comparison.
  const bool isDuel = map.playersCount == 2 && (map.mapType == MapType::Duel || map.mapType == MapType::ClanWars ||
                                                map.subMapType == MapType::Duel);
  return !isDuel || static_cast<int>(own.duelVersion) >= GameSettings::Setting("clan_version", 1);
}

}  // namespace

void OnlineGameMode::Describe(Type& type) {
  MapCard::Describe(type);
  VELORIA_FIELDS(OnlineGameMode, feeType, feePictures, feeTitle, feeRewardObj, rewardObj, xpObj, cupObj,
                 totalOnlinePlayersParentObj, onlinePlayers, sarasNarasIconObj, voiceObj, tournamentBadge, coolDownObj,
                 timerLbl, disableCover, disableText);
}

void OnlineGameMode::OnlineInit(OnlineMapRecord map) {
  // This must come first, because everything below reads the map from `info`, some of it through
  // `Map()`.
  info = std::move(map);
  ShowMap(info->color);
  vip->SetActive(info->vip && !info->ignoreVip);
  if (!IsForThisMarket(*info)) noFlight->SetActive(true);
  // The picture for coins must be the first in `feePictures` and the one for tickets the second.
  // `at` throws if the list is too short.
  feeType->picture = feePictures.at(info->coinFee ? 0 : 1);
  sarasNarasIconObj->SetActive(info->haveSarasNaras);
  voiceObj->SetActive(info->havePlayerVoice);
  winConditionTitle->Set(GoalOf(info->Game()));
  // These maps have no goal to reach. Their card shows how long they last instead, so this must
  // run after the general title has been set, or that title would replace "Minutes".
  if (info->mapType == MapType::ZoruZada) {
    winCondition->text = std::to_string(info->lifeTime);
    winConditionTitle->Set({.fa = "دقیقه", .en = "Minutes"});
    feeTitle->Set({.fa = "هزینهٔ رزرو", .en = "Reservation fee"});
  }
  ShowTournamentPoints();
  // Games between clans bring cups, but no tickets.
  const int tickets = info->mapType == MapType::ClanWars ? 0 : info->reward;
  info->isCustom ? ShowCustomRooms() : ShowPrizes(tickets, info->expReward, info->cupReward);
}

void OnlineGameMode::ShowPrizes(int tickets, int xp, int cups) {
  rewardObj->SetActive(tickets > 0);
  xpObj->SetActive(xp > 0);
  // The value is stored because `ShowState` needs it again whenever the card is refreshed, long
  // after the prizes were set. It must be set before the call below.
  hasCups_ = cups > 0;
  // One prize of any kind is enough to show this part. Without prizes the whole part disappears,
  // not only the empty fields.
  feeRewardObj->SetActive(tickets > 0 || xp > 0 || hasCups_);
  ShowState();
}

void OnlineGameMode::ShowState() {
  MapCard::ShowState();
  // Shows the cups that a game brings. They are hidden from players who can enter the map, but whose level is too low
  // to win cups.
  cupObj->SetActive(hasCups_ && (Economy::CountsCups() || !HasLevel()));
}

// At some tables the player who creates the table chooses the entry fee. Shows the lowest and the highest fee and prize
// that are possible there.
void OnlineGameMode::ShowCustomRooms() {
  using Preset = CustomOnlineGameModeInfo;
  const std::vector<Preset>& presets = info->customOnlineGameModeInfos;
  // The argument is a pointer to a member, so one function serves fees, rounds, experience, cups
  // and players. `std::ranges::min` needs at least one element, so an empty list gives 0 here.
  const auto least = [&](int Preset::* field) {
    return presets.empty() ? 0 : std::ranges::min(presets, {}, field).*field;
  };
  const auto most = [&](int Preset::* field) {
    return presets.empty() ? 0 : std::ranges::max(presets, {}, field).*field;
  };
  // Calculates the prize for an entry fee. At some tables the prize is the fee multiplied by a number; at the others it
  // is the fee and a percentage of it.
  const auto prize = [&](const Preset& preset, int pay) {
    // With a multiplier of 1.5, a fee of 500 brings 750. Without a multiplier and with a
    // percentage of 80, it brings 500 + 400 = 900.
    return preset.rewardMultiplier > 0 ? static_cast<int>(preset.rewardMultiplier * pay)
                                       : pay + pay * info->rewardPercentage / 100;
  };
  // The prizes at both ends of every preset are collected, because the highest fee needn't bring
  // the highest prize. Fees of 100 to 500 multiplied by 1.5 give 150 and 750, and fees of 100 to
  // 400 multiplied by 2 give 200 and 800. The card then shows the range from 150 to 800.
  std::vector<int> prizes;
  for (const Preset& preset : presets) {
    prizes.insert(prizes.end(), {prize(preset, preset.minFee), prize(preset, preset.maxFee)});
  }
  // `std::ranges::minmax` needs at least one element too. Without presets, both ends of the range
  // are 0.
  if (prizes.empty()) prizes = {0};
  const auto [lowest, highest] = std::ranges::minmax(prizes);
  fee->text = Range(least(&Preset::minFee), most(&Preset::maxFee));
  coinReward->text = Range(lowest, highest);
  winCondition->text = Range(least(&Preset::rounds), most(&Preset::rounds));
  xpReward->text = Range(least(&Preset::minXp), most(&Preset::maxXp));
  cupReward->text = Range(least(&Preset::minCup), most(&Preset::maxCup));
  const int fewest = least(&Preset::playersCount), all = most(&Preset::playersCount);
  // If all presets have the same number of players, the text that the card already has stays.
  if (fewest < all) {
    playersCount->Set({.fa = std::to_string(fewest) + " تا " + std::to_string(all) + " بازیکن",
                       .en = std::to_string(fewest) + " to " + std::to_string(all) + " players"});
  }
  // The highest values decide what is visible, so a prize is shown as soon as one preset can bring
  // it.
  ShowPrizes(highest, most(&Preset::maxXp), most(&Preset::maxCup));
}

int OnlineGameMode::Balance() const { return info->coinFee ? Economy::Coin() : Economy::FreeTickets(); }

void OnlineGameMode::SetPlayersCount(int players) {
  onlinePlayers->text = UIManager::SetNut(players);
  totalOnlinePlayersParentObj->SetActive(players > 0 && GameSettings::CanShowOnlineCounter());
}

void OnlineGameMode::CheckUserEnter() {
  // The two objects serve as the record of their state: the tap is ignored while the cool-down
  // timer or the cover is visible. Both must therefore be kept up to date even if nobody taps.
  if (!CanOpenMap || coolDownObj->IsActive() || disableCover->IsActive()) return;
  // Checks the player's level first. Otherwise a player with too low a level would answer several questions and then be
  // refused.
  if (!HasLevel()) return RefuseForLevel();
  // The notice and the rules wait for the player, and the list may be closed meanwhile. A `Ref`
  // can be tested when the answer comes, which a plain `this` can't.
  const Ref<OnlineGameMode> card = *this;
  TutorialHelper::ShowVipInfo((info->vip || info->vipm) && !info->ignoreVip, [card] {
    if (!card || !card->IsShown()) return;
    TutorialManager::instance->ShowTutorial(
        card->info->mapType,
        [card](bool wasAsked) {
          if (card && card->IsShown()) card->AskToPlay(wasAsked);
        },
        card->info->HasOldRules());
  });
}

void OnlineGameMode::AskToPlay(bool wasAsked) {
  if (SevenDevilsOptions::instance) SevenDevilsOptions::instance->Apply(*info);
  const bool isForTwo = info->mapType == MapType::Duel || info->playersCount == 2;
  // A VIP table for four leads straight on, while a VIP table for two still brings the question,
  // unless the map ignores VIP.
  if ((info->vip && !isForTwo) || info->ignoreVip) return NewStartMap();
  // At tables that players create themselves, the price shown here is 0, because the player chooses the fee later.
  const int price = info->isCustom ? 0 : info->LeastFee();
  // Whoever has just answered the question about the rules is on their way to the table: only a price is worth a second
  // question.
  if (wasAsked && price == 0) return NewStartMap();
  // From here on no card reacts to taps until the popup is answered.
  CanOpenMap = false;
  Words question{.fa = "آیا از ورود به این میز مطمئن هستید؟", .en = "Are you sure you want to play at this table?"};
  // With a balance of 1200 and a price of 200, the question adds that 1000 will be left. The line
  // is left out for a free table, and also if the player can't pay, because the rest would be
  // negative.
  if (price > 0 && price <= Balance()) {
    const Words left = WhatIsLeft(Balance() - price, info->coinFee);
    question.fa += "\n" + left.fa;
    question.en += "\n" + left.en;
  }
  PopupManager::instance->CreatePopup(question, PopupManager::type::Question,
                                      [card = Ref<OnlineGameMode>(*this)](bool isSure) {
                                        PopupManager::instance->ClosePopup();
                                        // The lock is released before the answer is looked at, so
                                        // that "no" frees the cards as well, even if this card no
                                        // longer exists.
                                        CanOpenMap = true;
                                        if (isSure && card) card->NewStartMap();
                                      });
  PopupManager::ShowPrice(Price::Of(price, info->coinFee));
}

void OnlineGameMode::NewStartMap() {
  // This method can be called without a tap, so it repeats the level check that `CheckUserEnter`
  // makes. The first check that fails gives the only message.
  CanOpenMap = true;
  if (!IsForThisMarket(*info)) {
    return Tell({.fa = "مخصوص نسخهٔ گوگل پلی", .en = "Just for the Google Play version"});
  }
  // Only the value 1 means open. Every other number refuses the player.
  if (info->active != 1) return Tell({.fa = "آب و هوا ردیف نیست، فعلاً پرواز نداریم", .en = "No flight yet"});
  if (!HasLevel()) return RefuseForLevel();
  if (!IsNewEnough(*info)) {
    return Tell({.fa = "لطفاً بازی را به‌روزرسانی کنید!", .en = "Please update the game!"});
  }
  info->mapType == MapType::ClanWars ? CheckClanWar() : StartGame();
}

// Both ways to a table end here: ordinary maps come directly from `NewStartMap`, and clan duels
// come after the server has allowed them.
void OnlineGameMode::StartGame() {
  PlayVipAnimation();
  OnlineDoor::play->OpenMap(*info);
}

std::optional<Words> OnlineGameMode::WarRefusal() {
  // The pointer is null if the player's membership isn't known. This test must stay ahead of the
  // last one, which reads the member's rights through it.
  const MemberData* me = Clans::Me();
  if (!me) {
    return Words{.fa = "اطلاعات اکیپ شما دریافت نشد، به بخش اکیپ مراجعه کنید",
                 .en = "Your clan couldn't be loaded, please go to the clans section"};
  }
  if (Clans::Own().level < Clans::Rules().minimumDuelLevel) {
    return Words{.fa = "حداقل سطح مورد نیاز اکیپ 7 است", .en = "The minimum clan level is 7"};
  }
  // A season whose data are unknown is refused like one that has ended.
  if (!ClanSeason::IsKnown() || ClanSeason::Status() != SeasonStatus::active) return seasonIsOver;
  // The creator of the clan needs no separate permission to duel.
  if (!me->isDueller && !me->isCreator) return Words{.fa = "مجوز دوئل ندارید", .en = "You are not allowed to duel"};
  return {};
}

void OnlineGameMode::CheckClanWar() {
  // Both callbacks below release this lock before they do anything else. If one of them didn't,
  // the cards would stay closed until a card's `Start` runs again.
  CanOpenMap = false;
  Clans::HaveActiveSession(
      [card = Ref<OnlineGameMode>(*this)](bool isActive) {
        CanOpenMap = true;
        // Does nothing if the player has left the list of maps before the server answered.
        if (!card || !card->IsShown()) return;
        // `false` says that the clan's data haven't just been loaded, so a refusal isn't final
        // yet.
        isActive ? card->EnterClanWar(false) : Tell(seasonIsOver);
      },
      [] {
        CanOpenMap = true;
        Tell(noSeasonData);
      });
}

void OnlineGameMode::EnterClanWar(bool isClanNew) {
  // A first refusal may rest on old data, so it leads to `RenewClan`, which comes back here with
  // `isClanNew` set. The second refusal is told to the player, so one attempt loads the clan at
  // most once. Someone who has just been allowed to duel fails the first check, passes it after
  // the reload, and goes on to the daily limit.
  if (const std::optional<Words> why = WarRefusal()) return isClanNew ? Tell(*why) : RenewClan();
  Clans::CheckWarLimit(WhileLoading([card = Ref<OnlineGameMode>(*this), isClanNew](bool isAllowed) {
    if (!card || !card->IsShown()) return;
    if (isAllowed) return card->StartGame();
    // The limit follows the same rule: the first "no" reloads the clan and asks again, and only
    // the second is shown.
    if (!isClanNew) return card->RenewClan();
    Tell({.fa = "تعداد بازی‌های اکیپ شما به محدودیت روزانه رسیده است",
          .en = "Your clan has reached its daily limit of games"});
  }));
}

void OnlineGameMode::RenewClan() {
  Clans::Load(WhileLoading([card = Ref<OnlineGameMode>(*this)](bool isLoaded) {
    if (!card || !card->IsShown()) return;
    isLoaded ? card->EnterClanWar(true) : Tell(noSeasonData);
  }));
}

void OnlineGameMode::LateUpdate() {
  MapCard::LateUpdate();
  const auto cooling = OnlineDoor::coolsUntil.find(info->id);
  // The table holds the moment at which the cool-down ends, on the clock that counts from the
  // start. Rounding up turns 4.2 seconds into 5, so the timer never shows 0 while the card is
  // still closed. A missing entry counts as 0, and a moment that has passed gives 0 or less; both
  // hide the timer.
  const double left = cooling == OnlineDoor::coolsUntil.end() ? 0 : std::ceil(cooling->second - Time::SinceStart());
  coolDownObj->SetActive(left > 0);
  if (left <= 0) return;
  timerLbl->text = GetTimeInString(static_cast<std::int64_t>(left));
}

void OnlineGameMode::SetDisableCoverReason(DisableReasonType reason, bool canDisable) {
  using enum DisableReasonType;
  // `None` changes neither stored reason and only draws the cover again. For other reasons,
  // `canDisable` set to true clears the reason's group, and false stores the reason there. If
  // `LowConnection` and `AnotherSeason` are both stored, the card says "Weak connection"; once
  // that is cleared, "Another game's season" appears.
  if (reason != None) {
    const bool isAboutConnection = reason == LowConnection || reason == UpdateGame;
    (isAboutConnection ? connectionReason_ : eventReason_) = canDisable ? None : reason;
  }
  disableCover->SetActive(CoverReason() != None);
  disableText->Set(reasons[static_cast<std::size_t>(CoverReason())]);
}

OnlineGameMode::DisableReasonType OnlineGameMode::CoverReason() const {
  return connectionReason_ != DisableReasonType::None ? connectionReason_ : eventReason_;
}

Words OnlineGameMode::Missing() const {
  return CoverReason() == DisableReasonType::None ? MapCard::Missing()
                                                  : reasons[static_cast<std::size_t>(CoverReason())];
}

void OnlineGameMode::ShowTournamentPoints() {
  const int percent = info->tournamentRewardPercent;
  // The fee of a custom table isn't fixed yet, so there is no amount from which to calculate
  // points. The badge gets the bare percentage instead.
  if (info->isCustom) return tournamentBadge->Init(TournamentBadgeType::FreeTable, percent);
  tournamentBadge->Init(TournamentBadgeType::NormalTable, TournamentManager::Points(info->pay, percent));
}

}  // namespace veloria
