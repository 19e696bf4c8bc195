#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "maps/MapInfo.h"

namespace veloria {

class Animation;
class Graphic;
class Image;
class Text;
class Translation;
class UIAchievement;

// The card of one map: its place, what it costs and pays, and what keeps the player out. Offline and online cards
// differ in what a tap leads to.
class MapCard : public Component {
 public:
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
  Ref<UIAchievement> uIAchievement;  // counts the games that were won here
  Ref<Object> vip;
  Ref<Image> vipImage;
  Ref<Object> noFlight;  // covers a closed map
  Ref<Object> lvlCondition;
  Ref<Object> lock;  // on that cover
  Ref<Text> lvlConditionText;
  Ref<Animation> anim;
  Ref<Image> frame;
  std::vector<Picture> frames;  // the one nearest to the map's colour is taken
  std::vector<Color> frameColors;
  Ref<Graphic> shade;  // lies over cards that are not in the middle

  virtual const MapInfo& Map() const = 0;
  // The tap on the card.
  virtual void CheckUserEnter() = 0;
  // What the player has of the money that the map costs.
  virtual int Purse() const = 0;
  // The least that he needs of it.
  virtual int Price() const { return Map().pay; }

  bool HasLevel() const;
  // Whether he may enter and can pay.
  virtual bool CanPlay() const;
  // A fee that is too high is red; a map of a higher level is locked.
  virtual void ShowState();
  void ShowAchievement();
  // Shakes the card when its VIP gate stays closed.
  void PlayVipAnimation();
  // What keeps him out whatever he has, for the key below the list; empty texts when nothing does.
  virtual Words Missing() const;

  void LateUpdate() override;
  static void Describe(Type& type);

 protected:
  void ShowMap(Color color);

 private:
  void ShowPlayers();
  // Whether he has the VIP that the card's badge asks for.
  bool IsEntitled() const;

  bool hasAchievement_ = false;
};

// Tells that the player's level is too low for a map.
void RefuseForLevel();

}  // namespace veloria
