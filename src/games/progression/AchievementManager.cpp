/*
 * Derives the levels of achievements from stored counts, which are wins on a map or separate
 * counters. The two Check functions first store a higher count and then call Init, which reads all
 * counts again, works out the levels, announces the new ones and saves them. The list of
 * achievements is read once and then shared, so a level set by one call is the one that the next
 * call compares with.
 */
#include "games/progression/AchievementManager.h"

#include "base/Log.h"
#include "base/Replace.h"
#include "engine/draw/PictureSource.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "games/progression/Deeds.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

// Some achievements count other things than won games, for example purchases or gifts. These are the names of the
// preferences in which their counts are stored.
const std::map<std::string, const char*, std::less<>>& Counters() {
  static const std::map<std::string, const char*, std::less<>> keys = {
      {"challenge", "challenge_complete"}, {"BuyGift", "buy_gift_count"},      {"H_Kot", "hakem_kot"},
      {"Purchase", "purchase_count"},      {"Predict", "achievement_predict"}, {"Donation", "achievement_donation"},
      {"Varzan", "achievement_varzan"}};
  return keys;
}

// Reads an achievement's picture. An achievement for winning at the tables of a place such as Egypt shows that place.
Picture ReadBadge(const Json& entry) {
  if (!entry.Has("place")) return Picture::Named(entry["picture"].As<std::string>());
  constexpr Rect window{15, 15, 70, 70};
  constexpr float zoom = 1.3f;
  return WithWindow(Picture::Named("achievements/place"), window,
                    Picture::Named("places/" + entry["place"].As<std::string>()), zoom);
}

std::vector<Achievement> ReadAchievements() {
  const Json file = ReadAsset("achievements.json");
  // Put into the descriptions when the list is first read; a later change of this setting doesn't
  // reach them.
  const std::string supporterLevel = std::to_string(GameSettings::VarzanSupporterMinLevel());
  std::vector<Achievement> all;
  for (const Json& entry : file["achievements"].Entries()) {
    Achievement& achievement = all.emplace_back();
    achievement.type = entry["type"].As<std::string>();
    achievement.sprite = ReadBadge(entry);
    for (const Json& step : entry["steps"].Entries()) achievement.achievementCondition.push_back(step.As<int>());
    const Words words = ReadWords(entry);
    achievement.description = {.fa = ReplaceAll(words.fa, "{level}", supporterLevel),
                               .en = ReplaceAll(words.en, "{level}", supporterLevel)};
  }
  return all;
}

// Two maps have got new names. Copies the numbers of the games played there from the old names to the new ones.
Json WithNewNames(Json games) {
  for (const auto& [old, present] : {std::pair("GlobalDuel", "GlobalDuelV2"), std::pair("Duel", "HokmDuel")}) {
    // Copies only while the new name is missing. {"Duel": 12} gets "HokmDuel": 12, and when that
    // has grown to 15, the next run leaves it alone.
    if (games.Has(old) && !games.Has(present)) games.Set(present, Json(games[old]));
  }
  return games;
}

}  // namespace

Achievement::Progress Achievement::ProgressOf(int count) const {
  const auto reached = static_cast<std::size_t>(level);
  // At the highest level there is no next step, so the progress is empty.
  if (reached >= achievementCondition.size()) return {};
  const int last = reached == 0 ? 0 : achievementCondition[reached - 1];
  // Counts from the last step reached, not from zero. With steps 10, 50, 100, level 1 and a count
  // of 30, this gives 20 of 40. The steps must therefore be in rising order.
  return {count - last, achievementCondition[reached] - last};
}

std::vector<Achievement>& AchievementManager::achievements() {
  static std::vector<Achievement> all = ReadAchievements();
  return all;
}

