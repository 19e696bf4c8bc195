/*
 * Collects functions under the fixed names of the start and calls them in the order of the list.
 * Registration fills a table before Run walks through it. Requests to the server are steps as
 * well; those that report a missing answer are remembered by name, so that they alone can be
 * repeated later from the same table.
 */
#include "engine/launch/StartSteps.h"

#include <array>
#include <set>

#include "base/Error.h"
#include "base/Log.h"

namespace veloria {

namespace {

// The steps of the game's start. Their order matters, because later steps rely on what earlier ones have set up.
constexpr std::array slots = {
    "SetCustomDimension",
    "AssetBundleManager.Init",
    "IOSFeatureManager.Init",
    "ThemeManager.Init",
    "ClansManager.ClearClanWar",
    "UIManager.Init",
    "Vibration.Init",
    "LastLogin",
    "AudioManager.PlayMainMenu",
    "NotificationsManager.Init",
    "ScheduledNotificationManager.Init",
    "RevavIzodaroNotificationManager.Init",
    "AbTesting.SetRemoveCoinValue",
    "AbTestManager.Init",
    "ChatManager.Init",
    "ChatManager.ConnectAnew",
    "GameManager.GameInit",
    "PreDefineChatManager.Init",
    "ShopManager.Init",
    "SpecialOffer.Init",
    "UniqueAvatarManager.Init",
    "UIManager.SetProfileData",
    "SetNotifications",
    "LanguageManager.SetLanguage",
    "SpinManager.CheckSpin",
    "MessageManager.GetMessages",
    "FriendsManager.Refetch",
    "StickerHelper.Init",
    "HonorChamberManager.Init",
    "SouvenirManager.Init",
    "ChallengeManager.Init",
    "PiggyBankManager.Init",
    "DailyRewardManager.Init",
    "CinemaManager.Init",
    "ClansManager.Init",
    "RateUsHelper.Init",
    "PrivateDuelHelper.Init",
    "VipManager.CheckVip",
    "VerificationManager.CheckVerification",
    "NewbieOfferManager.Init",
    "CoinToTicketConvertManager.Init",
    "ReferralManager.Init",
    "ProfileHelper.GetChangeNameAndBioCostData",
    "BirthDayManager.Init",
    "WhoSawMeManager.Init",
    "LeaderBoard.AskForRewards",
    "TournamentManager.Init",
    "TournamentBoosterManager.Init",
    "TutorialHelper.CheckTutorialsStepIsPass",
    "UIManager.SetOnlinePlayersObjectInOnlineMenu",
    "UIManager.CheckForCityShortcut",
    "CityManager.Init",
    "MusicManager.Init",
    "RulesGate",
    "ReferralGift",
    "CheckGiftCodeIntent",
    "LevelGift",
    "AdsManager.Init",
    "PauseInBackground",
    "LowMemory",
    "CheckPhoneNumberRegistration",
};

// Each function has the same index here as its name has in `slots`. The table is created at the
// first call, so global objects of other source files can register before main, in whatever order
// they are initialised.
std::array<std::function<void()>, slots.size()>& Calls() {
  static std::array<std::function<void()>, slots.size()> calls;
  return calls;
}

using Names = std::set<std::string_view>;

// The names of all steps that are requests. Sets of names hold views only, so the text of a name
// must live as long as the program, as a string literal does.
Names& Questions() {
  static Names questions;
  return questions;
}

Names unanswered;

}  // namespace

void StartSteps::Register(std::string_view slot, std::function<void()> call) {
  const auto found = std::find(slots.begin(), slots.end(), slot);
  if (found == slots.end()) throw Error("there is no start step " + std::string(slot));
  // An empty function marks a free place, which is how a second registration is noticed.
  std::function<void()>& taken = Calls()[static_cast<std::size_t>(found - slots.begin())];
  if (taken) throw Error("the start step " + std::string(slot) + " is taken");
  taken = std::move(call);
}

void StartSteps::Run() {
  // Old failures are dropped, because this run asks each request anew. Steps without a function
  // are passed over.
  unanswered.clear();
  for (std::size_t i = 0; i < slots.size(); ++i) {
    if (Calls()[i]) log::Guard(slots[i], Calls()[i]);
  }
}

// --- Questions ---

StartRequest::StartRequest(std::string_view slot, std::function<void()> ask) : slot_(slot) {
  // Register throws for an unknown or taken name, so only names with a function get into
  // Questions.
  StartSteps::Register(slot, std::move(ask));
  Questions().insert(slot);
}

void StartRequest::GotNoAnswer() const { unanswered.insert(slot_); }

// A request that is still waiting for its answer doesn't count as open; only GotNoAnswer makes it
// so.
bool StartRequest::AreOpen() { return !unanswered.empty(); }

void StartRequest::AskOpen() {
  // The set is emptied before asking, so a request that fails again at once is noted for the next
  // time. The loop goes through `slots`, since the set is sorted by name: "SpinManager.CheckSpin"
  // must run before "FriendsManager.Refetch".
  const Names asked = std::exchange(unanswered, {});
  for (std::size_t i = 0; i < slots.size(); ++i) {
    if (asked.contains(slots[i])) log::Guard(slots[i], Calls()[i]);
  }
}

void StartRequest::AskAll() {
  unanswered = Questions();
  AskOpen();
}

}  // namespace veloria
