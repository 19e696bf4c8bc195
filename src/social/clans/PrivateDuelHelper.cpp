/*
 * Offers the maps for private duels and opens the one that the player taps, unless a season is
 * active. Init collects the private maps from the catalogue in maps_, which is shared by the whole
 * class. Awake creates one item for each of them, so Init has to run first, or the page stays
 * without maps.
 */
#include "social/clans/PrivateDuelHelper.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/launch/StartSteps.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/maps/OnlineDoor.h"
#include "player/clans/ClanSeason.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(PrivateDuelItem)
VELORIA_COMPONENT(PrivateDuelHelper)

namespace {

// Only registers Init here; it runs later, as one of the start steps.
VELORIA_AT_START { StartSteps::Register("PrivateDuelHelper.Init", PrivateDuelHelper::Init); }

}  // namespace

// --- A map ---

void PrivateDuelItem::Describe(Type& type) {
  VELORIA_FIELDS(PrivateDuelItem, mapName, mapIcon);
  VELORIA_OPERATIONS(PrivateDuelItem, OnClickStartBtn);
}

void PrivateDuelItem::Init(OnlineMapRecord info) {
  info_ = std::move(info);
  mapName->Set(info_->name);
  mapIcon->picture = info_->image;
}

void PrivateDuelItem::OnClickStartBtn() {
  // Asks again at the moment of the tap, because OnEnable decides about the cover only when the
  // page appears, and a season may have begun since.
  Clans::HaveActiveSession(
      WhileLoading([info = info_](bool isActive) {
        if (isActive) {
          return Tell({.fa = "امکان دوئل خصوصی در طول فصل وجود ندارد", .en = "No private duels during the season"});
        }
        UIManager::instance->ClosePanel(PrivateDuelHelper::instance->GetObject());
        OnlineDoor::play->OpenPrivateMap(*info, "DUEL_SERVER_ADDRESS");
      }),
      WhileLoading(&TellOfFailure));
}

// --- All of them ---

void PrivateDuelHelper::Describe(Type& type) {
  VELORIA_FIELDS(PrivateDuelHelper, privateDuelParent, privateDuelDisable);
  VELORIA_OPERATIONS(PrivateDuelHelper, InClanWar);
}

void PrivateDuelHelper::Awake() {
  for (const OnlineMapRecord& map : maps_) {
    Instantiate("clans/private-duel", &*privateDuelParent).Get<PrivateDuelItem>().Init(map);
  }
}

void PrivateDuelHelper::Init() {
  // Without this, a second call would list each map twice.
  maps_.clear();
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (map->isPrivate) maps_.push_back(map);
  }
}

void PrivateDuelHelper::OnEnable() {
  // A season whose state isn't known yet counts as inactive, so the maps aren't covered then. A
  // tap is still checked in OnClickStartBtn.
  const bool isSeason = ClanSeason::IsKnown() && ClanSeason::Status() == SeasonStatus::active;
  privateDuelDisable->SetActive(isSeason && !ClansManager::instance->isInClanWar);
}

void PrivateDuelHelper::InClanWar() {
  UIManager::instance->GoToMainMenu();
  OnlineDoor::lobby->OpenGame(models::MapType::ClanWars);
}

}  // namespace veloria
