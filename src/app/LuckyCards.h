#pragma once

#include "engine/Type.h"

namespace veloria {

// Lucky cards help through one game against computer players, as part of GameManager.
class LuckyCards {
 public:
  // Takes one for the next game, or puts it back.
  void SelectLucky();
  // Uses up the one that was taken.
  void DecreaseLucky();

  static void Describe(Type& type);
};

}  // namespace veloria
