/*
 * Drives a Hokm table in a simulated world and checks what the player sees, hears and can do with
 * their cards. Most tests use a fixture that starts an offline game, names the trump and waits
 * until the table accepts cards; the others prepare a catalogue or a table themselves. A test then
 * taps cards or calls the view directly, lets time pass in small steps, and compares the rules'
 * state from `Game()` with the objects of `View()`. Sounds are checked in the mixer's output, so
 * earlier ones must run out through `Advance` before a test listens.
 */
#include "games/hokm/table/OfflineHokmHelper.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "games/hokm/table/HokmTableView.h"
#include "games/maps/MapCatalogue.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/Player.h"
#include "games/table/cards/Card.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {
namespace {

using rules::hokm::Phase;

// Tests at a table of the card game Hokm. They begin when the player has just chosen the trump suit, and all cards are
// dealt.
class HokmTableTest : public MainScene {
 protected:
  HokmTableTest() {
    // The value of `data` is JSON inside a JSON string, so its inner quotes are escaped.
    Preferences::SetString("appConfig", R"({"data":"{\"offline_syncing\":1}"})");
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
    OfflineStart::instance->StartNewGame(0);
    Run(1);
    // Waits until the player is asked for the trump suit. A new player always gets to choose it, because the game makes
    // their first hands lucky.
    RunUntil([] { return View().hokmChoice->IsShown(); });
    Table().ChoiceHokm(rules::Trump::Del);
    RunUntil([] { return View().takesCards; });
  }

  // Steps the world by 0.05 s until the condition holds, for at most 4000 steps, which is 200 s of
  // game time. The condition runs once more after the loop, so one with side effects must still
  // hold when it is called twice in a row. A timeout only leaves this function: in a test, the
  // lines after the call still run.
  void RunUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 4000 && !condition(); ++i) world.Step(0.05);
    ASSERT_TRUE(condition());
  }
  static OfflineHokmHelper& Table() { return Ui().table->Get<OfflineHokmHelper>(); }
  static HokmTableView& View() { return Ui().table->Get<HokmTableView>(); }
  static const rules::hokm::Game& Game() { return Table().GetGame(); }
  // Finds a card in the player's hand that fulfils a condition.
  static Card* Find(const std::function<bool(const Card&)>& condition) {
    for (Card* card : View().Hand().Cards()) {
      if (condition(*card)) return card;
    }
    // Null tells the search for a veiled card to play on. Tests that dereference the result at
    // once rely on a match.
    return nullptr;
  }
  // A sound that lasts a second, to replace a sound of the game. `IsHeard` tells whether it is playing.
  static Sound Loud() { return SoundClip::FromSamples(std::vector<float>(SoundClip::rate, 0.5f), 1, SoundClip::rate); }
  // Looks at the mixer's next 2048 values. The samples of `Loud` are 0.5, so a peak above 0.4
  // means that it plays at nearly full volume, while quieter sounds don't count.
  static bool IsHeard() {
    std::vector<float> out(2048);
    Mixer::Get().Mix(out);
    return *std::ranges::max_element(out) > 0.4f;
  }
  static bool IsMyTurn() { return Game().table.phase == Phase::Play && Game().table.turn == 0; }
};

// Checks that a player can leave an online table before any other player has appeared there.
TEST_F(MainScene, ATableAtWhichNobodySatCanBeCleared) {
  world.LoadScene("Scenes/MainGame");
  Run(0.1);
  HokmTableView& table = BuildPart("tables/hokm", Ui().GetObject()).Get<HokmTableView>();
  table.Clear();
  table.SetWatched(false);
  EXPECT_EQ(table.SeatCount(), 0);
}

// The chosen deck shows a star on all 52 faces, so face 5 would be a star if the player's choice
// won over the map's own skin.
TEST_F(MainScene, StoneHouseHasItsOwnCardsWhateverThePlayerWears) {
  Preferences::SetInt("CardIndex", 101);
  CosmeticInfo& deck = Catalogues::Get().Cards(CardSet::Hokm).emplace_back();
  deck.id = 101;
  deck.faces.assign(52, Picture::Named("icons/star"));
  world.LoadScene("Scenes/MainGame");
  Run(0.1);
  (*MapCatalogue::offlineGameModeInfo.begin())->mapType = MapType::HokmThree;
  // Index 0 is the catalogue entry whose map type was just changed.
  OfflineStart::instance->StartNewGame(0);
  Run(1);
  EXPECT_EQ(Ui().table->Get<HokmTableView>().deck.Face(5), CardFace(5, skinOfThree));
}

