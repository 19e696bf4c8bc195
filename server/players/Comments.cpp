/*
 * Stores comments and the votes on them for several kinds of things in shared tables. The object's
 * `subject` together with `item` says what a comment is about, so the same item number can occur
 * under different subjects.
 */
#include "server/players/Comments.h"

namespace veloria::server::players {

Json Comments::Write(Core& core, const Json& item, const std::string& player, const std::string& text,
                     const Json& answered, std::chrono::seconds ago) const {
  // `ago` moves the time of writing into the past: 60 seconds date the comment one minute before
  // now.
  return core.database.First(
      "INSERT INTO comments (subject, item, player, message, answers, written_at) VALUES (?, ?, ?, ?, ?, ?)"
      " RETURNING id",
      {subject, item, player, text, answered, core.Now() - ago.count()})["id"];
}

void Comments::Vote(Core& core, const Json& comment, const std::string& player, bool isLike) {
  // The primary key is comment and player, so a second vote replaces the first, and a like can
  // turn into a dislike.
  core.database.Query("REPLACE INTO comment_votes (comment, player, is_like) VALUES (?, ?, ?)",
                      {comment, player, isLike ? 1 : 0});
}

// Deleting a comment deletes its votes, but answers to it stay and merely lose their reference.
// `item` has no foreign key, since its table depends on the subject.
void PrepareComments(Core& core) {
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

}  // namespace veloria::server::players
