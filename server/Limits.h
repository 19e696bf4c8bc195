#pragma once

#include <cstddef>
#include <cstdint>

// How much one player may take of what all share: the disk, the memory and the time of others. Each limit lies far
// above what the game sends, so that only somebody who means harm meets it.
namespace veloria::server::limits {

// What a request brings. The record of a player who owns everything has some 10 kB, other fields a tenth of it.
constexpr std::size_t field = 16 * 1024;
constexpr std::size_t record = 128 * 1024;

// What others get to read, every time they look: a name, and a letter, notice or report.
constexpr std::size_t name = 30;
constexpr std::size_t cityName = 40;  // a player's name, and "_City"
constexpr std::size_t text = 2000;
constexpr int bids = 100;  // of an auction, the latest
constexpr int listedClans = 500;
constexpr int shownRequests = 300;  // for friendship, the latest

// How much of an inbox its owner gets at once, and how many letters are among it only because they are the newest.
constexpr int shownLetters = 200;
constexpr int newestLetters = 20;
constexpr std::size_t inbox = 1024 * 1024;

// The same within the records that devices upload: one number, a list of achievements, and a text with a record of its
// own, such as what somebody has bought.
constexpr std::size_t digits = 20;
constexpr std::size_t achievements = 300;
constexpr std::size_t packed = 16 * 1024;

// What stays on the disk: a line of the log, and all the voice messages of one player.
constexpr std::size_t note = 1000;
constexpr std::int64_t files = 20 * 1024 * 1024;
// Of each player the latest so many: sign-ins that hold, answers in case he asks again, and words in the chat, which
// live as long as the game lets letters to friends live, in minutes.
constexpr int signIns = 100;
constexpr int replies = 1000;
constexpr int keptWords = 2000;
constexpr std::int32_t lifeOfWords = 3 * 24 * 60;
// Of words and answers that are over, so many are cleared away at a time. After days switched off there may be a lot,
// for which nobody should wait.
constexpr int clearedAtOnce = 100;
// What files leave free of the disk, so that the store can go on.
constexpr std::uintmax_t freeSpace = 200 * 1024 * 1024;

// All rooms together that wait for players who have left. A game in one of them has some 20 kB.
constexpr std::size_t desertedRooms = 64 * 1024 * 1024;
// A record that a room's maker has packed, which may be a thousandth of it. Real ones have some 5 kB, those of a
// developer's game 80 kB.
constexpr std::size_t roomRecord = 256 * 1024;
constexpr int roomRecords = 5'000;  // within it
constexpr int roomValues = 25'000;
// What somebody who looks for rooms gets: the games of fifty tables.
constexpr std::size_t listedRooms = 1024 * 1024;

// What the match server keeps for others: each text that shows a room or who is in it, all that a game writes into its
// room, and what waits for a player whose link is lost; of that all together may have only so much.
constexpr std::size_t card = 1000;
constexpr std::size_t roomData = 64 * 1024;
constexpr std::int64_t unconfirmed = 4 * 1024 * 1024;
constexpr std::int64_t unconfirmedByAll = 64 * 1024 * 1024;
// Where so much waits already, chats aren't added: they must not push anybody out of his game.
constexpr std::int64_t unconfirmedWithChat = 256 * 1024;

// How often a player may do something, counted from one full minute, hour or day to the next.
struct Rate {
  const char* what;
  int most;
  std::int64_t seconds;
};
// Whatever stays in the store: requests that change something, and words in the chat.
constexpr Rate changes{"changes", 6000, 600};
constexpr Rate words{"words", 1200, 600};
constexpr Rate notes{"notes", 60, 60};
constexpr Rate letters{"letters", 500, 24 * 3600};
constexpr Rate wishes{"wishes", 200, 24 * 3600};  // that one player gets from strangers, with nothing in them
constexpr Rate wishesOfOne{"wishes to this player", 5, 24 * 3600};  // or one stranger could use up all of them
constexpr Rate notices{"notices", 60, 600};  // to somebody who is no friend: each one covers a part of his screen
constexpr Rate comments{"comments", 300, 24 * 3600};
constexpr Rate souvenirs{"souvenirs", 50, 24 * 3600};  // there are only so many of each for all
constexpr Rate reports{"reports", 100, 24 * 3600};
constexpr Rate codes{"codes", 20, 3600};  // to whatever phone number
// That a player makes, which may stand for a while after he has left, or tries to join, which may take a password.
constexpr Rate rooms{"rooms", 60, 60};
// That a locked room hears in a day from one player, and from all together.
constexpr int wrongPasswords = 10;
constexpr int wrongPasswordsOfAll = 300;
// Kilobytes that a game says to the others at its table. All of them together stay below what may wait for a player.
constexpr Rate talk{"kilobytes", 600, 60};
// Each invitation lets the others at the table wait for the friend.
constexpr Rate awaited{"awaited friends", 12, 600};

}  // namespace veloria::server::limits
