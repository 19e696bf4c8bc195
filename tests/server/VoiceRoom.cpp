/*
 * Tests the rules of talk rooms: who may enter, speak, lead and write, and how long a room lasts.
 * A test opens a room as player a, makes the calls that the players' games would make, and lets
 * time pass where a rule depends on it. Then it looks at the room's records: room_static_data
 * holds the setup and whether the talk is on, room_dynamic_data the admin, the speakers and the
 * chat. What the server holds and what it has sent to one player are read separately, since they
 * may differ.
 */
#include "models/room/ZoruZada.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;

namespace {

class VoiceRoomTest : public TableTest {
 protected:
  static constexpr const char* password = "anar";

  // The server's own record, which shows the effect of a Call at once, without time passing.
  models::zoruzada::RoomDynamicData State() const {
    return Now<models::zoruzada::RoomDynamicData>("room_dynamic_data");
  }
  // The chat as the server last sent it to this player's game, which may be less than State holds.
  auto ReadBy(const std::string& player) const {
    return KnownTo<models::zoruzada::RoomDynamicData>(player, "room_dynamic_data").chatData;
  }
  models::RoomState RoomState() const { return Now<models::zoruzada::RoomStaticData>("room_static_data").roomState; }
  std::vector<std::string> Speakers() const {
    const auto state = State();
    return {state.speakerPlayerIds.begin(), state.speakerPlayerIds.end()};
  }
  // Opens a room of player a with three places for speakers and lets b, c and d in. About 3 s of
  // the talk are gone when it returns, which counts in the tests that wait for its end.
  void Begin(int minutes = 5) {
    OpenWith("ZoruZadaRoom", "room_static_data",
             models::Serialize(models::zoruzada::RoomStaticData{
                 .speakersCount = 3, .lifeTimeInMinutes = minutes, .roomPassword = std::string(password)}));
    Pass(1);
    // Enter gives an empty password, so these players have to join and introduce themselves step
    // by step.
    for (const char* player : {"b", "c", "d"}) {
      room->Join(player, password);
      Introduce(player);
    }
    Pass(2);
  }
};

TEST_F(VoiceRoomTest, TheCreatorDecidesWhoSpeaks) {
  Begin();
  EXPECT_EQ(RoomState(), models::RoomState::Started);
  EXPECT_EQ(Speakers(), std::vector<std::string>{"a"});
  Call("b", "OnChooseAdmin", {"b", "b"});
  Call("a", "OnChooseAdmin", {"a", "b"});
  // By now b is the admin, but can't hand the role on: adminId stays b.
  Call("b", "OnChooseAdmin", {"b", "c"});
  EXPECT_EQ(State().adminId, "b");
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"a", "b"}));
  for (const char* player : {"c", "d"}) Call("b", "OnChooseSpeaker", {"b", player, true});
  // Player d can't speak, since all places for speakers in this talk room are taken.
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"a", "b", "c"}));

  // The ban on the creator has no effect, while c loses the seat.
  Call("b", "OnBanPlayer", {"b", "a"});
  Call("b", "OnBanPlayer", {"b", "c"});
  Pass(2);
  EXPECT_TRUE(room->HasSeat("a"));
  EXPECT_FALSE(room->HasSeat("c"));
  // Neither the right password nor an invitation by d brings a banned player back. An invitation
  // by the creator does, even without the password.
  room->NoteInvitation("d", "c", true);
  EXPECT_THROW(room->Join("c", password), RoomRefusal);
  room->NoteInvitation("a", "c", true);
  EXPECT_NO_THROW(room->Join("c", "")) << "she calls him back";
  Introduce("c");
  Pass(1);
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"a", "b", "c"})) << "whom she calls she wants to hear";
  // Once a takes the place away, the old invitation doesn't give it back: c returns as a listener.
  Call("a", "OnChooseSpeaker", {"a", "c", false});
  room->Leave("c", false);
  Enter("c");
  Pass(2);
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"a", "b"}));

  Call("a", "OnChatEnable", {"a", false});
  // The line names a as its sender, whoever writes it, so the test can see that the server puts in
  // the caller's name instead.
  const auto say = [&](const char* player) {
    Call(player, "OnNewChat", {models::ToString(models::zoruzada::RoomChatData{.senderId = "a", .message = "Salam"})});
  };
  // With the chat turned off, the words of the listener d are dropped, but those of b, who is
  // admin and speaker, still arrive.
  say("d");
  EXPECT_TRUE(State().chatData.empty());
  say("b");
  EXPECT_EQ(State().chatData.at(0).senderId, "b");
}

