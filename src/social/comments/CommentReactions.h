#pragma once

#include <optional>
#include <string>

#include "base/Json.h"

namespace veloria {

// Remembers in a preference which comments the player likes and dislikes.
class CommentReactions {
 public:
  struct Reaction {
    bool like = false;
    bool dislike = false;
  };

  CommentReactions() = default;
  explicit CommentReactions(std::string preference);

  // Whether the stored likes and dislikes can be read. If not, they are left as they are, and the player can't vote,
  // because they may already have done so.
  bool IsReadable() const { return entries_.has_value(); }
  // These functions find and store the player's like or dislike of a comment. `subject` is the id of the news item or
  // city to which the comment belongs.
  Reaction Find(int subject, int comment) const;
  void Save(int subject, int comment, Reaction reaction);

 private:
  std::string preference_;
  std::optional<Json::List> entries_;
};

}  // namespace veloria
