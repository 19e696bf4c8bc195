#pragma once

#include "engine/Type.h"

namespace veloria {

// Lucky cards help through one game against computer players, as part of GameManager.
class LuckyCards {
 public:
  // Luck helps with the cards: now, through the whole game, and because the player paid for it.
  bool isLucky = false;
  bool luckyMan = false;
  bool isLuckyMan = false;

  void IncreaseLucky(int value);
  // Takes one for the next game, or puts it back.
  void SelectLucky();
  // Uses up the one that was taken.
  void DecreaseLucky();
  // After each hand: a lucky player's luck comes and goes.
  void CheckForLucky();

  static void Describe(Type& type);
};

}  // namespace veloria
