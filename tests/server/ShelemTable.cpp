/*
 * Tests a Shelem table on the server from the bids to the final result. Scripted hands use fixed
 * decks and a fixed first player, and read one event after another, so an added or missing Next
 * shifts all later expectations. Other tests look at what clients can learn from covered card
 * numbers and at how high the computer players bid. The last one feeds the events of a whole game
 * into the rules and expects the same turns, trumps and scores.
 */
#include "games/records/Symbols.h"
#include "games/shelem/rules/Game.h"
#include "server/games/CardTable.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::ShelemGameState;

namespace {

class ShelemTableTest : public TableTest {
 protected:
  void Bid(const std::string& player, models::ObligateType type, int value = 0) {
    Call(player, "OnPlayerObligate",
         {models::ToString(models::ShelemObligation{.type = type, .owner = player, .value = value})});
  }
  void Put(const std::string& player, const char* function, int card) {
    Call(player, function,
         {models::ToString(models::PlayCard{.playedAs = player, .cardIndex = static_cast<std::uint8_t>(card)})});
  }
};

TEST_F(ShelemTableTest, AHandGoesFromTheBidsToTheFirstTrick) {
  PutDecks({});
  // Seat 2 of "abcd" is player c, so the bidding starts there and goes on with d, a and b.
  services.chance.lot = [](int) { return 2; };
  Start("ShelemStandardRoom", {.roomCondition = 500}, "abcd");
  EXPECT_EQ(Next().Round()->shelemData->gameState, ShelemGameState::Obligation);

  // This 105 has no effect: the next event already names d as the following bidder, and c becomes
  // hakem with the lower 100.
  Bid("d", models::ObligateType::Obligate, 105);  // after player d's bid it is player c's turn
  Bid("c", models::ObligateType::Obligate, 100);
  EXPECT_EQ(Next().Round()->nextPlayerId, "d");
  for (const char* player : {"d", "a", "b"}) Bid(player, models::ObligateType::Pass);
  Next();
  Next();
  EXPECT_EQ(Next().Round()->nextPlayerId, "b");
  const models::RoomRoundData widow = *Next().Round();
  EXPECT_EQ(widow.shelemData->gameState, ShelemGameState::AppendTableCards);
  EXPECT_EQ(widow.hakemPlayerId, "c");
  EXPECT_EQ(Next().Round()->shelemData->gameState, ShelemGameState::RemoveHandCards);

  for (int card = 48; card < 52; ++card) Put("c", "OnPlayerRemoveCard", card);
  // The first three cards put away leave the score at 0. The 15 points appear only with the
  // fourth, when the hand is complete again.
  for (int card = 48; card < 51; ++card) EXPECT_EQ(Next().Round()->teamARoundScore, 0);
  EXPECT_EQ(Next().Round()->teamARoundScore, 15);
  EXPECT_EQ(Next().Round()->shelemData->gameState, ShelemGameState::PlayCards);
  Put("c", "OnPlayCard", 11);
  const models::RoomRoundData led = *Next().Round();
  EXPECT_EQ(led.currentSymbol, "Del");
  EXPECT_EQ(led.playCards.at(0).setIndex, 2);
  Put("d", "OnPlayCard", 12);
  Put("a", "OnPlayCard", 26);
  Put("b", "OnPlayCard", 39);
  // Player d takes the trick, since 12 beats the 11 that was led, while 26 and 39 are not of its
  // suit. Its 15 points go to team B, and team A keeps the 15 from the cards put away.
  EXPECT_EQ(Round().nextPlayerId, "d");
  EXPECT_EQ(Round().teamARoundScore, 15);
  EXPECT_EQ(Round().teamBRoundScore, 15);
}

TEST_F(ShelemTableTest, NobodyLearnsHowManyTableCardsAreAmongThosePutAway) {
  services.chance.lot = [](int) { return 2; };
  int told = 0;
  for (int table = 0; table < 3; ++table) {
    PutDecks({});
    Start("ShelemStandardRoom", {.roomCondition = 500}, "abcd");
    while (Round().shelemData->gameState != ShelemGameState::Obligation) Next();
    Bid("c", models::ObligateType::Obligate, 100);
    for (const char* player : {"d", "a", "b"}) Bid(player, models::ObligateType::Pass);
    while (Round().shelemData->gameState != ShelemGameState::RemoveHandCards) Next();
    // These are the table's own four cards, which player c has just taken up, so their covered
    // numbers would give them away if they were always the last ones.
    for (int card = 48; card < 52; ++card) Put("c", "OnPlayerRemoveCard", card);
    while (Round().removedCards.size() < 4) Next();
    // Three tables with four cards each give at most 12. A few high numbers may come up by chance,
    // so the test fails only if all twelve are among the last.
    for (const models::PlayCard& card : Round().removedCards) told += card.cardIndex >= records::firstCovered + 48;
  }
  EXPECT_LT(told, 12) << "the last four numbers were those of the table cards";
}

TEST_F(ShelemTableTest, OnlyStrongPeopleMeetBoldBids) {
  PutDecks({});  // each player holds a whole suit
  for (const auto& [result, areBold] :
       {std::pair(models::GameHistoryType::Lose, false), {models::GameHistoryType::Win, true}}) {
    lastGames.assign(20, result);
    Open("ShelemStandardRoom", {.playersCount = 4, .roomCondition = 300, .haveFirstPlayAi = true});
    while (Meta().roomState != models::RoomState::Started || Round().hakemPlayerId.empty()) Pass(1);
    const auto bids = Round().shelemData->currentRoundObligations;
    // After twenty lost games the highest bid must stay at 140 or below, and after twenty won
    // games it must go beyond that.
    EXPECT_EQ(std::ranges::max(bids, {}, &models::ShelemObligation::value).value > 140, areBold);
  }
}

TEST_F(ShelemTableTest, ClientsCanFollowAWholeGame) {
  // The decks have to be noted from before the start, since the replay below deals from them in
  // the same order.
  NoteDecks();
  Event event = StartAlone("ShelemStandardRoom", {.roomCondition = 300, .haveYasaInShelem = true}, "abcd");
  std::unique_ptr<rules::shelem::Game> game;
  const auto seatOf = [](const std::string& player) { return player[0] - 'a'; };
  std::array<int, 2> totals{};
  models::RoomRoundData last;
  std::size_t rounds = 0, deals = 0;
  for (; !IsEnd(event); event = Next()) {
    if (!event.Round()) continue;
    const models::RoomRoundData round = *event.Round();
    const models::ShelemData& shelem = *round.shelemData;
    // Gives the entries that were added since the previous round. It works only while a list grows
    // at its end: 5 bids now and 4 before leave the fifth.
    const auto newOnes = [](const auto& now, const auto& before) { return std::span(now).subspan(before.size()); };
    if (event.Meta()) {
      EXPECT_EQ(shelem.gameState, ShelemGameState::PreObligation);
      // Each deal gets a new game, so its total scores cover that deal alone. The settings must
      // match those of the room, or the scores drift apart.
      game = std::make_unique<rules::shelem::Game>(rules::shelem::Settings{.winCondition = 300, .haveYasa = true});
      game->Deal(decks.at(deals++), seatOf(shelem.firstShufflePlayer));
      last = {};
    }
    for (const auto& bid : newOnes(shelem.currentRoundObligations, last.shelemData->currentRoundObligations)) {
      game->Apply(seatOf(bid.owner), rules::shelem::Obligate{bid.value});
    }
    for (const auto& card : newOnes(round.removedCards, last.removedCards)) {
      // Each covered card takes up two places in the event's cards, and the first one names it.
      // The number firstCovered + 3 is therefore looked up at place 6.
      const std::size_t sign = 2 * static_cast<std::size_t>(card.cardIndex - records::firstCovered);
      game->Apply(seatOf(card.playedAs),
                  rules::RemoveCard{rules::Card::At(records::CardOfLetter(event.cards.at(sign)))});
    }
    for (const auto& card : newOnes(round.playCards, last.playCards)) {
      game->Apply(seatOf(card.playedAs), rules::PlayCard{rules::Card::At(card.cardIndex)});
      EXPECT_EQ(seatOf(card.nextPlayer), game->table.turn);
      EXPECT_EQ(round.currentSymbol, rules::ToString(*game->table.trump));
    }
    EXPECT_LE(round.playCards.size(), last.playCards.size() + 1);
    EXPECT_EQ((std::array{round.teamARoundScore, round.teamBRoundScore}), game->table.roundScores);
    if (shelem.gameState == ShelemGameState::ShowRoundResult) {
      EXPECT_EQ(round.playCards.size(), last.playCards.size());
      rounds = shelem.allRoundsScore.size();
      EXPECT_EQ(rounds, round.round + 1u);
      // This relies on one result event for each deal; a second one would add the same scores
      // again.
      for (const int team : {0, 1}) totals[team] += game->table.totalScores[team];
    }
    EXPECT_EQ((std::array{shelem.teamATotalScore, shelem.teamBTotalScore}), totals);
    last = round;
  }
  // The loop stops before it handles the end event, so last is the round reported just before the
  // end.
  EXPECT_EQ(last.shelemData->gameState, ShelemGameState::ShowGameResult);
  EXPECT_GT(rounds, 1u);
  EXPECT_GE(std::max(totals[0], totals[1]), 300);
}

}  // namespace
