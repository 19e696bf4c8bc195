#pragma once

#include "app/GameFlow.h"
#include "app/GameSettings.h"
#include "app/MapCatalogue.h"
#include "app/PresentGame.h"
#include "app/economy/Economy.h"
#include "app/economy/GameRewards.h"
#include "app/economy/LastGames.h"
#include "app/economy/LuckyCards.h"
#include "app/economy/ProfileUpload.h"
#include "engine/Component.h"
#include "games/cardtable/HokmTable.h"
#include "games/cardtable/OfflineStart.h"

namespace veloria {

// The root of the main scene: what all of the game reaches for, joined from one base class for each subject. Add yours
// here by name only; its members live in its own header.
class GameManager final : public Component,
                          public GameSettings,
                          public Economy,
                          public MapCatalogue,
                          public GameFlow,
                          public LuckyCards,
                          public GameRewards,
                          public ProfileUpload,
                          public LastGames,
                          public PresentGame,
                          public OfflineStart,
                          public HokmTable {
 public:
  static constexpr int awakeOrder = -100;  // its configuration is there before anyone else wakes
  static inline Ref<GameManager> instance;

  void Awake() override;
  void Start() override;
  static void Describe(Type& type);
};

}  // namespace veloria
