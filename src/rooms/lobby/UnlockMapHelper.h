#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "games/maps/MapInfo.h"

namespace veloria {

class Translation;
class Text;
class UnlockItem;

// Tells players which maps they can enter since they reached a new level, and leads to these maps.
class UnlockMapHelper : public Component {
 public:
  static inline Ref<UnlockMapHelper> instance;

  Ref<Object> unlockPanel;
  Ref<Object> unlockContent;
  // The template that is copied for each map in the window that announces newly opened maps.
  Ref<UnlockItem> unlockItem;
  // Coloured frames for the maps in the window that announces them; each map gets the next frame.
  std::vector<Picture> frames;
  Ref<Text> unlockLevelText;
  Ref<Translation> unlockLevelLine;
  Ref<Translation> unlockTitle;
  Ref<Translation> unlockKey;

  // Shows a window with the maps that the player's new level has opened, until the player closes it. A player who is in
  // a game sees it later, in the menu.
  Routine IECheckLevel();
  // Reports the player's new level to analytics, and notes the maps that it opens, so that they are announced once.
  void CheckLevel();
  void ClosePanel();
  // Opens the list of maps and scrolls to the last one of the maps about which the player was told. If friends await
  // the player at the next table, only closes the window.
  void GoToUnlockMap();

  void Start() override;
  static void Describe(Type& type);

 private:
  struct Unlock {
    std::string key;
    Words name;
    Picture icon;
    MapType mapType;
    int index;
    bool isOnline;
  };
  static void Note(const MapInfo& map);
  // The maps that the player's level has made available, but about which the player hasn't been told yet.
  static std::vector<Unlock> UnannouncedMaps();
  Routine TellInMenu();
  Routine TellOfMaps();
  void ShowMaps(const std::vector<Unlock>& maps);

  std::optional<Unlock> mapToGo_;
  RoutineHandle telling_;
};

}  // namespace veloria
