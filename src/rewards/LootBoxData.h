#pragma once

#include "settings/Challenge.h"

namespace veloria {

// What a loot box holds: how it is opened, and what may be in it. Ask for it with Social::GetLootBoxData.
struct LootBoxData {
  Challenge Configs;
  Challenge Rewards;

  // Throws Error when the JSON is no such record.
  static LootBoxData Read(const Json& json);
};

}  // namespace veloria
