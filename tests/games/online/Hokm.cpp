/*
 * Tests online Hokm by running a simulated server beside one or more players' devices and
 * comparing the two. HokmServer changes its own game, and For describes the room as one player
 * would receive it. The test hands this to that player's room manager, which brings OnlineHokm up
 * to date and queues what the table still has to show. Catch works through that queue into
 * HokmNotes, so what a device knows and what its player has seen can be checked apart. Nothing
 * travels by itself: a guest learns of a server step when the test passes it on, and a guest's own
 * calls are noted but never change the server.
 */
#include "games/hokm/online/OnlineHokm.h"

#include "games/online/core/DebugUtil.h"
#include "games/online/core/RejoinRecord.h"
#include "tests/games/online/Fixture.h"
#include "tests/games/online/HokmServer.h"

namespace veloria {
namespace {

using testing::ElementsAre;

// Replaces a player's table on the screen: shows every event at once, and remembers the game as the player would see it
// in the end.
struct HokmNotes : HokmScreen {
  Start start;
  // The state given with the last Show. It can lag behind OnlineHokm::GetGame while events wait in
  // the queue, so tests of what the player has seen must read this one.
  rules::hokm::Game game;
  // Stays empty until End is called, so it also tells whether the player has been shown the result
  // at all.
  std::optional<TableResult> result;
  int played = 0;
  int repeated = 0;  // how many played cards were shown to the player a second time
  // Must be set before the first Show, which calls it without a check; an empty std::function
  // would throw. HokmGuest's constructor sets it.
  std::function<bool()> isRepeating;

  void Begin(const Start& begun, Turn) override { start = begun; }
  void Show(const rules::hokm::Game& now, const rules::hokm::Events& events, Turn) override {
    game = now;
    // One call can bring several events, or some that aren't cards, so the cards are counted
    // instead of the calls.
    const auto cards = static_cast<int>(std::ranges::count_if(
        events, [](const auto& event) { return std::holds_alternative<rules::CardPlayed>(event); }));
    played += cards;
    if (isRepeating()) repeated += cards;
  }
  void End(const TableResult& ended, Turn) override { result = ended; }
  void Clear() override {}
};

// A player at an online table of Hokm.
struct HokmGuest : OnlinePlayer {
  explicit HokmGuest(std::string name) : OnlinePlayer(std::move(name)) {
    const auto maker = [this](OnlineRoomManager& manager) {
      auto made = std::make_unique<OnlineHokm>(manager, table);
      // The room manager receives the unique_ptr and owns the table. This plain pointer is for the
      // tests to look inside, and is valid only as long as that table lives.
      hokm = made.get();
      return made;
    };
    // The same maker serves both names, because HokmServer::For calls a room of two players
    // "DuelRoom" and any other "FourPlayerStandardRoom".
    room.tables = {{"FourPlayerStandardRoom", maker}, {"DuelRoom", maker}};
    table.isRepeating = [this] { return room.IsRepeating(); };
  }
  // Lets this player enter the server's room, in which all others already wait, and begins the game.
  void Begin(HokmServer& server) {
    room.OnCreatedRoom(server.For(id));
    server.Prepare();
    server.Start();
    room.OnRoomPropertiesUpdate(server.For(id));
  }
  void Catch() {
    while (!room.queue.IsEmpty()) room.Step();
    // Steps once more when the queue is empty, so that even a Catch with nothing to show moves the
    // room on. The last Catch in WhoseGameWasHiddenMayGoOn counts on this to end the syncing.
    room.Step();
  }

