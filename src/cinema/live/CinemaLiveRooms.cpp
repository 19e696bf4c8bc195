/*
 * Asks the server for the running games on one map and lists them. Show picks the map and starts
 * RefreshLiveRooms, which clears the page and sends the request. The answer goes through Fill, or
 * straight to End if the request failed, and End hides the spinner. gameMode_ ties these steps
 * together: an answer counts only while it still names the map that was asked for.
 */
#include "cinema/live/CinemaLiveRooms.h"

#include "base/Log.h"
#include "cinema/CinemaManager.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "player/OwnId.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/tablelist/RoomRows.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "ui/doors/TableDoor.h"

namespace veloria {

VELORIA_COMPONENT(CinemaLiveRooms)

namespace {

// Reads a game room from the server's reply, in which numbers stand for the names of the fields.
RealTimeRoomInfo ReadRoom(const Json& room) {
  RealTimeRoomInfo info;
  info.id = room["0"].As<std::string>();
  info.type = room.GetChecked("1", "");
  info.playerCount = room.GetChecked("2", 0);
  info.maxPlayer = room.GetChecked("3", std::uint8_t{0});
  for (const auto& [key, value] : room["10"].Members()) info.properties[key] = value.As<std::string>();
  return info;
}

}  // namespace

void CinemaLiveRooms::Describe(Type& type) {
  VELORIA_FIELDS(CinemaLiveRooms, title, count, picture, spinner, loadError, rooms);
  VELORIA_OPERATIONS(CinemaLiveRooms, RefreshLiveRooms);
}

void CinemaLiveRooms::Awake() {
  // The way back to the cinema is set up before watching begins.
  rooms->join = [this](const ListedRoom& room) {
    OnlineUIHelper::instance->ReturnAfter(room.id, [] { CinemaManager::instance->OpenCinemaPanel(); });
    TableDoor::instance->Watch(room.id, gameMode_);
  };
}

void CinemaLiveRooms::Show(const std::string& gameMode) {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(gameMode);
  // An unknown map leaves the page as it was, without a request.
  if (!map) return;
  gameMode_ = map->id;
  title->Set(map->name);
  picture->picture = map->image;
  LayEmptyTable(*rooms, map->mapType);
  RefreshLiveRooms();
}

// Hides the results and messages of the last request first, so that an old error can't stand
// beside a new list.
void CinemaLiveRooms::RefreshLiveRooms() {
  rooms->SetEmpty();
  rooms->noContentObj->SetActive(false);
  loadError->SetActive(false);
  count->GetObject().Parent()->SetActive(false);
  spinner->SetActive(true);
  // Keeps a copy of the map's id. If the player goes from map A to map B before the answer for A
  // comes, gameMode_ no longer matches and that answer is dropped. It also has to be called before
  // the handlers touch the page, which may be gone.
  const auto isAsked = [self = Ref(this), map = gameMode_] { return self && self->gameMode_ == map; };
  Social::GetVisitorGameModeDataAction(
      gameMode_,
      [this, isAsked](const Post::Respond& reply) {
        if (isAsked()) Fill(reply.data);
      },
      [this, isAsked](const Post::Respond& failure) {
        // For the server, "not_found" means that nobody is playing, so it leads to the message for
        // an empty list and not to the error.
        if (isAsked()) End(failure.data == "not_found" ? rooms->noContentObj : loadError);
      });
}

void CinemaLiveRooms::Fill(const std::string& reply) {
  const std::string ownId = OwnId();
  std::vector<ListedRoom> running;
  std::vector<RealTimeRoomInfo> list;
  const bool isRead = log::Guard("The running tables", [&] {
    for (const Json& entry : Json::Parse(reply).Entries()) {
      // Every room that was read goes into this list, even the player's own table, which is left
      // out of `running` below.
      list.push_back(ReadRoom(entry));
      auto room = ListedRoom::Read(list.back(), ownId);
      if (!room || room->isOwn) continue;
      if (!GameSettings::CanPredict()) room->prediction = models::TeamType::None;
      running.push_back(*std::move(room));
    }
  });
  // An entry that can't be read ends the loop early, so the half-filled lists are discarded as a
  // whole.
  if (!isRead) return End(loadError);
  const std::string number = std::to_string(running.size());
  count->Set(
      {.fa = number + " میز در حال بازی", .en = number + (number == "1" ? " running table" : " running tables")});
  count->GetObject().Parent()->SetActive(!running.empty());
  // An empty reference makes End hide the spinner without showing a message.
  End(running.empty() ? rooms->noContentObj : Ref<Object>());
  rooms->LetPin(std::move(list));
  rooms->LoadData(std::move(running));
}

void CinemaLiveRooms::End(const Ref<Object>& message) {
  spinner->SetActive(false);
  if (message) message->SetActive(true);
}

}  // namespace veloria
