#pragma once

#include "engine/Component.h"
#include "maps/OnlineGameModeInfo.h"

namespace veloria {

class Image;
class Translation;

// A map on which members of one clan play against each other just for fun, without prizes.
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

// The page on which a clan's member chooses between duels against other clans and duels against members of their own
// clan. The latter are closed during a season.
class PrivateDuelHelper : public Component {
 public:
  static inline Ref<PrivateDuelHelper> Instance;

  Ref<Object> privateDuelParent;
  Ref<Object> privateDuelDisable;  // covers the duels between members of the clan while these are closed

  // Reads from the catalogue on which maps members of one clan can play with each other. Called at the start of the
  // game.
  static void Init();
  // Shows the button that leads to the season's duels between clans.
  void InClanWar();

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);

 private:
  static inline std::vector<OnlineMapRecord> maps_;
};

}  // namespace veloria
