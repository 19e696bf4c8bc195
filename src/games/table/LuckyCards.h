#pragma once

#include "engine/Component.h"

namespace veloria {

// The lucky cards that a player owns: each of them gives the player luck through one offline game.
class LuckyCards : public Component {
 public:
  static inline Ref<LuckyCards> instance;

  Ref<Object> luckyShine;  // shines on the button that takes a card

  // Whether the player has luck with the cards: now, through the whole game, and because they paid for it.
  bool isLucky = false;
  bool luckyMan = false;
  bool isLuckyMan = false;

  // Gives the player luck for the next game, without using up a lucky card.
  void Give() { isLucky = luckyMan = true; }
  // Chooses a lucky card for the next game, or puts the chosen one back.
  void SelectLucky();
  // Decides whether the player gets help in the next offline game without a lucky card: new players do, and sometimes
  // those who have lost much.
  void NeedChance();
  // Called after each hand. In a game with luck, chance decides anew whether the next hand has it. Lost hands are
  // counted, since several of them may bring luck in a later game.
  void CountHand(bool hasWon, int hands);
  // Sets whether the player has luck through a whole game.
  void Set(bool hasLuck);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
