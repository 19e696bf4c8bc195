/*
 * Plays offline games of Ludo in the main scene, with `Play` acting for the player through the
 * same events as the die and the pieces. `Start` writes the wanted sizes into the map catalogue
 * and begins a game, and `RunUntil` lets time pass until something happens. The rules in `Game()`
 * are ahead of the animated board in `Board().Shown()` while pieces move, so the tests compare the
 * two only at moments when they should agree. `Restart` loads the scene again and rejoins the
 * saved game.
 */
#include "engine/animation/Animator.h"
#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "games/ludo/table/ClassicLudoManager.h"
#include "games/ludo/table/DiceBoardHelper.h"
#include "games/ludo/table/LudoNut.h"
#include "games/ludo/table/OfflineLudoHelper.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/OfflineStart.h"
#include "games/table/OfflineUIHelper.h"
#include "games/table/Player.h"
#include "player/economy/Economy.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using rules::ludo::Phase;

namespace {

class OfflineLudoTest : public MainScene {
 protected:
  OfflineLudoTest() {
    Preferences::SetString("appConfig", R"({"data":"{\"offline_syncing\":1}"})");
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
  }
  // Starts a game of Ludo with these numbers of players and pieces.
  void Start(int players, int pieces, LudoGameType type = LudoGameType::AllPlayerOpponents) {
    // This catalogue is shared, so changes stay in it after the call. That is why all three values
    // are set on every start.
    const auto& maps = MapCatalogue::offlineGameModeInfo;
    const auto map = std::ranges::find(maps, MapType::Mench, [](const auto& entry) { return entry->mapType; });
    ASSERT_NE(map, maps.end());
    (*map)->playersCount = players;
    (*map)->winCondition = pieces;
    (*map)->ludoGameType = type;
    // The game is chosen by its position in the catalogue, not by its type.
    OfflineStart::instance->StartNewGame(static_cast<int>(map - maps.begin()));
    Run(1);
  }
  // Kills the game and starts it again, so that it must continue from what was saved.
  void Restart() {
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
    OfflineUIHelper::instance->RejoinToOldRoom(true);
    Run(1);
  }
  // Gives up after 40000 steps of 0.05 s, which is 2000 s of game time. The result comes from one
  // more call of the condition, so a condition that also plays acts twice at the end and must
  // still hold the second time.
  bool RunUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 40000 && !condition(); ++i) world.Step(0.05);
    return condition();
  }
  static OfflineLudoHelper& Table() { return Ui().table->Get<OfflineLudoHelper>(); }
  static ClassicLudoUIHelper& Board() { return ClassicLudoManager::instance->ActiveHelper(); }
  static const rules::ludo::Game& Game() { return Table().GetGame(); }
  static bool MayRoll() { return Board().dice->touch->IsShown(); }
  // The number of a piece that the player can move now; -1 if they can't move any.
  static int Movable() {
    // `NutCount` is the number of pieces in this game, which can be less than four. Seat 0 is the
    // player.
    for (int nut = 0; nut < Game().NutCount(); ++nut) {
      if (Board().Nut(0, nut).CanMove()) return nut;
    }
    return -1;
  }
  // Rolls the die if the player may do that, and then moves a piece if they can.
  static void Play() {
    // Does nothing when neither is possible, so conditions can call it at every step.
    if (MayRoll()) Board().OnRoll.Invoke();
    if (const int nut = Movable(); nut >= 0) Board().OnNut.Invoke(nut);
  }
};

