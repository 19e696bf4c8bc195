/*
 * Checks what the rows of the table lists show, and when the form for a new table appears. Most
 * tests fill a row with a ListedRoom, which is read from a SomeRoom the way the lists read the
 * server's data. Several fill the same row twice, since a part that the second table doesn't need
 * must be hidden again and not merely left unset.
 */
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/online/voice/VoiceManager.h"
#include "rooms/tablelist/CustomRoomHelper.h"
#include "rooms/tablelist/CustomWinConditionItem.h"
#include "rooms/tablelist/LiveRoomHelper.h"
#include "rooms/tablelist/ZoruZadaRoom.h"
#include "tests/MainScene.h"
#include "tests/rooms/tablelist/Rooms.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {
namespace {

using models::RoomState;

class RoomRow : public MainScene {
 protected:
  // The same id with which Show() reads the tables, so "me" is the player throughout.
  RoomRow() { Preferences::SetString("client_id", "me"); }
  void Show(const RealTimeRoomInfo& room) { row.SetData(*ListedRoom::Read(room, "me")); }

  // One row for the whole test, so whatever one table leaves behind is still there when the next
  // is shown.
  VIP_Room& row = Instantiate("tablelist/room", &Ui().GetObject()).Get<VIP_Room>();
};

TEST_F(RoomRow, NothingOfOneTableIsLeftForTheNext) {
  SomeRoom own("own", RoomState::Started, {"a", "b", "c", "me"}, 2);
  own.meta.roomPassword = "*";
  own.round.teamARoundScore = 2;
  own.round.teamBRoundScore = 1;
  // A computer player holds the seat of "me" meanwhile, which is how the row can tell that the
  // game is the player's own.
  Show(own.Without("me"));
  EXPECT_TRUE(row.ownGame->IsActive());
  // Two rounds won by one team and one by the other make three finished rounds, so the fourth is
  // running.
  EXPECT_EQ(row.stateText->en, "Your game, round 4");
  EXPECT_FALSE(row.passwordLock->IsActive()) << "the seat is the player's";
  EXPECT_FALSE(row.places[3]->IsActive()) << "the player sees the others";

  SomeRoom locked("locked", RoomState::Waiting, {"a", "computer"});
  locked.meta.roomPassword = "*";
  Show(locked.Without("computer"));
  EXPECT_FALSE(row.ownGame->IsActive());
  // The computer player doesn't count, so one of the two people at the table is left.
  EXPECT_EQ(row.stateText->en, "1 of 4 players") << "anybody may take the computer's place";
  EXPECT_TRUE(row.passwordLock->IsActive());
  EXPECT_TRUE(row.places[3]->IsActive());
  EXPECT_FALSE(row.players[2]->GetObject().IsActive());
  // The password stays in the table's data; only the server's private flag disappears. The lock
  // has to follow the flag. The computer is still in its seat, because Without() changed `locked`
  // itself.
  locked.isKnown = true;
  Show(locked);
  EXPECT_FALSE(row.passwordLock->IsActive()) << "a friend has called the player, or they were there";
}

TEST_F(RoomRow, RulesOfShelemAreNamed) {
  SomeRoom room("shelem", RoomState::Waiting, {"a"});
  room.game = models::MapType::Shelem;
  Show(room);
  // Without a special rule the label is hidden altogether, so no empty line is left.
  EXPECT_FALSE(row.shelemSettings->GetObject().IsActive());
  room.meta.haveScoreDifferenceInShelem = true;
  Show(room);
  EXPECT_EQ(row.shelemSettings->en, "Score difference");
}

TEST_F(RoomRow, ATalkMarksItsAdmin) {
  auto& cell = Instantiate("tablelist/talk", &Ui().GetObject()).Get<ZoruZadaRoom>();
  ListedRoom talk{.talk = models::zoruzada::RoomDynamicData{.creatorId = "b", .adminId = "c"}};
  for (const char* id : {"a", "b", "c"}) talk.people.push_back(Person(id, models::OnlinePlayerType::Player));
  cell.SetData(talk);
  std::vector<bool> marked;
  for (const auto& player : cell.players) marked.push_back(player->GetObject().Get("zoruZadaAdmin").IsActive());
  // The row has five places for three people. The empty ones must carry no mark either.
  EXPECT_EQ(marked, (std::vector<bool>{false, true, false, false, false}));
}

TEST_F(RoomRow, ARunningGameShowsTheOwnGuessAlone) {
  auto& cell = Instantiate("tablelist/live", &Ui().GetObject()).Get<LiveRoomHelper>();
  SomeRoom watched("watched", RoomState::Started, {"a", "b", "c", "d"}, 12);
  // The guess of another spectator comes first in the list, so the row has to look for the
  // reader's id and can't take the first entry.
  watched.predictions.roomPlayerPredictions = {{.playerId = "visitor1", .prediction = models::TeamType::TeamA},
                                               {.playerId = "me", .prediction = models::TeamType::TeamB}};
  cell.SetData(*ListedRoom::Read(watched, "me"));
  EXPECT_EQ(cell.yourPredictTeam->text, "B");
  EXPECT_EQ(cell.visitorCount->text, "12");
  cell.SetData(*ListedRoom::Read(watched, "somebody"));
  // The same row, now read for somebody without a guess: the panel from before must disappear.
  EXPECT_FALSE(cell.yourPredictPanel->IsActive());
}

TEST_F(RoomRow, TheFormSaysWhatIsPlayedForAlsoWhereThereIsNoChoice) {
  OnlineGameModeInfo map;
  map.isCustom = true;
  map.mapType = MapType::Hokm;
  // A single entry leaves nothing to choose. The win condition is still shown, because it tells
  // what is played for, while the number of players is hidden.
  map.customOnlineGameModeInfos = {{.rounds = 7, .playersCount = 4}};
  auto& form = BuildPart("tablelist/create", Ui().GetObject()).Get<CustomRoomHelper>();
  form.Init(map);
  EXPECT_TRUE(form.customWinConditionItems->IsShown());
  EXPECT_FALSE(form.customPlayerCountItems->IsShown());
}

TEST_F(RoomRow, WhoeverMayNotSpeakPaysForNoRoomToTalkIn) {
  OnlineGameModeInfo map;
  map.mapType = MapType::ZoruZada;
  auto& form = BuildPart("tablelist/create", Ui().GetObject()).Get<CustomRoomHelper>();
  // Silenced comes first, so the second round also shows that Init() brings back a form that it
  // had hidden. It also ends the test with the ban lifted.
  for (const bool isSilenced : {true, false}) {
    VoiceManager::SetVoiceBan(isSilenced);
    form.Init(map);
    EXPECT_NE(form.IsShown(), isSilenced);
  }
}

}  // namespace
}  // namespace veloria
