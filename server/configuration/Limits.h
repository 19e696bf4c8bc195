#pragma once

#include <cstddef>
#include <cstdint>

// How much one player may take of what all players share: the disk, the memory and other people's time. Each limit lies
// far above what the game sends, so that only players who mean harm reach it.
namespace veloria::server::limits {

// The longest form field of a request, in bytes, and the longest one that holds a player's saved record. What the game
// really sends has about a tenth of that.
constexpr std::size_t field = 16 * 1024;
constexpr std::size_t record = 128 * 1024;

// The longest texts that a player can show to others: a name, and a letter, notice or report.
constexpr std::size_t name = 30;
// How long a city's name may be, which at first is its owner's name followed by "_City".
constexpr std::size_t cityName = 40;
constexpr std::size_t text = 2000;
constexpr std::size_t heard = 1000;  // how many bytes of what a player writes the residents read
constexpr int bids = 100;            // how many of an auction's latest bids are sent to a player
constexpr int listedClans = 500;
constexpr int shownRequests = 300;  // how many of their latest friend requests a player is shown

// How many letters of their inbox a player gets at once, and how many of these are always the newest ones. Gifts that
// the player hasn't taken yet come before all other old letters.
constexpr int shownLetters = 200;
constexpr int newestLetters = 20;
constexpr std::size_t inbox = 1024 * 1024;

// The greatest lengths that are accepted for parts of a player's saved record, which their device uploads: for a
// number, for a list of achievements, and for a text that itself contains a record, such as everything that the player
// has bought.
constexpr std::size_t digits = 20;
constexpr std::size_t achievements = 300;
constexpr std::size_t packed = 16 * 1024;

// How many bytes of the server's disk a player may use for all their voice messages.
constexpr std::int64_t files = 20 * 1024 * 1024;
// Limits for each player: how many of their latest sign-ins stay valid, how many answers are kept in case they repeat a
// request, and how many of their chat messages are kept. The last number is the longest time in minutes for which a
// chat message is kept.
constexpr int signIns = 100;
constexpr int replies = 1000;
constexpr int keptWords = 2000;
constexpr std::int32_t lifeOfWords = 3 * 24 * 60;
// How many expired chat messages and expired answers to requests are deleted at a time. After the services were off for
// days there may be a great many, and nobody should have to wait for all of them.
constexpr int clearedAtOnce = 100;
// How many bytes the services leave free on the disk when players upload files, so that the database can still grow.
constexpr std::uintmax_t freeSpace = 200 * 1024 * 1024;

// How much memory all deserted rooms together may take while they wait for players who have left. A game in such a room
// has some 20 kB.
constexpr std::size_t desertedRooms = 64 * 1024 * 1024;
// The longest JSON record with which a game may describe a new room, in bytes after unpacking: a short packed text can
// become a thousand times longer. Ordinary records are much shorter.
constexpr std::size_t roomRecord = 256 * 1024;
constexpr int roomRecords = 5'000;  // how many JSON records the description of a new game room may contain
constexpr int roomValues = 25'000;
// The longest list of rooms, in bytes, that is sent to a player who looks for one: enough for the games of fifty
// tables.
constexpr std::size_t listedRooms = 1024 * 1024;

// How many bytes the match server keeps for players: for each text that describes a room or a member, for all that a
// game writes into its room, and for messages that players haven't confirmed yet (for one player, and for all
// together).
constexpr std::size_t card = 1000;
constexpr std::size_t roomData = 64 * 1024;
constexpr std::int64_t unconfirmed = 4 * 1024 * 1024;
constexpr std::int64_t unconfirmedByAll = 64 * 1024 * 1024;
// If a player hasn't confirmed so many bytes yet, no more chat messages are sent to them: too much waiting data would
// push the player out of their game.
constexpr std::int64_t unconfirmedWithChat = 256 * 1024;

// A limit: how often a player may do something in a period, such as an hour or a day. With each new period the count
// begins anew.
struct Rate {
  const char* what;
  int most;
  std::int64_t seconds;
};
// Limits how many new players may come from one address, which a whole village may share.
constexpr Rate newPlayers{"new players", 200, 600};
// Limits how often the host's terminal tells that a player has come, and how many players from one address it tells of:
// the code that leads friends here stands there, too, and must not be pushed off the screen.
constexpr Rate arrivals{"arrivals", 1, 600};
constexpr Rate arrivalsFromThere{"arrivals from there", 10, 600};
// Limits how many requests that change stored data a player may send, and how many chat messages they may write.
constexpr Rate changes{"changes", 6000, 600};
constexpr Rate words{"words", 1200, 600};
constexpr Rate notes{"notes", 60, 60};
constexpr Rate letters{"letters", 500, 24 * 3600};
// Limits how many birthday wishes without a gift a player can get from strangers in a day.
constexpr Rate wishes{"wishes", 200, 24 * 3600};
// Limits how many birthday wishes one stranger can send to the same player, so that they don't use up all that this
// player can get in a day.
constexpr Rate wishesOfOne{"wishes to this player", 5, 24 * 3600};
// Limits how many notices a player can send to somebody who isn't their friend, since each notice covers a part of the
// receiver's screen.
constexpr Rate notices{"notices", 60, 600};
constexpr Rate comments{"comments", 300, 24 * 3600};
// Limits how many souvenirs a player can get or give in a day, since each souvenir has only a limited number of copies
// for all players together.
constexpr Rate souvenirs{"souvenirs", 50, 24 * 3600};
constexpr Rate reports{"reports", 100, 24 * 3600};
// Limits how many letters about reported players each moderator gets.
constexpr Rate lettersOfReports{"letters of reports", 20, 3600};
// Limits how often a player may ask for a code that proves a phone number, even if they name another number each time.
constexpr Rate codes{"codes", 20, 3600};
// Limits how often a player may create or join rooms: a new room may stay for a while after they have left it, and by
// joining again and again they could guess a room's password.
constexpr Rate rooms{"rooms", 60, 60};
// Limits how often a player may follow links to tables, so that nobody finds one by guessing.
constexpr Rate links{"links", 45, 600};
// Limits how often somebody without an account may guess the beginnings of such links.
constexpr Rate wrongBeginnings{"wrong beginnings", 300, 600};
// Limits how often a player may ask for a list of rooms or for their number, since each answer goes through all rooms.
constexpr Rate searches{"searches", 120, 60};
// How many wrong passwords a locked room accepts in a day from one player, and from all together.
constexpr int wrongPasswords = 10;
constexpr int wrongPasswordsOfAll = 300;
// Limits how many kilobytes a player's game may send to the others at its table, so that the messages of a whole table
// never exceed what the server can keep for a player whose connection is lost.
constexpr Rate talk{"kilobytes", 600, 60};
// Limits how often a player may invite friends to a table, since the others at the table have to wait for each invited
// friend.
constexpr Rate awaited{"awaited friends", 12, 600};

}  // namespace veloria::server::limits
