#pragma once

#include "settings/Challenge.h"

namespace veloria {

// The content of a loot box: how it is opened, and what it may contain. Social::GetLootBoxData loads it.
struct LootBoxData {
  Challenge Configs;
  Challenge Rewards;

  // Throws Error if the JSON is no such record.
  static LootBoxData Read(const Json& json);
};

}  // namespace veloria
