#pragma once

#include <optional>
#include <string>

#include "base/Words.h"

namespace veloria {

class Chat;

inline const Words chatIsClosed{.fa = "گفتگو بسته است", .en = "The chat is closed"};

// The reason why the player can't write in a chat now.
struct ChatObstacle {
  Words words;
  bool allowsPhrases = false;  // whether ready phrases are still possible

  // Finds out why the player can't write in a chat; nothing when they can. In the lobby's private tab the player may be
  // able to answer, but not to begin a talk.
  static std::optional<ChatObstacle> Find(const Chat& chat, bool isAnswering);
};

// What the player's badge allows them to send in the chat.
struct ChatLimits {
  int characters = 0;
  int lines = 1;
  int seconds = 0;  // the longest voice message that the badge allows, in seconds; 0 allows none

  static ChatLimits OfPlayer();
};

}  // namespace veloria
