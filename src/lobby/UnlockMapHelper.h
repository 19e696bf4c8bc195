#pragma once

#include <vector>

#include "base/Words.h"
#include "engine/Component.h"
#include "maps/MapInfo.h"

namespace veloria {

class Translation;
class Text;
class UnlockItem;

// Tells which maps a new level has opened, and leads there.
class UnlockMapHelper : public Component {
 public:
  static inline Ref<UnlockMapHelper> Instance;

  Ref<Object> unlockPanel;
  Ref<Object> unlockContent;
  Ref<UnlockItem> unlockItem;   // copied for each map
  std::vector<Picture> frames;  // for one map after the other
  Ref<Text> unlockLevelText;
  Ref<Translation> unlockLevelLine;
  Ref<Translation> unlockTitle;

  // Shows the panel for a while, or until the player closes it, when there is something to tell. Whoever plays on
  // already is told when he is back in the menu.
  Routine IECheckLevel();
  // Reports the player's new level, and notes the maps that it opens, to announce them once.
  void CheckLevel();
  void ClosePanel();
  // Opens the list at the last map that was announced.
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
  // The maps that were noted, also in an earlier run, and not yet announced.
  static std::vector<Unlock> Untold();
  Routine TellInMenu();
  Routine TellOfMaps();
  void ShowMaps(const std::vector<Unlock>& maps);

  std::optional<Unlock> mapToGo_;
  RoutineHandle telling_;
};

}  // namespace veloria
