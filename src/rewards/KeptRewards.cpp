#include "rewards/KeptRewards.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"

namespace veloria {

namespace {

constexpr const char* preference = "kept_rewards";

Json Kept() {
  Json kept = Json::Record();
  log::Guard(preference, [&] {
    Json stored = Json::Parse(Preferences::GetString(preference, "{}"));
    stored.Members();
    kept = std::move(stored);
  });
  return kept;
}

}  // namespace

void KeptRewards::Keep(std::string_view kind, const std::string& value) {
  Json kept = Kept();
  Json& values = kept.At(kind);
  if (!values.IsList()) values = Json::List();
  values.Add(value);
  PlayerData::Save(preference, kept.Write());
}

std::vector<std::string> KeptRewards::Take(std::string_view kind) {
  Json kept = Kept();
  std::vector<std::string> taken;
  if (const Json* values = kept.Find(kind)) {
    for (const Json& value : values->Entries()) taken.push_back(value.As<std::string>());
  }
  kept.Remove(kind);
  PlayerData::Save(preference, kept.Write());
  return taken;
}

}  // namespace veloria
