#pragma once

#include "engine/Component.h"

namespace veloria {

// The lucky cards that a player owns: each of them gives the player better cards in one offline game.
class LuckyCards : public Component {
 public:
  static inline Ref<LuckyCards> instance;

  // The glow on the button for lucky cards, shown while the player has selected one for the next game.
  Ref<Object> luckyShine;

  // Lucky players get especially good cards. `isLucky` tells whether the player gets them in the present hand,
  // `luckyMan` whether they may also get them in the later hands of this game, and `isLuckyMan` whether they have used
  // a lucky card for this.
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

  static void Describe(Type& type);
};

}  // namespace veloria
