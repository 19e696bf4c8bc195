#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

struct Achievement;
class Bar;
class Image;
class Translation;

// Shows an achievement, with a star for each level above the first. It is an achievement of this player or of another
// one.
class UIAchievement : public Component {
 public:
  Ref<Image> achievementImg;
  Ref<Translation> description;
  Ref<Bar> bar;  // shows the progress towards the achievement; only for the player's own achievements
  Ref<Translation> achievementTxt;
  std::vector<Ref<Object>> starts;

  void Init(const Achievement& achievement, int winCount);
  // Shows an achievement from another player's record. If this version doesn't know the achievement, it is hidden.
  void LeaderBoardInit(int achievementIndex, int achievementLevel);
  void ShowDescription();
  // Called by a list to fill this cell. `index` is the position in the list of all achievements.
  void SetData(int index);
  static void Describe(Type& type);

 private:
  void ShowStars(int level);
};

}  // namespace veloria
