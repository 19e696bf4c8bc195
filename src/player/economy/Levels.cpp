/*
 * Builds the table of player levels from a JSON asset on first use and keeps it for later calls,
 * so that a level's number is its position in the table.
 */
#include "player/economy/Levels.h"

#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "models/room/Players.h"
#include "player/economy/Balances.h"
#include "services/settings/GameSettings.h"

namespace veloria {

const std::vector<Experience>& Levels() {
  static const std::vector<Experience> levels = [] {
    const Json table = ReadAsset("levels.json");
    // Entry 0 is only a filler, so that level 1 gets index 1.
    std::vector<Experience> read(1);
    for (const Json& group : table["groups"].Entries()) {
      const Picture border = Picture::Named(group["border"].As<std::string>());
      // Each group goes on where the previous one ended, so the groups must be stored with rising
      // `until`: after a group until 5, the next one begins with level 6.
      for (int level = static_cast<int>(read.size()); level <= group["until"].As<int>(); ++level) {
        const int maxValue = group["base"].As<int>() + group["each"].As<int>() * level;
        read.push_back(
            {level + 1, maxValue, border != read.back().avatarBorder, false, border, group.GetChecked("prestige", 0)});
      }
    }
    for (const Json& gift : table["gifts"].Entries()) {
      // `at` throws if a gift names a level beyond the table.
      Experience& level = read.at(gift["level"].As<std::size_t>());
      level.giftCode = gift["code"].As<std::string>();
      level.bringsSouvenir = gift.GetChecked("souvenir", false);
    }
    read.back().lastLvl = true;
    return read;
  }();
  return levels;
}

const Experience& LevelAt(int level) {
  const int last = static_cast<int>(Levels().size()) - 1;
  return Levels()[static_cast<std::size_t>(std::clamp(level, 1, last))];
}

int WornBorder() {
  // The king's border takes precedence over a bought one.
  return GameSettings::Is_King() ? -1 : models::PackBorder(Balances::Level(), Preferences::GetInt("bought_border", -1));
}

}  // namespace veloria
