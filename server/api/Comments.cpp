/*
 * Shows, writes, edits, deletes and votes on comments for different kinds of things. The caller
 * passes a `players::Comments`, which gives the subject, and the item within it. PageOfComments
 * turns stored rows into records with author, votes, reports and the answered comment, and has the
 * page translated for the reader. ActOnComment carries out one named action and looks up existing
 * comments just within that subject and item, so an id from elsewhere gives 404.
 */
#include "server/api/Comments.h"

#include "base/Folded.h"
#include "base/Unicode.h"
#include "server/players/Exposed.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"
#include "server/residents/Translation.h"

namespace veloria::server {

namespace {

constexpr int commentsAPage = 10;

Json Moment(const Json& seconds) {
  // Null stays null, so a comment without an edit time is sent without one instead of with a
  // made-up date.
  return seconds.IsNull() ? Json() : configuration::MomentText(seconds.As<std::int64_t>());
}

Json Author(Core& core, const std::string& player) {
  Json exposed = players::PublicProfileOf(core, player);
  // This works on `exposed` itself, so it must come before the fields are read from it below.
  players::ShowPrivileges(core, player, exposed);
  return Json::Record{{"client_id", player},
                      {"name", players::Text(exposed, "name")},
                      {"avatar", players::Number(exposed, "avatar", 43)},
                      {"boarder", players::Number(exposed, "boarder", 1)},
                      {"legendary_boarder", players::Number(exposed, "legendary_boarder", -1)},
                      {"VIP", exposed["VIP"]},
                      {"VIPm", exposed["VIPm"]},
                      {"VERIFICATION_TYPE", exposed["VERIFICATION_TYPE"]}};
}

// A comment in the form that the game reads, with the comment that it answers.
Json Written(Core& core, const Json& row, const char* itemKey, bool isAnswered = false) {
  const Json& id = row["id"];
  // `is_like` is 1 or 0, so the sum counts the likes and the remaining votes are dislikes: votes
  // of 1, 1 and 0 give 2 likes out of 3, hence 1 dislike. Without votes the sum would be NULL,
  // which coalesce turns into 0.
  const Json counted = core.database.First(
      "SELECT coalesce(sum(is_like), 0) AS likes, count(*) AS votes FROM comment_votes WHERE comment = ?", {id});
  const std::int64_t likes = counted["likes"].As<std::int64_t>();
  // Reports are tied to a comment by this exact text in their `msg`: comment 12 on item 5 is
  // "CinemaNewsReport_5_12". The prefix is the same whatever the subject, so changing it here
  // would lose the count of the reports already stored.
  const std::string report = "CinemaNewsReport_" + row["item"].As<std::string>() + "_" + id.As<std::string>();
  const Json reports = core.database.First(
      "SELECT count(*) AS count FROM reports WHERE reported = ? AND json_extract(fields, '$.msg') = ?",
      {row["player"], report});
  Json comment = Json::Record{{"id", id},
                              {"client_id", row["player"]},
                              {itemKey, row["item"]},
                              {"message", row["message"]},
                              {"like_count", likes},
                              {"dislike_count", counted["votes"].As<std::int64_t>() - likes},
                              {"report_count", reports["count"]},
                              {"create_time", Moment(row["written_at"])},
                              {"edited_time", Moment(row["edited_at"])}};
  // `isAnswered` stops the recursion after one step. If C answers B and B answers A, C is sent
  // with B, but B comes without A.
  if (!isAnswered && !row["answers"].IsNull()) {
    const Json answered = core.database.First("SELECT * FROM comments WHERE id = ?", {row["answers"]});
    comment.Set("reply", Written(core, answered, itemKey, true));
  }
  return Json::Record{{"player_data", Author(core, row["player"].As<std::string>())}, {"comment_data", comment}};
}

// The comment that a player wants to publish; refuses the request if the player may not write or the text isn't
// allowed.
std::string TextToPublish(const Call& call) {
  // Both limits count UTF-16 units, not bytes or visible characters, so an emoji may take two or
  // more. A text of 100 units is refused without a badge and passes this check with one.
  constexpr std::size_t longest = 85, longestWithBadge = 250;
  players::RefuseSilenced(call.core, call.player);
  const std::string text = call.Field("comment_text");
  const bool hasBadge = players::BadgeOf(call.core, call.player).kind != players::Badge::None;
  // A text of which nothing is left after folding counts as empty, even if the field itself isn't.
  if (Folded(text).empty() || Utf16Length(text) > (hasBadge ? longestWithBadge : longest)) {
    throw Refusal(400, "invalid_input");
  }
  if (call.core.configuration.IsRude(text)) throw Refusal(400, "is_profanity");
  return text;
}

void Edit(const Call& call, const Json& comment) {
  // Moderators have no exception here: they may delete the comments of others but not reword them.
  if (comment["player"] != Json(call.player)) throw Refusal(403, "forbidden");
  // TextToPublish holds an edit to the same rules as a new comment. It runs before the query does,
  // so a refused text leaves the old message, its edit time and the votes as they were.
  call.core.database.Query("UPDATE comments SET message = ?, edited_at = ? WHERE id = ?",
                           {TextToPublish(call), call.core.Now(), comment["id"]});
  // Removes the author's own vote on the comment that they have edited, since their game forgets that vote, too.
  call.core.database.Query("DELETE FROM comment_votes WHERE comment = ? AND player = ?", {comment["id"], call.player});
}

// Being a template parameter, the kind of vote leaves a function with the signature that the table
// in ActOnComment needs.
template <bool isLike>
void CastVote(const Call& call, const Json& comment) {
  players::Comments::Vote(call.core, comment["id"], call.player, isLike);
}

template <bool isLike>
void WithdrawVote(const Call& call, const Json& comment) {
  // The kind must match too, so undoing a like leaves a dislike in place.
  call.core.database.Query("DELETE FROM comment_votes WHERE comment = ? AND player = ? AND is_like = ?",
                           {comment["id"], call.player, isLike ? 1 : 0});
}

}  // namespace

Json PageOfComments(const Call& call, const players::Comments& comments, const Json& item) {
  const std::int64_t page = call.Number("comment_page");
  // Pages count from 0, so page 2 skips 20 rows and shows the 21st to 30th newest. The upper limit
  // also keeps the multiplication below far from overflow.
  if (page < 0 || page > 1'000'000) throw Refusal(400, "invalid_input");
  Json list = Json::List();
  // New comments come first, so one that is written between two requests pushes the others back,
  // and the last of one page may show up again on the next.
  for (const Json& row : call.core.database.Query(
           "SELECT * FROM comments WHERE subject = ? AND item = ? ORDER BY id DESC LIMIT ? OFFSET ?",
           {comments.subject, item, commentsAPage, page * commentsAPage})) {
    list.Add(Written(call.core, row, comments.itemKey));
  }
  return residents::Translate(call.core, call.player, std::move(list));
}

void ActOnComment(const Call& call, const players::Comments& comments, const Json& item, bool isHost) {
  static const std::map<std::string, void (*)(const Call&, const Json& comment)> actions = {
      {"edit_comment", Edit},
      {"comment_like", CastVote<true>},
      {"comment_undo_like", WithdrawVote<true>},
      {"comment_dislike", CastVote<false>},
      {"comment_undo_dislike", WithdrawVote<false>}};
  // The lookup is a function because a new comment that answers nothing has no comment to find.
  const auto find = [&] {
    const Json comment = call.core.database.First("SELECT * FROM comments WHERE id = ? AND subject = ? AND item = ?",
                                                  {call.Number("comment_id"), comments.subject, item});
    if (comment.IsNull()) throw Refusal(404, "not_found");
    return comment;
  };
  const std::string name = call.Field("action");
  if (name == "new_comment") {
    // The text is checked before the limit on comments, so a refused text doesn't get as far as
    // that limit.
    const std::string text = TextToPublish(call);
    call.Require(limits::comments);
    // A `comment_id` of -1 marks a comment that answers no other. Another id must belong to a
    // comment on the same item, or find() refuses the request before anything is written.
    comments.Write(call.core, item, call.player, text, call.Number("comment_id") == -1 ? Json() : find()["id"]);
  } else if (name == "delete_comment") {
    const Json comment = find();
    // Authors and the host may delete without further checks; others must be moderators.
    if (!isHost && comment["player"] != Json(call.player)) players::RequireModerator(call.core, call.player);
    call.core.database.Query("DELETE FROM comments WHERE id = ?", {comment["id"]});
  } else {
    const auto action = actions.find(name);
    // An unknown action is refused before the lookup, so it gives 400 even if the comment doesn't
    // exist either.
    if (action == actions.end()) throw Refusal(400, "invalid_input");
    action->second(call, find());
  }
}

}  // namespace veloria::server