TEST_F(MainScene, TheTrumpIsChosenAmongTheDecksOwnSuits) {
  const Picture star = Picture::Named("icons/star");
  CosmeticInfo& deck = Catalogues::Get().Cards(CardSet::Hokm).emplace_back();
  deck.id = 101;
  // Only this one suit has a picture, and the button "heart" must find it by its suit.
  deck.khalSprites = {{models::KhalType::Del, star}};
  Preferences::SetInt("CardIndex", 101);
  HokmTableView& table = BuildPart("tables/hokm", Ui().GetObject()).Get<HokmTableView>();
  table.Clear();
  table.SetHokmChoice({}, true);
  EXPECT_EQ(table.hokmChoiceNew->Get("heart").FindBelow<Image>()->picture, star);
}

TEST_F(HokmTableTest, ACardIsRaisedByTheFirstTapAndPlayedByTheSecond) {
  RunUntil(IsMyTurn);
  Run(0.2);
  Card& card = *Find([](const Card&) { return true; });
  card.ChooseCard();
  EXPECT_TRUE(card.isSelect);
  // The trick is empty because the player leads it, so the single card found below must be the one
  // tapped here.
  EXPECT_TRUE(Game().table.trick.empty());
  card.ChooseCard();
  Run(0.1);
  ASSERT_EQ(Game().table.trick.size(), 1u);
  EXPECT_EQ(Game().table.trick[0].card.Index(), card.index);
  // After the player has played a card, tapping it again, or tapping another card, has no effect, because it is the
  // next player's turn.
  card.ChooseCard();
  Card& other = *Find([](const Card&) { return true; });
  other.ChooseCard();
  // On the player's turn a second tap would play the card. Here it must leave the card raised and
  // the trick at one card.
  other.ChooseCard();
  Run(0.1);
  EXPECT_EQ(Game().table.trick.size(), 1u);
  EXPECT_TRUE(other.isSelect);
}

TEST_F(HokmTableTest, ThePlayersTurnIsHeardOnceTheCardBeforeHasLanded) {
  AudioManager& audio = *AudioManager::instance;
  // Without card sounds, a loud output can only come from the turn sound set below.
  audio.cardPlaySounds.clear();
  audio.uTurn = {Loud()};
  RunUntil(IsMyTurn);
  Run(1);
  Mixer::Get().Advance(20);  // lets all earlier sounds end, so that the test only hears new ones
  View().PlayCardSound(*Find([](const Card&) { return true; }));
  View().PlayTurnSound();
  Run(0.2);
  // The turn sound waits for the card: it is still silent after 0.2 s and must play by 0.35 s.
  // With no card under way, as at the end of this test, it starts without any delay.
  EXPECT_FALSE(IsHeard());
  Run(0.15);
  EXPECT_TRUE(IsHeard());
  Mixer::Get().Advance(20);
  View().PlayTurnSound();
  EXPECT_TRUE(IsHeard()) << "nothing is on its way";
}

TEST_F(HokmTableTest, TheTurnPassesAsTheCardLandsAndThePlayerMayBeQuicker) {
  RunUntil(IsMyTurn);
  Run(1);
  const auto isMarked = [](int seat) { return View().Seat(seat).turn->IsActive(); };
  Card& card = *Find([](const Card&) { return true; });
  View().PlayCardSound(card);
  // While the card flies, the player's own prompt goes away at once, but the mark stays at seat 0
  // until the card lands.
  View().ShowTurn(1);
  EXPECT_FALSE(View().yourTurn->IsActive());
  EXPECT_TRUE(isMarked(0));
  View().ShowTurn(0);
  Run(0.3);
  EXPECT_TRUE(View().yourTurn->IsActive());
  EXPECT_FALSE(isMarked(1)) << "a later turn takes the place of one that waits";

  View().PlayCardSound(card);
  // This turn waits for the flying card, and the player plays before it is shown. The waiting call
  // must then be dropped, or the prompt would come up after the player's move.
  View().ShowTurn(0);
  card.ChooseCard();
  card.ChooseCard();
  Run(0.1);
  EXPECT_EQ(Game().table.trick.back().card.Index(), card.index);
  Run(0.3);
  EXPECT_FALSE(View().yourTurn->IsActive());
}

