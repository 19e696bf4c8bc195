/*
 * Reads both parts of a loot box with the reader for lists of challenges, by wrapping each single
 * record in a list of one.
 */
#include "rewards/LootBoxData.h"

#include "base/Json.h"

namespace veloria {

namespace {

Challenge ReadRecord(const Json& json) {
  Json list = Json::List();
  list.Add(json);
  return Challenge::ReadList(list).at(0);
}

}  // namespace

LootBoxData LootBoxData::Read(const Json& json) { return {ReadRecord(json["configs"]), ReadRecord(json["rewards"])}; }

}  // namespace veloria
