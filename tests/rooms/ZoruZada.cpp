/*
 * Checks the screen of a talk room: its goal, the offer of more time, the chat, the flying hearts
 * and what happens on leaving. Show puts together a whole set of records for a room and passes
 * them to the screen, so calling it again means an update from the server. What a test varies is
 * the time at which the room ends and whether the local player is already in the list. Requests
 * for more time are kept outside the screen, in PaidRequest::extraTime, and last from one Show to
 * the next.
 */
#include "chat/Chat.h"
#include "chat/ChatInput.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/InputField.h"
#include "games/online/entry/PaidRequest.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/visitors/VisitorReactions.h"
#include "rooms/zoruzada/ZoruZadaTime.h"
#include "rooms/zoruzada/ZoruZadaUI.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

class ZoruZadaUITest : public MainScene {
 protected:
  // Shows a talk room that player "a" leads. Its goal is to collect 250 tickets, of which it has got 100.
  void Show(std::int64_t endsAt = 0) {
    models::zoruzada::RoomStaticData setup{.roomState = models::RoomState::Started, .speakersCount = 4};
    models::zoruzada::RoomDynamicData state{.creatorId = "a", .canDonate = true, .donationGoal = 250};
    state.endAtInUnix = endsAt;
    // The two messages differ in the name of the sender: the second has none, and the chat must
    // leave it out.
    state.chatData = {{.id = "said", .senderId = "b", .message = "سلام", .properties = {{"name", "Sara"}}},
                      {.id = "nameless", .senderId = "b", .message = "سلام"}};
    models::RoomPlayerDonationData gifts;
    gifts.roomPlayerDonations.push_back({.playerId = "b", .amount = 100});
    models::RoomPlayersData people;
    people.onlinePlayers.push_back({.playerId = "b"});
    if (isIntroduced) people.onlinePlayers.push_back({.playerId = "a"});
    RoomMoment now;
    now.roomId = "room";
    now.localPlayerId = "a";
    now.records = RoomRecords({{"room_static_data", models::Serialize(setup)},
                               {"room_dynamic_data", models::Serialize(state)},
                               {"room_players_data", models::Serialize(people)},
                               {"room_players_donation_data", models::Serialize(gifts)},
                               {"room_remaining_time_data", "60"}});
    room.Show(ZoruZadaView(now), {});
  }
  // Show reads this each time, so a test can let the player join the list between two updates.
  bool isIntroduced = true;
  ZoruZadaUI& room = BuildPart("rooms/zoruzada/room", *OnlineUIHelper::instance->onlineRooms).Get<ZoruZadaUI>();
};

TEST_F(ZoruZadaUITest, ShowsHowFarItsGoalIsReached) {
  Show();
  // The first number is the sum of the gifts in the donation record, here a single one of 100, and
  // the second is the donationGoal.
  EXPECT_EQ(room.currentDonateText->text, "100 / 250");
}

TEST_F(ZoruZadaUITest, OffersMoreTimeUntilItIsBought) {
  const auto isOffered = [this](std::int64_t endsAt) {
    Show(endsAt);
    return room.time->extraTimeButton->IsActive();
  };
  // The end of the room alone isn't enough for the offer; the remaining time has to be shown
  // first.
  EXPECT_FALSE(isOffered(1000));
  room.time->ShowTimeRemain({});
  EXPECT_TRUE(isOffered(1000));
  // A request remembers the room and the end it was made for. While it is open the button stays
  // away, so that the player doesn't pay twice.
  PaidRequest::extraTime.Pay(200, "room", 1000);
  EXPECT_FALSE(isOffered(1000));
  // The end is still 1000, so the request had no effect and may be made again. With 1900 further
  // down, the end has moved by 900 and the time counts as bought.
  PaidRequest::extraTime.CheckProlonged("room", 1000, true);
  EXPECT_TRUE(isOffered(1000)) << "the wish was lost";
  PaidRequest::extraTime.Pay(200, "room", 1000);
  PaidRequest::extraTime.CheckProlonged("room", 1900, true);
  EXPECT_FALSE(isOffered(1900));
}

TEST_F(ZoruZadaUITest, LeavesOutWhatNobodySays) {
  Show();
  EXPECT_TRUE(room.chat->Find("said"));
  EXPECT_FALSE(room.chat->Find("nameless"));
}

// The talk room shows its messages only after the server has added the player to its list. From then on, the computer
// players who chat there speak the player's language.
TEST_F(ZoruZadaUITest, ShowsWhatWasSaidOnceThePlayerIsIntroduced) {
  // The same screen gets both updates, first without the player. The messages held back then must
  // appear with the second one, although they haven't changed.
  for (const bool isKnown : {false, true}) {
    isIntroduced = isKnown;
    Show();
    EXPECT_EQ(room.chat->Find("said") != nullptr, isKnown);
  }
}

TEST_F(ZoruZadaUITest, OfWhatOthersSendOnlyHeartsFlyOverTheChat) {
  Show();
  const auto& flying = room.GetObject().Get<VisitorReactions>().emojiParticles->particles;
  // The first pair names its type so that the second can do without. The particles are counted in
  // total, so the reaction that must not fly comes before the heart.
  for (const auto& [what, count] : {std::pair(2, 0u), {Remark::heart, 1u}}) {
    OnlineUIHelper::instance->GetOnline().core.said.Invoke({Remark::Kind::InZoruZada, what, "b"});
    EXPECT_EQ(flying.size(), count);
  }
}

TEST_F(ZoruZadaUITest, WhatThePlayerWasAboutToSayStaysInItsRoom) {
  Show();
  ChatInput& input = *room.chat->input;
  InputField& line = *input.GetObject().FindBelow<InputField>();
  line.SetText("a secret of this room");
  // An answer that refers to a message of this room would make no sense in the next one, so
  // leaving has to clear it together with the text.
  input.reply = *room.chat->Find("said");
  room.Leave();
  EXPECT_EQ(line.Text(), "");
  EXPECT_FALSE(input.reply);
}

}  // namespace
}  // namespace veloria
