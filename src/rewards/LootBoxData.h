#pragma once

#include "services/settings/Challenge.h"

namespace veloria {

// The content of a loot box: how it is opened, and what it may contain. Social::GetLootBoxData loads it.
struct LootBoxData {
  Challenge Configs;
  Challenge Rewards;

  // Reads the back end's record of a loot box. Throws Error if that is impossible.
  static LootBoxData Read(const Json& json);
};

}  // namespace veloria
