#pragma once

#include <string>

namespace veloria {

class Json;

// The part of a notification that the game reads, for example to which table a friend invites the player. All values
// are texts, and missing ones are empty.
struct NotifData {
  // In a friend's invitation: the id of the game map to which the friend's table belongs.
  std::string map;
  std::string room_id;
  std::string room_name;
  std::string pass;
  std::string win_condition;
  std::string room_fee;
  std::string gift;  // the code of a gift that comes with the notification
  std::string link;
  std::string msg_type;
  std::string sender_id;
  std::string players_count;
  std::string ludo_game_type;
  std::string yasa;
  std::string score_deference;
  // Not empty when the friend's table is the one to which "Play again" leads, too. Such an invitation, which the server
  // sends for the friend, holds back no other game.
  std::string is_next_game;

  // Reads the data that the push service delivers. Throws Error when a field isn't a text.
  static NotifData Read(const Json& properties);
  // Converts the notification's data to the JSON text that is sent to another player.
  std::string ToJson() const;
};

}  // namespace veloria
