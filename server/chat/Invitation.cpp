/*
 * Builds the chat message that invites players to a table. The room's properties give the game's
 * settings, and the creator's exposed profile gives the signature and the seat. Both are packed
 * into text properties, the only form in which a chat message carries extra data. The room's
 * settings come from a client, so missing or unreadable ones fall back to defaults instead of
 * failing.
 */
#include "server/chat/Invitation.h"

#include "models/backend/ChatPayloads.h"
#include "models/room/RecordPlaces.h"
#include "server/players/Exposed.h"

namespace veloria::server {

namespace {

constexpr std::int32_t lifetime = 30;  // how many minutes an invitation to a game room stays in the chat

// A room without properties and a room without this key both give an empty text.
std::string Text(const net::RoomInfo& room, const char* key) {
  if (!room.properties) return "";
  const auto property = room.properties->find(key);
  return property == room.properties->end() ? "" : property->second;
}

// Reads the settings of a table, which its creator's client has written; the defaults when they can't be read.
models::RoomMetaData MetaData(const net::RoomInfo& room) {
  // A talk room is recognised by having settings of its own kind, which are therefore looked for
  // first. Only its state and number of players are carried over; the other fields keep their
  // defaults.
  if (const std::string talk = Text(room, models::propertyOf<models::zoruzada::RoomStaticData>); !talk.empty()) {
    const auto setup =
        models::Deserialize<models::zoruzada::RoomStaticData>(talk).value_or(models::zoruzada::RoomStaticData());
    models::RoomMetaData meta;
    meta.roomState = setup.roomState;
    meta.playersCount = setup.playersCount;
    return meta;  // the entry fee stays 0, since talk rooms, in which people only talk, are free for guests
  }
  return models::Deserialize<models::RoomMetaData>(Text(room, models::propertyOf<models::RoomMetaData>))
      .value_or(models::RoomMetaData());
}

}  // namespace

// Numbers are written as texts, with a fallback for a profile that lacks them. The fields of a
// quote stay empty, since the message answers nobody.
net::TextMap Signature(const Json& exposed) {
  const auto number = [&](const char* key, int fallback) {
    return std::to_string(players::Number(exposed, key, fallback));
  };
  return {{{"NickName", players::Text(exposed, "name")},
           {"avatar", number("avatar", 43)},
           {"xp_level", number("boarder", 1)},
           {"legendary_boarder", number("legendary_boarder", -1)},
           {"verification_type", number("VERIFICATION_TYPE", 0)},
           {"king", players::Text(exposed, "is_king", "False")},
           {"private", "False"},
           {"reaction", "0"},
           {"reply", "False"},
           {"r_name", ""},
           {"r_msg", ""},
           {"r_messageId", ""},
           {"r_clientId", ""},
           {"channelName", ""}}};
}

std::optional<net::ChannelMessage> Invitation(const net::RoomInfo& room, const Json& exposed,
                                              const std::string& password) {
  const models::RoomMetaData meta = MetaData(room);
  // Checked first, so that no payload is built for a table whose game is over.
  if (meta.roomState == models::RoomState::Ended) return {};
  // A negative fee counts as 0: a client's -5 becomes a free table.
  const models::DozuRizRoomPayload payload{.roomId = room.id.value_or(""),
                                           .serverId = "",
                                           .gameMode = Text(room, "game_mode"),
                                           .creatorPlayer = players::Seat(exposed),
                                           .roomFee = std::max(meta.roomFee, 0),
                                           .currentPlayers = room.playerCount,
                                           .maxPlayers = room.maxPlayer,
                                           .winCondition = meta.roomCondition,
                                           .password = password,
                                           .playersCount = meta.playersCount,
                                           .ludoGameType = meta.ludoGameType,
                                           .yasa = meta.haveYasaInShelem,
                                           .scoreDeference = meta.haveScoreDifferenceInShelem};
  // The channel is still missing here, and the message store refuses a message without one, so the
  // caller must set it before publishing.
  net::ChannelMessage message{.message = "دعوت به میز", .properties = Signature(exposed), .ttl = lifetime};
  // The payload travels as one text within the properties. These keys must differ from those in
  // Signature, because insert leaves an existing entry as it is.
  message.properties->insert({{"dozuriz_message_type", "RoomId"},
                              {"dozuriz_message_button", "ورود به میز"},
                              {"dozuriz_message_text", ""},
                              {"dozuriz_message_payload", models::ToString(payload)}});
  return message;
}

}  // namespace veloria::server