// Of the three places, one is the creator's and one is kept for an admin even while there is none,
// so a single place is left for the others. A dismissed admin can go on speaking only if that one
// is free.
TEST_F(VoiceRoomTest, ADismissedAdminSpeaksOnOnlyWhereAPlaceIsLeft) {
  Begin();
  const auto choose = [this](const char* admin) { Call("a", "OnChooseAdmin", {"a", admin}); };
  const auto speakers = [this] {
    std::string all;
    for (const std::string& player : Speakers()) all += player;
    return all;
  };
  choose("b");
  Call("a", "OnResetAdmin", {"a"});
  EXPECT_EQ(speakers(), "ab");
  choose("b");
  // Now c takes the free place while b is admin, so nothing is left for b after the dismissal.
  Call("a", "OnChooseSpeaker", {"a", "c", true});
  Call("a", "OnResetAdmin", {"a"});
  EXPECT_EQ(speakers(), "ac") << "nobody would see her among them";
  choose("b");
  // The new admin d replaces b, who has nowhere to go because c still holds the common place.
  choose("d");
  EXPECT_EQ(speakers(), "acd");
  // Here c moves to the admin's place and d to the one that c leaves, so the speakers stay the
  // same.
  choose("c");
  EXPECT_EQ(speakers(), "acd") << "they change their places";
}

TEST_F(VoiceRoomTest, ItsPeopleAreSeenAndItsWordsAreTheirs) {
  services.isModerator = [](auto& player) { return player == "moderator"; };
  Begin();
  Call("b", "OnNewChat", {models::ToString(models::zoruzada::RoomChatData{.message = "Salam"})});
  ASSERT_EQ(State().chatData.size(), 1u);
  // The summary names the creator of the room but leaves out what has been said in it.
  const std::string listed = room->Summary("b").properties->at("room_dynamic_data");
  const auto shown = models::Deserialize<models::zoruzada::RoomDynamicData>(listed);
  EXPECT_TRUE(shown->chatData.empty());
  EXPECT_EQ(shown->creatorId, "a");

  // These two join but don't introduce themselves. The moderator gets the chat all the same.
  for (const char* const silent : {"eve", "moderator"}) room->Join(silent, password);
  EXPECT_TRUE(ReadBy("eve").empty());
  EXPECT_EQ(ReadBy("moderator").size(), 1u);
  // The records that eve got on joining held no chat. This second line checks that later updates
  // hide it too.
  Call("b", "OnNewChat", {models::ToString(models::zoruzada::RoomChatData{.message = "Khubi?"})});
  EXPECT_TRUE(ReadBy("eve").empty()) << "nobody sees her";
  EXPECT_EQ(ReadBy("c").size(), 2u);
  EXPECT_FALSE(IsHeard("eve", models::RoomNotifyType::ReportPlayer)) << "it would put somebody out";
  // Whoever doesn't introduce themselves has lost the seat after 10.5 s, but a moderator may stay
  // on silently.
  Pass(10.5);
  EXPECT_FALSE(room->HasSeat("eve"));
  EXPECT_TRUE(room->HasSeat("moderator"));
  EXPECT_THROW(room->ChangeSetting("a", {.action = net::RoomActions::SetPassword, .password = "mine"}), RoomRefusal);
}

