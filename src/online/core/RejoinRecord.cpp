/*
 * Writes the way back to an online room into the stored values one by one, and clears it again.
 */
#include "online/core/RejoinRecord.h"

namespace veloria {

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
  // The empty room id alone means that there is no way back. Numbers such as the fee and the room
  // type keep their old values, so check the id before using them.
  for (const auto* const text : {&roomName, &roomId, &serverId, &playerProperties, &roomPass}) text->Set("");
  roomFeePayed.Set(false);
  isChatAdmin.Set(false);
}

}  // namespace veloria
