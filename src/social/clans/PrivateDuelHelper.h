#pragma once

#include "engine/Component.h"
#include "games/maps/OnlineGameModeInfo.h"

namespace veloria {

class Image;
class Translation;

// Shows a map on which members of one clan can play against each other just for fun, without prizes.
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
  static inline Ref<PrivateDuelHelper> instance;

  Ref<Object> privateDuelParent;
  // Covers the part of the screen for duels between members of the clan while no such duels are possible.
  Ref<Object> privateDuelDisable;

  // Reads from the catalogue of game maps at which of them members of one clan can play against each other. Called at
  // the start of the game.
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
