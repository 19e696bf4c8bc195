#pragma once

#include "engine/Component.h"

namespace veloria {

// Lucky cards help through one game against computer players.
class LuckyCards : public Component {
 public:
  static inline Ref<LuckyCards> instance;

  Ref<Object> luckyShine;  // on the button that takes one

  // Luck helps with the cards: now, through the whole game, and because the player paid for it.
  bool isLucky = false;
  bool luckyMan = false;
  bool isLuckyMan = false;

  // Luck for the next game that costs no card.
  void Give() { isLucky = luckyMan = true; }
  // Takes one for the next game, or puts it back.
  void SelectLucky();
  // New players are lucky, and sometimes those who have lost much.
  void NeedChance();
  // After each hand: a lucky player's luck comes and goes, and lost hands bring it nearer.
  void CountHand(bool hasWon, int hands);
  // With luck or without it, through a whole game.
  void Set(bool hasLuck);

  void Awake() override { instance = this; }
  static void Describe(Type& type);
};

}  // namespace veloria
