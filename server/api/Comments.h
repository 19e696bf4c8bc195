#pragma once

#include <string>

#include "server/api/Api.h"

namespace veloria::server {

// The comments that players write about items of one kind, such as the films in the cinema. They are read page by page
// with the newest first, can answer each other, and each player has one vote for each comment.
struct Comments {
  const char* subject;
  const char* itemKey;  // the name of the request field that tells which item a comment is about, such as a film

  // Gives the page of comments that the game asks for.
  Json Page(const Call& call, const Json& item) const;

  // Writes, edits, deletes or votes on a comment, as the request's "action" says. The owner of the item and moderators
  // may delete comments of others.
  void Act(const Call& call, const Json& item, bool isHost = false) const;

  // Publishes a text without any check, as if it had been written some time ago. `answered` is the id of another
  // comment, or null. Returns the new id.
  Json Write(Core& core, const Json& item, const std::string& player, const std::string& text,
             const Json& answered = {}, std::chrono::seconds ago = {}) const;

  // Stores whether a player likes or dislikes a comment, in place of their earlier vote on it.
  static void Vote(Core& core, const Json& comment, const std::string& player, bool isLike);

  static void Prepare(Core& core);
};

inline constexpr Comments cinemaComments{"cinema", "content_id"};
inline constexpr Comments cityComments{"city", "map_id"};

}  // namespace veloria::server
