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
  return seconds.IsNull() ? Json() : configuration::MomentText(seconds.As<std::int64_t>());
}

Json Author(Core& core, const std::string& player) {
  Json exposed = players::Exposure(core, players::Row(core, player));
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
  const Json counted = core.database.First(
      "SELECT coalesce(sum(is_like), 0) AS likes, count(*) AS votes FROM comment_votes WHERE comment = ?", {id});
  const std::int64_t likes = counted["likes"].As<std::int64_t>();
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
  if (!isAnswered && !row["answers"].IsNull()) {
    const Json answered = core.database.First("SELECT * FROM comments WHERE id = ?", {row["answers"]});
    comment.Set("reply", Written(core, answered, itemKey, true));
  }
  return Json::Record{{"player_data", Author(core, row["player"].As<std::string>())}, {"comment_data", comment}};
}

// The comment that a player wants to publish; refuses the request if the player may not write or the text isn't
// allowed.
std::string TextToPublish(const Call& call) {
  constexpr std::size_t longest = 85, longestWithBadge = 250;
  players::RefuseSilenced(call.core, call.player);
  const std::string text = call.Field("comment_text");
  const bool hasBadge = players::BadgeOf(call.core, call.player).kind != players::Badge::None;
  if (Folded(text).empty() || Utf16Length(text) > (hasBadge ? longestWithBadge : longest))
    throw Refusal(400, "invalid_input");
  if (call.core.configuration.IsRude(text)) throw Refusal(400, "is_profanity");
  return text;
}

void Edit(const Call& call, const Json& comment) {
  if (comment["player"] != Json(call.player)) throw Refusal(403, "forbidden");
  call.core.database.Query("UPDATE comments SET message = ?, edited_at = ? WHERE id = ?",
                           {TextToPublish(call), call.core.Now(), comment["id"]});
  // Removes the author's own vote on the comment that they have edited, since their game forgets that vote, too.
  call.core.database.Query("DELETE FROM comment_votes WHERE comment = ? AND player = ?", {comment["id"], call.player});
}

template <bool isLike>
void CastVote(const Call& call, const Json& comment) {
  Comments::Vote(call.core, comment["id"], call.player, isLike);
}

template <bool isLike>
void WithdrawVote(const Call& call, const Json& comment) {
  call.core.database.Query("DELETE FROM comment_votes WHERE comment = ? AND player = ? AND is_like = ?",
                           {comment["id"], call.player, isLike ? 1 : 0});
}

}  // namespace

Json Comments::Page(const Call& call, const Json& item) const {
  const std::int64_t page = call.Number("comment_page");
  if (page < 0 || page > 1'000'000) throw Refusal(400, "invalid_input");
  Json list = Json::List();
  for (const Json& row : call.core.database.Query(
           "SELECT * FROM comments WHERE subject = ? AND item = ? ORDER BY id DESC LIMIT ? OFFSET ?",
           {subject, item, commentsAPage, page * commentsAPage})) {
    list.Add(Written(call.core, row, itemKey));
  }
  return residents::Translate(call.core, call.player, std::move(list));
}

void Comments::Act(const Call& call, const Json& item, bool isHost) const {
  static const std::map<std::string, void (*)(const Call&, const Json& comment)> actions = {
      {"edit_comment", Edit},
      {"comment_like", CastVote<true>},
      {"comment_undo_like", WithdrawVote<true>},
      {"comment_dislike", CastVote<false>},
      {"comment_undo_dislike", WithdrawVote<false>}};
  const auto find = [&] {
    const Json comment = call.core.database.First("SELECT * FROM comments WHERE id = ? AND subject = ? AND item = ?",
                                                  {call.Number("comment_id"), subject, item});
    if (comment.IsNull()) throw Refusal(404, "not_found");
    return comment;
  };
  const std::string name = call.Field("action");
  if (name == "new_comment") {
    const std::string text = TextToPublish(call);
    call.Require(limits::comments);
    Write(call.core, item, call.player, text, call.Number("comment_id") == -1 ? Json() : find()["id"]);
  } else if (name == "delete_comment") {
    const Json comment = find();
    if (!isHost && comment["player"] != Json(call.player)) players::RequireModerator(call.core, call.player);
    call.core.database.Query("DELETE FROM comments WHERE id = ?", {comment["id"]});
  } else {
    const auto action = actions.find(name);
    if (action == actions.end()) throw Refusal(400, "invalid_input");
    action->second(call, find());
  }
}

Json Comments::Write(Core& core, const Json& item, const std::string& player, const std::string& text,
                     const Json& answered, std::chrono::seconds ago) const {
  return core.database.First(
      "INSERT INTO comments (subject, item, player, message, answers, written_at) VALUES (?, ?, ?, ?, ?, ?)"
      " RETURNING id",
      {subject, item, player, text, answered, core.Now() - ago.count()})["id"];
}

void Comments::Vote(Core& core, const Json& comment, const std::string& player, bool isLike) {
  core.database.Query("REPLACE INTO comment_votes (comment, player, is_like) VALUES (?, ?, ?)",
                      {comment, player, isLike ? 1 : 0});
}

void Comments::Prepare(Core& core) {
  for (const char* const statement :
       {"CREATE TABLE IF NOT EXISTS comments (id INTEGER PRIMARY KEY AUTOINCREMENT, subject TEXT NOT NULL,"
        " item INTEGER NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, message TEXT NOT NULL,"
        " answers INTEGER REFERENCES comments (id) ON DELETE SET NULL, written_at INTEGER NOT NULL, edited_at INTEGER)",
        "CREATE TABLE IF NOT EXISTS comment_votes (comment INTEGER NOT NULL REFERENCES comments (id) ON DELETE CASCADE,"
        " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, is_like INTEGER NOT NULL,"
        " PRIMARY KEY (comment, player))",
        "CREATE INDEX IF NOT EXISTS comments_of_item ON comments (subject, item)",
        "CREATE INDEX IF NOT EXISTS comments_of_player ON comments (player)",
        "CREATE INDEX IF NOT EXISTS comments_by_answered ON comments (answers)",
        "CREATE INDEX IF NOT EXISTS comment_votes_of_player ON comment_votes (player)"}) {
    core.database.Query(statement);
  }
}

}  // namespace veloria::server
