#pragma once

#include "services/backend/Post.h"

namespace veloria {

// What the player does with an item of the cinema, and what his device remembers of it: that he likes a news item, or
// was asked about a film.
class CinemaReactionUtil {
 public:
  // "seen", "like", "dislike" or "get_news".
  static void Act(const char* action, int contentId, const Post::Callback& onDone = {},
                  const Post::Callback& onError = {});

  // What can't be read is left as it is, and nothing is known then.
  static void SaveReactionInHistory(int contentId);
  static void RemoveReactionFromHistory(int contentId);
  static bool IsSendReactionBefore(int contentId);
};

}  // namespace veloria
