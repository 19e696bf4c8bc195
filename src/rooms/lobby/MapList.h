#pragma once

#include <set>

#include "engine/Component.h"
#include "games/maps/MapInfo.h"

namespace veloria {

class MapCard;
class SnapScrollHelper;
class Translation;

// A list of cards, one for each map on which the player can play. The button below the list starts a game on the map
// whose card is in the middle.
class MapList : public Component {
 public:
  Ref<SnapScrollHelper> snapScrollHelper;
  // Covers the start button if the player can't enter the map whose card is in the middle, and says why.
  Ref<Object> missing;
  Ref<Translation> missingText;
  Ref<Object> guide;  // the hint above the start button, shown if the player can start a game

  // Shows the maps of one game. The list scrolls to the position that it had when the player last saw these maps. The
  // first time, it scrolls to the last map whose fee is at most a tenth of what the player has, because one lost game
  // shouldn't cost more. If there is none, it scrolls to the one that costs least. `slot` is the number under which the
  // position is remembered.
  void ShowMaps(MapType mapType, int slot);
  // Scrolls the list to the card of one game map.
  void GotoMap(int mapIndex);
  // Updates the maps' cards in the list after the player's money or level has changed.
  void ShowState();
  // Starts a game on the map whose card is in the middle of the list. If the card advertises something else, opens
  // that.
  void StartPresentMap();

  void Awake() override;
  static void Describe(Type& type);

 protected:
  // Shows on the start button whether the player can enter the map whose card is in the middle.
  void FollowList();
  virtual void ShowStart();
  // Whether the list may open at this map when the player sees it for the first time. By default this is so if they can
  // enter it.
  virtual bool Suits(const MapCard& card) const;
  // The card in the middle of the list, or null if the list is empty.
  Object* Present() const;

 private:
  // `Cards` returns the cards of all maps. `Listed` returns only those that the list shows now, because they belong to
  // the selected game.
  std::vector<MapCard*> Cards() const;
  std::vector<MapCard*> Listed() const;

  // When the player sees the maps of a game for the first time, chooses the map to which the list scrolls.
  void ChoosePlace();

  // The games whose maps the player has already seen. When the player returns to them, the list has the same scroll
  // position as before.
  std::set<int> placed_;
};

}  // namespace veloria
