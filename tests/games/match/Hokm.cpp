/*
 * Plays games of Hokm between several players through a MatchServer in the same process, and
 * checks that their devices agree on the game in spite of late moves, lost links, garbage and
 * players who leave. Seat brings the players into a room one by one. Until then drives the queue,
 * the connections and the rooms, while the condition passed to it makes the moves in each frame.
 * States of different devices can be compared only after Seen has converted them to the server's
 * seats. Economy and RejoinRecord exist once for all players of a test.
 */
#include "games/hokm/match/MatchHokm.h"

#include "Fixture.h"
#include "games/online/core/RejoinRecord.h"
#include "player/economy/Economy.h"
#include "services/settings/Configuration.h"
#include "tools/drive/Network.h"

namespace veloria::matches {
namespace {

using rules::hokm::Game;
using rules::hokm::Phase;
using Player = Guest<MatchHokm>;

// The fields at the end are settings which Seat copies into the map and the players. A test has to
// change them before it calls Seat, as players who are already seated don't notice a later change.
class MatchHokmTest : public MatchTest<MatchHokm> {
 protected:
  // Begins a game of Hokm. These players enter the room one after the other.
  void Seat(std::initializer_list<const char*> ids, int places) {
    // A test may call Seat twice with the same ids. The old players have to go first, because
    // Until steps everybody in the list and the wait at the end asks each of them for a leader.
    guests.clear();
    OnlineGameModeInfo map;
    map.id = "Table";
    map.mapType = models::MapType::Hokm;
    map.playersCount = places;
    map.winCondition = points;
    map.coinFee = true;
    map.pay = 10;
    for (const std::string id : ids) {
      // Only the player named by away connects through ownWay, so a test can cut that link and
      // leave the others alone. The Network has to exist before Seat is called, since Add waits
      // for the login.
      Player& guest = Add(id, id == away ? ownWay : "127.0.0.1");
      // The time after which computer players would take the free seats. All players of the test come earlier.
      guest.core.settings.minTimeToSpawnBot = 100;
      guest.core.settings.turnTime = turnTime;
      guest.core.settings.firstFee = !isFeeLate;
      // Takes no coins. It notes who was asked to pay, marks the room as paid and counted, and
      // counts one lost game for the map "Table", which the tests look up later.
      guest.room.takeFee = [this, id](const RoomView& view) {
        paid.push_back(id);
        RejoinRecord::NotePaid(view.now.roomId);
        RejoinRecord::countedRoomId.Set(view.now.roomId);
        Economy::IncreaseGameModeOnlineLose("Table");
      };
      guest.Join(map, places == 2 ? "DuelRoom" : "FourPlayerStandardRoom");
      // The next player is added only when this one is in the room, so the order of the ids is the
      // order of arrival.
      ASSERT_TRUE(Until([&] { return guest.room.IsInRoom(); }));
    }
    // The leader is set when the room creates its table. After this wait the tests may use it
    // without a check for null.
    ASSERT_TRUE(Until([&] { return std::ranges::all_of(guests, [](const auto& guest) { return guest->leader; }); }));
  }

  // The game's state as one player's device knows it. Each device counts the seats from its own player; this counts
  // them as the server does, so that the states of all devices can be compared.
  static Game Seen(const Guest<MatchHokm>& guest) {
    Game game = guest.leader->GetGame();
    const int seats = game.settings.seats, own = guest.room.OwnSeat();
    // For a player on the server's seat 3 of 4, their own seat 0 becomes 3 and seat 2 becomes (2 +
    // 3) % 4 = 1.
    const auto turn = [&](int seat) { return (seat + own) % seats; };
    auto& table = game.table;
    // The loop writes to other seats than it reads, so it needs copies; otherwise it would
    // overwrite hands that are still to be moved.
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
    // Points and tricks are counted for each side, and the side is the seat modulo 2. From an odd
    // seat the player's own side 0 is the server's side 1.
    if (own % 2 == 1) {
      std::swap(table.points[0], table.points[1]);
      std::swap(table.tricks[0], table.tricks[1]);
    }
    return game;
  }

