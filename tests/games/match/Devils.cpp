#include "games/sevendevils/match/MatchDevils.h"

#include "Fixture.h"
#include "games/sevendevils/rules/ComputerPlayer.h"
#include "tools/drive/Network.h"

namespace veloria::matches {
namespace {

using rules::sevendevils::Move;
using rules::sevendevils::OldGame;

class MatchDevilsTest : public MatchTest<MatchDevils> {
 protected:
  static OnlineGameModeInfo Map(models::MapType game) {
    OnlineGameModeInfo map;
    map.id = "Table";
    map.mapType = game;
    map.playersCount = 4;
    return map;
  }

  // The game's state as one player's device knows it. Each device counts the seats from its own player; this counts
  // them as the server does, so that the states of all devices can be compared.
  static OldGame Seen(const Guest<MatchDevils>& guest) {
    const OldGame& own = guest.leader->GetGame();
    OldGame game = own;
    const auto turn = [&](int seat) { return (seat + guest.room.OwnSeat()) % 4; };
    for (int seat = 0; seat < 4; ++seat) {
      game.hands[static_cast<std::size_t>(turn(seat))] = own.hands[static_cast<std::size_t>(seat)];
      game.held[static_cast<std::size_t>(turn(seat))] = own.held[static_cast<std::size_t>(seat)];
    }
    game.table.turn = turn(own.table.turn);
    if (game.owed) game.owed->seat = turn(game.owed->seat);
    return game;
  }

  // Makes a move for a player if it is their turn. A player who has let their time run out too often was removed from
  // the room, and can't move any more.
  static void PlayFor(Guest<MatchDevils>& guest) {
    const auto moves = guest.leader && guest.room.IsInRoom() ? guest.leader->LegalMoves() : std::vector<Move>();
    if (!moves.empty()) guest.leader->Play(moves.back());
  }
};

TEST_F(MatchDevilsTest, FourEndWithTheSameGame) {
  for (const auto& [game, type] :
       {std::pair(models::MapType::SevenDevils, "SevenDevilsRoom"), std::pair(models::MapType::UNO, "UNORoom")}) {
    guests.clear();
    for (const char* id : {"a", "b", "c", "d"}) {
      auto& guest = Add(id);
      // The time after which computer players would take the free seats. All players of the test come earlier.
      guest.core.settings.minTimeToSpawnBot = 1e6f;
      guest.Join(Map(game), type);
    }
    ASSERT_TRUE(Until([&] { return std::ranges::all_of(guests, [](const auto& guest) { return guest->leader; }); }));
    int stuck = 0;
    ASSERT_TRUE(Until([&] {
      for (const auto& guest : guests) {
        stuck += guest->leader->LegalMoves() == std::vector<Move>{rules::shedding::TakeCard{}};
        PlayFor(*guest);
      }
      return std::ranges::all_of(guests, [](const auto& guest) { return guest->table.result.has_value(); });
    })) << ToString(guests[0]->leader->GetGame());
    EXPECT_GT(stuck, 0) << "the player sees that no card of theirs fits";
    int winners = 0;
    for (const auto& guest : guests) {
      EXPECT_EQ(Seen(*guest), Seen(*guests[0]));
      winners += guest->table.result->hasWon;
    }
    EXPECT_EQ(winners, 1);
  }
}

// One player sends messages that the rules don't allow. Another one loses the connection, and the computer plays for
// them until they return. Checks that the game goes on correctly for everybody.
TEST_F(MatchDevilsTest, GarbageAndLostLinksChangeNobodysGame) {
  constexpr const char* ownWay = "127.0.0.78";
  Network network(ownWay, {server.Port()});
  auto& player = Add("a");
  auto& rude = Add("b");
  auto& lost = Add("c", ownWay);
  for (const auto& guest : guests) guest->Join(Map(models::MapType::SevenDevils), "SevenDevilsRoom");
  const auto step = [&] { return player.leader ? player.leader->GetGame().steps : 0; };
  ASSERT_TRUE(Until([&] { return step() > 0; }));

  const char* words[] = {"card", "takeCard", "cplayer", "chokm", "shuffled_card", "nonsense"};
  int said = 0;
  const auto shout = [&] {
    const int now = step();
    const Json values[] = {Json::List{99, 0},
                           Json::List{said % 52, said % 9},
                           Json::Record{{"round", now}, {"count", 200}, {"originalIndex", said % 9 - 2}},
                           said % 9 - 2,
                           Json::Record{{"Key", now}, {"Value", 7}},
                           "[",
                           Json::List()};
    const Json& value = values[said % std::size(values)];
    rude.server.SendMessage(Json::Record{{"send", words[said++ % std::size(words)]}, {"value", value.Write()}},
                            [](MatchResult) {});
  };
  network.Cut();
  ASSERT_TRUE(Until([&] {
    PlayFor(player);
    shout();
    return step() > 12 || player.table.result;
  }));
  network.Restore();
  ASSERT_TRUE(Until([&] {
    for (const auto& guest : guests) PlayFor(*guest);
    shout();
    return player.table.result && lost.table.result;
  })) << ToString(player.leader->GetGame());
  EXPECT_GT(said, 20);
  EXPECT_EQ(Seen(lost), Seen(player));
}

}  // namespace
}  // namespace veloria::matches
