/*
 * Decides whether a daily gift is due, shows that in the menu and hands the gift over. Init checks
 * the setting and the level and asks for the server's time; Begin then loads the series of gifts
 * and compares it with the stored last claim, which either opens the sign or closes it until a day
 * has passed. Open shows the panel, and Claim stores the progress, gives the reward and closes the
 * sign again. The list of gifts in memory and three stored values (last claim, series, completion)
 * must agree with each other.
 */
#include "rewards/daily/DailyRewardManager.h"

#include "base/AtStart.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Preferences.h"
#include "games/progression/ExpManager.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/ServerClock.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/Rewards.h"
#include "rewards/daily/DailyRewardPanel.h"
#include "services/backend/Social.h"
#include "services/settings/Configuration.h"
#include "social/push/NotificationsManager.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(DailyRewardManager)

namespace {

constexpr int firstLevel = 20;
constexpr double secondsOfADay = 86400;
constexpr const char* sign = "dailyReward";
constexpr const char* dataKey = "daily_reward_data";
constexpr const char* completedKey = "daily_reward_completed";
constexpr const char* seriesKey = "client_daily_reward_id";

const StartRequest isGiftDue("DailyRewardManager.Init", [] { DailyRewardManager::instance->Init(); });

// Below this level Init only hides the sign, so it has to run again when the player reaches it.
VELORIA_AT_START {
  ExpManager::RegisterAtLevel(firstLevel, [] { DailyRewardManager::instance->Init(); });
}

// --- What was taken last ---

constexpr std::string_view storedPattern = "yyyy-MM-ddTHH:mm:ss";

// LastClaimId is the number of the gift taken last, and 0 if none of the series has been taken.
struct DailyRewardData {
  int LastClaimId = 0;
  DateTime LastClaimTime;
};

DailyRewardData ReadData() {
  DailyRewardData data;
  log::Guard(dataKey, [&] {
    const Json stored = Json::Parse(Preferences::GetString(dataKey, "{}"));
    data.LastClaimId = stored.GetChecked("LastClaimId", 0);
    // Keeps the first 19 characters, the length of the pattern, so that a fraction of a second at
    // the end doesn't spoil the parsing. A time that still can't be parsed becomes the default
    // DateTime.
    const std::string time = stored.GetChecked("LastClaimTime", "").substr(0, storedPattern.size());
    data.LastClaimTime = DateTime::ParseUtc(time, storedPattern).value_or(DateTime());
  });
  return data;
}

void Save(const DailyRewardData& data) {
  PlayerData::Save(dataKey, Json(Json::Record{{"LastClaimId", data.LastClaimId},
                                              {"LastClaimTime", data.LastClaimTime.FormatUtc(storedPattern)}})
                                .Write());
}

void NoteClaim(int day) { Save({day, ServerClock::Now()}); }

// The next gift comes 86400 seconds after the last claim, not at midnight. The claim must be
// stored before this is called, because the time is read back from there.
void CloseSign() {
  MenuSigns::instance->Close(sign, ReadData().LastClaimTime.Plus(secondsOfADay),
                             [] { DailyRewardManager::instance->Init(); });
}

}  // namespace

void DailyRewardManager::Describe(Type& type) { VELORIA_OPERATIONS(DailyRewardManager, Open); }

bool DailyRewardManager::IsDailyRewardEnabled() { return Configuration::Setting("daily_reward_enabled", 0) == 1; }

// --- The days ---

void DailyRewardManager::Init() {
  if (!IsDailyRewardEnabled()) {
    log::Warning("DailyReward is Not Enabled, so ignore it...");
    return MenuSigns::instance->Hide(sign);
  }
  if (Economy::Level() < firstLevel) return MenuSigns::instance->Hide(sign);
  // Asks for the server's time, which decides whether there is a daily gift today.
  if (dailyRewardItemInfos.empty()) MenuSigns::instance->Hide(sign);
  ServerClock::Ask(
      [self = Ref(*this)] {
        // The answer may come after this component is gone, so the reference is tested first.
        if (self) self->Begin();
      },
      [] {
        MenuSigns::instance->Hide(sign);
        isGiftDue.GotNoAnswer();
      });
}

