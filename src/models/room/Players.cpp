/*
 * Lists the keys for the players of a room and their past results. The records nest:
 * RoomPlayersData holds RoomOnlinePlayer entries, each of which may carry a GameHistory with its
 * list of GameHistoryMode.
 */
#include "models/room/Players.h"

#include "models/json/Members.h"

namespace veloria::models {

const Members GameHistoryMode::members = MembersOf<GameHistoryMode>({
    {"game_mode", &GameHistoryMode::gameMode},
    {"history", &GameHistoryMode::history},
});

const Members GameHistory::members = MembersOf<GameHistory>({
    {"modes", &GameHistory::modes},
    {"wins", &GameHistory::wins},
    {"lose", &GameHistory::lose},
});

// Rows follow the order of the struct, not of the keys, so a new field needs a key that is found
// by searching. Counting fails: there are 17 rows, yet "17" already belongs to diceId.
const Members RoomOnlinePlayer::members = MembersOf<RoomOnlinePlayer>({
    {"0", &RoomOnlinePlayer::playerId},
    {"1", &RoomOnlinePlayer::name},
    {"10", &RoomOnlinePlayer::clanId},
    {"2", &RoomOnlinePlayer::border},
    {"3", &RoomOnlinePlayer::avatar},
    {"12", &RoomOnlinePlayer::level},
    {"15", &RoomOnlinePlayer::pitchLevel},
    {"17", &RoomOnlinePlayer::diceId},
    {"18", &RoomOnlinePlayer::nutId},
    {"4", &RoomOnlinePlayer::firstJoinOrder},
    {"13", &RoomOnlinePlayer::canClaimDuelCups},
    {"5", &RoomOnlinePlayer::playerType},
    {"6", &RoomOnlinePlayer::playerState},
    {"11", &RoomOnlinePlayer::verificationType},
    {"14", &RoomOnlinePlayer::gameHistory},
    {"16", &RoomOnlinePlayer::isSaveGameEnabled},
    {"21", &RoomOnlinePlayer::tournamentBoosterMultiplier},
});

const Members RoomPlayersData::members = MembersOf<RoomPlayersData>({
    {"0", &RoomPlayersData::onlinePlayers},
});

}  // namespace veloria::models
