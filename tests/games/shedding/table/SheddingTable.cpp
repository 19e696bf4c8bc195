/*
 * Checks what the player sees at the table of a shedding game. A test builds a position in memory,
 * GoOn saves it as a record and resumes it through the normal offline start, and the test then
 * taps through the view's callbacks and lets time run in steps. Most checks look at the view; some
 * start its routines directly, which shows cards moving without a move in the game behind it.
 */
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "games/maps/MapCatalogue.h"
#include "games/sevendevils/table/OfflineSevenDevilsHelper.h"
#include "games/table/cards/Card.h"
#include "games/uno/table/OfflineUnoHelper.h"
#include "services/packs/AssetBundleManager.h"
#include "tests/MainScene.h"

namespace veloria {
namespace {

using rules::shedding::Phase;

// Tests at the table of card games such as Uno. Each test puts a game of its own on the table; the local player has
// seat 0.
class SheddingTableTest : public MainScene {
 protected:
  SheddingTableTest() {
    // The value of `data` is itself JSON inside a string, hence the escaped quotes.
    Preferences::SetString("appConfig", R"({"data":"{\"offline_syncing\":1}"})");
    world.LoadScene("Scenes/MainGame");
    Run(0.1);
  }

  // Puts a position on the table by resuming it, so it must be one that a record can hold, and the
  // catalogue must have a map of the given type. Seat 0 is left out of playerIndexes. The ASSERT
  // leaves only this function, not the test that called it.
  template <typename Game>
  void GoOn(const Game& game, models::MapType type) {
    const auto& maps = MapCatalogue::offlineGameModeInfo;
    const auto map = std::ranges::find_if(maps, [&](const auto& entry) { return entry->mapType == type; });
    models::OfflineRoomMetaData meta;
    meta.roomName = (*map)->id;
    meta.roomType = type;
    meta.playersCount = game.table.seats;
    for (int seat = 1; seat < game.table.seats; ++seat) meta.playerIndexes.push_back(seat);
    const std::vector<std::string> ids(6, "somebody");
    ASSERT_TRUE(OfflineStart::instance->Resume(meta, ToRecord(game, ids)));
    Run(0.2);
  }
  // Waits for at most 400 * 0.05 = 20 seconds of game time, then fails if the condition still
  // doesn't hold.
  void RunUntil(const std::function<bool()>& condition) {
    for (int i = 0; i < 400 && !condition(); ++i) world.Step(0.05);
    ASSERT_TRUE(condition());
  }
  static SheddingTableView& View() { return Ui().table->Get<SheddingTableView>(); }
  static std::size_t OpenCards() { return View().pile->AllBelow<Card>().size(); }
};

// Indexes run through the suits in blocks of 13, beginning with the two of hearts at 0. So 3 is
// the five of hearts, while 20 is a nine and 31 a seven of other suits.
rules::Cards Hand(std::initializer_list<int> indexes) {
  rules::Cards cards;
  for (const int index : indexes) cards.push_back(rules::Card::At(index));
  return cards;
}

// Prepares a game of Seven Devils with three players. It is the local player's turn, and a six of hearts lies on the
// table.
rules::sevendevils::Game DevilsGame(rules::Cards own) {
  rules::sevendevils::Game game({.seats = 3});
  game.hands = {std::move(own), Hand({14, 15}), Hand({27, 28})};
  // A full deck, although some of its cards are in the hands too. The next card drawn is its last,
  // the Ace of Khesht, which doesn't fit the six of hearts.
  game.pile = rules::FullDeck();
  game.table.phase = Phase::Play;
  game.table.direction = rules::shedding::Direction::UnClockwise;
  game.table.played = Hand({4});
  game.table.toMatch = game.table.played.back();
  return game;
}

TEST_F(SheddingTableTest, ASuitIsChosenAmongTheDecksOwn) {
  const Picture star = Picture::Named("icons/star");
  CosmeticInfo& deck = Catalogues::Get().Cards(CardSet::Hokm).emplace_back();
  // This id and the CardIndex below must agree, and both are set before GoOn, so that the table
  // opens with this deck.
  deck.id = 101;
  deck.khalSprites = {{models::KhalType::Del, star}};
  Preferences::SetInt("CardIndex", 101);
  GoOn(DevilsGame(Hand({3})), models::MapType::SevenDevils);
  EXPECT_EQ(View().hokmChoice->Get("heart").FindBelow<Image>()->picture, star);
}

TEST_F(SheddingTableTest, AfterATwoTheTappedPlayerDrawsACard) {
  rules::sevendevils::Game game = DevilsGame(Hand({20, 31}));
  game.table.phase = Phase::ChoosePlayer;
  GoOn(game, models::MapType::SevenDevils);
  EXPECT_TRUE(View().choosePlayerBg->IsShown());
  // The player who chooses can't choose themselves.
  EXPECT_FALSE(View().Seat(0).GetObject().Get("choice").IsShown());
  View().choosePlayer(2);
  RunUntil([] { return View().Seat(2).hand->Cards().size() == 3; });
  EXPECT_FALSE(View().choosePlayerBg->IsShown());
}

TEST_F(SheddingTableTest, AmongTwoNobodyIsAskedWhoDrawsACard) {
  rules::sevendevils::Game game = DevilsGame(Hand({20, 31}));
  game.settings.seats = game.table.seats = 2;
  game.table.phase = Phase::ChoosePlayer;
  GoOn(game, models::MapType::SevenDevils);
  // Seat 1 is the only opponent, so it goes from two cards to three without a tap.
  RunUntil([] { return View().Seat(1).hand->Cards().size() == 3; });
  EXPECT_FALSE(View().choosePlayerBg->IsShown());
}

TEST_F(SheddingTableTest, ACardLeavesTheDeckAsThatLooksAndTurnsOverOnItsWay) {
  GoOn(DevilsGame(Hand({20, 31})), models::MapType::SevenDevils);
  // No time passes before the checks, so they see the card at the very start of its flight, still
  // on the deck and as large as it.
  View().StartRoutine(View().SetupCards(0, {8}));
  const Card& card = *View().Hand().Cards().back();
  const Rect place = card.GetObject().WorldRect();
  const Rect deck = View().mainDeckTable->WorldRect();
  EXPECT_NEAR(place.x, deck.x, 1);
  EXPECT_NEAR(place.width, deck.width, 1);
  EXPECT_NEAR(place.height, deck.height, 1);
  EXPECT_TRUE(card.backSide->IsShown());
  EXPECT_FALSE(card.image->IsShown());
  // ShowsBack tells how the card will lie in the end, backSide what can be seen at this moment.
  EXPECT_FALSE(card.ShowsBack()) << "whoever asks knows already that it will be open";
  Run(1);
  EXPECT_TRUE(card.image->IsShown());
  EXPECT_FALSE(card.backSide->IsShown());
}

TEST_F(SheddingTableTest, AtTheTableOfSixACardTurnsOnlyOnItsWay) {
  GoOn(DevilsGame(Hand({20, 31})), models::MapType::SevenDevils);
  // Changes the view alone; the game behind it still has three seats.
  View().SetSeats(6);
  View().StartRoutine(View().SetupCards(2, {8}));
  const Object& card = View().Seat(2).hand->Cards().back()->GetObject();
  EXPECT_EQ(card.LocalEuler().z, 0) << "it lies on the deck";
  Run(0.08);
  // Copied as a number, because the angle behind `card` goes on changing while time runs.
  const float turned = card.LocalEuler().z;
  Run(1);
  // On its way the card is turned more than ten degrees further than where it comes to rest.
  EXPECT_GT(turned, card.LocalEuler().z + 10);
}

TEST_F(SheddingTableTest, ARefusedCardTellsWhatToDo) {
  const auto refuse = [](int index) {
    for (Card* card : View().Hand().Cards()) {
      if (card->index == index) View().playCard(*card);
    }
    return Ui().errorText->en;
  };
  GoOn(DevilsGame(Hand({3, 20})), models::MapType::SevenDevils);
  // The five of hearts would fit the six, so the player is told to find a matching card. In the
  // second hand nothing fits, and the advice is to draw.
  EXPECT_EQ(refuse(20), "Match the suit or the number");
  GoOn(DevilsGame(Hand({20, 31})), models::MapType::SevenDevils);
  EXPECT_EQ(refuse(20), "Draw first");
}

TEST_F(SheddingTableTest, WhoHasNoCardThatFitsDrawsByItself) {
  GoOn(DevilsGame(Hand({20, 31})), models::MapType::SevenDevils);
  EXPECT_TRUE(View().takeCardImage->IsShown());
  EXPECT_EQ(View().Hand().Cards().size(), 2u);
  RunUntil([] { return View().Hand().Cards().size() == 3; });
  EXPECT_FALSE(View().takeCardImage->IsShown());
}

TEST_F(SheddingTableTest, ASavedPickerOfColorsIsThereAgainAndTheGameGoesOn) {
  rules::uno::Game game({.seats = 2});
  game.hands[0] = {rules::uno::Card::At(0), rules::uno::Card::At(1)};
  game.hands[1] = game.hands[0];
  game.table.phase = Phase::ChooseSuit;
  game.table.played = {rules::uno::Card::At(3), rules::uno::Card::At(12)};
  game.table.toMatch = game.table.played.back();
  game.pile = game.NewDeck(world.random);
  GoOn(game, models::MapType::UNO);
  EXPECT_TRUE(View().hokmChoice->IsShown());
  EXPECT_TRUE(View().openTrump->IsShown());
  // Answers as a tap on the fourth colour would, and the game then has to take it for Blue.
  View().nameSuit(3);
  RunUntil([] { return !View().openTrump->IsShown(); });
  // Looks at the game itself, since a closed picker alone wouldn't prove that the colour arrived.
  const auto& now = Ui().table->Get<OfflineUnoHelper>().GetGame().table;
  EXPECT_EQ(now.toMatch.color, rules::uno::Color::Blue);
  EXPECT_EQ(now.turn, 1);
}

TEST_F(SheddingTableTest, NobodyIsSeenToDrawForTheCardThatWins) {
  rules::uno::Game game({.seats = 2});
  rules::uno::Cards deck = game.NewDeck(world.random);
  const auto last = std::ranges::find(deck, rules::uno::plusTwo, &rules::uno::Card::value);
  // The same card is in the hand and on the table, so it surely fits, and as the only card it wins
  // at once.
  game.hands[0] = {*last};
  game.hands[1] = {deck.front()};
  game.table.phase = Phase::Play;
  game.table.played = {*last};
  game.table.toMatch = *last;
  game.pile = deck;
  GoOn(game, models::MapType::UNO);
  const Ref<Card> card = *View().Hand().Cards().front();
  EXPECT_TRUE(View().playCard(*card));
  // Looks every 0.05 seconds until the result appears, because a sign that only flashed up would
  // be missed by one check at the end.
  while (!Ui().panels.at(Panel::Win)->IsShown()) {
    ASSERT_FALSE(View().signImage->IsShown());
    Run(0.05);
  }
  EXPECT_TRUE(View().Seat(1).hand->Cards().empty()) << "no card shines through the result";
}

TEST_F(SheddingTableTest, AsManyCardsComeAsTheSignTells) {
  using rules::uno::Card;
  rules::uno::Game game({.seats = 2});
  // Each of the two players has a card that makes the next player draw two.
  game.hands[0] = {Card::At(10), Card::At(0)};
  // Seat 1 answers card 10 with its own card 23, so the debt of two becomes four.
  game.hands[1] = {Card::At(23), Card::At(14)};
  game.table.phase = Phase::Play;
  game.table.played = {Card::At(3)};
  game.table.toMatch = game.table.played.back();
  game.pile = game.NewDeck(world.random);
  GoOn(game, models::MapType::UNO);
  for (veloria::Card* card : View().Hand().Cards()) {
    if (card->index == 10) EXPECT_TRUE(View().playCard(*card));
  }
  // One of two cards was played and four are drawn: 2 - 1 + 4 = 5.
  RunUntil([] { return View().Hand().Cards().size() == 5; });
  EXPECT_EQ(View().signCount->text, "+4");
  // Gives a surplus card time to arrive before the count is checked again.
  Run(3);
  EXPECT_EQ(View().Hand().Cards().size(), 5u);
}

TEST_F(SheddingTableTest, AfterTwentyDrawnCardsThePileKeepsItsTopCard) {
  using namespace rules::shedding;
  // Card 5 is a heart and fits, so seat 0 doesn't begin to draw by itself and disturb the count.
  rules::sevendevils::Game game = DevilsGame(Hand({5}));
  game.table.played = Hand({4, 6, 8, 9});
  GoOn(game, models::MapType::SevenDevils);
  EXPECT_EQ(OpenCards(), 4u);
  // Ten events of two cards each make the twenty. They go straight to the view, so the game's own
  // pile isn't touched.
  const SheddingTableView::Events draws(10, CardsTaken<int>{1, {30, 31}});
  const RoutineHandle showing = View().StartRoutine(View().Show(draws, {}));
  RunUntil([&] { return !showing.IsRunning(); });
  Run(0.5);  // the cards fly back to the stock while the game goes on
  EXPECT_EQ(OpenCards(), 1u);
}

}  // namespace
}  // namespace veloria
