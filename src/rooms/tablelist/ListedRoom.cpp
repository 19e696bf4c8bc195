#include "rooms/tablelist/ListedRoom.h"

#include <limits>

#include "base/Words.h"
#include "games/online/core/RoomRecords.h"

namespace veloria {

using models::MapType;
using models::OnlinePlayerState;
using models::OnlinePlayerType;
using models::RoomOnlinePlayer;
using models::RoomState;

namespace {

// The game that is played at a table. All variants of Ludo count as Ludo.
MapType GameOf(const RoomRecords& records) {
  const auto game = static_cast<MapType>(records.NumberOf("category_type", 0));
  const auto variant = static_cast<MapType>(records.NumberOf("category_sub_type", 0));
  const bool isLudo = variant == MapType::MenchClassic || variant == MapType::CardMenchModOne;
  return isLudo ? MapType::Mench : game;
}

std::optional<ListedRoom::Scores> ReadScores(const RoomRecords& records, MapType game) {
  constexpr MapType withoutRounds[] = {MapType::Mench, MapType::SevenDevils, MapType::UNO, MapType::ZoruZada};
  if (std::ranges::find(withoutRounds, game) != std::end(withoutRounds)) return std::nullopt;
  const auto* const data = records.Find<models::RoomRoundData>();
  if (!data) return std::nullopt;
  if (game != MapType::Shelem) return ListedRoom::Scores{data->round, data->teamARoundScore, data->teamBRoundScore};
  // In Shelem the round scores only count the present hand, so the total scores are shown. Its rounds are counted from
  // 0, those of other games from 1.
  const models::ShelemData totals = data->shelemData.value_or(models::ShelemData());
  return ListedRoom::Scores{data->round + 1, totals.teamATotalScore, totals.teamBTotalScore};
}

// Counts people of this type; residents are no people.
int Count(const models::List<RoomOnlinePlayer>& people, OnlinePlayerType type) {
  return static_cast<int>(std::ranges::count_if(people, [&](const RoomOnlinePlayer& player) {
    return player.playerType == type && player.playerState == OnlinePlayerState::Synced && !IsResident(player);
  }));
}

// Returns the tables for which `passes` returns true, without those that are full or whose game has ended. The tables
// with the highest `rank` come first.
std::vector<ListedRoom> Choose(std::vector<ListedRoom> rooms, const std::function<bool(const ListedRoom&)>& passes,
                               const std::function<int(const ListedRoom&)>& rank) {
  std::erase_if(rooms, [&](const ListedRoom& room) {
    return room.meta.roomState == RoomState::Ended || room.freePlaces < 2 || !passes(room);
  });
  std::ranges::stable_sort(rooms, std::greater(), rank);
  return rooms;
}

std::optional<ListedRoom> ReadTalk(const RealTimeRoomInfo& info, const RoomRecords& records, const std::string& ownId) {
  const auto* const setup = records.Find<models::zoruzada::RoomStaticData>();
  const auto* const state = records.Find<models::zoruzada::RoomDynamicData>();
  const auto* const players = records.Find<models::RoomPlayersData>();
  if (!setup || !state || !players) return std::nullopt;
  ListedRoom room{.id = info.id, .game = MapType::ZoruZada, .people = players->onlinePlayers, .talk = *state};
  room.meta.roomName = setup->roomName;
  if (info.isPrivate) room.meta.roomPassword = setup->roomPassword;
  room.meta.roomState = setup->roomState;
  room.meta.playersCount = setup->playersCount;
  room.freePlaces = info.maxPlayer - static_cast<int>(room.people.size());
  room.isOwn = state->creatorId == ownId;
  return room;
}

}  // namespace

bool ListedRoom::IsRunning() const {
  if (talk) return false;  // a talk room never counts as a running game, because people can enter it at any time
  return meta.roomState == RoomState::Preparing || meta.roomState == RoomState::Started;
}

int ListedRoom::WaitingPlayers() const {
  return meta.roomState == RoomState::Waiting ? Count(people, OnlinePlayerType::Player) : 0;
}

Words ListedRoom::ShelemSettings() const {
  if (game != MapType::Shelem || !(meta.haveYasaInShelem || meta.haveScoreDifferenceInShelem)) return {};
  if (!meta.haveYasaInShelem) return {.fa = "اختلاف امتیاز", .en = "Score difference"};
  return meta.haveScoreDifferenceInShelem ? Words{.fa = "اختلاف امتیاز\nیاسا", .en = "Score difference\nYasa"}
                                          : Words{.fa = "یاسا", .en = "Yasa"};
}

std::optional<ListedRoom> ListedRoom::Read(const RealTimeRoomInfo& info, const std::string& ownId) {
  const RoomRecords records(info.properties);
  if (records.TextOf(models::propertyOf<models::zoruzada::RoomStaticData>)) return ReadTalk(info, records, ownId);
  const auto* const meta = records.Find<models::RoomMetaData>();
  const auto* const players = records.Find<models::RoomPlayersData>();
  if (!meta || !players) return std::nullopt;

  ListedRoom room{.id = info.id, .game = GameOf(records), .meta = *meta, .people = players->onlinePlayers};
  // Removes the order in which the cards are dealt: it is long, and the list of tables doesn't need it.
  room.meta.shuffledCards = {};
  // Deletes the password of a public room, because the server lets players in without it.
  if (!info.isPrivate) room.meta.roomPassword = {};
  room.persons = info.playerCount - (info.id == info.masterClientId ? 1 : 0);
  room.freePlaces = info.maxPlayer - static_cast<int>(room.people.size());
  room.visitors = Count(room.people, OnlinePlayerType::Visitor);
  if (!room.IsRunning()) return room;

  // Whether the player who uses this device has a seat at this table. They keep their seat while they are away and the
  // computer plays for them.
  room.isOwn = std::ranges::any_of(room.people, [&](const RoomOnlinePlayer& player) {
    return player.playerId == ownId && player.playerType != OnlinePlayerType::Visitor;
  });
  room.scores = ReadScores(records, room.game);
  if (const auto* const guesses = records.Find<models::RoomPlayerPredictionData>()) {
    const auto& all = guesses->roomPlayerPredictions;
    const auto own = std::ranges::find(all, ownId, &models::RoomPlayerPrediction::playerId);
    if (own != all.end()) room.prediction = own->prediction;
  }
  return room;
}

std::vector<ListedRoom> RoomsToJoin(std::vector<ListedRoom> rooms, const ListViewer& viewer) {
  const auto passes = [&](const ListedRoom& room) {
    const auto& removed = room.meta.kickedPlayerInWaiting;
    const bool wasRemoved = std::ranges::find(removed, viewer.id) != removed.end();
    if (room.talk) {
      const auto& banned = room.talk->bannedPlayerIds;
      return !viewer.isBeginner && std::ranges::find(banned, viewer.id) == banned.end();
    }
    const bool isOpen = room.meta.roomState == RoomState::Waiting || (room.isOwn && room.id == viewer.heldRoom);
    return isOpen && !wasRemoved && (!viewer.isBeginner || room.meta.haveFirstPlayAi);
  };
  return Choose(std::move(rooms), passes, [](const ListedRoom& room) {
    return room.isOwn ? std::numeric_limits<int>::max() : room.WaitingPlayers();
  });
}

std::vector<ListedRoom> RoomsToWatch(std::vector<ListedRoom> rooms) {
  return Choose(
      std::move(rooms), [](const ListedRoom& room) { return room.meta.roomState == RoomState::Started && !room.isOwn; },
      &ListedRoom::visitors);
}

}  // namespace veloria
