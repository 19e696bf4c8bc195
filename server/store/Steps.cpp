#include "server/store/Steps.h"

#include <string>
#include <vector>

#include "server/store/Database.h"

namespace veloria::server {

namespace {

// The steps that bring the database of an older version up to date, each with its SQL statements. A database stores how
// many steps it has taken, so new ones go to the end, and released ones must not change. A step that drops a table also
// has to delete the rows that refer to it.
const std::vector<std::vector<const char*>> steps = {
    // Database update 1: A letter also holds its English words. Older letters were written in Persian alone.
    {
        "CREATE TABLE IF NOT EXISTS inbox_in_english (letter INTEGER PRIMARY KEY, title TEXT, msg TEXT)",
        "ALTER TABLE inbox ADD COLUMN title_en TEXT NOT NULL DEFAULT ''",
        "ALTER TABLE inbox ADD COLUMN msg_en TEXT NOT NULL DEFAULT ''",
        "UPDATE inbox SET title_en = title, msg_en = msg",
        "UPDATE inbox SET title_en = english.title, msg_en = english.msg FROM inbox_in_english AS english"
        " WHERE letter = inbox.id",
        "DROP TABLE inbox_in_english",
    },
    // Database update 2: Counts the wrong sign-in codes that were entered, no longer the codes that were sent. The
    // table of players' reports gets a new index.
    {"DROP TABLE sent_codes", "DROP INDEX IF EXISTS reports_of_player"},
    // Database update 3: Players' files move out of the database into a folder beside it. The old ones wait in this
    // table until `FileStorage` has moved them.
    {"CREATE TABLE file_bytes AS SELECT id, player, bytes FROM files", "ALTER TABLE files DROP COLUMN bytes"},
    // Database update 4: Sign-in codes have one of two lengths. Wrong codes are now counted for each phone number, no
    // matter who has entered them; the old counts are deleted.
    {"ALTER TABLE codes ADD COLUMN digits INTEGER NOT NULL DEFAULT 6", "DROP TABLE IF EXISTS wrong_codes"},
    // Database update 5: The letters in players' inboxes get another index.
    {"DROP INDEX IF EXISTS inbox_of_player"},
    // Database update 6: Stored answers to requests now name their player, so that each player can have only a limited
    // number. The old answers name nobody, and are deleted when they expire.
    {"ALTER TABLE replies ADD COLUMN player TEXT NOT NULL DEFAULT ''"},
    // Database update 7: Letters in the inbox now store who sent them. The senders of older gift cards aren't known, so
    // the kind of card is stored in their place.
    {
        "ALTER TABLE inbox ADD COLUMN sender TEXT NOT NULL DEFAULT ''",
        "UPDATE inbox SET sender = link WHERE link IN (SELECT id FROM players)",
        "UPDATE inbox SET sender = version FROM gifts WHERE code = gift AND version IN ('gift_card', 'clan_gift_card')",
        "DROP INDEX IF EXISTS inbox_by_gift",
    },
    // Database update 8: A player who asks to join a clan of residents during a season is told once when the season
    // ends.
    {"ALTER TABLE clan_requests ADD COLUMN is_answered INTEGER NOT NULL DEFAULT 0"},
    // Database update 9: VIP+ membership is stored apart from ordinary VIP membership, so that a player's remaining VIP
    // days are kept until VIP+ has ended.
    {
        "INSERT INTO privileges (player, what, kind, ends_at)"
        " SELECT player, 'vip_plus', kind, ends_at FROM privileges WHERE what = 'vip' AND kind = 1"
        " ON CONFLICT DO UPDATE SET ends_at = max(ends_at, excluded.ends_at)",
        "DELETE FROM privileges WHERE what = 'vip' AND kind = 1",
    },
    // Database update 10: Players whose device has moved to another account are signed out.
    {"DELETE FROM tokens WHERE player IN (SELECT id FROM players WHERE device IS NULL)"},
    // Database update 11: A clan season keeps the length that it had when it began.
    {
        "CREATE TABLE IF NOT EXISTS clan_calendar (first INTEGER NOT NULL, stage INTEGER NOT NULL)",
        "ALTER TABLE clan_calendar ADD COLUMN play_days INTEGER",
        "ALTER TABLE clan_calendar ADD COLUMN share_days INTEGER",
        "ALTER TABLE clan_calendar ADD COLUMN wait_days INTEGER",
    },
    // Database update 12: Leaderboard rewards can now be collected for longer than one period. Scores of older periods
    // count as already rewarded: most players' old scores are deleted, so the few remaining players would all win.
    {"UPDATE scores SET collected = 1 WHERE board IN ('daily', 'weekly', 'monthly') AND"
     " period < (SELECT max(period) - 1 FROM scores AS latest WHERE latest.board = scores.board)"},
    // Database update 13: A clan season also keeps the game that is played in it.
    {"ALTER TABLE clan_calendar ADD COLUMN game INTEGER"},
    // Database update 14: A ban belongs to a player, not to a device. Players who were banned only because of their
    // device are free again.
    {
        "DROP TABLE IF EXISTS device_bans",
        "UPDATE players SET banned_until = 0"
        " WHERE ban_reason_en = 'This device is restricted: its former account broke the rules'",
    },
    // Database update 15: Stores when an auction's winner was told, since they have some weeks from then to pay.
    {
        "ALTER TABLE auctions ADD COLUMN settled_at INTEGER",
        "UPDATE auctions SET settled_at = ends_at WHERE is_settled",
        "ALTER TABLE auctions DROP COLUMN is_settled",
    },
    // Database update 16: If a clan's leader is banned for ever, another member becomes the leader.
    {
        "DROP TRIGGER IF EXISTS clan_succession",
        "UPDATE clan_members SET is_creator = player = (SELECT heir.player FROM clan_members AS heir"
        " JOIN players ON id = heir.player WHERE heir.clan = clan_members.clan"
        " ORDER BY ban_type = 'ban' AND banned_until > unixepoch(), heir.is_admin DESC, heir.donate DESC, heir.joined"
        " LIMIT 1) WHERE clan IN (SELECT clan FROM clan_members JOIN players ON id = player"
        " WHERE is_creator AND ban_type = 'ban' AND banned_until > unixepoch('now', '+1 year'))",
    },
    // Database update 17: Messages that quote a deleted player are found by an index.
    {"DROP TRIGGER IF EXISTS quotes_of_deleted"},
    // Database update 18: The likes of cinema items are counted as players add and remove them.
    {
        "ALTER TABLE cinema_views ADD COLUMN likes INTEGER NOT NULL DEFAULT 0",
        "INSERT INTO cinema_views (item, count, likes) SELECT item, 0, count(*) FROM cinema_likes WHERE true"
        " GROUP BY item ON CONFLICT DO UPDATE SET likes = excluded.likes",
    },
    // Database update 19: Clans are found by a simplified form of their names, which `Clans` fills in.
    {"ALTER TABLE clans ADD COLUMN folded_name TEXT"},
    // Database update 20: A player can have several bans at once, each until its own end.
    {
        "DROP TRIGGER IF EXISTS clan_succession",
        "CREATE TABLE bans (player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE,"
        " type TEXT NOT NULL, reason TEXT NOT NULL, reason_en TEXT NOT NULL, until INTEGER NOT NULL,"
        " PRIMARY KEY (player, type))",
        "INSERT INTO bans SELECT id, ban_type, coalesce(ban_reason, ''), coalesce(ban_reason_en, ''), banned_until"
        " FROM players WHERE ban_type IS NOT NULL",
        "ALTER TABLE players DROP COLUMN ban_type",
        "ALTER TABLE players DROP COLUMN ban_reason",
        "ALTER TABLE players DROP COLUMN ban_reason_en",
        "ALTER TABLE players DROP COLUMN banned_until",
    },
    // Database update 21: The residents' letters to a new player come one a day.
    {
        "CREATE TABLE IF NOT EXISTS later_letters (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
        " sent INTEGER NOT NULL DEFAULT 0)",
        "ALTER TABLE later_letters ADD COLUMN day INTEGER NOT NULL DEFAULT 0",
    },
};

}  // namespace

void MigrateTables(Database& store) {
  const bool isNew = store.First("SELECT 1 FROM sqlite_master").IsNull();
  const auto taken = store.First("PRAGMA user_version")["user_version"].As<std::size_t>();
  if (taken > steps.size()) throw StoreError("These data belong to a newer version of Veloria; update the game");
  // Runs the update steps that this database hasn't taken yet. A new database needs none, since its tables are created
  // in their present form.
  for (std::size_t i = isNew ? steps.size() : taken; i < steps.size(); ++i) {
    for (const char* const statement : steps[i]) store.Query(statement);
  }
  store.Query(("PRAGMA user_version = " + std::to_string(steps.size())).c_str());
}

}  // namespace veloria::server
