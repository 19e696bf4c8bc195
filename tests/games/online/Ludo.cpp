#include "games/ludo/online/OnlineLudo.h"

#include "tests/games/online/Fixture.h"
#include "tests/games/online/LudoServer.h"

namespace veloria {

using namespace rules::ludo;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Replaces a player's Ludo board on the screen. It only moves the pieces as the reported events say, to check that no
// event is missing.
struct LudoNotes : LudoScreen {
  Game game;
  std::vector<int> idleTurns;
  int turn = -1;
  int boards = 0;
  int offers = 0;  // how often the player was asked again for a move that got lost on its way to the server

  void Begin(const Start&, Turn) override {}
  void Show(const Game& now, const Events& events, Turn) override {
    boards += events.empty();
    if (events.empty()) game = now;
    for (const rules::ludo::Event& event : events) {
      if (const auto* moved = std::get_if<NutMoved>(&event)) {
        game.table.places[moved->seat][moved->nut] = moved->to;
      } else if (const auto* kicked = std::get_if<NutKicked>(&event)) {
        game.table.places[kicked->seat][kicked->nut] = YardPlace(kicked->nut);
      }
    }
    EXPECT_EQ(game.table.places, now.table.places);
  }
  void ChangeTurn(int seat, Turn) override { turn = seat; }
  void OfferAgain(Turn) override { ++offers; }
  void SetNotPlayCounterRemaining(const std::vector<int>& turns) override { idleTurns = turns; }
  void End(const TableResult&, Turn) override {}
  void Clear() override {}
};

struct LudoGuest : OnlinePlayer {
  explicit LudoGuest(std::string name) : OnlinePlayer(std::move(name)) {
    room.tables = {{"ClassicLudoRoom", [this](OnlineRoomManager& manager) {
                      auto made = std::make_unique<OnlineLudo>(manager, table);
                      ludo = made.get();
                      return made;
                    }}};
  }
  void Catch() {
    while (!room.queue.IsEmpty()) room.Step();
    room.Step();
  }

  LudoNotes table;
  OnlineLudo* ludo = nullptr;
};

using OnlineLudoTest = OnlineTest;

// Checks that each piece on the player's board has gone as far as on the server's board.
void ExpectSame(const LudoGuest& guest, const LudoServer& server) {
  const Game& seen = guest.ludo->GetGame();
  const int seats = server.game.settings.seats;
  const int mine = static_cast<int>(std::ranges::find(server.ids, guest.id) - server.ids.begin());
  for (int seat = 0; seat < seats; ++seat) {
    const int there = (seat + mine) % seats;
    for (int nut = 0; nut < server.game.NutCount(); ++nut) {
      ASSERT_EQ(StepsOf(seen, seat, nut), StepsOf(server.game, there, nut));
    }
  }
  ASSERT_EQ((seen.table.turn + mine) % seats, server.game.table.turn);
  ASSERT_EQ(seen.table.phase, server.game.table.phase);
}

TEST_F(OnlineLudoTest, WhoMissesSomethingFindsTheBoardAsItIs) {
  LudoServer server({"a", "b", "c", "d"}, 4, false, 9);
  LudoGuest guest("c");
  guest.room.OnCreatedRoom(server.For("c"));
  server.Start();
  for (int steps = 0; steps < 400; ++steps) {
    server.Step();
    if (steps % 7 < 3 || server.isTurnDue) continue;
    guest.room.OnRoomPropertiesUpdate(server.For("c"));
    guest.Catch();
    ExpectSame(guest, server);
    if (HasFatalFailure()) return;
  }
  EXPECT_GT(guest.table.boards, 5);
}

TEST_F(OnlineLudoTest, OnlyWhoIsOnTurnMovesAndInTheServersNumbers) {
  LudoServer server({"a", "b"}, 2, false, 1);
  server.game.table.turn = 1;
  // The places of player b's four pieces: one is on field 25, five fields after the one on which b's pieces enter the
  // board, and three haven't entered the board yet.
  server.game.table.places[1] = {25, -2, -3, -4};
  LudoGuest a("a"), b("b");
  for (LudoGuest* guest : {&a, &b}) guest->room.OnCreatedRoom(server.For(guest->id));
  server.Start();
  const auto push = [&] {
    for (LudoGuest* guest : {&a, &b}) {
      guest->room.OnRoomPropertiesUpdate(server.For(guest->id));
      EXPECT_THAT(guest->ludo->LegalMoves(), IsEmpty()) << "the table hasn't shown it yet";
      guest->Catch();
    }
  };
  push();
  EXPECT_EQ(a.table.turn, 1);
  EXPECT_EQ(b.table.turn, 0);
  EXPECT_THAT(b.table.idleTurns, ElementsAre(3, 3));
  EXPECT_THAT(a.ludo->LegalMoves(), IsEmpty());
  EXPECT_TRUE(b.ludo->Play(Roll{1}));
  EXPECT_FALSE(b.ludo->Play(Roll{1})) << "one at a time";
  EXPECT_TRUE(b.calls.Has("OnRollDice"));

  server.game.Apply(1, Roll{6});
  server.board.dice = {.value = 6, .rolledBy = "b", .rollCounter = 1};
  push();
  EXPECT_THAT(b.ludo->LegalMoves(), ElementsAre(Move(MoveNut{0}), Move(MoveNut{1})));
  EXPECT_TRUE(b.ludo->Play(MoveNut{0}));
  const auto& [function, arguments] = b.calls.calls.back();
  EXPECT_EQ(function, "OnMoveNut");
  const auto wish = models::FromJson<models::ludo::MoveNut>(std::get<std::string>(arguments[0].kind));
  ASSERT_TRUE(wish);
  EXPECT_EQ(wish->targetPosition, 31);
  // Checks that a player's game ignores a record from the server in which a piece stands on an impossible field.
  const auto right = server.board;
  server.board.playersNuts[0].nutPlacePosition = 900;
  b.room.OnRoomPropertiesUpdate(server.For("b"));
  server.board = right;
  b.room.OnRoomPropertiesUpdate(server.For("b"));
  ExpectSame(b, server);
}

TEST_F(OnlineLudoTest, WhatIsLostWithTheLinkCanBeDoneAgain) {
  LudoServer server({"a", "b"}, 2, false, 1);
  LudoGuest guest("a");
  guest.room.OnCreatedRoom(server.For("a"));
  server.Start();
  const auto hear = [&] {
    guest.room.OnRoomPropertiesUpdate(server.For("a"));
    guest.Catch();
  };
  const auto lose = [&](const Move& move) {
    hear();
    const int boards = guest.table.boards, offers = guest.table.offers;
    guest.table.turn = -1;
    EXPECT_TRUE(guest.ludo->Play(move));
    hear();
    EXPECT_EQ(guest.table.offers, offers) << "the answer may still come";
    guest.room.OnLocalPlayerStateChanged(server.For("a"), net::PlayerState::Connected);
    guest.Catch();
    EXPECT_EQ(guest.table.offers, offers + 1) << "the player is asked again";
    EXPECT_EQ(guest.table.boards, boards);
    EXPECT_EQ(guest.table.turn, -1) << "the player's time goes on";
    EXPECT_TRUE(guest.ludo->Play(move));
  };
  lose(Roll{1});
  server.board.dice = {.value = 6, .rolledBy = "a", .rollCounter = 1};
  lose(MoveNut{0});
}

}  // namespace

}  // namespace veloria