void DailyRewardManager::Begin() {
  LoadDailyRewardData();
  if (dailyRewardItemInfos.empty()) return;
  // This call does more than check: it also sets which gifts are taken or locked, and may start
  // the series over.
  if (!CheckDailyRewardData(dailyRewardItemInfos)) return CloseSign();
  MenuSigns::instance->Show(sign, SignState::Ready());
}

void DailyRewardManager::LoadDailyRewardData() {
  const Challenge* record = Challenge::Find(Configuration::GameData(), "daily_reward");
  if (!record) return log::Error("Daily Rewards Key Not Found In GameData");
  currentDailyRewardId_ = record->uid;
  // The list is built anew, without any marks for taken or locked gifts, so CheckDailyRewardData
  // has to follow. If the record is missing, the earlier list stays as it was.
  dailyRewardItemInfos.clear();
  for (const Challenge::Step& step : record->steps) {
    const auto item = CheckCosmeticRewards(step.name, step.rewards.value_or(std::vector<Challenge::Item>()));
    if (item) dailyRewardItemInfos.push_back(*item);
  }
}

// Picks the gift for one day: the first reward, or the last one if the player already owns the
// first. Returns nothing if the day can't be read, and the day is then left out of the list.
std::optional<DailyRewardItem> DailyRewardManager::CheckCosmeticRewards(const std::string& stepId,
                                                                        const std::vector<Challenge::Item>& rewards) {
  constexpr int multiple = 5;
  if (rewards.empty()) return {};
  const auto typeOf = [](const Challenge::Item& reward) { return NamesOf(GiftRewardType()).NumberOf(reward.item); };
  const Challenge::Item& first = rewards.front();
  const Challenge::Item& last = rewards.back();
  if (!typeOf(first)) {
    log::Warning("Type [" + first.item + "] is Not Defined on GiftType Enum");
    return {};
  }
  try {
    DailyRewardItem item{.giftRewardType = static_cast<GiftRewardType>(*typeOf(first)),
                         .dailyId = ParseNumber<int>(stepId)};
    // Read even when it isn't needed, so an unknown type in the last reward throws and drops the
    // whole day. If there is just one reward, it is its own fallback.
    const DailyRewardItem fallback{.giftRewardType = static_cast<GiftRewardType>(typeOf(last).value()),
                                   .dailyValue = ParseNumber<int>(last.item_count.value_or("")),
                                   .dailyId = item.dailyId};
    const std::string count = first.item_count.value_or("");
    const auto number = [](const std::string& text) { return std::max(IntegerOrNone(text), 0); };
    // A count may be a range: "10-50" is split into 10 and 50, while "30" is taken as it is.
    if (count.find('-') == std::string::npos) {
      item.dailyValue = number(count);
    } else {
      GiftUtil::UpdateDailyGiftAmountValue(item, number(count.substr(0, count.find('-'))),
                                           number(count.substr(count.rfind('-') + 1)), multiple);
    }
    return GiftUtil::IsOwned(item.giftRewardType, item.dailyValue) ? fallback : item;
  } catch (const std::exception&) {
    return {};
  }
}

void DailyRewardManager::ReplaceOwned() {
  const Challenge* record = Challenge::Find(Configuration::GameData(), "daily_reward");
  // If the game data has changed to another series, its days don't belong to the gifts in memory,
  // so they are left alone.
  if (!record || record->uid != currentDailyRewardId_) return;
  for (DailyRewardItem& item : dailyRewardItemInfos) {
    if (item.wasClaim || !GiftUtil::IsOwned(item.giftRewardType, item.dailyValue)) continue;
    for (const Challenge::Step& step : record->steps) {
      if (IntegerOrNone(step.name) != item.dailyId) continue;
      const auto other = CheckCosmeticRewards(step.name, step.rewards.value_or(std::vector<Challenge::Item>()));
      if (!other) continue;
      // Only the type and the amount are replaced. The marks for taken and locked must survive, as
      // they hold the player's place in the series.
      item.giftRewardType = other->giftRewardType;
      item.dailyValue = other->dailyValue;
    }
  }
}

