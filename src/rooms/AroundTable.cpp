#include "rooms/AroundTable.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"
#include "player/OwnId.h"
#include "player/PresentGame.h"
#include "rooms/TableSeats.h"
#include "services/backend/VelorServices.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(AroundTable)

namespace {

// In the edition for one app market, opponents look like computer players even if they are people. Tells whether that
// is so for the player at `place`, which is counted from the local player's seat.
bool IsMasked(std::size_t place, std::size_t places, const OnlineGameModeInfo& map) {
  const bool isPartner = place == 2 && places > 2;
  return VelorServices::Setting().purchaseType == VelorServicesSetting::PurchaseType::cafebazaar &&
         !IsShedding(map.mapType) && place != 0 && !isPartner;
}

// Whether a resident sits here. The games that run for the cinema list residents as computer players, but with lower
// numbers than the nameless ones.
bool IsPlayedByResident(const models::RoomOnlinePlayer& player) {
  const bool isInCinema =
      player.playerType == models::OnlinePlayerType::Bot && player.firstJoinOrder < models::firstComputerOrder;
  return isInCinema || models::IsResident(player);
}

}  // namespace

void AroundTable::Describe(Type& type) {
  VELORIA_FIELDS(AroundTable, talk, voice, keys, friendsKey, friendsKeyAbove, friendsKeyBelow, ping, pingBelow);
}

void AroundTable::Show(const RoomView& room, const OnlineGameModeInfo& map) {
  GetObject().SetActive(true);
  PresentGame::roomId = room.now.roomId;
  if (std::exchange(mapId_, map.id) != map.id) talk->CreateChatList(map);
  isMember_ = room.IsMember();
  const bool isLudo = map.IsLudo();
  ping->SetActive(!isLudo && room.IsMember());
  pingBelow->SetActive(isLudo && room.IsMember());
  const bool isShelem = map.mapType == models::MapType::Shelem, canCall = isMember_ && room.HasSeatsForFriends();
  friendsKey->SetActive(canCall && !isLudo && !isShelem);
  friendsKeyAbove->SetActive(canCall && isShelem);
  friendsKeyBelow->SetActive(canCall && isLudo);
  voice->Follow(room, map);
  marks_.clear();
  const std::vector<RoomView::TableSeat> seats = room.TableSeats();
  for (const RoomView::TableSeat& seat : seats) {
    marks_.push_back({seat.player->playerId, seat.isBot, IsMasked(marks_.size(), seats.size(), map), seat.isSyncing,
                      !seat.isBot && !IsPlayedByResident(*seat.player) && (room.IsVisitor() || !room.HasVoices(map))});
  }
  NoteWhoLeaves(room, seats);
}

void AroundTable::NoteWhoLeaves(const RoomView& room, const std::vector<RoomView::TableSeat>& seats) {
  std::vector<std::string> people;
  std::map<std::string, double> leavers;
  for (std::size_t i = 0; i < seats.size(); ++i) {
    const std::string& id = marks_[i].playerId;
    const bool wasHere = std::ranges::find(people_, id) != people_.end();
    if (room.IsLocal(*seats[i].player) || marks_[i].looksLikeBot) continue;
    if (!seats[i].isBot) {
      people.push_back(id);
    } else if (room.meta.roomState != models::RoomState::Ended && (wasHere || leavers_.contains(id))) {
      const auto known = leavers_.find(id);
      leavers.emplace(id, known == leavers_.end() ? Time::Now() : known->second);
    }
  }
  people_ = std::move(people);
  leavers_ = std::move(leavers);
}

// Waits for a moment when the player reads and chooses nothing else.
void AroundTable::TellWhoHasLeft() {
  // Whoever opens their game again comes to the table, leaves it for an instant and comes again.
  constexpr double blink = 1;
  const auto leaver = std::ranges::find_if(leavers_, [](auto& one) { return Time::Now() >= one.second + blink; });
  if (leaver == leavers_.end() || TableSeats::IsCovered() || TableSeats::IsBusy()) return;
  const BasePlayer* const player = TableSeats::Find(leaver->first);
  leavers_.erase(leaver);
  if (!player) return;
  const std::string& name = player->nickName->text;
  TableSeats::ShowNews({.fa = name + " رفت:\nکامپیوتر به جایش بازی می‌کند",
                        .en = name + " has left:\nthe computer plays on"});
}

void AroundTable::Update() {
  keys->SetActive(!TableSeats::IsCovered());
  TellWhoHasLeft();
  talk->SetEmojiUI(isMember_ && !TableSeats::IsSilent());
  // Shows at each seat whether its player is a computer player or has a bad connection. The room may name players a
  // little before they sit down at the table; until then this is stored in `marks_`.
  std::erase_if(marks_, [](const Mark& mark) {
    BasePlayer* const player = TableSeats::Find(mark.playerId);
    if (!player) return false;
    player->ShowBot(mark.isBot, mark.looksLikeBot);
    const bool isOther = mark.playerId != OwnId();
    player->ShowOtherPlayerSyncingUI(mark.isSyncing && isOther);
    player->ShowReportButton(mark.canReport && isOther);
    return true;
  });
}

void AroundTable::ShowLowConnection(const std::string& playerId, bool isLow) {
  if (BasePlayer* const player = TableSeats::Find(playerId)) player->ShowLowConnectionUI(isLow);
}

}  // namespace veloria
