/*
 * Checks who may still join a table that has already begun. The fixture opens a game of player a
 * against computer players, lets others enter and ask for a seat, and moves the time on until they
 * sit or are told something. Seats go to friends of a while the room offers them. One test adds
 * guesses about the winner, which must stay valid when a seat changes hands.
 */
#include "models/room/Ludo.h"
#include "models/room/Spectators.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::RoomState;

namespace {

class LatecomersTest : public TableTest {
 protected:
  LatecomersTest() {
    // Friendship hangs on the names alone: everybody whose name starts with "friend" is a friend
    // of a, but not of the others.
    services.areFriends = [](auto& one, auto& other) {
      return (one == "a" && other.starts_with("friend")) || (other == "a" && one.starts_with("friend"));
    };
  }

  // Begins a game of player a with computer players.
  void Begin(const std::string& type, models::RoomMetaData meta = {}) {
    // These fields replace what the caller has set; others, such as `predictAmount`, stay.
    meta.haveVisitor = meta.haveFirstPlayAi = true;
    meta.visitorPlayersCount = 9;
    meta.playersCount = 4;
    meta.roomCondition = type == "ShelemStandardRoom" ? 300 : 2;
    Open(type, meta);
    while (Meta().roomState != RoomState::Started) Pass(0.1);
  }
  bool Sits(const std::string& player) const {
    const auto seats = Meta().orderedRoomOnlinePlayers;
    return std::ranges::count(seats, player, &models::RoomOnlinePlayer::playerId) > 0;
  }
  // Lets somebody come who would like to play, and tells whether they get a seat.
  bool Comes(const std::string& player) {
    Enter(player);
    Call(player, "OnSitDown", {player});
    // Waits at most 300 times 0.1, and stops early once the player has a message, which here means
    // a refusal.
    for (int i = 0; i < 300 && !Sits(player) && !IsTold(player); ++i) Pass(0.1);
    return Sits(player);
  }
  bool IsTold(const std::string& player) const {
    return room->Snapshot(player).players->at(player).properties->contains("player_message_data");
  }
  bool HasSeats() const { return room->GetProperties().at("seats_for_friends") == "True"; }
};

TEST_F(LatecomersTest, AFriendWhoComesInTheFirstRoundTakesAComputerPlayersSeat) {
  for (const char* const type : {"FourPlayerStandardRoom", "ShelemStandardRoom", "FourStoneRoom", "SevenDevilsRoom",
                                 "UNORoom", "ClassicLudoRoom"}) {
    Begin(type);
    EXPECT_TRUE(HasSeats()) << type;
    EXPECT_TRUE(room->Awaits("friend")) << "a call isn't too late";
    EXPECT_FALSE(Comes("stranger")) << type;
    EXPECT_TRUE(Comes("friend")) << type;
    EXPECT_EQ(room->GetProperties().at("player_voice"), "a friend") << "they can talk";
    while (HasSeats()) Pass(0.5);
    EXPECT_FALSE(Comes("friend who sleeps long")) << type;
    while (Meta().roomState != RoomState::Ended) Pass(1);
  }
  Begin("FourPlayerStandardRoom");
  // With a, three friends fill the four seats, so no computer player is left to give way.
  for (const char* const player : {"friend", "friend 2", "friend 3"}) EXPECT_TRUE(Comes(player));
  EXPECT_FALSE(HasSeats());
  EXPECT_FALSE(Comes("friend 4")) << "only people are left";
}

TEST_F(LatecomersTest, AFriendWhoseLinkIsLostForAMomentStillPlays) {
  Begin("FourPlayerStandardRoom");
  Enter("friend");
  Call("friend", "OnSitDown", {"friend"});
  // The link breaks between the request for a seat and the seat itself. The room must give no seat
  // to somebody absent, but still remember the request.
  room->OnLinkLost("friend");
  Pass(5);
  EXPECT_FALSE(Sits("friend"));
  room->Return("friend");
  Pass(1);
  Introduce("friend");
  for (int i = 0; i < 300 && HasSeats() && !Sits("friend"); ++i) Pass(0.1);
  EXPECT_TRUE(Sits("friend"));
}

TEST_F(LatecomersTest, GuessesFollowTheSeatAndWhoeverHasGuessedOnlyWatches) {
  services.termsOf = [](auto&, int) { return MapTerms{.tickets = 10}; };
  std::map<std::string, int> prizes;
  services.settleGuesses = [&](auto&, auto& won) { prizes = won; };
  Begin("ClassicLudoRoom", {.predictAmount = 10});
  std::vector<std::string> seats;
  for (const auto& player : Meta().orderedRoomOnlinePlayers) seats.push_back(player.playerId);
  // Every seat gets one guess from a different spectator, so exactly one of them is right, whoever
  // wins.
  for (const std::string& seat : seats) {
    Enter("friend of " + seat);
    Call("friend of " + seat, "OnPredictByWinnerId", {"friend of " + seat, seat});
  }
  // By name this is a friend of a too, so only the guess stands in the way. "friend", who hasn't
  // guessed, then takes over a seat on which somebody has.
  EXPECT_FALSE(Comes("friend of a"));
  EXPECT_TRUE(Comes("friend"));
  while (Meta().roomState != RoomState::Ended) Pass(1);
  EXPECT_EQ(prizes.size(), 1u) << "whoever wins, one guess was right";
}

}  // namespace
