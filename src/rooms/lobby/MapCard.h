#pragma once

#include <utility>
#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "games/maps/MapInfo.h"

namespace veloria {

class Animation;
class Graphic;
class Image;
class Particles;
class Text;
class Translation;
class UIAchievement;

// A map is a place where a game is played for a certain entry fee and prize. Each map has a card in the list of maps,
// which shows this and, if necessary, why the player can't enter. Offline and online maps have derived classes of their
// own.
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
  Ref<UIAchievement> uIAchievement;  // shows the player's achievement for winning games on this map
  Ref<Object> vip;
  Ref<Image> vipImage;
  Ref<Object> noFlight;  // covers the card of a game map that is closed
  Ref<Object> lvlCondition;
  Ref<Object> lock;  // the lock on the card of a map that the player can't enter
  Ref<Text> lvlConditionText;
  Ref<Animation> anim;
  Ref<Image> frame;
  // Card frames in different colours. Each card gets the frame whose colour is most similar to that of its map.
  std::vector<Picture> frames;
  std::vector<Color> frameColors;
  Ref<Graphic> shade;  // a dark layer over the card when it isn't in the middle of the list

  virtual const MapInfo& Map() const = 0;
  // Called when the player taps the card of a map. Starts a game there if the player may enter.
  virtual void CheckUserEnter() = 0;
  // How many coins or tickets the player has, depending on which of them the map's entry fee is paid in.
  virtual int Balance() const = 0;
  // The fewest coins or tickets with which the player can play on this map.
  virtual int Price() const { return Map().pay; }

  bool HasLevel() const;
  // Whether the player may play on this map and can pay its entry fee.
  virtual bool CanPlay() const;
  // Updates what the card of a game map shows. A fee that the player can't pay is red, and a table for a higher player
  // level is locked.
  virtual void ShowState();
  void ShowAchievement();
  // Shakes the card of a map that only VIP members may enter, if the player isn't one.
  void PlayVipAnimation();
  // Tells why the player can't enter the map. The reason is shown on the button below the list; the texts are empty if
  // there is none.
  virtual Words Missing() const;

  void LateUpdate() override;
  static void Describe(Type& type);

 protected:
  void ShowMap(Color color);

 private:
  void ShowEffect();
  void ShowPlayers();
  // Whether the player has the VIP membership that this map requires. True if it requires none.
  bool IsEntitled() const;

  // What moves over the map's picture, and how opaque that is while the card is in the middle of the list.
  std::vector<std::pair<Ref<Particles>, float>> effect_;
  bool hasAchievement_ = false;
};

// The symbol of the game that is played on a map. For duels, this is the symbol of the game in which the two players
// compete.
Picture SignOf(MapType type);

// Tells the player that their level is too low for the game that they have chosen.
void RefuseForLevel();

}  // namespace veloria