TEST_F(OfflineLudoTest, GamesOfAllSizesComeToTheirEndAndThePiecesStandWhereTheRulesHaveThem) {
  for (const auto& [players, pieces] : {std::pair(2, 2), {3, 3}, {4, 4}, {4, 8}, {6, 2}}) {
    // Eight pieces are the goal of a whole team, so that size needs a friendly game.
    Start(players, pieces, pieces > 4 ? LudoGameType::Friendly : LudoGameType::AllPlayerOpponents);
    bool isTogether = true;
    const bool isOver = RunUntil([&] {
      // The board is compared only when the player may roll, because during an animation it still
      // shows the places before the move.
      if (MayRoll()) isTogether = isTogether && Board().Shown().table.places == Game().table.places;
      Play();
      // The rules end before the board has shown the last move, so this also waits until another
      // panel covers the table.
      return Game().table.phase == Phase::Over && Ui().Topmost() != Ui().table;
    });
    EXPECT_TRUE(isOver) << players;
    EXPECT_TRUE(isTogether) << players;
    if (pieces <= 4) {
      EXPECT_EQ(Ui().Topmost()->Get("player01/countText").Get<Text>().text,
                std::to_string(Game().WinNutCount(0)) + " در خانه");
    }
    OfflineStart::instance->EndGame();
    Run(1);
  }
}

TEST_F(OfflineLudoTest, AKilledGameGoesOnExactlyThere) {
  Start(2, 2);
  const auto goesOn = [&](const char* moment) {
    // `Game()` refers to the table that `Restart` replaces, so the state has to be copied first.
    const rules::ludo::Game before = Game();
    Restart();
    EXPECT_EQ(Game(), before) << moment;
    EXPECT_EQ(Board().Shown().table.places, before.table.places) << moment;
  };
  ASSERT_TRUE(RunUntil(MayRoll));
  goesOn("before a throw");
  ASSERT_TRUE(RunUntil([] {
    if (MayRoll()) Board().OnRoll.Invoke();
    // A roll without a possible move passes by, and the condition goes on rolling until a piece
    // can move.
    return Movable() >= 0;
  }));
  goesOn("between throw and move");
  ASSERT_TRUE(RunUntil([] { return Movable() >= 0; })) << "the same roll waits for its move";
  Board().OnNut.Invoke(Movable());
  // After 0.2 s the rules already have the move, but the piece is still travelling. After the
  // restart it must stand at its destination.
  Run(0.2);
  goesOn("while the piece is on its way");
  // Checks that a game also continues correctly if it was killed while a piece of the computer was moving.
  ASSERT_TRUE(RunUntil([] {
    Play();
    // The turn is back at the player while seat 1's pieces aren't yet shown where the rules have
    // them, so the computer's last move is still being animated.
    return Game().table.turn == 0 && Board().Shown().table.places[1] != Game().table.places[1];
  }));
  goesOn("while another's piece is on its way");
}

TEST_F(OfflineLudoTest, ComputersThrowDiceOfContentPacksToo) {
  std::vector<Object3dProductData>& dice = Catalogues::Get().DicesData;
  // Moves all dice but the first to ids above 100, so such an id at a seat shows that one of them
  // was picked.
  for (std::size_t i = 1; i < dice.size(); ++i) dice[i].id += 100;
  Start(6, 2);
  const auto& players = ClassicLudoManager::instance->players;
  EXPECT_TRUE(std::ranges::any_of(players, [](const auto& player) { return player->basePlayer->diceId > 100; }));
}

TEST_F(OfflineLudoTest, ThePlayerIsCalledOnceTheDieIsThere) {
  AudioManager::instance->uTurn = {
      Sound(SoundClip::FromSamples(std::vector<float>(SoundClip::rate, 0.5f), 1, SoundClip::rate))};
  const auto isCalled = [] {
    std::vector<float> heard(2048);
    Mixer::Get().Mix(heard);
    return std::ranges::max(heard) > 0.4f;
  };
  Start(2, 2);
  for (int turn = 0; turn < 3; ++turn) {
    ASSERT_TRUE(RunUntil([] {
      Play();
      // In this state the die is still on its way to the player, so the call must not be heard
      // yet.
      return Game().table.turn == 0 && Board().dice->diceAnim->IsIn("shrink");
    }));
    Mixer::Get().Advance(20);  // lets the sounds of the previous player's turn end
    EXPECT_FALSE(isCalled());
    ASSERT_TRUE(RunUntil(MayRoll));
    // The replaced sound lasts a second, so it is still playing at the first step in which the
    // player may roll.
    EXPECT_TRUE(isCalled());
  }
}

