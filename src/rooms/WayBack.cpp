#include "rooms/WayBack.h"

#include "engine/scene/SceneFiles.h"
#include "maps/MapCatalogue.h"
#include "online/core/RejoinRecord.h"
#include "online/entry/EntryFee.h"
#include "rooms/Comeback.h"
#include "rooms/OnlineUIHelper.h"

namespace veloria {

void WayBack::CheckRejoin() {
  if (MapCatalogue::onlineGameModeInfo.empty()) return;  // it has yet to be read
  isOpen_ = false;
  EntryFee::ReturnUnsentPrediction();
  if (RejoinRecord::gameMode.Get() != RejoinGameModeEnum::ZoruZadaRoom || RejoinRecord::roomId.Get().empty()) {
    EntryFee::ReturnExtraTime();
  }
  if (RejoinRecord::roomId.Get().empty()) return;
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap(RejoinRecord::mapName.Get());
  if (!map) return;
  const bool isTalk = map->mapType == MapType::ZoruZada;
  Ref<Comeback>& question = isTalk ? toTalk_ : toGame_;
  const char* const words = isTalk ? "rooms/comeback-to-talk" : "rooms/comeback-to-game";
  if (!question) question = BuildPart(words, *ui_.onlineRooms).Get<Comeback>();
  question->Ask(*map);
}

void WayBack::LongRejoin(const OnlineGameModeInfo& map) {
  isOpen_ = true;  // if this fails
  const auto rejoin = [&ui = ui_, map] {
    ui.ConnectToCategory(RejoinRecord::serverId.Get(), [&ui, map] { ui.GetOnline().games.RejoinRoom(map); });
  };
  ui_.ConnectToTable(rejoin, OnlineSession::Way::Back);
}

std::function<void()> WayBack::OnLeft(const std::string& roomId, bool isSeatKept) {
  isOpen_ = isSeatKept;
  const Watched watched = std::exchange(watched_, {});
  return watched.roomId == roomId && !isSeatKept ? watched.back : nullptr;
}

}  // namespace veloria
