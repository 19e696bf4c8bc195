#pragma once

#include <cstddef>
#include <cstdint>

// How much one player may take of what all players share: the disk, the memory and other people's time. Each limit lies
// far above what the game sends, so that only players who mean harm reach it.
namespace veloria::server::limits {

// The longest field of a request. The record of a player who owns everything has some 10 kB, other fields a tenth of
// that.
constexpr std::size_t field = 16 * 1024;
constexpr std::size_t record = 128 * 1024;

// The longest texts that a player can show to others: a name, and a letter, notice or report.
constexpr std::size_t name = 30;
// How long a city's name may be, which at first is its owner's name followed by "_City".
constexpr std::size_t cityName = 40;
constexpr std::size_t text = 2000;
constexpr int bids = 100;  // how many of an auction's latest bids are sent to a player
constexpr int listedClans = 500;
constexpr int shownRequests = 300;  // how many of the latest requests for friendship are shown

// How many letters of their inbox a player gets at once, and how many of these are simply the newest ones, whether they
// bring something or not.
constexpr int shownLetters = 200;
constexpr int newestLetters = 20;
constexpr std::size_t inbox = 1024 * 1024;

// The longest parts of the records that devices upload: a number, a list of achievements, and a text with a record of
// its own, such as the one with all that somebody has bought.
constexpr std::size_t digits = 20;
constexpr std::size_t achievements = 300;
constexpr std::size_t packed = 16 * 1024;

// How many bytes on the disk a player may take with one line of the log, and with all their voice messages.
constexpr std::size_t note = 1000;
constexpr std::int64_t files = 20 * 1024 * 1024;
// How many of each player's latest sign-ins stay valid, how many answers are kept for repeated requests, and how many
// chat messages are kept. The last number is the longest time in minutes for which a chat message is kept.
constexpr int signIns = 100;
constexpr int replies = 1000;
constexpr int keptWords = 2000;
constexpr std::int32_t lifeOfWords = 3 * 24 * 60;
// How many expired chat messages and expired answers to requests are deleted at a time. After the services were off for
// days there may be a great many, and nobody should have to wait for all of them.
constexpr int clearedAtOnce = 100;
// How many bytes the services leave free on the disk when players upload files, so that the store can still grow.
constexpr std::uintmax_t freeSpace = 200 * 1024 * 1024;

// How much memory all deserted rooms together may take while they wait for players who have left. A game in such a room
// has some 20 kB.
constexpr std::size_t desertedRooms = 64 * 1024 * 1024;
// The longest record, in bytes after unpacking, that the maker of a room may send. Packed, it may have a thousandth of
// that size. Real records have some 5 kB, those of a developer's game 80 kB.
constexpr std::size_t roomRecord = 256 * 1024;
constexpr int roomRecords = 5'000;  // how many values the record that describes a new room may have
constexpr int roomValues = 25'000;
// The longest list of rooms, in bytes, that is sent to a player who looks for one: enough for the games of fifty
// tables.
constexpr std::size_t listedRooms = 1024 * 1024;

// How many bytes the match server keeps for players: for each text that describes a room or a member, for all that a
// game writes into its room, and for messages that wait for a player whose connection is lost (for one player, and for
// all together).
constexpr std::size_t card = 1000;
constexpr std::size_t roomData = 64 * 1024;
constexpr std::int64_t unconfirmed = 4 * 1024 * 1024;
constexpr std::int64_t unconfirmedByAll = 64 * 1024 * 1024;
// When so many bytes wait for a player, new chat messages are no longer added for them: chat must not push anybody out
// of their game.
constexpr std::int64_t unconfirmedWithChat = 256 * 1024;

// A limit: how often a player may do something within a time, which is counted from one full minute, hour or day to the
// next.
struct Rate {
  const char* what;
  int most;
  std::int64_t seconds;
};
// Limits how often a player may change the store by requests, and write chat messages.
constexpr Rate changes{"changes", 6000, 600};
constexpr Rate words{"words", 1200, 600};
constexpr Rate notes{"notes", 60, 60};
constexpr Rate letters{"letters", 500, 24 * 3600};
// Limits the birthday wishes without a gift that one player gets from strangers.
constexpr Rate wishes{"wishes", 200, 24 * 3600};
// Keeps one stranger from using up all the wishes that a player may get in a day.
constexpr Rate wishesOfOne{"wishes to this player", 5, 24 * 3600};
// Limits the notices that a player sends to others who aren't their friends, since each notice covers a part of the
// receiver's screen.
constexpr Rate notices{"notices", 60, 600};
constexpr Rate comments{"comments", 300, 24 * 3600};
// A daily limit, since there are only so many copies of each souvenir for all players.
constexpr Rate souvenirs{"souvenirs", 50, 24 * 3600};
constexpr Rate reports{"reports", 100, 24 * 3600};
// How often a player may ask for a code that proves a phone number, whichever number it is.
constexpr Rate codes{"codes", 20, 3600};
// Limits how often a player makes a room, which may stay for a while after they have left, and how often they try to
// join one, which may need a password.
constexpr Rate rooms{"rooms", 60, 60};
// How many wrong passwords a locked room accepts in a day from one player, and from all together.
constexpr int wrongPasswords = 10;
constexpr int wrongPasswordsOfAll = 300;
// Limits the kilobytes that a player's game sends to the others at its table, so that the messages of all players at a
// table together stay below what may wait for one player.
constexpr Rate talk{"kilobytes", 600, 60};
// Limits how often a player may invite friends to a table, since each invitation lets the others at the table wait for
// the friend.
constexpr Rate awaited{"awaited friends", 12, 600};

}  // namespace veloria::server::limits
