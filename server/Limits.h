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

// Texts that others see whenever they look: a name, and a letter, notice or report.
constexpr std::size_t name = 30;
constexpr std::size_t cityName = 40;  // a player's name, followed by "_City"
constexpr std::size_t text = 2000;
constexpr int bids = 100;  // how many of an auction's latest bids are shown
constexpr int listedClans = 500;
constexpr int shownRequests = 300;  // how many of the latest requests for friendship are shown

// How many letters of an inbox its owner gets at once, and how many of them only because they are the newest.
constexpr int shownLetters = 200;
constexpr int newestLetters = 20;
constexpr std::size_t inbox = 1024 * 1024;

// The longest parts of the records that devices upload: a number, a list of achievements, and a text with a record of
// its own, such as the one with all that somebody has bought.
constexpr std::size_t digits = 20;
constexpr std::size_t achievements = 300;
constexpr std::size_t packed = 16 * 1024;

// What stays on the disk: a line of the log, and all the voice messages of one player.
constexpr std::size_t note = 1000;
constexpr std::int64_t files = 20 * 1024 * 1024;
// How many of each player's latest sign-ins stay valid, how many answers are kept in case the player asks again, and
// how many chat messages. These live for as many minutes as the game lets letters to friends live.
constexpr int signIns = 100;
constexpr int replies = 1000;
constexpr int keptWords = 2000;
constexpr std::int32_t lifeOfWords = 3 * 24 * 60;
// Of words and answers that are over, so many are cleared away at a time. After days switched off there may be a lot,
// for which nobody should wait.
constexpr int clearedAtOnce = 100;
// How much of the disk files leave free, so that the store can go on.
constexpr std::uintmax_t freeSpace = 200 * 1024 * 1024;

// The memory of all rooms together that wait for players who have left. A game in such a room has some 20 kB.
constexpr std::size_t desertedRooms = 64 * 1024 * 1024;
// The size of a record that a room's maker has packed; packed, it may have a thousandth of that size. Real records have
// some 5 kB, those of a developer's game 80 kB.
constexpr std::size_t roomRecord = 256 * 1024;
constexpr int roomRecords = 5'000;  // how many values it may have
constexpr int roomValues = 25'000;
// The size of a list for somebody who looks for rooms: enough for the games of fifty tables.
constexpr std::size_t listedRooms = 1024 * 1024;

// What the match server keeps for others: each text that shows a room or its members, all that a game writes into its
// room, and what waits for a player whose link is lost, for one player and for all together.
constexpr std::size_t card = 1000;
constexpr std::size_t roomData = 64 * 1024;
constexpr std::int64_t unconfirmed = 4 * 1024 * 1024;
constexpr std::int64_t unconfirmedByAll = 64 * 1024 * 1024;
// If this much waits already, chat messages aren't added: they must not push anybody out of their game.
constexpr std::int64_t unconfirmedWithChat = 256 * 1024;

// How often a player may do something, counted from one full minute, hour or day to the next.
struct Rate {
  const char* what;
  int most;
  std::int64_t seconds;
};
// Everything that changes the store: requests that do so, and chat messages.
constexpr Rate changes{"changes", 6000, 600};
constexpr Rate words{"words", 1200, 600};
constexpr Rate notes{"notes", 60, 60};
constexpr Rate letters{"letters", 500, 24 * 3600};
// For birthday wishes without a gift that one player gets from strangers.
constexpr Rate wishes{"wishes", 200, 24 * 3600};
constexpr Rate wishesOfOne{"wishes to this player", 5, 24 * 3600};  // otherwise one stranger could use up all of them
// For notices to players who are no friends, since each notice covers a part of their screen.
constexpr Rate notices{"notices", 60, 600};
constexpr Rate comments{"comments", 300, 24 * 3600};
constexpr Rate souvenirs{"souvenirs", 50, 24 * 3600};  // there is a limited number of copies for all players
constexpr Rate reports{"reports", 100, 24 * 3600};
constexpr Rate codes{"codes", 20, 3600};  // for codes to any phone number
// For rooms that a player makes, which may stay for a while after the player has left, and for attempts to join one,
// which may need a password.
constexpr Rate rooms{"rooms", 60, 60};
// How many wrong passwords a locked room accepts in a day from one player, and from all together.
constexpr int wrongPasswords = 10;
constexpr int wrongPasswordsOfAll = 300;
// For the kilobytes that a game sends to the others at its table. All of them together stay below what may wait for a
// player.
constexpr Rate talk{"kilobytes", 600, 60};
// For invitations, since each of them lets the others at the table wait for the friend.
constexpr Rate awaited{"awaited friends", 12, 600};

}  // namespace veloria::server::limits
