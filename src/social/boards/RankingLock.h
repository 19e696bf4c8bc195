#pragma once

#include "games/progression/LevelLock.h"

namespace veloria {

// The lock on a button that opens the rankings; the configuration decides from which level on players can use the
// button.
class RankingLock : public LevelLock {
 public:
  void SayWhy();

  bool IsClosed() const override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
