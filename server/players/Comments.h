#pragma once

#include <string>

#include "server/core/Core.h"

namespace veloria::server::players {

// The stored comments about items of one kind, such as the films in the cinema. They can answer each other, and each
// player has one vote for each comment.
struct Comments {
  const char* subject;
  const char* itemKey;  // the name by which requests and answers give the item that a comment is about, such as a film

  // Publishes a text without any check, as if it had been written some time ago. `answered` is the id of another
  // comment, or null. Returns the new id.
  Json Write(Core& core, const Json& item, const std::string& player, const std::string& text,
             const Json& answered = {}, std::chrono::seconds ago = {}) const;

  // Stores whether a player likes or dislikes a comment, in place of their earlier vote on it.
  static void Vote(Core& core, const Json& comment, const std::string& player, bool isLike);
};

void PrepareComments(Core& core);

inline constexpr Comments cinemaComments{"cinema", "content_id"};
inline constexpr Comments cityComments{"city", "map_id"};

}  // namespace veloria::server::players
