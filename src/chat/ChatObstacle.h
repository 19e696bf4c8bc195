#pragma once

#include <optional>
#include <string>

#include "base/Words.h"

namespace veloria {

class Chat;

inline const Words chatIsClosed{.fa = "گفتگو بسته است", .en = "The chat is closed"};

// The reason why the player can't write in a chat now, as a text for them.
struct ChatObstacle {
  Words words;
  bool allowsPhrases = false;  // whether the player can still send ready-made phrases in this chat

  // Returns the reason why the player can't write in this chat, or nothing if they can. `isAnswering` tells that they
  // are answering a message, which is sometimes allowed when new messages aren't.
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
