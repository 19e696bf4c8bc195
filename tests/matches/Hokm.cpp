/*
 * Lets two guests play whole games of Hokm in one room, first at a table of four and then of two,
 * and checks that both end with the same game. Each guest's leader holds the game with its own
 * player at seat 0, so the two states can't be compared directly. Seen turns them to the room's
 * seats first. Until drives the guests and their moves until both have a result.
 */
#include "matches/hokm/MatchHokm.h"

#include "Fixture.h"

namespace veloria::matches {
namespace {

using rules::hokm::Game;
using rules::hokm::Phase;

class MatchHokmTest : public MatchTest<MatchHokm> {
 protected:
  static OnlineGameModeInfo Map(int places) {
    OnlineGameModeInfo map;
    map.id = "Table";
    map.mapType = models::MapType::Hokm;
    map.playersCount = places;
    map.winCondition = 2;
    return map;
  }

  // The game from the seat that the room counts first.
  static Game Seen(const Guest<MatchHokm>& guest) {
    // Works on a copy, so the leader's game stays as it is. With four seats and own seat 3, the
    // leader's seat 0 becomes 3 and seat 1 becomes 0.
    Game game = guest.leader->GetGame();
    const int seats = game.settings.seats, own = guest.room.OwnSeat();
    const auto turn = [&](int seat) { return (seat + own) % seats; };
    auto& table = game.table;
    // The old order is kept aside, since writing turned entries in place would overwrite hands
    // that are still to be moved.
    const auto hands = game.hands;
    const auto memory = table.memory;
    for (int seat = 0; seat < seats; ++seat) {
      game.hands[static_cast<std::size_t>(turn(seat))] = hands[static_cast<std::size_t>(seat)];
      table.memory[static_cast<std::size_t>(turn(seat))] = memory[static_cast<std::size_t>(seat)];
    }
    for (auto* plays : {&table.trick, &table.played}) {
      for (rules::Play& play : *plays) play.seat = turn(play.seat);
    }
    table.hakem = turn(table.hakem);
    table.turn = turn(table.turn);
    // Points and tricks belong to two sides, and partners sit two seats apart. A turn by an odd
    // number of seats therefore exchanges the sides, and an even one leaves them.
    if (own % 2 == 1) {
      std::swap(table.points[0], table.points[1]);
      std::swap(table.tricks[0], table.tricks[1]);
    }
    return game;
  }
};

TEST_F(MatchHokmTest, EverybodyPlaysTheSameGame) {
  for (const int places : {4, 2}) {
    // The guests of the previous table have to go, because the references below take the first two
    // entries.
    guests.clear();
    for (const char* id : {"a", "b"}) Add(id).Join(Map(places), places == 2 ? "DuelRoom" : "FourPlayerStandardRoom");
    Guest<MatchHokm>&first = *guests[0], &second = *guests[1];
    ASSERT_TRUE(Until([&] { return first.leader && second.leader; }));
    // He plays what he likes, she lets the time run out now and then, two others are played by the computer.
    int moves = 0;
    const bool isOver = Until([&] {
      for (Guest<MatchHokm>* const guest : {&first, &second}) {
        const auto options = guest->leader ? guest->leader->LegalMoves() : std::vector<rules::hokm::Move>();
        // The counter grows only when the second guest has moves to choose from, as the test for
        // the first guest comes before it. At each seventh such look she plays nothing.
        if (!options.empty() && (guest == &first || ++moves % 7 != 0)) guest->leader->Play(options.back());
      }
      return first.table.result && second.table.result;
    });
    ASSERT_TRUE(isOver) << ToString(first.leader->GetGame());
    EXPECT_EQ(Seen(first), Seen(second));
    EXPECT_EQ(first.leader->GetGame().table.phase, Phase::Over);
    // Seats of equal parity are partners at a table of four: 0 and 2 win together, 0 and 1 do not.
    // At a table of two exactly one guest may win.
    const bool areTogether = places == 4 && (first.room.OwnSeat() + second.room.OwnSeat()) % 2 == 0;
    EXPECT_EQ(first.table.result->hasWon == second.table.result->hasWon, areTogether);
  }
}

}  // namespace
}  // namespace veloria::matches
