#pragma once

#include <string>

namespace veloria {

class Json;

// What a notification asks the game to do. All members travel as text; missing ones are empty.
struct NotifData {
  std::string map;  // the table to join
  std::string room_id;
  std::string room_name;
  std::string pass;
  std::string win_condition;
  std::string room_fee;
  std::string gift;  // the code of a gift
  std::string link;
  std::string msg_type;
  std::string sender_id;
  std::string players_count;
  std::string ludo_game_type;
  std::string yasa;
  std::string score_deference;

  // Reads what the push service delivers. Throws Error when a member is no text.
  static NotifData Read(const Json& properties);
  // Writes the data as the JSON text that is sent to another player.
  std::string ToJson() const;
};

}  // namespace veloria