  // The network address of the player whose connection a test may cut.
  static constexpr const char* ownWay = "127.0.0.78";
  std::string away;
  bool isFeeLate = false;
  int points = 2;
  int turnTime = 1000;  // how long a player may think, in seconds; long enough for every test
  std::vector<std::string> paid;
};

TEST_F(MatchHokmTest, EverybodyPlaysTheSameGame) {
  // Each frame lasts 0.25 seconds for the game, so a turn runs out after about 20 frames. With
  // 1000 seconds a few missed turns would use up all frames of Until.
  turnTime = 5;
  for (const int places : {4, 2}) {
    Seat({"a", "b"}, places);
    Player &first = *guests[0], &second = *guests[1];
    // The first player always makes a move, the second one sometimes lets their time run out, and the computer plays
    // for the others if there are any.
    int moves = 0;
    const bool isOver = Until([&] {
      for (Player* const guest : {&first, &second}) {
        const auto options = guest->leader ? guest->leader->LegalMoves() : std::vector<rules::hokm::Move>();
        if (!options.empty() && (guest == &first || ++moves % 7 != 0)) guest->leader->Play(options.back());
      }
      return first.table.result && second.table.result;
    });
    ASSERT_TRUE(isOver) << ToString(first.leader->GetGame());
    EXPECT_EQ(Seen(first), Seen(second));
    EXPECT_EQ(first.leader->GetGame().table.phase, Phase::Over);
    // Partners have seats of the same parity, for example 0 and 2, so the sum of their seats is
    // even. In a duel the two are opponents, and just one of them may win.
    const bool areTogether = places == 4 && (first.room.OwnSeat() + second.room.OwnSeat()) % 2 == 0;
    EXPECT_EQ(first.table.result->hasWon == second.table.result->hasWon, areTogether);
  }
}

TEST_F(MatchHokmTest, ComputerPlayersComeWhereTheyMay) {
  OnlineGameModeInfo map;
  map.playersCount = 4;
  const auto allow = [](int isAllowed) {
    const Json data = Json::Record{{"online_ai_active", isAllowed}};
    Preferences::SetString("appConfig", Json(Json::Record{{"data", data.Write()}}).Write());
    Configuration::Read();
  };
  // Players made by Add alone keep a minTimeToSpawnBot of 0, so here it is the configuration that
  // holds the computer players back, for 1000 frames or 250 seconds of the game. The players stay
  // in the room, and the later change must reach them there.
  allow(0);
  for (const char* const id : {"a", "b"}) Add(id).Join(map, "FourPlayerStandardRoom");
  const auto isPlaying = [&] { return guests[0]->leader != nullptr; };
  EXPECT_FALSE(Until(isPlaying, 1000));
  allow(1);
  EXPECT_TRUE(Until(isPlaying));
}

TEST_F(MatchHokmTest, ALostLinkChangesNothingOfTheGame) {
  Network network(ownWay, {server.Port()});
  away = "b";
  points = 12;  // so many points are needed to win that the game surely lasts until the player's connection is back
  Seat({"a", "b"}, 4);
  Player &first = *guests[0], &second = *guests[1];
  const auto play = [&](Player& guest) {
    const auto moves = guest.leader->LegalMoves();
    if (!moves.empty()) guest.leader->Play(moves.front());
  };
  // Lets the players go on until so many moves were made.
  const auto goOn = [&](int moves) {
    Game last = first.leader->GetGame();
    return Until([&] {
      play(first), play(second);
      // Each change in the first player's state counts as a move, whoever made it, so the
      // computer's moves count too.
      if (first.leader->GetGame() != last) --moves, last = first.leader->GetGame();
      return moves <= 0 || first.table.result;
    });
  };
  for (int times = 0; times < 2; ++times) {
    ASSERT_TRUE(goOn(4));
    network.Cut();
    ASSERT_TRUE(goOn(6)) << "the computer has the seat for more than one round";
    // The second device has heard nothing since the cut. Equal states would mean that the link was
    // never really lost.
    EXPECT_NE(Seen(first), Seen(second));
    network.Restore();
    ASSERT_TRUE(Until([&] {
      // Only the first player moves here. Once the second has their seat back, the game halts at
      // their turn at the latest, and the two states can become equal.
      play(first);
      return !first.room.IsComputer(second.room.OwnSeat()) && Seen(first) == Seen(second);
    }));
  }
  const auto isOver = [&] {
    play(first), play(second);
    return first.table.result && second.table.result;
  };
  ASSERT_TRUE(Until(isOver, 30'000));
  EXPECT_EQ(Seen(first), Seen(second));
}

TEST_F(MatchHokmTest, WhoSendsGarbageHarmsOnlyThemselves) {
  Seat({"a", "b", "c"}, 4);
  Player &first = *guests[0], &second = *guests[1], &third = *guests[2];
  // The parentheses matter: this is a list of 53 entries that are all 7, and not a list of the two
  // numbers.
  const std::string cheat = Json(Json::List(53, 7)).Write();
  const std::vector<std::pair<std::string, std::string>> garbage = {
      {"card", "[99,0]"},     {"card", "[-1,1]"},   {"card", "[\"x\"]"},      {"card", "}"},
      {"hokm", "[77,0]"},     {"hokm", "[0,5]"},    {"shuffled_card", cheat}, {"shuffled_card", "[1,2]"},
      {"removeCard", "[{}]"}, {"chooseCard", "{}"}, {"nothing", "0"},         {"card", "[[[[[[[[[[]]]]]]]]]]"}};
  int sent = 0;
  const bool isOver = Until([&] {
    const auto& [key, value] = garbage[static_cast<std::size_t>(++sent) % garbage.size()];
    third.server.SendMessage(Json::Record{{"send", key}, {"value", value}}, [](MatchResult) {});
    // The number runs from -2 to 6, so it names each of the four seats as well as seats that don't
    // exist.
    third.server.SendMessage(Json::Record{{"send", "kick_player"}, {"player", std::to_string(sent % 9 - 2)}},
                             [](MatchResult) {});
    // Checks that a player can't play other players' cards.
    if (third.leader) {
      // In every 20th frame all 52 cards are sent with the number of cards played so far. The
      // messages thus have the right form and fit the present moment, and only the rules can turn
      // them down.
      for (int card = 0; card < 52 && sent % 20 == 0; ++card) {
        const auto number = static_cast<int>(third.leader->GetGame().table.played.size());
        third.room.SendToAll("card", Json::List{card, number}, [] {});
      }
    }
    for (Player* const guest : {&first, &second, &third}) {
      const auto moves = guest->leader ? guest->leader->LegalMoves() : std::vector<rules::hokm::Move>();
      if (!moves.empty()) guest->leader->Play(moves.front());
    }
    return first.table.result && second.table.result;
  });
  ASSERT_TRUE(isOver) << ToString(first.leader->GetGame());
  EXPECT_EQ(Seen(first), Seen(second));
  EXPECT_THAT(first.screens.Take(), testing::Not(testing::Contains("left"))) << "one vote of one man";
}

TEST_F(MatchHokmTest, PeopleSitAsTheyCameAndMayPutOutWhoIsLate) {
  Network network(ownWay, {server.Port()});
  away = "d";
  turnTime = 5;
  Seat({"a", "b", "c", "d"}, 4);
  const bool areTeamed = guests[0]->server.CurrentRoom()->roomData.at("player_pos") == "[1,1]";
  // When the room forms teams, the second to arrive sits opposite the first, on seat 2. Otherwise
  // the seats follow the order of arrival. The player d gets seat 3 in both cases.
  const std::array seats = areTeamed ? std::array{0, 2, 1, 3} : std::array{0, 1, 2, 3};
  for (std::size_t i = 0; i < guests.size(); ++i) EXPECT_EQ(guests[i]->room.OwnSeat(), seats[i]);
  ASSERT_TRUE(Until([&] { return paid.size() == 4; }));
  EXPECT_EQ(Economy::LoseOnline().GetChecked("Table", 0), 4) << "they share one purse here";
  Player& slow = *guests[3];
  const auto vote = [&] {
    // The first player votes twice, so these three calls are the votes of two people.
    for (const int voter : {0, 0, 1}) EXPECT_TRUE(guests[voter]->room.Calls().NotifyLowConnectionReport("d"));
  };
  const auto play = [&] {
    for (const auto& guest : guests) {
      const auto moves = guest->leader ? guest->leader->LegalMoves() : std::vector<rules::hokm::Move>();
      if (guest.get() != &slow && !moves.empty()) guest->leader->Play(moves.front());
    }
  };
  ASSERT_TRUE(Until([&] { return play(), !slow.leader->LegalMoves().empty(); }));
  vote();
  // These 15 frames are 3.75 seconds of the game, less than the 5 seconds of a turn.
  EXPECT_FALSE(Until([&] { return !slow.room.IsInRoom(); }, 15)) << "the player isn't late";
  // Nobody moves for the slow player, so this turn ends when its time is up. The second vote needs
  // a new turn, which the next line waits for.
  ASSERT_TRUE(Until([&] { return play(), slow.leader->LegalMoves().empty(); }));
  ASSERT_TRUE(Until([&] { return play(), !slow.leader->LegalMoves().empty(); }));
  network.Stall();
  // The condition is never true, so Until only lets time pass: 60 frames are 15 seconds, three
  // times the length of a turn.
  Until([] { return false; }, 4 * 15);
  vote();
  // The link has to work again, or the slow player wouldn't learn of the removal.
  network.Restore();
  EXPECT_TRUE(Until([&] { return !slow.room.IsInRoom(); }));
  EXPECT_THAT(slow.screens.Take(), testing::Contains("You were removed from the game for slow play"));
  // One of the four lost games is taken back when the player is put out.
  EXPECT_EQ(Economy::LoseOnline().GetChecked("Table", 0), 3);
}

TEST_F(MatchHokmTest, WhoLetsTurnsPassIsWarnedBeforeTheyHaveToGo) {
  turnTime = 5;
  Seat({"a", "b"}, 4);
  Player &idle = *guests[0], &other = *guests[1];
  std::vector<std::string> told;
  int played = 0;  // how many cards of the idle player had been played when they were warned
  ASSERT_TRUE(Until([&] {
    const auto moves = other.leader->LegalMoves();
    if (!moves.empty()) other.leader->Play(moves.front());
    for (const std::string& line : idle.screens.Take()) {
      told.push_back(line);
      if (line == lastIdleTurn.en) {
        // A device counts from its own player, so seat 0 is the idle player here and Seen isn't
        // needed.
        played = static_cast<int>(std::ranges::count(idle.leader->GetGame().table.played, 0, &rules::Play::seat));
      }
    }
    return !idle.room.IsInRoom();
  }));
  // Exactly these lines in this order are accepted, so a second warning would fail the test too.
  EXPECT_THAT(told,
              testing::ElementsAre("ready", lastIdleTurn.en, "You were removed from the game for inactivity", "left"));
  // The idle player never makes a move, so both cards were played in their place.
  EXPECT_EQ(played, 2);
}

TEST_F(MatchHokmTest, WhoIsLeftAloneInADuelHasWon) {
  // Seat passes this on as firstFee = false. The player b then leaves before their fee is taken,
  // and only a is in the list.
  isFeeLate = true;
  Seat({"a", "b"}, 2);
  guests[1]->room.KickPlayerOut({.goesToMainMenu = true});
  ASSERT_TRUE(Until([&] { return guests[0]->table.result.has_value(); }));
  EXPECT_TRUE(guests[0]->table.result->hasWon);
  EXPECT_EQ(paid, std::vector<std::string>{"a"}) << "nobody had won anything when the other went";
}

TEST_F(MatchHokmTest, WhoIsCutOffKeepsTheRecordByWhichTheServicesTellWhy) {
  Seat({"a", "b"}, 4);
  const std::string room = guests[0]->server.CurrentRoom()->roomId;
  guests[0]->room.KickPlayerOut({.needsCoolDown = true});
  EXPECT_EQ(RejoinRecord::roomId.Get(), "") << "the player knows what they did";
  // Leaving has cleared the record which both players share, so it is set again before the second
  // player's link breaks.
  RejoinRecord::roomId.Set(room);
  guests[1]->room.OnDisconnected();
  EXPECT_EQ(RejoinRecord::roomId.Get(), room);
  EXPECT_EQ(Economy::Coin(), 500);
}

TEST_F(MatchHokmTest, ALostLinkFreesASeatBeforeTheGame) {
  Network network(ownWay, {server.Port()});
  Player& guest = Add("a", ownWay);
  guest.Join({}, "FourPlayerStandardRoom");
  ASSERT_TRUE(Until([&] { return guest.room.IsInRoom(); }));
  network.Cut();
  Until([] { return false; }, 100);
  network.Restore();
  ASSERT_TRUE(Until([&] { return !guest.room.IsInRoom(); }));
  // The player leaves first and is told the reason afterwards.
  EXPECT_THAT(guest.screens.Take(), testing::ElementsAre("left", "Connection encountered a problem "));
}

TEST_F(MatchHokmTest, WhoFindsNoSeatLeavesAgain) {
  // A player who finds no free seat leaves the room again. A room that another player's game has created may allow more
  // players than there are seats at its table.
  Player& host = Add("host");
  // The room is created directly on the server with 8 places, while the table entered below has
  // only 2 seats. The third person can therefore join the room but finds no seat.
  host.server.Create("Table", 8, "", "", {}, {}, host.property, [](auto) {});
  ASSERT_TRUE(Until([&] { return host.server.CurrentRoom(); }));
  for (const char* const id : {"friend", "late"}) {
    Player& guest = Add(id);
    guest.server.Join(host.server.CurrentRoom()->roomId, 2, "", "", {}, guest.property, [](auto) {});
    ASSERT_TRUE(Until([&] { return guest.server.CurrentRoom(); }));
  }
  OnlineGameModeInfo map;
  map.mapType = models::MapType::ClanWars;
  map.playersCount = 2;
  guests[2]->room.Enter(map, "DuelRoom");
  EXPECT_FALSE(guests[2]->room.IsInRoom());
  host.server.CloseRoom([](auto) {});
  EXPECT_TRUE(Until([&] { return host.server.CurrentRoom()->isClosed; }));
  // Keeps stepping all three players after the room was closed, so that whatever still arrives is
  // handled before the test ends.
  Until([] { return false; }, 200);
}

}  // namespace
}  // namespace veloria::matches