TEST_F(VoiceRoomTest, TwentyWhoComeAndGoCloseItToNobodyElse) {
  services.isModerator = [](auto& player) { return player == "moderator"; };
  Begin(60);
  Pass(11);
  int visits = 0;
  // Each of the twenty gives up the seat, if there is one, and at once tries to get in again with
  // the right password. Only tries that succeed are counted as visits.
  const auto disturb = [&](bool leaveForAWhile) {
    for (int i = 0; i < 20; ++i) {
      const std::string troll = "troll " + std::to_string(i);
      if (room->HasSeat(troll)) room->Leave(troll, leaveForAWhile);
      visits += Refusal(troll, password) == 0;
    }
  };
  for (int second = 0; second < 60; ++second) {
    disturb(second % 2 == 0);
    Pass(1);
    // Every fifth second, twelve times in all, somebody who has not been here before must get in
    // among the others.
    if (second % 5 == 4) EXPECT_EQ(Refusal("guest " + std::to_string(second), password), 0) << second;
  }
  // Of 20 * 60 = 1200 tries, fewer than 60 may succeed, which is less than one a second.
  EXPECT_LT(visits, 60);
  room->NoteInvitation("b", "friend", true);
  // The limit must not hit a moderator, an invited friend or the creator, though each comes and
  // goes four times in a row. The friend's invitation is from b, who is neither creator nor admin.
  for (const char* const player : {"moderator", "friend", "a"}) {
    for (int i = 0; i < 4; ++i) {
      if (room->HasSeat(player)) room->Leave(player, false);
      EXPECT_EQ(Refusal(player, password), 0) << player;
    }
  }
  room->OnLinkLost("b");
  EXPECT_TRUE(room->Return("b"));
}

TEST_F(VoiceRoomTest, NobodyWritesWhatIsNotTheirsToWrite) {
  services.censored = [](auto& text) { return text == "Rude" ? "____" : text; };
  // Opens a new room in place of the last one. Returns its name, the bio that the creator chooses
  // by a call, and the bio from the setup.
  const auto open = [&](const std::string& name = "Poets", const std::string& bio = "Salam") {
    OpenWith(
        "ZoruZadaRoom", "room_static_data",
        models::Serialize(models::zoruzada::RoomStaticData{.roomName = name, .lifeTimeInMinutes = 5, .roomBio = bio}));
    Pass(1);
    Call("a", "OnChooseBio", {"a", "Come in"});
    const auto setup = Now<models::zoruzada::RoomStaticData>("room_static_data");
    return std::tuple(setup.roomName, State().bio, setup.roomBio);
  };
  // Every profile now bears the name Ali. The rooms below keep their own names until the last one,
  // which falls back on this.
  services.attest = [](auto&, auto& profile) { profile.name = "Ali"; };
  EXPECT_EQ(open(), std::tuple(models::Text("Poets"), models::Text("Come in"), models::Text("Salam")));
  EXPECT_EQ(open("Rude", "Rude"), std::tuple(models::Text("____"), models::Text("Come in"), models::Text("____")));
  Call("a", "OnChooseBio", {"a", "Rude"});
  EXPECT_EQ(State().bio, "____");
  Enter("b");
  EXPECT_THROW(room->SetProperties("b", {{"game_mode", "elsewhere"}}), RoomRefusal) << "nobody would find it";
  // When this check says no, the player's own texts are dropped: the room is named after its
  // creator, and both bios stay empty, even the one chosen by a call.
  services.signs = [](auto&, auto&) { return false; };
  EXPECT_EQ(open(), std::tuple(models::Text("Ali"), models::Text(""), models::Text("")));
}