TEST_F(OfflineLudoTest, PartnersWearTheColourOfTheirTeam) {
  const auto colours = [] {
    std::vector<Gradient> rings;
    for (const Ref<Player>& player : ClassicLudoManager::instance->players) {
      rings.push_back(player->basePlayer->GetObject().Get("ring").Get<Box>().fill);
    }
    return rings;
  };
  Start(4, 8, LudoGameType::Friendly);
  const auto teams = colours();
  EXPECT_EQ(teams[0], teams[2]);
  EXPECT_EQ(teams[1], teams[3]);
  // Without this check, a table on which all rings have one colour would pass too.
  EXPECT_NE(teams[0], teams[1]);
  // In the next game there are no teams, so all players have different colours again.
  ClassicLudoManager::instance->SetActiveClassicLudoHelper("", false);
  const auto own = colours();
  EXPECT_NE(own[0], own[2]);
  EXPECT_NE(own[1], own[3]);
}

TEST_F(OfflineLudoTest, OnlyNewcomersAreToldToBringOutTheNextPiece) {
  for (const bool isNew : {true, false}) {
    Economy::SetLevel(isNew ? 1 : 2);
    Start(2, 2);
    const Ref<Translation>& line = ClassicLudoManager::instance->tableNewsText;
    bool isTold = false, isTrue = true;
    ASSERT_TRUE(RunUntil([&] {
      // The message and the places are read before `Play`, which may move a piece and so change
      // what the message was about.
      if (Movable() >= 0 && line->GetObject().IsShown() && line->en.starts_with("Bring out")) {
        const auto& places = Game().table.places[0];
        isTold = true;
        // Exactly one of the two pieces must be in the yard. With both at home or both out, a six
        // leaves no choice between bringing one out and moving on.
        isTrue = isTrue && Game().table.dice == 6 && (places[0] < 0) != (places[1] < 0);
      }
      Play();
      return Game().table.phase == Phase::Over;
    }));
    EXPECT_EQ(isTold, isNew);
    EXPECT_TRUE(isTrue) << "there is a choice";
    OfflineStart::instance->EndGame();
    Run(1);
  }
}

TEST_F(OfflineLudoTest, TheDieRollsByItselfWhenThePlayerWantsIt) {
  Start(2, 2);
  ASSERT_TRUE(RunUntil(MayRoll));
  ClassicLudoManager::instance->AutoDice().Set(true);
  Run(0.2);
  // The die that was waiting for a tap must be taken over at once, not just the rolls that follow.
  EXPECT_FALSE(MayRoll());
  EXPECT_TRUE(OfflineLudoHelper::AutoDice());
  bool hasWaited = false;
  const Ref<Translation>& line = ClassicLudoManager::instance->tableNewsText;
  // A message tells the player why they may roll the die again. This is the shortest time for which it was visible, in
  // seconds.
  double begin = 0, shortest = 100;
  bool isTold = false;
  EXPECT_TRUE(RunUntil([&] {
    hasWaited = hasWaited || MayRoll();
    // With automatic rolls, only the choice of the piece is left for this call.
    Play();
    // `exchange` returns the previous value, so the two lines below see the message appear and
    // disappear. If it appears at 12 s and goes at 13.5 s, 1.5 s is recorded.
    const bool wasTold = std::exchange(isTold, line->GetObject().IsShown() && line->en.starts_with("You rolled a 6"));
    if (isTold && !wasTold) begin = Time::Now();
    if (!isTold && wasTold) shortest = std::min(shortest, Time::Now() - begin);
    return Game().table.phase == Phase::Over;
  }));
  EXPECT_FALSE(hasWaited);
  EXPECT_GT(shortest, 1);
  // The initial value is 100, so a smaller one proves that the message came and went at least
  // once.
  EXPECT_LT(shortest, 100);
}

}  // namespace

}  // namespace veloria
