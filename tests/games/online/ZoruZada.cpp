/*
 * Feeds a talk room's manager with snapshots of the room and checks what it shows the player and
 * which calls it sends. The fixture holds the room's records, the tests change them, and `For`
 * turns them into the snapshot that one player gets. Messages to the player then gather in
 * `player.screens`, and outgoing calls in `player.calls`. Some tests need no manager: they
 * question `ZoruZadaView` directly, or follow the tickets of a paid request.
 */
#include "games/online/core/RejoinRecord.h"
#include "games/online/entry/PaidRequest.h"
#include "games/online/zoruzada/OnlineZoruZadaRoomManager.h"
#include "player/economy/Economy.h"
#include "tests/games/online/Fixture.h"

namespace veloria {
namespace {

using models::RoomState;
using testing::ElementsAre;
using testing::IsEmpty;

class ZoruZadaTest : public OnlineTest {
 protected:
  // Player "a" has created the room and is its only speaker, while "b" and "c" are present without
  // speaking. Tests that need an admin or more speakers set them on top of this.
  void SetUp() override {
    OnlineTest::SetUp();
    setup = {.roomState = RoomState::Waiting, .playersCount = 10, .speakersCount = 4};
    state.creatorId = "a";
    state.speakerPlayerIds = {"a"};
    for (const char* id : {"a", "b", "c"}) {
      people.onlinePlayers.push_back({.playerId = id, .playerType = models::OnlinePlayerType::Player});
    }
  }
  // Writes the records as they are at the moment of the call, so a change to `setup`, `state` or
  // `people` reaches a manager only with a snapshot made after it.
  RoomMoment For(const std::string& player) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = "ZoruZadaRoom";
    now.localPlayerId = player;
    now.records = RoomRecords({{"room_static_data", models::Serialize(setup)},
                               {"room_dynamic_data", models::Serialize(state)},
                               {"room_players_data", models::Serialize(people)},
                               {"room_players_donation_data", models::Serialize(models::RoomPlayerDonationData())},
                               {"room_remaining_time_data", "60"}});
    return now;
  }
  models::zoruzada::RoomStaticData setup;
  models::zoruzada::RoomDynamicData state;
  models::RoomPlayersData people;
};

TEST_F(ZoruZadaTest, ARoomBeginsAndEndsOnce) {
  OnlinePlayer player("a");
  OnlineZoruZadaRoomManager room(player.core, player.calls);
  int started = 0;
  room.onStarted = [&](const ZoruZadaView&) { ++started; };
  room.OnCreatedRoom(For("a"));
  // Every state is delivered twice and Started is listed twice, so the manager gets it four times
  // and must still call `onStarted` once.
  for (const RoomState next : {RoomState::Preparing, RoomState::Started, RoomState::Started, RoomState::Ended}) {
    setup.roomState = next;
    for (int i = 0; i < 2; ++i) room.OnRoomPropertiesUpdate(For("a"));
  }
  EXPECT_EQ(started, 1);
  EXPECT_TRUE(room.IsGameOver());
  EXPECT_THAT(player.screens.Take(), ElementsAre("ready"));
}

TEST_F(ZoruZadaTest, ARoomThatIsOverSendsThePlayerBackUnseen) {
  OnlinePlayer player("d");
  OnlineZoruZadaRoomManager room(player.core, player.calls);
  setup.roomState = RoomState::Ended;
  room.OnJoinedRoom(For("d"));
  EXPECT_THAT(player.screens.Take(), ElementsAre("The game is over!", "left"));
  EXPECT_THAT(player.calls.calls, IsEmpty());
}

TEST_F(ZoruZadaTest, AKickIsOneStepDown) {
  OnlinePlayer player("a");
  OnlineZoruZadaRoomManager room(player.core, player.calls);
  setup.roomState = RoomState::Started;
  state.adminId = "b";
  state.speakerPlayerIds = {"a", "b"};
  room.OnJoinedRoom(For("a"));
  const auto kick = [&](const char* member) {
    // Without this, the calls from joining or from the kick before would be counted with this one.
    player.calls.calls.clear();
    room.Kick(member);
    std::vector<std::string> names;
    for (const auto& call : player.calls.calls) names.push_back(call.first);
    return names;
  };
  // The records don't change between the kicks, so each is judged by the same roles. "b" is admin
  // and speaker and loses both with one kick, "a" only stops speaking, and "c", who has neither
  // role, is the one to be kicked out.
  EXPECT_THAT(kick("b"), ElementsAre("OnResetAdmin", "OnChooseSpeaker"));
  EXPECT_THAT(kick("a"), ElementsAre("OnChooseSpeaker"));
  EXPECT_THAT(kick("c"), ElementsAre("OnKickPlayer"));
}

TEST_F(ZoruZadaTest, WhatALostLinkTookAlongIsSaidOnceMore) {
  OnlinePlayer player("a");
  OnlineZoruZadaRoomManager room(player.core, player.calls);
  setup.roomState = RoomState::Started;
  room.OnCreatedRoom(For("a"));
  player.calls.calls.clear();
  room.OnNewChat("heard", {});
  room.OnNewChat("lost", {});
  const std::vector<std::pair<std::string, net::Value::List>> said = std::exchange(player.calls.calls, {});
  // Only the first message gets into the room's record, as if the link had broken before the
  // second one arrived.
  state.chatData = {*models::FromJson<models::zoruzada::RoomChatData>(std::get<std::string>(said[0].second[0].kind))};
  room.OnRoomPropertiesUpdate(For("a"));
  EXPECT_THAT(player.calls.calls, IsEmpty());
  // The update above repeated nothing, although the second message was missing from it. Being
  // connected again makes the manager send that same call, with the same arguments.
  room.OnLocalPlayerStateChanged(For("a"), net::PlayerState::Connected);
  EXPECT_THAT(player.calls.calls, ElementsAre(said[1]));

  // Checks that listeners in a talk room can write again after the room's leaders have closed its chat and opened it
  // again.
  OnlinePlayer listener("b");
  OnlineZoruZadaRoomManager seat(listener.core, listener.calls);
  seat.OnCreatedRoom(For("b"));
  seat.OnNewChat("refused", {});
  seat.OnRoomPropertiesUpdate(For("b"));
  state.canChat = true;
  listener.calls.calls.clear();
  // The snapshot now allows chatting and still lacks the message "refused", yet the manager must
  // not send it late.
  seat.OnLocalPlayerStateChanged(For("b"), net::PlayerState::Connected);
  EXPECT_THAT(listener.calls.calls, IsEmpty());
}

TEST_F(ZoruZadaTest, OnlyWhoHasPaidForATalkThatIsGoneAsksWhatBecameOfIt) {
  setup.roomState = RoomState::Started;
  // The unpaid pass comes first, so that this test hasn't noted a payment yet when it runs.
  for (const bool isPaid : {false, true}) {
    if (isPaid) RejoinRecord::NotePaid("room");
    OnlinePlayer player("a");
    OnlineZoruZadaRoomManager room(player.core, player.calls);
    room.OnCreatedRoom(For("a"));
    // Set after the room was created, so that the check below sees only what leaving does to it.
    RejoinRecord::roomId.Set("room");
    room.OnLocalPlayerLeftRoom(false);
    EXPECT_EQ(RejoinRecord::roomId.Get(), isPaid ? "room" : "");
  }
}

TEST_F(ZoruZadaTest, APlaceIsKeptForAnAdminWhoListens) {
  // The room has 4 places for speakers. Three speakers and the silent admin "b" fill them; once
  // "b" is one of the three, a place is free.
  state.adminId = "b";
  state.speakerPlayerIds = {"a", "c", "d"};
  EXPECT_FALSE(ZoruZadaView(For("a")).HasSpeakerPlace());
  state.speakerPlayerIds = {"a", "b", "c"};
  const RoomMoment now = For("a");
  EXPECT_TRUE(ZoruZadaView(now).HasSpeakerPlace());
  EXPECT_EQ(ZoruZadaView(now).RoleOf("b"), ZoruZadaView::Role::Admin);
  state.speakerPlayerIds = {"a"};
  EXPECT_EQ(ZoruZadaView(For("a")).RoleOf("b"), ZoruZadaView::Role::Listener);
}

TEST_F(ZoruZadaTest, MoreTimeOrTheTickets) {
  const auto tickets = [] { return Economy::Ticket(); };
  Economy::IncreaseTicket(500, "test", Economy::Grant::Silent);
  const int before = tickets();
  PaidRequest::extraTime.Pay(200, "room", 1000);
  EXPECT_EQ(tickets(), before - 200);
  // The player has paid for more time in the talk room, but hasn't got it yet. Their tickets aren't returned now,
  // because the server may still grant the time.
  PaidRequest::extraTime.CheckProlonged("room", 1000, false);
  EXPECT_EQ(tickets(), before - 200);
  // The time is still the 1000 that was known when paying, and `true` says that the wait is over,
  // so the 200 tickets come back.
  PaidRequest::extraTime.CheckProlonged("room", 1000, true);
  EXPECT_EQ(tickets(), before);
  PaidRequest::extraTime.Pay(200, "room", 1000);
  // The time has grown from 1000 to 1900, so the payment is settled, and `Return` finds nothing to
  // give back.
  PaidRequest::extraTime.CheckProlonged("room", 1900, true);
  PaidRequest::extraTime.Return();
  EXPECT_EQ(tickets(), before - 200);
}

}  // namespace
}  // namespace veloria
