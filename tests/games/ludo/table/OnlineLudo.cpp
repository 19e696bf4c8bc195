/*
 * Lets a LudoServer play online Ludo and checks that the table on the screen follows it. Push
 * hands the server's state to the player's room as new properties, then advances room and screen
 * together until the room's queue has nothing left. The table and the board may be compared with
 * the server only after that, because changes are shown over time.
 */
#include "engine/animation/Animation.h"
#include "engine/sound/AudioSource.h"
#include "games/ludo/table/ClassicLudoManager.h"
#include "games/ludo/table/DiceBoardHelper.h"
#include "games/ludo/table/OnlineClassicLudoHelper.h"
#include "games/online/entry/OnlineGameManager.h"
#include "games/table/GameEndPanel.h"
#include "games/table/Player.h"
#include "tests/MainScene.h"
#include "tests/games/online/Fixture.h"
#include "tests/games/online/LudoServer.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

namespace {

class OnlineLudoTableTest : public MainScene {
 protected:
  // Join runs in the body, when the members declared below, me and games among them, have all been
  // constructed.
  OnlineLudoTableTest() { OnlineClassicLudoHelper::Join(me.core, me.room, games); }
  // Sends the server's present state of the game to the player, and waits until the table has shown all changes.
  void Push(const LudoServer& server) {
    me.room.OnRoomPropertiesUpdate(server.For(me.id));
    do {
      me.room.Step();
      Run(0.1);
    } while (!me.room.queue.IsEmpty() || me.room.queue.IsBusy());
  }
  static ClassicLudoUIHelper& Board() { return ClassicLudoManager::instance->ActiveHelper(); }

  OnlinePlayer me{"b"};
  RoomEngines engines{me.room};
  OnlineActionsManager actions{me.core, engines};
  OnlineGameManager games{me.core, me.room, actions};
};

TEST_F(OnlineLudoTableTest, AWholeGameIsShownAsTheServerPlaysIt) {
  LudoServer server({"a", "b"}, 2, false, 6);
  me.room.OnCreatedRoom(server.For("b"));
  // The player b has seat 1 on the server, so the game opens with their own turn and their counter
  // must show.
  server.game.table.turn = 1;
  server.Start();
  Push(server);
  const ClassicLudoManager& table = *ClassicLudoManager::instance;
  EXPECT_TRUE(table.GetObject().IsShown());
  EXPECT_FALSE(table.tableNews->GetObject().IsShown()) << "the player has rolled no 6 yet";
  EXPECT_EQ(table.Seat(0).name, "b");
  EXPECT_EQ(table.Seat(1).index, 2) << "two players sit opposite each other";
  EXPECT_TRUE(table.Seat(0).basePlayer->turnCounter->IsShown());
  while (server.game.table.phase != rules::ludo::Phase::Over) {
    server.Step();
    Push(server);
    for (int seat = 0; seat < 2; ++seat) {
      for (int nut = 0; nut < 2; ++nut) {
        // The device counts seats from its own player: seat 0 on the screen is seat 1 of the
        // server, and the reverse.
        ASSERT_EQ(StepsOf(Board().Shown(), seat, nut), StepsOf(server.game, 1 - seat, nut));
      }
    }
    if (server.isTurnDue || server.game.table.phase == rules::ludo::Phase::Over) continue;
    EXPECT_EQ(table.Seat(0).turn->IsShown(), server.game.table.turn == 1);
  }
  server.Step();
  Push(server);
  EXPECT_FALSE(table.GetObject().IsShown()) << "it closes by itself";
}

TEST_F(OnlineLudoTableTest, TheTimeOfOthersRunsOutSilentlyForASpectator) {
  const AudioSource& alarm = AudioManager::instance->GetObject().Get("timerAlarmAudioSource").Get<AudioSource>();
  // The player b isn't among these two and so only watches.
  LudoServer server({"a", "c"}, 2, false, 6);
  me.room.OnCreatedRoom(server.For("b"));
  server.Start();
  Push(server);
  bool isHeard = false;
  for (int second = 0; second < 20; ++second) {
    Run(1);
    isHeard |= alarm.IsPlaying();
  }
  EXPECT_FALSE(isHeard);
}

}  // namespace

}  // namespace veloria
