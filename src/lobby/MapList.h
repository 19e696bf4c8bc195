#pragma once

#include <set>

#include "engine/Component.h"
#include "maps/MapInfo.h"

namespace veloria {

class MapCard;
class SnapScrollHelper;
class Translation;

// A list of maps' cards. The player can enter the map whose card is in the middle.
class MapList : public Component {
 public:
  Ref<SnapScrollHelper> snapScrollHelper;
  Ref<Object> missing;  // covers the start button if the player can't enter the map, and tells why
  Ref<Translation> missingText;
  Ref<Object> guide;  // the hint above the start button, shown if the button works

  // Lists the maps of one kind of game, and scrolls to where the player left the list. The first time, it opens at the
  // last map that suits the player. `slot` is the number under which the scroll position is remembered.
  void ShowMaps(MapType mapType, int slot);
  // Scrolls to one of the listed maps.
  void GotoMap(int mapIndex);
  // Updates the listed cards for the player's money and level.
  void ShowState();
  // Enters the map whose card is in the middle, or opens what else this card leads to.
  void StartPresentMap();

  void Awake() override;
  static void Describe(Type& type);

 protected:
  // Shows on the start button whether the player can enter the map whose card is in the middle.
  void FollowList();
  virtual void ShowStart();
  // Whether a list may open at this map: the player can enter the map and pay its fee.
  virtual bool Suits(const MapCard& card) const;
  // The card in the middle of the list, or null if the list is empty.
  Object* Present() const;

 private:
  // `Cards` gives the cards of all games, and `Listed` only those of the game whose maps are shown.
  std::vector<MapCard*> Cards() const;
  std::vector<MapCard*> Listed() const;

  // Chooses the map at which the list opens when the player sees it for the first time.
  void ChoosePlace();

  // The lists whose scroll position is kept, because the player has seen them or was led to one of their maps.
  std::set<int> placed_;
};

}  // namespace veloria
