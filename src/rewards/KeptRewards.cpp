/*
 * Hands a reward straight to the taker of its kind, or appends it to that kind's list in one saved
 * JSON record until a taker registers.
 */
#include "rewards/KeptRewards.h"

#include <map>

#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

constexpr const char* preference = "kept_rewards";

std::map<std::string, KeptRewards::Taker, std::less<>>& Takers() {
  static std::map<std::string, KeptRewards::Taker, std::less<>> takers;
  return takers;
}

void Hand(const KeptRewards::Taker& taker, const std::string& value) {
  // A taker that throws ends only its own call, so the rewards after it are still handed over.
  log::Guard("A kept reward", [&] { taker(value); });
}

}  // namespace

void KeptRewards::Keep(std::string_view kind, const std::string& value) {
  if (const auto taker = Takers().find(kind); taker != Takers().end()) return Hand(taker->second, value);
  Json kept = Preferences::GetRecord(preference);
  Json& values = kept.FindOrAdd(kind);
  if (!values.IsList()) values = Json::List();
  values.Add(value);
  PlayerData::Save(preference, kept.Write());
}

void KeptRewards::Register(std::string_view kind, Taker taker) {
  Takers().erase(std::string(kind));
  if (!taker) return;
  const Taker& registered = Takers()[std::string(kind)] = std::move(taker);
  Json kept = Preferences::GetRecord(preference);
  const Json* values = kept.Find(kind);
  if (!values) return;
  // Copied because `values` points into `kept`, from which the kind is removed next. The record is
  // saved before the takers run, so that it can't overwrite what they keep themselves.
  const Json taken = *values;
  kept.Remove(kind);
  PlayerData::Save(preference, kept.Write());
  for (const Json& value : taken.Entries()) Hand(registered, value.As<std::string>());
}

}  // namespace veloria
