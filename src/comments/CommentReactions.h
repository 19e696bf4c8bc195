#pragma once

#include <optional>
#include <string>

#include "base/Json.h"

namespace veloria {

// Which comments the player likes and which he doesn't, as this device remembers it in one of its preferences.
class CommentReactions {
 public:
  struct Reaction {
    bool like = false;
    bool dislike = false;
  };

  CommentReactions() = default;
  explicit CommentReactions(std::string preference);

  // False when what is stored can't be read. It is then left as it is, and nobody should vote: he may have done so.
  bool IsReadable() const { return entries_.has_value(); }
  // `subject` is the news item or the city below which the comment stands.
  Reaction Find(int subject, int comment) const;
  void Save(int subject, int comment, Reaction reaction);

 private:
  std::string preference_;
  std::optional<Json::List> entries_;
};

}  // namespace veloria
