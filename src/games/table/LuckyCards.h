#pragma once

#include "engine/Component.h"

namespace veloria {

// The lucky cards that a player owns: each of them gives the player better cards in one offline game.
class LuckyCards : public Component {
 public:
  static inline Ref<LuckyCards> instance;

  Ref<Object> luckyShine;  // the glow on the button for using a lucky card

  // `isLucky` tells whether the player gets especially good cards in the present hand, and `luckyMan` whether they may
  // get them in every hand of this game. `isLuckyMan` tells whether they have used a lucky card for this.
  bool isLucky = false;
  bool luckyMan = false;
  bool isLuckyMan = false;

  // Gives the player good cards in the next game, as if they had used a lucky card. They lose no card for it.
  void Give() { isLucky = luckyMan = true; }
  // Selects a lucky card for the next game, or deselects it.
  void SelectLucky();
  // Some players get good cards in the next offline game without using a lucky card: all new players, and sometimes
  // players who have lost several hands. This function decides whether the player is one of them.
  void NeedChance();
  // Called after each hand. If the player may get especially good cards in this game, chance decides whether the next
  // hand is such a hand. Lost hands are counted, because after several of them the player may get good cards in a later
  // game.
  void CountHand(bool hasWon, int hands);
  // Sets whether the player has used a lucky card, and so gets especially good cards in this game.
  void Set(bool hasLuck);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
