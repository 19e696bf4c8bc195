#pragma once

#include "engine/Component.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class Image;
class Translation;

// A map on which members of one clan play with each other, for nothing but joy.
class PrivateDuelItem : public Component {
 public:
  Ref<Translation> mapName;
  Ref<Image> mapIcon;

  void Init(OnlineMapRecord info);
  void OnClickStartBtn();
  static void Describe(Type& type);

 private:
  OnlineMapRecord info_;
};

// The choice between the season's wars and duels within the clan. Duels within the clan are closed while a season is
// played.
class PrivateDuelHelper : public Component {
 public:
  static inline Ref<PrivateDuelHelper> Instance;

  Ref<Object> privateDuelParent;
  Ref<Object> privateDuelDisable;  // covers the maps while they are closed

  // Reads from the catalogue on which maps members of one clan can play with each other. Called at the start of the
  // game.
  static void Init();
  // Shows the tile that leads to the season's wars between clans.
  void InClanWar();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  static inline std::vector<OnlineMapRecord> maps_;
};

}  // namespace veloria
