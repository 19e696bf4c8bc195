/*
 * Fills the card of a map from the catalogue, and passes the map on to the cinema when the card is
 * tapped.
 */
#include "cinema/rows/CinemaMapCellView.h"

#include "cinema/CinemaManager.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"

namespace veloria {

VELORIA_COMPONENT(CinemaMapCellView)
VELORIA_COMPONENT(CinemaMapList)

void CinemaMapCellView::Describe(Type& type) {
  VELORIA_FIELDS(CinemaMapCellView, picture, name);
  VELORIA_OPERATIONS(CinemaMapCellView, OpenLiveRooms);
}

void CinemaMapCellView::SetData(const CinemaFeed::Map& map) {
  const OnlineMapRecord info = MapCatalogue::FindOnlineMap(map.name);
  if (!info) return;
  // Keeps the catalogue's id for the tap. A map that isn't in the catalogue returns above and
  // changes nothing on the card.
  gameMode_ = info->id;
  picture->picture = info->image;
  name->Set(info->name);
}

void CinemaMapCellView::OpenLiveRooms() { CinemaManager::instance->ShowLiveRooms(gameMode_); }

}  // namespace veloria