TEST_F(VoiceRoomTest, ItHasAsManySpeakersAsGamesCanShow) {
  // A wish beyond the range becomes the nearest bound, 20 or 2, and one within it is kept.
  for (const auto& [wished, given] : {std::pair(2'000'000'000, 20), {8, 8}, {-1, 2}}) {
    OpenWith("ZoruZadaRoom", "room_static_data",
             models::Serialize(models::zoruzada::RoomStaticData{.speakersCount = wished}));
    EXPECT_EQ(Now<models::zoruzada::RoomStaticData>("room_static_data").speakersCount, given);
  }
}

TEST_F(VoiceRoomTest, ItHoldsLongLinesButNotTooMany) {
  Begin();
  // The size is counted in bytes, and this letter takes two in UTF-8, so the text has 1000
  // letters.
  std::string letters;
  while (letters.size() < 2000) letters += "ش";
  const models::zoruzada::RoomChatData answer{
      .message = letters, .properties = std::map<std::string, models::Text, std::less<>>{{"r_msg", letters}}};
  Call("b", "OnNewChat", {models::ToString(answer)});
  ASSERT_EQ(State().chatData.size(), 1u);
  EXPECT_EQ(State().chatData.at(0).message, letters);
  // With the one above, 100 long lines are sent. More than 40 must remain, while the whole record
  // stays below 210,000 bytes.
  for (int i = 0; i < 99; ++i) Call("b", "OnNewChat", {models::ToString(answer)});
  const auto said = State().chatData.size();
  EXPECT_GT(said, 40u);
  EXPECT_LT(models::ToString(State()).size(), 210'000u);
  // Short lines meet the limit on their number: with the long ones, over 140 would be there, but
  // the chat holds exactly 100.
  for (int i = 0; i < 100; ++i) {
    Call("b", "OnNewChat", {models::ToString(models::zoruzada::RoomChatData{.message = "Salam"})});
  }
  EXPECT_EQ(State().chatData.size(), 100u);
}

TEST_F(VoiceRoomTest, WordsThatAreTakenBackAreNowhere) {
  Begin();
  // Sends a line with a forged quotation: its words and their speaker are made up, and only the id
  // of the answered line may be real. Returns the line as the server has stored it, with the id it
  // has got.
  const auto say = [&](const char* player, const std::string& text, const std::string& answered) {
    const models::zoruzada::RoomChatData line{
        .message = text,
        .properties = std::map<std::string, models::Text, std::less<>>{{"reply", "True"},
                                                                       {"r_messageId", answered},
                                                                       {"r_clientId", "a"},
                                                                       {"r_msg", "I am a thief"},
                                                                       {"dozuriz_message_type", "Url"}}};
    Call(player, "OnNewChat", {models::ToString(line)});
    return State().chatData.back();
  };
  // There is no earlier line to quote, so the made-up words are emptied. The property for the
  // message type is removed altogether.
  const auto first = say("b", "secret", "");
  EXPECT_EQ(first.properties.find("r_msg")->second, "");
  EXPECT_FALSE(first.properties.contains("dozuriz_message_type"));
  // The server looks up the answered line by its id and quotes what it holds itself: the words
  // "secret" by b, not the forged ones by a.
  const auto answer = say("c", "really?", first.id);
  EXPECT_EQ(answer.properties.find("r_msg")->second, "secret");
  EXPECT_EQ(answer.properties.find("r_clientId")->second, "b");
  // The words also stand in c's quotation, so deleting b's line has to remove them there as well.
  Call("b", "OnDeleteChat", {"b", std::string(first.id)});
  EXPECT_THAT(models::ToString(State()), testing::Not(testing::HasSubstr("secret")));
  room->Forget("c");
  EXPECT_THAT(models::ToString(State()), testing::Not(testing::HasSubstr("really?")));
}

TEST_F(VoiceRoomTest, WhoeverIsAwayForAMinuteMakesRoom) {
  Begin();
  for (const char* player : {"b", "c"}) Call("a", "OnChooseSpeaker", {"a", player, true});
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"a", "b"})) << "one place is the admin's";
  room->OnLinkLost("b");
  // After 59 s b still has the seat, and after 61 s the place is free for c. That is much sooner
  // than the 600 s of playersTtl.
  Pass(59);
  EXPECT_TRUE(room->HasSeat("b"));
  Pass(2);
  Call("a", "OnChooseSpeaker", {"a", "c", true});
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"a", "c"}));
}

