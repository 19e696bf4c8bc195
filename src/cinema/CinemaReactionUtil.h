#pragma once

#include "services/backend/Post.h"

namespace veloria {

// Reports what the player does with an item of the cinema. Also remembers on this device that the player likes a news
// item, or was already asked about a film.
class CinemaReactionUtil {
 public:
  // Reports an action to the services: "seen", "like", "dislike" or "get_news".
  static void Act(const char* action, int contentId, const Post::Callback& onDone = {},
                  const Post::Callback& onError = {});

  // These functions remember the player's reactions on this device. If the stored history can't be read, it is left as
  // it is, and no reaction counts as known.
  static void SaveReactionInHistory(int contentId);
  static void RemoveReactionFromHistory(int contentId);
  static bool IsSendReactionBefore(int contentId);
};

}  // namespace veloria
