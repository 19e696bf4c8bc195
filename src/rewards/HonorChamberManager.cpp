/*
 * Joins the catalogue of honour cups, which content packs fill too, with the player's own list of
 * won cups, a JSON list of ids in the preferences. At start the built-in cups must enter the
 * catalogue before the descriptions are read, because each description is attached to an entry
 * that is found there by id. The saved list holds only ids, so queries look the cups up anew, and
 * a won cup that the catalogue lacks stays in the list but is left out of the results.
 */
#include "rewards/HonorChamberManager.h"

#include "base/AtStart.h"
#include "base/FindBy.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "base/Words.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Assets.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "services/packs/AssetBundleManager.h"
#include "services/settings/Configuration.h"

namespace veloria {

namespace {

using Cup = AssetBundlePack::Cup;

constexpr const char* cupsKey = "chamber_cups";

VELORIA_AT_START { StartSteps::Register("HonorChamberManager.Init", &HonorChamberManager::Init); }

std::vector<Cup>& Catalogue() { return Catalogues::Get().cupData; }

// Adds the game's own honour cups to the catalogue, except those that a content pack has already brought.
void AddOwnCups() {
  const Json file = ReadAsset("cups.json");
  std::vector<Cup> cups;
  for (const Json& entry : file["cups"].Entries()) {
    const int id = entry["id"].As<int>();
    // Compares only with the catalogue as it was before the loop, since new cups are collected in
    // `cups` first. The ids within cups.json must therefore differ from each other.
    if (HonorChamberManager::HaveCupData(id)) continue;
    cups.push_back({id, Picture::Named(entry["picture"].As<std::string>()),
                    static_cast<AssetBundlePack::CupType>(entry["type"].As<int>()),
                    static_cast<AssetBundlePack::CupLevelType>(entry["level"].As<int>())});
  }
  // The game's own cups come first, in the order of cups.json. The insertion can move the entries,
  // so pointers into the catalogue must not be held across it.
  Catalogue().insert(Catalogue().begin(), cups.begin(), cups.end());
}

void Describe(const Challenge::Step& step) {
  int id = 0;
  // The step's name is the cup's id as text, such as "12". A name that is no number skips only
  // this step, and the other descriptions are still read.
  if (!log::Guard("Can Parse Cup id [" + step.name + "]", [&] { id = ParseNumber<int>(step.name); })) return;
  Cup* cup = FindBy(Catalogue(), &Cup::id, id);
  if (!cup) return log::Warning("CupInfo With Id [" + step.name + "] NotFound!");
  cup->description = Words::Split(step.description);
}

}  // namespace

void HonorChamberManager::Init() {
  // One guard covers both steps: if cups.json can't be read, the descriptions aren't loaded
  // either.
  log::Guard("HonorChamberManager Init Error", [] {
    AddOwnCups();
    LoadCupInfos();
  });
}

void HonorChamberManager::LoadCupInfos() {
  // Empty game data ends this quietly, while data without "cup_info" is logged as an error.
  if (Configuration::GameData().empty()) return;
  const Challenge* info = Challenge::Find(Configuration::GameData(), "cup_info");
  if (!info) return log::Error("cupInfo Key Not Found In GameData");
  for (const Challenge::Step& step : info->steps) Describe(step);
}

std::vector<int> HonorChamberManager::ClientCups() {
  std::vector<int> cups;
  log::Guard(cupsKey, [&] {
    for (const Json& id : Json::Parse(GetCurrentClientCupsAsString()).Entries()) cups.push_back(id.As<int>());
  });
  return cups;
}

void HonorChamberManager::SetClientCups(const std::vector<int>& cups) {
  PlayerData::Save(cupsKey, Json(Json::List(cups.begin(), cups.end())).Write());
}

void HonorChamberManager::AddNewCup(int cupId) {
  std::vector<int> cups = ClientCups();
  // Each id is in the list at most once, so a cup that is won again changes nothing and saves
  // nothing.
  if (std::ranges::find(cups, cupId) != cups.end()) {
    return log::Warning("Cup [" + std::to_string(cupId) + "] Already Claimed!");
  }
  cups.push_back(cupId);
  SetClientCups(cups);
}

std::vector<Cup> HonorChamberManager::GetCurrentClientCups() {
  std::vector<Cup> cups;
  for (const int id : ClientCups()) {
    if (const Cup* cup = FindBy(Catalogue(), &Cup::id, id)) cups.push_back(*cup);
  }
  return cups;
}

std::string HonorChamberManager::GetCurrentClientCupsAsString() { return Preferences::GetString(cupsKey, "[]"); }

Cup HonorChamberManager::CupOf(int cupId) {
  const Cup* cup = FindBy(Catalogue(), &Cup::id, cupId);
  return cup ? *cup : Cup{.id = cupId};
}

bool HonorChamberManager::HaveCupData(int cupId) {
  return std::ranges::find(Catalogue(), cupId, &Cup::id) != Catalogue().end();
}

std::vector<Cup> HonorChamberManager::CupsOf(AssetBundlePack::CupType type) {
  std::vector<Cup> cups;
  std::ranges::copy_if(Catalogue(), std::back_inserter(cups), [&](const Cup& cup) { return cup.cupType == type; });
  return cups;
}

}  // namespace veloria