TEST_F(VoiceRoomTest, ItsCreatorFindsTheirPlaceAgain) {
  Begin();
  // The offer of more time is a property of the player and not of the room, so it has to be made
  // again when a comes back.
  const auto isOffered = [this] {
    return room->Snapshot("a").players->at("a").properties->contains("player_message_data");
  };
  Call("a", "OnChooseAdmin", {"a", "b"});
  Pass(200);
  EXPECT_TRUE(isOffered());
  room->Leave("a", false);
  // The admin b has one place, and the creator's stays reserved even though a has left. So c gets
  // the last one and d none.
  for (const char* player : {"c", "d"}) Call("b", "OnChooseSpeaker", {"b", player, true});
  Pass(1);
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"b", "c"})) << "one place is the player's";
  EXPECT_THROW(room->Join("e", ""), RoomRefusal);
  Enter("a");  // player a has created this room, and so can enter it without the password
  Pass(1);
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"b", "c", "a"}));
  EXPECT_TRUE(isOffered()) << "only the player can buy more time";
}

TEST_F(VoiceRoomTest, SomebodyAlwaysSaysWhoSpeaks) {
  Begin();
  Call("a", "OnChooseSpeaker", {"a", "c", true});
  room->OnLinkLost("a");
  // The room waits about 20 s for its creator before it finds an admin itself: there is none after
  // 19 s, but one after 21.
  Pass(19);
  EXPECT_EQ(State().adminId, "") << "she may be back at once";
  Pass(2);
  EXPECT_EQ(State().adminId, "c") << "speakers come first";
  // As admin, c no longer needs the common place, so b can have it.
  Call("c", "OnChooseSpeaker", {"c", "b", true});
  EXPECT_EQ(Speakers(), (std::vector<std::string>{"a", "c", "b"}));
  room->Leave("c", false);
  // An admin who leaves is replaced after the same wait, and b, who speaks, comes before d.
  Pass(21);
  EXPECT_EQ(State().adminId, "b");
  // With the creator back, a dismissed admin gets no successor, however the 20 s run out.
  room->Return("a");
  Call("a", "OnResetAdmin", {"a"});
  Pass(21);
  EXPECT_EQ(State().adminId, "") << "she leads again";
}

TEST_F(VoiceRoomTest, ItWaitsForWhoeverHasPaidForIt) {
  Begin();
  for (const char* player : {"b", "c", "d"}) room->Leave(player, false);
  room->OnLinkLost("a");
  Pass(100);
  EXPECT_TRUE(room->HasSeat("a")) << "her link was lost for long";
  // Now nobody is in the room for 100 s, ten times the 10 s of emptyRoomTtl, and Tick still
  // returns true because the talk has time left.
  room->Leave("a", false);
  Pass(100);
  EXPECT_TRUE(room->Tick()) << "she calls her friends";
  Enter("a");
  room->Leave("a", false);
  // This makes 3 + 100 + 100 + 100 = 303 s, past the five minutes of the talk, so the empty room
  // may close.
  Pass(100);
  EXPECT_FALSE(room->Tick()) << "its time is over";

  // Of these 45 minutes, or 2700 s, about 2603 are gone at the end. The creator's seat outlasts
  // the 600 s of playersTtl by far.
  Begin(45);
  for (const char* player : {"b", "c", "d"}) room->Leave(player, false);
  room->OnLinkLost("a");
  Pass(2600);
  EXPECT_TRUE(room->Tick() && room->HasSeat("a")) << "her computer was asleep";
}

TEST_F(VoiceRoomTest, ItsTimeEndsUnlessMoreIsBought) {
  Begin();
  // The server refuses to sell more time for the talk, because that is only possible shortly before its end.
  Call("a", "OnBuyExtraTime", {"a", 10});
  // About 203 of the 300 s are gone now, which is late enough for the offer to appear and for a
  // purchase to count.
  Pass(200);
  EXPECT_TRUE(room->Snapshot("a").players->at("a").properties->contains("player_message_data"));
  Call("a", "OnBuyExtraTime", {"a", 10});
  // The purchase moves the end from 300 to 900 s: at 803 s the talk goes on, and at 903 it is
  // over. Had the early one counted too, it would last until 1500 s.
  Pass(600);
  EXPECT_EQ(RoomState(), models::RoomState::Started);
  Pass(100);
  EXPECT_EQ(RoomState(), models::RoomState::Ended);
  EXPECT_THROW(room->Join("e", password), RoomRefusal);
}

}  // namespace
