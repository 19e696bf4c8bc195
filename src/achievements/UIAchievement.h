#pragma once

#include <vector>

#include "engine/Component.h"

namespace veloria {

struct Achievement;
class Bar;
class Image;
class Text;
class Translation;

// One achievement with its stars, the player's own or that of somebody else.
class UIAchievement : public Component {
 public:
  Ref<Image> achievementImg;
  Ref<Translation> description;
  Ref<Bar> bar;  // with its text, only where the player's own are shown
  Ref<Text> achievementTxt;
  std::vector<Ref<Object>> starts;

  void Init(const Achievement& achievement, int winCount);
  // From another player's record. One that this version doesn't know is hidden.
  void LeaderBoardInit(int achievementIndex, int achievementLevel);
  void ShowDescription();
  // For lists: the number of an achievement of one's own.
  void SetData(int index);
  static void Describe(Type& type);

 private:
  void ShowStars(int level);
};

}  // namespace veloria