bool DailyRewardManager::CheckDailyRewardData(std::vector<DailyRewardItem>& dailyRewards) {
  const bool wasCompleted = Preferences::GetInt(completedKey) == 1;
  const DailyRewardData data = ReadData();
  // Counts whole days since the last claim: 23 hours give 0, 30 hours give 1. Truncation goes
  // towards zero, so a claim that lies up to a day in the future also gives 0 and counts as taken
  // today.
  const double passed = std::trunc(ServerClock::Now().SecondsSince(data.LastClaimTime) / secondsOfADay);
  const bool isSameSeries = !wasCompleted && Preferences::GetString(seriesKey) == currentDailyRewardId_;
  // Ignores a daily gift that was taken at a time more than a day in the future, because the clock was wrong then.
  if (isSameSeries && passed == 0) {
    log::Info("DailyRewardManager Today Reward is Claimed");
    return false;
  }
  // The series goes on only if less than two whole days have passed; a longer gap starts it over
  // from the first gift.
  const bool goesOn = isSameSeries && passed < 2 && data.LastClaimId < static_cast<int>(dailyRewards.size());
  if (!goesOn) {
    PlayerData::Save(completedKey, 0);
    ResetDailyRewards(dailyRewards);
    ProfileUpload::SaveOnline();
    return true;
  }
  for (int i = 0; i < static_cast<int>(dailyRewards.size()); ++i) {
    DailyRewardItem& item = dailyRewards[static_cast<std::size_t>(i)];
    // With LastClaimId 3, the indices 0 to 2 are taken, 3 is open and the rest are locked. This
    // relies on the days being numbered from 1 in the order of the list.
    item.wasClaim = i < data.LastClaimId;
    item.isLock = i > data.LastClaimId;
  }
  return true;
}

void DailyRewardManager::ResetDailyRewards(std::vector<DailyRewardItem>& dailyRewards) {
  PlayerData::Save(seriesKey, currentDailyRewardId_);
  Save({});
  for (DailyRewardItem& item : dailyRewards) {
    item.wasClaim = false;
    // Compares addresses, so that just the first gift is open even if two gifts are equal.
    item.isLock = &item != &dailyRewards.front();
  }
}

// --- Taking one ---

const DailyRewardItem* DailyRewardManager::OpenDay() const {
  // The pointer leads into the list and is valid only until the list is rebuilt.
  const auto open = std::ranges::find_if(dailyRewardItemInfos,
                                         [](const DailyRewardItem& item) { return !item.wasClaim && !item.isLock; });
  return open == dailyRewardItemInfos.end() ? nullptr : &*open;
}

void DailyRewardManager::Open() {
  // The player may have come to own a gift since the list was loaded, so it is replaced before the
  // panel shows it.
  ReplaceOwned();
  if (OpenDay()) DailyRewardPanel::Open();
}

void DailyRewardManager::Claim() {
  const DailyRewardItem* open = OpenDay();
  if (!open) return;
  // Copied, because the loop below changes the item that the pointer leads to. Once it is marked
  // as taken, the next gift is still locked, so a second call finds nothing to give.
  const DailyRewardItem day = *open;
  const GiftPanelReward reward{day.giftRewardType, std::to_string(day.dailyValue)};
  std::vector<GiftPanelReward> given;
  {
    const Preferences::Hold hold;
    for (DailyRewardItem& item : dailyRewardItemInfos) item.wasClaim |= item.dailyId == day.dailyId;
    if (day.dailyId == dailyRewardItemInfos.back().dailyId) PlayerData::Save(completedKey, 1);
    PlayerData::Save(seriesKey, currentDailyRewardId_);
    NoteClaim(day.dailyId);
    given = Rewards::Give(std::vector{reward}, {"DailyReward", "DailyReward", "DailyReward"});
  }
  if (day.giftRewardType == GiftRewardType::ticket_donate) {
    Social::Transaction("Spin_Donate_Ticket", "donate_ticket_small", 0);
  }
  Social::AddClientResource("DailyReward_" + NameOf(day.giftRewardType) + "_" + reward.value);
  NotificationsManager::SetNotification("DailyReward");
  CloseSign();
  DailyRewardPanel::Close();
  GiftPanelUIHelper::Init(given, congratulations);
  // The claim is noted a second time when the server's time arrives, which corrects the moment
  // from which the next day is counted. Without an answer the first note stands.
  ServerClock::Ask([id = day.dailyId] {
    NoteClaim(id);
    ProfileUpload::SaveOnline();
  });
}

}  // namespace veloria
