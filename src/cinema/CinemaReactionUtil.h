#pragma once

#include "services/backend/Post.h"

namespace veloria {

// Reports to the server which films and news items the player has seen or liked. Remembers on this device which news
// items they like, and for which films they were already asked.
class CinemaReactionUtil {
 public:
  // Tells the server what the player has done with a film or news item: "seen", "like", "dislike" or "get_news".
  static void Act(const char* action, int contentId, const Post::Callback& onDone = {},
                  const Post::Callback& onError = {});

  // These functions remember to which films and news items the player has reacted. If the stored list is damaged, it
  // isn't changed, and the player counts as not having reacted to anything.
  static void SaveReactionInHistory(int contentId);
  static void RemoveReactionFromHistory(int contentId);
  static bool IsSendReactionBefore(int contentId);
};

}  // namespace veloria
