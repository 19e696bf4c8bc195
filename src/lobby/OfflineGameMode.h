#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "maps/OfflineGameModeInfo.h"

namespace veloria {

class Animation;
class Graphic;
class Image;
class Text;
class Translation;

// The card of one offline map: what it costs and pays, who may enter, and the way from a tap to the game.
class OfflineGameMode : public Component {
 public:
  // False while a start is on its way; no other card then reacts. Whoever refuses or begins the game sets it again.
  static inline bool CanOpenMap = true;

  OfflineMapRecord info;

  Ref<Image> mapImage;
  Ref<Image> gameSign;
  Ref<Graphic> mapShine;
  Ref<Translation> mapName;
  Ref<Translation> playersCount;
  Ref<Text> fee;
  Ref<Text> coinReward;
  Ref<Text> cupReward;
  Ref<Text> xpReward;
  Ref<Text> winCondition;
  Ref<Translation> winConditionTitle;
  Ref<Object> vip;
  Ref<Image> vipImage;
  Ref<Object> noFlight;  // covers a closed map
  Ref<Object> lvlCondition;
  Ref<Object> lock;  // on that cover
  Ref<Text> lvlConditionText;
  Ref<Animation> anim;  // shakes when the VIP gate stays closed
  Ref<Image> frame;
  std::vector<Picture> frames;  // the one nearest to the map's colour is taken
  std::vector<Color> frameColors;
  Ref<Graphic> shade;  // lies over cards that are not in the middle

  void OfflineInit(OfflineMapRecord map);
  // Red when the player has less.
  void ShowFee(int coins);
  void ShowLevel(int level);

  // The tap on the card.
  void CheckUserEnter();
  // The way into the game, also taken by an interrupted one.
  void StartMap();

  void Start() override { CanOpenMap = true; }
  void LateUpdate() override;
  static void Describe(Type& type);

 private:
  void ShowPlayers();
  bool HasLevel() const;
  Routine CheckForReward();
  void OpenMap();
};

}  // namespace veloria
