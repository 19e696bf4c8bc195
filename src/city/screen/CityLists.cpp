/*
 * Fills the lists of the city screen: the souvenirs that the owner can still place, and the recent
 * visitors. Tapping a souvenir puts it into the city through the inventory, and TakeBack shows the
 * opposite way, with a picture flying from the ground to the souvenir's place in the list.
 * Visitors are turned into seated players by ToPlayer, so that the usual player view can show
 * them.
 */
#include "city/screen/CityLists.h"

#include "base/Log.h"
#include "city/CityManager.h"
#include "city/world/CityTileController.h"
#include "city/world/CityTileHelper.h"
#include "city/world/GridManager.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "ui/seats/BasePlayer.h"
#include "ui/widgets/DestroyMe.h"
#include "ui/widgets/MoveToTarget.h"

namespace veloria {

VELORIA_COMPONENT(CityItemHelper)
VELORIA_COMPONENT(CitySouvenirsController)
VELORIA_COMPONENT(CityVisitorCellView)
VELORIA_COMPONENT(CityVisitorController)

void CityItemHelper::Describe(Type& type) {
  VELORIA_FIELDS(CityItemHelper, image, countText);
  VELORIA_OPERATIONS(CityItemHelper, Place);
}

void CityItemHelper::SetData(const CitySouvenirData& souvenir) {
  souvenirId_ = souvenir.id;
  image->picture = souvenir.image;
  countText->text = std::to_string(souvenir.count);
}

void CityItemHelper::Place() {
  CityManager& manager = *CityManager::instance;
  // Visitors may see the list, but a tap changes nothing in a city that isn't theirs.
  if (!manager.isVisitor) manager.inventory.CreateTileInMap(souvenirId_);
}

void CitySouvenirsController::LoadSouvenirs(std::vector<CitySouvenirData> souvenirs, Reload how) {
  // Picks which of two notes stands for an empty list: one for a city without any tiles, the other
  // for one that has some.
  const bool hasTown = !GridManager::instance->GetAllTiles().empty();
  noContentObj->Get("none").SetActive(!hasTown);
  noContentObj->Get("allStand").SetActive(hasTown);
  // The souvenirs with the most copies left come first; equal counts keep their order.
  std::ranges::stable_sort(souvenirs, std::greater(), &CitySouvenirData::count);
  LoadData(std::move(souvenirs), how);
}

void CitySouvenirsController::TakeBack(const CityTileController& tile) {
  // The souvenir itself is destroyed at once, so a copy of its picture flies.
  Image& thing = *tile.helper->image;
  Object& flying = Object::Copy(thing.GetObject(), thing.GetObject().Parent());
  flying.SetParent(GetObject().Parent());
  // The copy has to be fully visible, whatever opacity the souvenir had on the ground.
  flying.Get<Image>().color.a = 1;
  MoveToTarget& way = flying.Add<MoveToTarget>();
  way.scale = {0.6f, 0.6f};
  way.speed = 16;
  flying.Add<DestroyMe>();  // the list may change before the picture arrives
  // The souvenir's id is copied now, because the tile may be gone when the routine goes on after
  // the wait.
  StartRoutine([this, way = Ref(way), souvenir = tile.souvenirId]() -> Routine {
    co_await EndOfFrame();  // the list shows the souvenir by then
    // The flying picture may have been destroyed during the wait, which leaves the Ref empty.
    if (!way) co_return;
    // The list as a whole is the target unless one of its rows shows this souvenir.
    way->target = GetObject();
    for (const CityItemHelper* place : GetObject().AllBelow<CityItemHelper>()) {
      if (place->IsFor(souvenir)) way->target = place->image->GetObject();
    }
  });
}

void CityVisitorCellView::SetData(const ClientData& visitor) { basePlayer->PlayerSetup(ToPlayer(visitor), {}); }

models::RoomOnlinePlayer ToPlayer(const ClientData& player) {
  Profile profile{.data = player};
  // Shop data that can't be read is logged and leaves the profile's shop at its defaults, so one
  // bad record doesn't keep the visitor from being shown.
  if (!player.shopInfo.empty()) log::Guard("shop_info", [&] { profile.shop = ShopInfoData::Read(player.shopInfo); });
  return profile.Seat();
}

}  // namespace veloria
