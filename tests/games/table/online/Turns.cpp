#include "engine/draw/Box.h"
#include "games/online/entry/Online.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "rooms/OnlineUIHelper.h"
#include "tests/MainScene.h"
#include "tests/server/TableFixture.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {
namespace {

// A table of the services, without a network.
struct ServedTable : server::TableTest {
  void TestBody() override {}
  using TableTest::IsEnd, TableTest::IsQuiet, TableTest::Next, TableTest::Open, TableTest::room;
};

// A person's game shows what happens at a table of the services. Both have the same clock.
class OnlineTurnsTest : public MainScene {
 protected:
  static double SecondsBetween(Clock::time_point from, Clock::time_point to) {
    return std::chrono::duration<double>(to - from).count();
  }

  void Step(double seconds) {
    SharedTime::MoveOn(std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds)));
    table.room->Tick();
    world.Step(seconds);
  }

  RoomMoment Now(const std::string& type) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = type;
    now.localPlayerId = "a";
    now.records = RoomRecords(*table.room->Snapshot(now.localPlayerId).properties);
    return now;
  }

  // Notes when the player's game begins to count their time, which the ring around their picture shows.
  void WatchRing() {
    const TableView* const view = Ui().table ? Ui().table->Find<TableView>() : nullptr;
    if (!view || view->SeatCount() == 0) return;
    const float left = view->Seat(0).basePlayer->myTurnImage->fillAmount;
    if (left == left_) {
      began_.reset();
    } else if (!began_ || left > left_) {
      began_ = Clock::now();
    }
    left_ = left;
  }

  ServedTable table;
  std::optional<Clock::time_point> began_;

 private:
  float left_ = 1;
};

// The player never moves, so the services do it for them when their time is over. If the services waited for less than
// the table has to show, this would be too early.
TEST_F(OnlineTurnsTest, APlayersTimeBeginsWhenTheySeeTheirTurn) {
  const struct {
    const char* room;
    models::RoomMetaData meta;
    double time = 7;  // the time for a turn that `ServedTable` sets, and what `Table` adds for slow connections
  } games[] = {
      {"FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 2}},
      {"DuelRoom", {.playersCount = 2, .roomCondition = 2}},
      {"ShelemStandardRoom", {.playersCount = 4, .roomCondition = 300}},
      {"FourStoneRoom", {.playersCount = 4, .roomCondition = 2}, 10.5},
      {"SevenDevilsRoom", {.playersCount = 6}},
      {"UNORoom", {.playersCount = 6}},
  };
  Online& online = OnlineUIHelper::instance->GetOnline();
  online.core.settings.turnTime = 60;  // so that the ring doesn't run out before the services move
  for (auto game : games) {
    game.meta.haveFirstPlayAi = true;
    table.Open(game.room, game.meta);
    online.core.currentGameModeData.emplace();
    online.room.OnCreatedRoom(Now(game.room));
    int turns = 0;
    for (bool isOver = false; !isOver && turns < 20;) {
      const bool isIdle = began_ && SecondsBetween(*began_, Clock::now()) > 1;
      Step(isIdle ? 0.05 : 1 / 60.0);
      online.room.queue.ForgetIdleMoves();  // otherwise the game would leave the table
      WatchRing();
      if (table.IsQuiet()) continue;
      const auto event = table.Next();
      isOver = table.IsEnd(event);
      online.room.OnRoomPropertiesUpdate(Now(game.room));
      // Changes that come soon after the turn has begun belong to the move before it.
      const double time = began_ ? SecondsBetween(*began_, event.at) : 0;
      if (time < game.time / 2) continue;
      EXPECT_GE(time, game.time) << game.room << ", turn " << turns;
      ++turns;
      began_.reset();
    }
    EXPECT_GT(turns, 0) << game.room;
    online.room.Dispose(false);
  }
}

}  // namespace
}  // namespace veloria
