/*
 * Keeps two separate memories in the preferences: the one room to which the player can return, and
 * a short list of rooms that they have paid for. Resetting the first leaves the second alone, so a
 * payment is still known when the return data is gone. HoldsSeatBeside needs both.
 */
#include "games/online/core/RejoinRecord.h"

#include <sstream>

namespace veloria {

namespace {

// The ids of the last rooms for which the player has paid the entry fee, separated by spaces. The latest one comes
// first.
constexpr RejoinValue<std::string> paidRooms{"paid_room_id"};

std::vector<std::string> PaidRooms() {
  std::istringstream text(paidRooms.Get());
  std::vector<std::string> rooms;
  for (std::string room; text >> room;) rooms.push_back(room);
  return rooms;
}

}  // namespace

void RejoinRecord::SetOrUpdateRoomName(const std::string& room, const std::string& server,
                                       const models::OnlineGameModeData& recipe) {
  roomId.Set(room);
  serverId.Set(server);
  roomName.Set(recipe.gameMode);
  mapName.Set(recipe.gameMode);
  roomPass.Set(recipe.password);
  roomType.Set(recipe.roomType);
  winCondition.Set(recipe.condition);
  fee.Set(recipe.fee);
  playerCount.Set(recipe.playersCount);
  ludoGameType.Set(recipe.ludoGameType);
  shelemYasa.Set(recipe.haveYasaInShelem);
  shelemScoreDeference.Set(recipe.haveScoreDifferenceInShelem);
}

void RejoinRecord::ResetRejoinProperties() {
  // The empty room id is what marks that there is no room. Values such as the fee, the player
  // count and the room type keep their old contents, so check the room id before using them.
  for (const auto* const text : {&roomName, &roomId, &serverId, &playerProperties, &roomPass}) text->Set("");
  roomFeePayed.Set(false);
  isChatAdmin.Set(false);
}

void RejoinRecord::Forget(const std::string& room) {
  if (roomId.Get() == room) ResetRejoinProperties();
}

bool RejoinRecord::IsPaid(const std::string& room) {
  const std::vector<std::string> rooms = PaidRooms();
  return std::ranges::find(rooms, room) != rooms.end();
}

void RejoinRecord::NotePaid(const std::string& room) {
  constexpr std::size_t most = 12;
  std::vector<std::string> rooms = PaidRooms();
  // Makes place for the new id: of 12 stored rooms, the last one is dropped and 11 follow the new
  // one. A shorter list keeps its length.
  rooms.resize(std::min(rooms.size(), most - 1));
  std::string text = room;
  for (const std::string& earlier : rooms) text += " " + earlier;
  paidRooms.Set(text);
}

bool RejoinRecord::HoldsSeatBeside(const std::string& room) {
  const std::string seat = roomId.Get();
  return !seat.empty() && seat != room && IsPaid(seat);
}

}  // namespace veloria
