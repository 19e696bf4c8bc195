#include "rooms/AroundTable.h"

#include "engine/Describe.h"
#include "player/PresentGame.h"
#include "rooms/TableSeats.h"
#include "seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(AroundTable)

void AroundTable::Describe(Type& type) { VELORIA_FIELDS(AroundTable, talk, voice, keys, ping, pingBelow); }

void AroundTable::Show(const RoomView& room, const OnlineGameModeInfo& map) {
  GetObject().SetActive(true);
  PresentGame::roomId = room.now.roomId;
  if (std::exchange(mapId_, map.id) != map.id) talk->CreateChatList(map);
  talk->SetEmojiUI(room.IsMember());
  const bool isLudo = map.IsLudo();
  talk->SetSheetLow(isLudo);
  ping->SetActive(!isLudo && room.IsMember());
  pingBelow->SetActive(isLudo && room.IsMember());
  voice->Follow(room, map);
  marks_.clear();
  for (const RoomView::TableSeat& seat : room.TableSeats()) {
    marks_.push_back(
        {seat.player->playerId, seat.isBot, seat.isSyncing, !seat.isBot && room.IsMember() && !map.havePlayerVoice});
  }
}

void AroundTable::Update() {
  keys->SetActive(!TableSeats::IsCovered());
  // The people sit down a little later than the room tells of them.
  std::erase_if(marks_, [](const Mark& mark) {
    BasePlayer* const player = TableSeats::Find(mark.playerId);
    if (!player) return false;
    player->ShowBot(mark.isBot);
    const bool isOther = mark.playerId != TableSeats::OwnId();
    player->ShowOtherPlayerSyncingUI(mark.isSyncing && isOther);
    player->ShowReportBtn(mark.canReport && isOther);
    return true;
  });
}

void AroundTable::ShowLowConnection(const std::string& playerId, bool isLow) {
  if (BasePlayer* const player = TableSeats::Find(playerId)) player->ShowLowConnectionUI(isLow);
}

}  // namespace veloria
