/*
 * Turns a page of comments from JSON into Comment values. ReadPage finds the list and passes each
 * entry to ReadComment, which reads the author, the text and the quoted comment from separate
 * records. Missing parts are replaced by an empty record or a default value, so an incomplete
 * entry still gives a comment.
 */
#include "social/comments/Comment.h"

#include "engine/text/Words.h"
#include "models/json/DateTime.h"

namespace veloria {

namespace {

// A time that is missing or can't be parsed becomes 0 milliseconds.
DateTime MomentOf(const Json& body, const char* key) {
  const auto moment = models::DateTime::Parse(body.GetOr(key, std::string()));
  return DateTime(moment ? moment->UnixMilliseconds() : 0);
}

std::string NameOf(const Json& author) { return OnlyWords(author.GetOr("name", std::string())); }
std::string MessageOf(const Json& body) { return OnlyWords(body.GetOr("message", std::string())); }

models::RoomOnlinePlayer ReadAuthor(const Json& json) {
  models::RoomOnlinePlayer author;
  author.playerId = json.GetOr("client_id", std::string());
  author.name = NameOf(json);
  author.avatar = json.GetOr("avatar", 0);
  // The author's level comes from the key "boarder". The same number is then packed into the
  // border together with the legendary one, which is -1 if the services send none.
  author.level = json.GetOr("boarder", 0);
  author.border = models::PackBorder(author.level, json.GetOr("legendary_boarder", -1));
  const int badge = json.GetOr("VERIFICATION_TYPE", 0);
  // Checks the range before the cast, so that a number without a matching badge leaves the default
  // type in place.
  if (badge > 0 && badge <= static_cast<int>(models::VerificationType::Green)) {
    author.verificationType = static_cast<models::VerificationType>(badge);
  }
  author.playerType = models::OnlinePlayerType::Player;
  return author;
}

Comment ReadComment(const Json& json) {
  // Static, because `part` returns a reference to it that must stay valid after the lambda ends.
  static const Json nobody = Json::Record();
  const auto part = [&](const Json& of, const char* key) -> const Json& {
    const Json* const found = of.Find(key);
    return found && found->IsRecord() ? *found : nobody;
  };
  const Json& author = part(json, "player_data");
  const Json& body = part(json, "comment_data");
  Comment comment{.id = body.GetOr("id", 0),
                  .author = ReadAuthor(author),
                  .haveVipPlus = author.GetOr("VIP", false),
                  .haveVip = author.GetOr("VIPm", false),
                  .message = MessageOf(body),
                  .likeCount = body.GetOr("like_count", std::int64_t{0}),
                  .dislikeCount = body.GetOr("dislike_count", std::int64_t{0}),
                  .createdAt = MomentOf(body, "create_time")};
  // Stays unset if the time is missing or empty, and the row then shows no mark for an edited
  // comment.
  if (!body.GetOr("edited_time", std::string()).empty()) comment.editedTime = MomentOf(body, "edited_time");
  // The answered comment is nested with the same two records as a comment itself. If it is missing
  // or empty, its size is 0 and `reply` stays unset.
  const Json& answered = part(body, "reply");
  if (answered.Size() > 0) {
    comment.reply = {.name = NameOf(part(answered, "player_data")),
                     .message = MessageOf(part(answered, "comment_data"))};
  }
  return comment;
}

}  // namespace

std::vector<Comment> Comment::ReadPage(const Json& page) {
  std::vector<Comment> comments;
  const Json* const list = page.Find("comments");
  // CommentController takes an empty page as the end of the list, so a reply without a list also
  // stops it from loading more.
  if (!list || !list->IsList()) return comments;
  for (const Json& entry : list->Entries()) comments.push_back(ReadComment(entry));
  return comments;
}

}  // namespace veloria
