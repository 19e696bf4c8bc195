#include "server/realtime/Guesses.h"

#include <set>

#include "server/leaderboards/Scores.h"
#include "server/players/Gifts.h"
#include "server/players/Players.h"
#include "server/push/Inbox.h"
#include "server/push/Push.h"

namespace veloria::server::guesses {

namespace {

// Sends a player tickets by a letter to their inbox, so that they get them even when they aren't playing.
void Deliver(Core& core, const std::string& player, int tickets, const Words& title, const Words& text) {
  const std::string code = players::CreateGift(
      core, {.version = "prediction", .reward = Json::Record{{"ticket", tickets}}, .receiver = player});
  push::Deliver(core, player, {.type = "gift", .title = title, .text = text, .gift = code, .notice = "prediction"});
}

// Removes the open guesses for a game, and returns them.
Json::List TakeGuesses(Core& core, const std::string& room) {
  return core.database.Query("DELETE FROM open_guesses WHERE room = ? RETURNING player, tickets", {room});
}

// Gives spectators back what they have paid for these guesses. `why` says what became of the game.
void GiveBack(Core& core, const Json::List& guesses, const Words& why) {
  for (const Json& guess : guesses) {
    const int tickets = guess["tickets"].As<int>();
    if (tickets == 0) continue;
    const std::string number = std::to_string(tickets);
    Deliver(
        core, guess["player"].As<std::string>(), tickets,
        {.fa = "بلیت‌های پیش‌بینی شما برگشت",
         .en = "The tickets for your prediction are back"},
        {.fa = why.fa + ". این هم " + number + " بلیت شما", .en = why.en + ". Here are your " + number + " tickets"});
  }
}

}  // namespace

void Prepare(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS open_guesses (room TEXT NOT NULL, player TEXT NOT NULL REFERENCES players (id) ON"
      " DELETE CASCADE, tickets INTEGER NOT NULL, PRIMARY KEY (room, player))");
  core.database.Query("CREATE INDEX IF NOT EXISTS open_guesses_of_player ON open_guesses (player)");
}

void ReturnCut(Core& core) {
  for (const Json& row : core.database.Query("SELECT DISTINCT room FROM open_guesses")) {
    const std::string room = row["room"].As<std::string>();
    if (core.keptRooms.GoesOn(room)) continue;
    GiveBack(core, TakeGuesses(core, room),
             {.fa = "بازی نیمه‌کاره ماند", .en = "The game was cut off"});
  }
}

void Note(Core& core, const std::string& room, const std::string& player, int tickets) {
  core.database.Query("REPLACE INTO open_guesses (room, player, tickets) SELECT ?, id, ? FROM players WHERE id = ?",
                      {room, tickets, player});
}

void Return(Core& core, const std::string& room) {
  GiveBack(core, TakeGuesses(core, room),
           {.fa = "بازی برنده‌ای نداشت", .en = "The game had no winner"});
}

void Settle(Core& core, const std::string& room, const std::map<std::string, int>& prizes) {
  // A game that goes on after the services have died may end a second time. By then no guess is open any more.
  std::set<std::string> winners;
  for (const Json& guess : TakeGuesses(core, room)) {
    const std::string player = guess["player"].As<std::string>();
    if (prizes.contains(player)) {
      winners.insert(player);
      continue;
    }
    push::Send(
        core, player,
        {.fa = "پیش‌بینی شما این بار درست نبود", .en = "Your prediction was wrong this time"},
        {.fa = "میز بعدی، شانس بعدی!", .en = "The next table, the next chance!"}, Json::Record{{"type", "prediction"}});
  }
  for (const std::string& player : winners) {
    const int tickets = prizes.at(player);
    leaderboards::Add(core, "prediction", player, 1);
    const std::string number = std::to_string(tickets);
    Deliver(core, player, tickets,
            {.fa = "پیش‌بینی شما درست بود!", .en = "Your prediction was right!"},
            {.fa = "جایزهٔ شما " + number + " بلیت است", .en = "You have won " + number + " tickets"});
  }
}

}  // namespace veloria::server::guesses
