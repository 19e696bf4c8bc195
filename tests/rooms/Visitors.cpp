/*
 * Checks what spectators and players see of those who watch a table. Each test changes the records
 * in the fixture, such as who is there, who has guessed and who has given tickets, and then calls
 * Show, which serializes them all and hands them to the visitors' part of the screen as one
 * update. The records stay between calls, so a second Show plays the next state of the same room.
 * Reactions take another way: Send passes them straight to the signal for remarks.
 */
#include "engine/draw/Particles.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/visitors/OnlineVisitorUIHelper.h"
#include "rooms/visitors/VisitorReactions.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using models::OnlinePlayerType;

// Tests of spectators at a table of Hokm. The local player is one of the players or a spectator, as each test wants.
class VisitorsTest : public MainScene {
 protected:
  void Show(const std::string& me) {
    RoomMoment now;
    now.localPlayerId = me;
    now.records = RoomRecords({{"category_type", "1"},
                               {"room_meta_data", models::Serialize(meta)},
                               {"room_round_data", models::Serialize(models::RoomRoundData())},
                               {"room_players_data", models::Serialize(players)},
                               {"room_players_prediction_data", models::Serialize(guesses)},
                               {"room_players_donation_data", models::Serialize(gifts)}});
    visitors.Show(RoomView(now), {});
  }
  // Adds to the end of the list without looking for the same id, so a test names each person once.
  void Come(const std::string& id, OnlinePlayerType type = OnlinePlayerType::Visitor) {
    players.onlinePlayers.push_back({.playerId = id, .name = id, .playerType = type});
  }
  // The sender is the fixed id v1, whoever is in the list. The remark arrives at once, without a
  // call of Show.
  static void Send(int face) {
    OnlineUIHelper::instance->GetOnline().core.said.Invoke({Remark::Kind::FromSpectator, face, "v1"});
  }
  std::string TextOf(const char* path) const { return visitors.GetObject().Get(path).Get<Text>().text; }
  std::size_t Flying() const { return visitors.reactions->emojiParticles->particles.size(); }

  OnlineVisitorUIHelper& visitors =
      BuildPart("rooms/visitors", *OnlineUIHelper::instance->onlineRooms).Get<OnlineVisitorUIHelper>();
  models::RoomMetaData meta{.roomState = models::RoomState::Started,
                            .haveVisitor = true,
                            .playersCount = 4,
                            .orderedRoomOnlinePlayers = {{{.playerId = "a"}, {.playerId = "b"}}}};
  models::RoomPlayersData players;
  models::RoomPlayerPredictionData guesses;
  models::RoomPlayerDonationData gifts;
};

TEST_F(VisitorsTest, PlayersSeeHowManyWatchAndNeedNotHearThem) {
  Come("a", OnlinePlayerType::Player);
  for (int i = 0; i < 100; ++i) Come("v" + std::to_string(i));
  Show("a");
  // The list has 101 entries by now, but the player a doesn't count as a spectator.
  EXPECT_EQ(TextOf("above/number"), "100");
  EXPECT_FALSE(visitors.visitorBG->IsShown());
  players.onlinePlayers.pop_back();
  Show("a");
  EXPECT_EQ(TextOf("above/number"), "99");

  Send(Remark::heart);
  Send(7000);  // the number of a reaction that this version of the game doesn't know
  // The largest int catches a range check that adds to the number first and overflows.
  Send(std::numeric_limits<int>::max());
  EXPECT_EQ(Flying(), 1u);
  visitors.OnClickMuteBtn();
  Send(Remark::heart);
  // Still the one heart from before. No time passes between these lines, so it can't have faded
  // and been replaced by the muted one.
  EXPECT_EQ(Flying(), 1u);
}

TEST_F(VisitorsTest, GiftsAreAnnouncedOneByOne) {
  Come("me");
  const auto give = [&](const char* name) {
    gifts.roomPlayerDonations.push_back(
        {.playerId = name, .playerName = name, .amount = 5, .donatedAt = models::DateTime::Now()});
  };
  // Reads the English text from the translation, so the result doesn't depend on the language of
  // the game.
  const auto news = [&] { return visitors.GetObject().Get("donateReceiveText").Get<Translation>().en; };
  give("Sara");
  Show("me");
  EXPECT_EQ(news(), "");  // Sara gave her tickets before the spectator came, so no message announces this gift
  give("Nima");
  give("Omid");
  Show("me");
  // Two gifts came with the same update. They are announced in the order of the list, and Omid's
  // has to wait while Nima's is being read.
  EXPECT_EQ(news(), "Nima donated 5 tickets");
  Show("me");
  EXPECT_EQ(news(), "Nima donated 5 tickets");
  // Long enough for the first announcement to end. The update after it brings the next one,
  // although no new gift has come.
  Run(10);
  Show("me");
  EXPECT_EQ(news(), "Omid donated 5 tickets");
}

TEST_F(VisitorsTest, WhoHasGuessedSeesTheirGuess) {
  Come("me");
  Show("me");
  EXPECT_FALSE(visitors.GetObject().Get("youPredictBefore").IsActive());
  // The guess is found by the spectator's own id, and it comes from the room's records, so it also
  // appears for someone who opens the room again.
  guesses.roomPlayerPredictions = {{{.playerId = "me", .prediction = models::TeamType::TeamB}}};
  Show("me");
  EXPECT_TRUE(visitors.GetObject().Get("youPredictBefore").IsActive());
  EXPECT_EQ(visitors.GetObject().Get("predictTeamName").Get<Translation>().en, "Team B");
}

}  // namespace
}  // namespace veloria
