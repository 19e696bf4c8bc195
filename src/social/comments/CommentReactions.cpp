/*
 * Keeps likes and dislikes as a list of JSON records, which the constructor reads from a
 * preference and each Save writes back whole. Without entries_, Find reports no reaction and Save
 * does nothing.
 */
#include "social/comments/CommentReactions.h"

#include "engine/platform/Preferences.h"

namespace veloria {

namespace {

// The names of the JSON fields in which the player's like or dislike of a comment is stored.
constexpr const char* subjectKey = "0";
constexpr const char* commentKey = "1";
constexpr const char* likeKey = "2";
constexpr const char* dislikeKey = "3";

auto IsAbout(int subject, int comment) {
  return [=](const Json& entry) {
    // A record that lacks an id counts as -1 there, so it doesn't match real ids.
    return entry.GetOr(subjectKey, -1) == subject && entry.GetOr(commentKey, -1) == comment;
  };
}

}  // namespace

CommentReactions::CommentReactions(std::string preference) : preference_(std::move(preference)) {
  const std::string stored = Preferences::GetString(preference_);
  try {
    // An empty preference means no votes yet, which is readable, unlike text that can't be parsed.
    entries_ = stored.empty() ? Json::List() : Json::Parse(stored).Entries();
  } catch (const Error&) {
    entries_.reset();
  }
}

CommentReactions::Reaction CommentReactions::Find(int subject, int comment) const {
  if (!entries_) return {};
  const auto found = std::ranges::find_if(*entries_, IsAbout(subject, comment));
  if (found == entries_->end()) return {};
  return {.like = found->GetOr(likeKey, false), .dislike = found->GetOr(dislikeKey, false)};
}

void CommentReactions::Save(int subject, int comment, Reaction reaction) {
  if (!entries_) return;
  // Removing the old record first keeps one record per comment; taking back a like leaves none.
  std::erase_if(*entries_, IsAbout(subject, comment));
  if (reaction.like || reaction.dislike) {
    entries_->push_back(Json::Record{
        {subjectKey, subject}, {commentKey, comment}, {likeKey, reaction.like}, {dislikeKey, reaction.dislike}});
  }
  Preferences::SetString(preference_, Json(*entries_).Write());
}

}  // namespace veloria
