#pragma once

#include "engine/Component.h"

namespace veloria {

// The lucky cards that a player owns: each of them gives the player better cards in one offline game.
class LuckyCards : public Component {
 public:
  static inline Ref<LuckyCards> instance;

  Ref<Object> luckyShine;  // the glow on the button for using a lucky card

  // Whether the player has luck with the cards: in the current hand, through the whole game, and because they paid for
  // it.
  bool isLucky = false;
  bool luckyMan = false;
  bool isLuckyMan = false;

  // Gives the player luck for the next game, without using up a lucky card.
  void Give() { isLucky = luckyMan = true; }
  // Selects a lucky card for the next game, or deselects it.
  void SelectLucky();
  // Decides whether the player gets good cards in the next offline game without using a lucky card: new players do, and
  // sometimes those who have lost many games.
  void NeedChance();
  // Called after each hand. In a game with luck, it is decided at random whether the next hand has luck, too. Lost
  // hands are counted, since several of them may bring luck in a later game.
  void CountHand(bool hasWon, int hands);
  // Sets whether the player has luck through a whole game.
  void Set(bool hasLuck);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
