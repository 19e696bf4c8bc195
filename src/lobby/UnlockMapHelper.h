#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "maps/MapInfo.h"

namespace veloria {

class Translation;
class Text;
class UnlockItem;

// Announces the maps that a new level has opened, and leads to them.
class UnlockMapHelper : public Component {
 public:
  static inline Ref<UnlockMapHelper> Instance;

  Ref<Object> unlockPanel;
  Ref<Object> unlockContent;
  Ref<UnlockItem> unlockItem;   // the template that is copied for each new map
  std::vector<Picture> frames;  // the pictures of frames for the new maps, used by turns
  Ref<Text> unlockLevelText;
  Ref<Translation> unlockLevelLine;
  Ref<Translation> unlockTitle;

  // Shows the panel with the new maps, if there are any, for some seconds or until the player closes it. A player who
  // is in a game is told when they are back in the menu.
  Routine IECheckLevel();
  // Reports the player's new level to analytics, and notes the maps that it opens, so that they are announced once.
  void CheckLevel();
  void ClosePanel();
  // Opens the list of maps at the last map that was announced.
  void GoToUnlockMap();

  void Awake() override { Instance = this; }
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
  // The maps that a new level has opened, perhaps in an earlier run, and that weren't announced yet.
  static std::vector<Unlock> Untold();
  Routine TellInMenu();
  Routine TellOfMaps();
  void ShowMaps(const std::vector<Unlock>& maps);

  std::optional<Unlock> mapToGo_;
  RoutineHandle telling_;
};

}  // namespace veloria