TEST_F(HokmTableTest, ATrumpIsHeardWhoeverNamesIt) {
  AudioManager::instance->hokmChoice = Loud();
  Run(1);
  Mixer::Get().Advance(20);
  const RoutineHandle shown =
      View().StartRoutine(View().Show({rules::TrumpChosen{1, rules::Trump::Pik}}, Game().table));
  // No time passes between the start of the routine and this check, so the sound has to start
  // before the routine's first wait.
  EXPECT_TRUE(IsHeard());
}

TEST_F(HokmTableTest, TheBarShowsTheTrumpWhenItsStarArrivesOrCantArriveAnyMore) {
  const Object& suit = View().chosenCard->GetObject();
  // Names a trump and stops after 0.7 s, while its star is still on the way. Another 0.7 s are
  // enough for it to arrive.
  const auto name = [&] {
    View().ShowTrump(rules::Trump::Pik);
    Run(0.7);
    EXPECT_FALSE(suit.IsActive());
    EXPECT_TRUE(View().openTrump->IsActive()) << "or the bar's star would be blank";
  };
  name();
  Run(0.7);
  EXPECT_TRUE(suit.IsActive());
  EXPECT_FALSE(View().openTrump->IsActive());
  EXPECT_FALSE(View().namedTrump->IsActive());
  name();
  // Switching the table off stops the flight halfway, so the suit must appear at once, without
  // another step of the world.
  Ui().table->SetActive(false);
  EXPECT_TRUE(suit.IsActive());
}

TEST_F(HokmTableTest, AHandOfAnySizeIsOnTheScreenWithItsOutermostCardsRaised) {
  const SortCardRotation& hand = View().Hand();
  // Each pass measures the hand and then destroys its last card, so every size down to a single
  // card is tried. The loop ends only because `Cards()` no longer returns a destroyed card.
  for (std::vector<Card*> cards = hand.Cards(); !cards.empty(); cards = hand.Cards()) {
    cards.front()->isSelect = cards.back()->isSelect = true;
    View().Hand().Settle();
    for (Card* card : {cards.front(), cards.back()}) {
      card->Arrive();
      const Rect rect = card->GetObject().WorldRect();
      // The screen is 720 wide with its centre at 0, so a card must lie between -360 and 360.
      EXPECT_GE(rect.x, -360) << cards.size();
      EXPECT_LE(rect.x + rect.width, 360) << cards.size();
    }
    cards.back()->GetObject().Destroy();
  }
}

TEST_F(HokmTableTest, AnIllegalCardIsRefusedAndStaysInTheHand) {
  // Plays on until the player has both cards of the suit that they must follow and cards of other suits.
  Card* veiled = nullptr;
  RunUntil([&] {
    if (!IsMyTurn()) return false;
    veiled = Find([](const Card& card) { return card.GetMark() == Card::Mark::Veiled; });
    if (!veiled) {
      Card* card = Find([](const Card&) { return true; });
      card->ChooseCard();
      // The second tap follows only if the first one left the card raised.
      if (card->isSelect) card->ChooseCard();
    }
    return veiled != nullptr;
  });
  // A copy is needed, because `Game()` returns a reference to the running game, which would always
  // equal itself.
  const rules::hokm::Game before = Game();
  veiled->ChooseCard();
  Run(0.2);
  EXPECT_EQ(Game(), before);
  EXPECT_TRUE(Ui().errorPanel->IsShown());
  EXPECT_FALSE(veiled->isSelect);
  Find([](const Card& card) { return card.GetMark() == Card::Mark::Playable; })->ChooseCard();
  EXPECT_FALSE(Ui().errorPanel->IsShown()) << "\"Tap again\" stands in its place";
}