  HokmNotes table;
  OnlineHokm* hokm = nullptr;
};

class OnlineHokmTest : public OnlineTest {
 protected:
  void Seat(HokmServer& server, std::vector<HokmGuest*> guests) {
    for (HokmGuest* guest : guests) {
      guest->room.OnCreatedRoom(server.For(guest->id));
      server.Prepare();
      guest->room.OnRoomPropertiesUpdate(server.For(guest->id));
    }
  }
};

// Checks that this player's table shows the same game as the server has. The player's device counts the seats from its
// own player, so they are compared in the server's order.
void ExpectSame(const HokmGuest& guest, const HokmServer& server) {
  // Reads the game that the device knows, not the one its table has shown, so guests whose tables
  // lag behind can be compared too.
  const auto& seen = guest.hokm->GetGame();
  const auto mine = std::ranges::find(server.ids, guest.id) - server.ids.begin();
  const int seats = server.game.settings.seats;
  for (int seat = 0; seat < seats; ++seat) {
    // Turns an own seat into the server's. For "c" among four players mine is 2, so own seat 0 is
    // server seat 2, and own seat 3 is (3 + 2) % 4 = 1.
    const std::size_t there = static_cast<std::size_t>((seat + mine) % seats);
    EXPECT_EQ(seen.hands[static_cast<std::size_t>(seat)], server.game.hands[there]);
  }
  EXPECT_EQ((seen.table.turn + mine) % seats, server.game.table.turn);
  EXPECT_EQ((seen.table.hakem + mine) % seats, server.game.table.hakem);
  for (std::size_t team = 0; team < 2; ++team) {
    // Teams alternate around the table, so they swap for players on odd seats: for "b" mine is 1,
    // and own team 0 is the server's team 1.
    const std::size_t there = (team + static_cast<std::size_t>(mine)) % 2;
    EXPECT_EQ(seen.table.points[team], server.game.table.points[there]);
    EXPECT_EQ(seen.table.tricks[team], server.game.table.tricks[there]);
  }
}

TEST_F(OnlineHokmTest, WholeGamesAgreeWithTheServerOnEverySeat) {
  for (const std::vector<std::string>& ids : {std::vector<std::string>{"a", "b", "c", "d"}, {"a", "b"}}) {
    // Plays to 3 points, which is the number that the check of hasWon below repeats. The number of
    // players doubles as the seed.
    HokmServer server(ids, 3, ids.size());
    std::vector<std::unique_ptr<HokmGuest>> guests;
    std::size_t paid = 0;
    for (const std::string& id : ids) {
      // Held by pointer, because the vector moves its elements as it grows and the guest's
      // functions keep its address.
      guests.push_back(std::make_unique<HokmGuest>(id));
      guests.back()->room.onGameEnded = [&](const RoomView&, const TableResult&) { ++paid; };
    }
    const auto push = [&] {
      for (auto& guest : guests) guest->room.OnRoomPropertiesUpdate(server.For(guest->id));
    };
    for (auto& guest : guests) guest->room.OnCreatedRoom(server.For(guest->id));
    server.Prepare();
    push();
    server.Start();
    push();
    while (server.meta.roomState != models::RoomState::Ended) {
      // In both phases the hand is finished and the guests have been sent its last move, so this
      // is the moment to compare. After Deal the server would already be ahead of them. In the
      // phase Over, Deal hands out no cards but sets the room to Ended, which ends the loop.
      if (server.game.table.phase == rules::hokm::Phase::Deal || server.game.table.phase == rules::hokm::Phase::Over) {
        for (auto& guest : guests) ExpectSame(*guest, server);
        server.Deal();
      } else {
        server.Move();
      }
      push();
      // Only the first player's table shows all events at once. The tables of the others fall behind, as with slow
      // animations.
      guests[0]->Catch();
    }
    // Comes before the slow tables catch up on purpose: the payment must follow from the update
    // itself and not wait for the animations.
    EXPECT_EQ(paid, ids.size()) << "whoever is killed before they see it has won all the same";
    for (auto& guest : guests) {
      guest->Catch();
      // Every device puts its own player first, whatever their seat on the server.
      EXPECT_EQ(guest->table.start.players.front().playerId, guest->id);
      const int team = static_cast<int>(std::ranges::find(ids, guest->id) - ids.begin()) % 2;
      ASSERT_TRUE(guest->table.result);
      EXPECT_EQ(guest->table.result->hasWon, server.game.table.points[static_cast<std::size_t>(team)] >= 3);
      // Falling behind may delay cards but not drop them: the slow tables must end with as many as
      // the table that kept up.
      EXPECT_EQ(guest->table.played, guests[0]->table.played);
      // Checks that players who leave the room after the end of a game can still read the result.
      guest->room.OnLocalPlayerLeftRoom(false);
      // "ready" is left from the start of the game. Leaving after the end must add no message of
      // its own.
      EXPECT_THAT(guest->screens.Take(), ElementsAre("ready"));
    }
  }
}

TEST_F(OnlineHokmTest, WhoComesBackFindsTheSameTable) {
  HokmServer server({"a", "b", "c", "d"}, 7, 5);
  HokmGuest stayed("c");
  stayed.room.OnCreatedRoom(server.For("c"));
  server.Prepare();
  server.Start();
  for (int moves = 0; moves < 90; ++moves) {
    if (server.game.table.phase == rules::hokm::Phase::Deal) server.Deal();
    server.Move();
    stayed.room.OnRoomPropertiesUpdate(server.For("c"));
    // Tries a return after moves 0, 13, 26 and so on up to 78, which meets the hands at different
    // points.
    if (moves % 13 != 0) continue;
    // A new guest stands for a restarted game: it knows nothing but what the server's room tells
    // it.
    HokmGuest back("c");
    back.room.OnJoinedRoom(server.For("c"));
    // Joining alone isn't enough. The server may be told that the player is back only after the
    // table has caught up.
    EXPECT_FALSE(back.calls.Has("OnPlayerSynced"));
    back.Catch();
    EXPECT_TRUE(back.calls.Has("OnPlayerSynced"));
    EXPECT_THAT(back.screens.Take(), ElementsAre("syncing", "synced"));
    // The draw for the first hakem belongs to the start of the game and isn't shown again to
    // someone who returns.
    EXPECT_TRUE(back.table.start.draws.empty());
    ExpectSame(back, server);
    // The guest that stayed got every move one by one, and the other got a single snapshot. Both
    // ways must lead to an equal game.
    EXPECT_EQ(back.hokm->GetGame(), stayed.hokm->GetGame());
    // Checks that a player who has come back can play again, and that their moves reach the server.
    if (server.game.table.turn != 2 || back.hokm->LegalMoves().empty()) continue;
    EXPECT_TRUE(back.hokm->Play(back.hokm->LegalMoves().front()));
    // The call is noted but the server doesn't make the move, so the next rounds of the loop go on
    // undisturbed.
    EXPECT_FALSE(back.calls.calls.empty());
    EXPECT_THAT(back.hokm->LegalMoves(), testing::IsEmpty()) << "one move at a time";
  }
}

TEST_F(OnlineHokmTest, WhatHappenedWhileTheLinkWasCutIsSeenAfterwards) {
  HokmServer server({"a", "b", "c", "d"}, 7, 8);
  HokmGuest guest("b");
  guest.Begin(server);
  // The moves add up over the rounds, to 93 in all. With 0 nothing was missed, and the device must
  // still report that it is synced.
  for (const int missed : {0, 3, 20, 70}) {
    for (int moves = 0; moves < missed; ++moves) {
      if (server.game.table.phase == rules::hokm::Phase::Deal) server.Deal();
      // Player b sits on seat 1 and is away, so the room makes their moves. Turn is asked after a
      // possible Deal, since a new hand can change who is next.
      server.Move(server.Turn() == 1 ? "room" : nullptr);
    }
    guest.Catch();
    // Drops the messages and calls from before, so that the checks below see only what the return
    // causes.
    guest.screens.Take();
    guest.calls.calls.clear();
    guest.room.OnLocalPlayerStateChanged(server.For("b"), net::PlayerState::Connected);
    guest.Catch();
    ExpectSame(guest, server);
    EXPECT_TRUE(guest.calls.Has("OnPlayerSynced"));
    EXPECT_THAT(guest.screens.Take(), testing::Contains("synced"));
    // Catching up must leave the game's clock at normal speed.
    EXPECT_EQ(Time::Scale(), 1);
  }
}

TEST_F(OnlineHokmTest, WhoWasAwayAtTheEndIsPaidOnce) {
  HokmServer server({"a", "b", "c", "d"}, 3, 8);
  int paid = 0;
  const auto pay = [&](const RoomView&, const TableResult& result) {
    ++paid;
    // Player b is on seat 1 and so in the server's team 1.
    EXPECT_EQ(result.hasWon, server.game.table.points[1] >= 3);
  };
  HokmGuest cut("b");
  cut.room.onGameEnded = pay;
  cut.room.OnCreatedRoom(server.For("b"));
  server.Prepare();
  server.Start();
  cut.room.OnRoomPropertiesUpdate(server.For("b"));
  cut.Catch();
  // None of these moves is passed on to cut, which therefore learns of the whole rest of the game
  // in one go.
  while (server.meta.roomState != models::RoomState::Ended) {
    server.game.table.phase == rules::hokm::Phase::Deal || server.game.table.phase == rules::hokm::Phase::Over
        ? server.Deal()
        : server.Move(server.Turn() == 1 ? "room" : nullptr);
  }
  cut.screens.Take();

  // One player's game was killed and started again during the game. They come back to the room, and see the result.
  HokmGuest back("b");
  back.room.onGameEnded = pay;
  back.room.OnJoinedRoom(server.For("b"));
  back.Catch();
  EXPECT_TRUE(back.table.result);
  EXPECT_THAT(back.screens.Take(), ElementsAre("The game is over!"));
  EXPECT_EQ(paid, 1);
  HokmGuest again("b");
  again.room.onGameEnded = pay;
  // This guest is a new object, so the fact that the prize was paid has to be kept outside the
  // guest for paid to stay at 1.
  again.room.OnJoinedRoom(server.For("b"));
  EXPECT_THAT(again.screens.Take(), ElementsAre("The game is over!", "left"));
  EXPECT_EQ(paid, 1);

  // Another player has only lost their connection for a while, and the computer has played for them. When they are
  // back, they aren't removed from the room.
  cut.room.OnLocalPlayerStateChanged(server.For("b"), net::PlayerState::Connected);
  cut.Catch();
  EXPECT_TRUE(cut.table.result);
  EXPECT_THAT(cut.screens.Take(), testing::IsEmpty());
  EXPECT_EQ(paid, 2);
}

TEST_F(OnlineHokmTest, ALinkThatIsLostForAMomentHidesNoLastTrick) {
  // With a target of 1 point the first hand decides the game, so the loop below reaches the phase
  // Over without another Deal.
  HokmServer server({"a", "b", "c", "d"}, 1, 8);
  HokmGuest guest("b");
  guest.Begin(server);
  while (server.game.table.phase != rules::hokm::Phase::Over) server.Move();
  guest.room.OnLocalPlayerStateChanged(server.For("b"), net::PlayerState::Connecting);
  // Ends the room while the guest is cut off. The guest was last told of a running room with the
  // last trick played, and next hears that the game has ended.
  server.Deal();
  guest.room.OnLocalPlayerStateChanged(server.For("b"), net::PlayerState::Connected);
  guest.Catch();
  EXPECT_TRUE(guest.table.result);
  // Looks at the table's copy, because the point is that the final trick was shown and not merely
  // known.
  EXPECT_EQ(guest.table.game.table.phase, rules::hokm::Phase::Over);
}

TEST_F(OnlineHokmTest, OnlyWhoComesBackFromARestartIsShownWhatTheyHaveSeen) {
  HokmServer server({"a", "b", "c", "d"}, 7, 8);
  HokmGuest guest("b");
  guest.Begin(server);
  while (server.game.table.played.size() < 3) server.Move();
  guest.room.OnRoomPropertiesUpdate(server.For("b"));
  guest.Catch();
  // The player's connection is cut at the very moment at which they play a card.
  guest.room.OnLocalPlayerStateChanged(server.For("b"), net::PlayerState::Connecting);
  server.Move();
  guest.room.OnLocalPlayerStateChanged(server.For("b"), net::PlayerState::Connected);
  guest.Catch();
  // Three cards were shown before the cut and one after it. A device that kept running gets just
  // the missing card: 4 played, 0 repeated.
  EXPECT_EQ(std::pair(guest.table.played, guest.table.repeated), std::pair(4, 0));

  HokmGuest back("b");
  back.room.OnJoinedRoom(server.For("b"));
  back.Catch();
  // A restarted game has an empty table, so all 4 cards are shown anew, and all of them are marked
  // as repeated.
  EXPECT_EQ(std::pair(back.table.played, back.table.repeated), std::pair(4, 4));
}

TEST_F(OnlineHokmTest, SeatsAndTeamsFollowTheRoomsOrder) {
  // Partners sit opposite each other. In this room the first player to arrive and the fourth one are partners.
  HokmServer server({"j0", "j1", "j3", "j2"}, 7, 1);
  // Here j3 sits third but came fourth, and j2 sits fourth but came third. This must be set before
  // Prepare, which copies the players into the room's order.
  server.people.onlinePlayers[2].firstJoinOrder = 4;
  server.people.onlinePlayers[3].firstJoinOrder = 3;
  HokmGuest guest("j2");
  guest.room.OnCreatedRoom(server.For("j2"));
  server.Prepare();
  server.Start();
  server.round.teamARoundScore = 0;
  guest.room.OnRoomPropertiesUpdate(server.For("j2"));
  guest.Catch();
  std::vector<std::string> seats;
  for (const auto& player : guest.table.start.players) seats.push_back(player.playerId);
  // Counts on from j2 in the room's order. Counting by arrival would give j2, j3, j0, j1 and so
  // put j2 and j0 in one team.
  EXPECT_THAT(seats, ElementsAre("j2", "j0", "j1", "j3"));
  // j0 has server seat 0, which is own seat 1 for j2, since (1 + 3) % 4 = 0.
  EXPECT_EQ(guest.table.start.draws.front().seat, 1) << "who came first gets the first card";
}

TEST_F(OnlineHokmTest, WhoLetsTheServerPlayThreeTimesHasToGo) {
  HokmServer server({"a", "b", "c", "d"}, 7, 2);
  HokmGuest guest("a");
  guest.room.OnCreatedRoom(server.For("a"));
  server.Prepare();
  server.Start();
  int idle = 0, warnings = 0;
  // Needs no Deal: player a puts one card into each trick, so the third idle card falls in the
  // third trick, long before a hand can end.
  while (idle < 3) {
    for (const std::string& told : guest.screens.Take()) {
      EXPECT_NE(told, "left inactive to menu");
      warnings += told == lastIdleTurn.en;
    }
    // The warning must come once, after the second idle card and not sooner. Take empties the
    // list, so later rounds don't count it again.
    EXPECT_EQ(warnings, idle == 2);
    const bool isCard = server.game.table.phase == rules::hokm::Phase::Play;
    // Counted before Move, which changes the phase and the turn. Only cards count, so a trump
    // chosen for the player isn't an idle turn here.
    idle += isCard && server.Turn() == 0;
    server.Move(server.Turn() == 0 ? "room" : nullptr);
    guest.room.OnRoomPropertiesUpdate(server.For("a"));
    guest.Catch();
  }
  EXPECT_THAT(guest.screens.Take(),
              ElementsAre("You were removed from the game for inactivity", "left inactive to menu"));
}

TEST_F(OnlineHokmTest, WhoseGameWasHiddenMayGoOn) {
  HokmServer server({"a", "b", "c", "d"}, 7, 7);
  HokmGuest guest("a");
  guest.Begin(server);
  guest.Catch();
  guest.room.OnHidden();
  bool isBehind = true;
  // Lets the test decide how long the queue counts as behind, so that the whole stretch of idle
  // turns falls into the time of catching up.
  guest.room.queue.isBehind = [&] { return isBehind; };
  // Five idle cards are more than the three that remove a player in the test above.
  for (int idle = 0; idle < 5;) {
    idle += server.game.table.phase == rules::hokm::Phase::Play && server.Turn() == 0;
    server.Move(server.Turn() == 0 ? "room" : nullptr);
    guest.room.OnRoomPropertiesUpdate(server.For("a"));
    guest.Catch();
  }
  isBehind = false;
  guest.Catch();
  EXPECT_FALSE(guest.room.queue.IsSyncing());
  ExpectSame(guest, server);
  EXPECT_THAT(guest.screens.Take(), testing::Each(testing::Not(testing::HasSubstr("left"))));
}

TEST_F(OnlineHokmTest, WhoseTableIsGoneIsStillOwedWhatBecameOfIt) {
  HokmServer server({"a", "b", "c", "d"}, 7, 2);
  HokmGuest guest("a");
  guest.Begin(server);
  guest.room.OnLocalPlayerLeftRoom(false);
  EXPECT_THAT(guest.screens.Take(), testing::Contains("left inactive"));
  // The game was still running, so the room's id must be on record for the player to return to.
  EXPECT_EQ(RejoinRecord::roomId.Get(), "room");
}

TEST_F(OnlineHokmTest, WhoseTableIsGoneBeforeTheGameReadsIt) {
  HokmServer server({"a", "b", "c", "d"}, 7, 2);
  HokmGuest guest("a");
  guest.room.OnCreatedRoom(server.For("a"));
  guest.room.OnLocalPlayerLeftRoom(false);
  // Unlike in the test above, the game hadn't started when the player left, so they lose their
  // place.
  EXPECT_THAT(guest.screens.Take(), testing::Contains("You were disconnected and lost your place"));
}

TEST_F(OnlineHokmTest, ImpossibleRecordsHarmNothing) {
  HokmServer server({"a", "b", "c", "d"}, 7, 3);
  HokmGuest guest("a");
  guest.room.OnCreatedRoom(server.For("a"));
  server.Prepare();
  server.Start();
  server.Move();
  // The second move puts down the first card, which the damages below need as playCards[0].
  server.Move();
  guest.room.OnRoomPropertiesUpdate(server.For("a"));
  const auto before = guest.hokm->GetGame();
  const models::RoomRoundData right = server.round;
  const std::function<void()> damages[] = {
      [&] { server.round.playCards[0].cardIndex = 255; },
      [&] { server.round.playCards.push_back(server.round.playCards[0]); },
      [&] { server.round.playCards[0].playedAs = "nobody"; },
      [&] { server.round.currentSymbol = "Tomato"; },
      [&] { server.round.hakemPlayerId = ""; },
      [&] { server.round.teamARoundScore = 1'000'000; },
      [&] { server.round.round = 7; },
  };
  // Sends the damaged record and then the right one. The game may ignore the first, but mustn't
  // keep anything of it that spoils the second. Restoring the round also keeps damages from adding
  // up.
  const auto check = [&] {
    guest.room.OnRoomPropertiesUpdate(server.For("a"));
    server.round = right;
    guest.room.OnRoomPropertiesUpdate(server.For("a"));
    EXPECT_EQ(guest.hokm->GetGame(), before);
  };
  for (const auto& damage : damages) {
    damage();
    check();
  }
  // Switches off the log, because it would get a thousand lines about damaged records.
  DebugUtil::logType = net::LogType::None;
  // The fixed seed makes a failing run repeat with the same records.
  Random chance(11);
  const auto anything = [&] { return static_cast<std::uint8_t>(chance.Range(0, 256)); };
  for (int tries = 0; tries < 300; ++tries) {
    for (auto* const list : {&server.round.playCards, &server.round.removedCards, &server.round.chosenCards}) {
      // Adds another card with a chance of one in three, so a list gets none in two out of three
      // tries, but sometimes several.
      while (chance.Range(0, 3) == 0) {
        models::PlayCard& card = list->emplace_back();
        card.playedAs = server.ids[static_cast<std::size_t>(chance.Range(0, 4))];
        card.cardIndex = anything();
      }
    }
    if (chance.Range(0, 4) == 0) server.round.round = anything();
    // Gives scores from -9 to 246, so negative ones and ones far above the target of 7 both occur.
    if (chance.Range(0, 4) == 0) server.round.teamBRoundScore = anything() - 9;
    check();
  }
  // The log type is shared by the whole program, so it has to be set back for the tests that
  // follow.
  DebugUtil::logType = net::LogType::Normal;
}

}  // namespace
}  // namespace veloria