int AchievementManager::GetWinCount(const std::string& type) {
  // The challenge takes its number from its counter even if the win records have an entry of that
  // name.
  if (type != "challenge") {
    for (const Json& wins : {Economy::WinOffline(), Economy::WinOnline()}) {
      if (wins.Has(type)) return wins.GetOr(type, 0);
    }
  }
  const auto counter = Counters().find(type);
  // A type that is in neither the records nor the counters counts as 0.
  return counter == Counters().end() ? 0 : Preferences::GetInt(counter->second);
}

// With `checkNewAchievement` the levels can only rise and new ones are announced; without it they
// are set quietly to what the counts give.
void AchievementManager::Init(bool checkNewAchievement) {
  log::Guard("AchievementManager Init Error", [&] {
    // Must come before the counting, or wins stored under an old map name would be missed.
    MigrateOldData();
    for (Achievement& achievement : achievements()) {
      const int count = GetWinCount(achievement.type);
      // The level is the number of steps reached: with steps 10, 50, 100 and a count of 60 it is
      // 2.
      const int level = static_cast<int>(
          std::ranges::count_if(achievement.achievementCondition, [&](int threshold) { return count >= threshold; }));
      // Compared before the level is overwritten below. A count that passes two steps at once is
      // announced once, with the higher level.
      const bool isNew = checkNewAchievement && level > achievement.level;
      // While the game runs, an achievement never loses a level that was reached. Only when another player signs in on
      // this device, the level may become lower.
      achievement.level = checkNewAchievement ? std::max(level, achievement.level) : level;
      if (isNew) reached.Invoke(achievement);
    }
    SaveAchievements();
    Economy::gamesCounted.Invoke();
  });
}

void AchievementManager::MigrateOldData() {
  const Json wins = Economy::WinOnline();
  // Writes only if a name was really added, so later calls leave the stored record untouched.
  if (const Json renamed = WithNewNames(wins); renamed != wins) Economy::SetWinOnline(renamed);
  const Json losses = Economy::LoseOnline();
  if (const Json renamed = WithNewNames(losses); renamed != losses) Economy::SetLoseOnline(renamed);
}

void AchievementManager::SaveAchievements() {
  Json levels = Json::List();
  const std::vector<Achievement>& all = achievements();
  for (std::size_t i = 0; i < all.size(); ++i) {
    // The list holds pairs of index and level, without those at level 0: levels 2, 0, 1 become [0,
    // 2, 2, 1]. The index is the place in achievements.json, so a new order there changes what the
    // stored numbers mean.
    if (all[i].level == 0) continue;
    levels.Add(i);
    levels.Add(all[i].level);
  }
  Preferences::SetString("Achievements", Json(Json::Record{{"Achievements", std::move(levels)}}).WriteIndented());
}

void AchievementManager::CheckAchievement(const std::string& achievement) {
  // A name without a counter adds nothing, but the levels are still checked.
  if (const auto counter = Counters().find(achievement); counter != Counters().end()) {
    PlayerData::Save(counter->second, Preferences::GetInt(counter->second) + 1);
  }
  Init(true);
}

void AchievementManager::CheckMapAchievement(const std::string& map, Mode mode, bool decreaseFromLoses) {
  const bool isOnline = mode == Mode::Online;
  Json losses = isOnline ? Economy::LoseOnline() : Economy::LoseOffline();
  // Takes back one loss along with adding the win: 4 losses and 7 wins become 3 and 8. With no
  // losses stored nothing is subtracted, so the number can't become negative.
  if (decreaseFromLoses && losses.GetOr(map, 0) > 0) {
    losses.Set(map, losses.GetOr(map, 0) - 1);
    isOnline ? Economy::SetLoseOnline(losses) : Economy::SetLoseOffline(losses);
  }
  Json wins = isOnline ? Economy::WinOnline() : Economy::WinOffline();
  wins.Set(map, wins.GetOr(map, 0) + 1);
  // Has to be stored before Init, which reads the wins from Economy again.
  isOnline ? Economy::SetWinOnline(wins) : Economy::SetWinOffline(wins);
  Deeds::Count(map);
  Init(true);
}

}  // namespace veloria
