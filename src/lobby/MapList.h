#pragma once

#include <set>

#include "engine/Component.h"
#include "maps/MapInfo.h"

namespace veloria {

class MapCard;
class SnapScrollHelper;
class Translation;

// A list of maps' cards, of which the one in the middle can be entered.
class MapList : public Component {
 public:
  Ref<SnapScrollHelper> snapScrollHelper;
  Ref<Object> missing;  // covers the start key of a map that is closed to the player, and says why
  Ref<Translation> missingText;
  Ref<Object> guide;  // the word of guidance over a start key that works

  // Lists the maps of one kind of game where the player left them; at first at the last one that suits the player.
  // `slot` is where the list remembers its place.
  void ShowMaps(MapType mapType, int slot);
  // Goes to one of the listed maps.
  void GotoMap(int mapIndex);
  // Brings the listed cards in line with what the player has.
  void ShowState();
  // Enters the map whose card is in the middle, or what else it leads to.
  void StartPresentMap();

  void Awake() override;
  static void Describe(Type& type);

 protected:
  // From the start on, the key shows whether the present map can be played.
  void FollowList();
  virtual void ShowStart();
  // Whether a list may open at this map: the player can enter and pay for it.
  virtual bool Suits(const MapCard& card) const;
  // The object of the card in the middle; null in an empty list.
  Object* Present() const;

 private:
  // Those of all games, and those that are listed, in their order.
  std::vector<MapCard*> Cards() const;
  std::vector<MapCard*> Listed() const;

  // Where the list opens when he sees it for the first time.
  void ChoosePlace();

  std::set<int> placed_;  // slots that he has seen, or to whose map something led him
};

}  // namespace veloria