TEST_F(HokmTableTest, NewsInThePlaceOfTheCardAreReadFirstAndLeaveAsThePlayerPlays) {
  RunUntil(IsMyTurn);
  const Object& place = View().yourTurn->Get("place");
  Run(3);
  EXPECT_TRUE(place.IsShown());
  View().ShowTableNews({.fa = "حکم: دل", .en = "Trump: Hearts"});
  Run(0.5);
  EXPECT_FALSE(place.IsShown());
  Card& card = *Find([](const Card&) { return true; });
  card.ChooseCard();
  card.ChooseCard();
  Run(0.5);
  EXPECT_FALSE(View().tableNews->GetObject().IsShown());
}

TEST_F(HokmTableTest, ATrickGathersBelowTheCardThatWonIt) {
  Run(0.2);
  View().trickCards->DestroyChildren();
  const rules::Card best = rules::Card::At(20);
  for (const int seat : {0, 1, 2, 3}) {
    // Seat 1 gets card 20, and the others get 30, 32 and 33, so the index alone identifies the
    // winning card.
    View().PutOnTable({seat, seat == 1 ? best : rules::Card::At(30 + seat), {}, seat <= 1});
  }
  View().StartRoutine(View().MoveWinnerCards(1));
  const std::vector<Card*> cards = View().trickCards->AllBelow<Card>();
  ASSERT_EQ(cards.size(), 4u);
  // The winner's card must become the last child, and it must do so before the routine first
  // waits.
  EXPECT_EQ(cards.back()->index, best.Index());
  // A card lies at a slight angle in the player's hand. When it is played, it must turn straight by this small angle,
  // and not the other way round.
  Run(0.3);
  const float turn = cards.back()->GetObject().LocalEuler().z;
  // `remainder` maps angles to the range from -180 to 180, so 355 counts as -5. A card on the long
  // way round would be far outside 12 degrees at this moment.
  EXPECT_LT(std::abs(std::remainder(turn, 360.0f)), 12);
}

TEST_F(HokmTableTest, TheBarTellsOnceWhatEachTeamHasTaken) {
  // Seats 1 and 3 are one team and seat 0 belongs to the other, which gives 2 tricks against 1.
  for (const int winner : {1, 3, 0}) {
    View().StartRoutine(View().ShowTaken(winner));
    Run(3);
  }
  EXPECT_EQ(View().ownTricks->text, "1");
  EXPECT_EQ(View().otherTricks->text, "2");
}

TEST_F(HokmTableTest, AtHomeASeatHasAllItsBeadsAndNoMarkOfWhoSatThereOnline) {
  BasePlayer& seat = *View().Seat(0).basePlayer;
  seat.myTurnImage->fillAmount = 0;
  // Leaves the seat as an online game might: an empty ring of beads and both marks visible. The
  // offline setup has to undo all of this.
  for (const Ref<Object>& mark : {seat.syncingBanner, seat.tournamentBoosterObj}) mark->SetActive(true);
  View().OfflinePlayersSetup({0, 1, 2});
  View().ShowTurn(0);
  EXPECT_TRUE(seat.myTurnImage->IsShown());
  EXPECT_EQ(seat.myTurnImage->fillAmount, 1);
  EXPECT_FALSE(seat.syncingBanner->IsShown());
  EXPECT_FALSE(seat.tournamentBoosterObj->IsShown());
}

TEST_F(HokmTableTest, LeavingInTheMiddleLeavesACleanTableAndAGameToGoOnWith) {
  OfflineStart::instance->EndGame();
  Run(0.2);
  EXPECT_FALSE(Ui().table->IsShown());
  EXPECT_TRUE(View().Hand().Cards().empty());
  EXPECT_EQ(OfflineGameHelper::RejoinGameMode(), OfflineGameHelper::canRejoin);
  // Gives routines that were still running when the game ended ten seconds in which they could put
  // cards back on the table.
  Run(10);
  EXPECT_TRUE(View().trickCards->IsFree());
}

}  // namespace
}  // namespace veloria
