#pragma once

#include <optional>
#include <string>

#include "base/Words.h"

namespace veloria {

class Chat;

inline const Words chatIsClosed{.fa = "گفتگو بسته است", .en = "The chat is closed"};

// Why the player can't write in a chat now.
struct ChatObstacle {
  Words words;
  bool allowsPhrases = false;  // he may choose a ready phrase

  // Nothing when he can write. To answer somebody helps in the lobby's private talk.
  static std::optional<ChatObstacle> Find(const Chat& chat, bool isAnswering);
};

// What the player's badge allows him.
struct ChatLimits {
  int characters = 0;
  int lines = 1;
  int seconds = 0;  // of a voice; 0: none

  static ChatLimits OfPlayer();
};

}  // namespace veloria
