/*
 * Plays two shedding games, SevenDevilsRoom and UNORoom, against a table on the server and checks
 * the rounds that it reports. The scripted tests fix the cards and the first player, then send
 * moves and read the resulting events in order, so each expected number depends on all the moves
 * before it. The last test leaves the table to play by itself and compares each round with the one
 * before.
 */
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::CustomBehaviourType;

namespace {

class SheddingTableTest : public TableTest {
 protected:
  void Begin(const std::string& type) {
    PutDecks({});
    // Makes the random choices so that player f begins, and the turns go clockwise.
    services.chance.lot = [](int count) { return count == 6 ? 5 : 0; };
    Start(type, {}, "abcdef");
    Next();
  }
  void Play(const std::string& player, int card) {
    Call(player, "OnPlayCard",
         {models::ToString(models::PlayCard{.playedAs = player, .cardIndex = static_cast<std::uint8_t>(card)})});
  }
  models::RoomRoundData NextRound() {
    // Events without a round are dropped here, so a caller that needs one of those has to use Next
    // itself.
    Event event = Next();
    while (!event.Round()) event = Next();
    return *event.Round();
  }
};

TEST_F(SheddingTableTest, CardsOfZevizIzevadDoTheirWork) {
  Begin("SevenDevilsRoom");
  EXPECT_EQ(Round().sevenDevilsData->firstCard->index, 19);
  EXPECT_EQ(Round().currentSymbol, "Pik");
  // Turns run f, e, d, c, b, a. Card 25 skips player e, which is why d comes next.
  Play("f", 25);
  models::RoomRoundData round = NextRound();
  EXPECT_EQ(round.nextPlayerId, "d");
  EXPECT_EQ(round.sevenDevilsData->behaviourData->customBehaviourType, CustomBehaviourType::IgnoreNextPlayer);
  // The server reports the effect of a card, such as skipping a player, only once. Otherwise the players would see it
  // again after the next move.
  EXPECT_FALSE(NextRound().sevenDevilsData->behaviourData);
  Play("d", 35);
  EXPECT_EQ(NextRound().currentSymbol, "WaitingForHokm");
  Call("d", "OnChooseHokm", {"d", 4});
  round = NextRound();
  EXPECT_EQ(round.currentSymbol, "Khesht");
  EXPECT_EQ(round.nextPlayerId, "c");
  // After card 39 the turn stays with c, who still has to name the player that the card is aimed
  // at. Only OnPassCard moves the turn on to b.
  Play("c", 39);
  EXPECT_EQ(NextRound().nextPlayerId, "c");
  Call("c", "OnPassCard",
       {"c", models::ToString(models::PassCard{.fromPlayer = "c", .targetPlayer = "a", .cardIndex = 3})});
  round = NextRound();
  EXPECT_EQ(round.sevenDevilsData->playersData[0].hand.back(), 21);
  EXPECT_EQ(round.nextPlayerId, "b");
  Play("b", 44);
  round = NextRound();
  // Card 44 adds 20 and 18 behind the 21 that came before. Number 19 is missing between them
  // because it is the first card of the table.
  EXPECT_EQ(round.sevenDevilsData->playersData[0].hand, (std::vector<std::uint8_t>{51, 50, 49, 48, 47, 21, 20, 18}));
  EXPECT_EQ(round.nextPlayerId, "a");
}

TEST_F(SheddingTableTest, ABlackCardOfUnoWaitsForItsColor) {
  Begin("UNORoom");
  EXPECT_EQ(Round().currentSymbol, "Red");
  Play("f", 25);
  EXPECT_EQ(NextRound().currentSymbol, "WaitingForChangeColor");
  Call("f", "OnChooseColor", {"f", 4});
  const models::RoomRoundData round = NextRound();
  EXPECT_EQ(round.currentSymbol, "Green");
  EXPECT_EQ(round.nextPlayerId, "e");
}

template <typename Data>
void ExpectSoundStep(const Data& before, const Data& now, std::span<const models::PlayCard> played) {
  for (const models::PlayCard& card : played) {
    // The search runs in the hand as it was before the step, because the card has already left the
    // hand in the new round. Each playedAs must be among the players of before, as the result of
    // the outer search is used unchecked.
    const auto hand = std::ranges::find(before.playersData, card.playedAs, &models::PlayerHandData::playerId)->hand;
    EXPECT_NE(std::ranges::find(hand, card.cardIndex), hand.end()) << "drawn and played at once";
  }
  std::size_t cards = 0;
  for (const auto& player : now.playersData) cards += player.hand.size();
  EXPECT_LT(cards, 52u);
}

TEST_F(SheddingTableTest, WholeGamesEndWithAnEmptyHand) {
  for (const std::string type : {"SevenDevilsRoom", "UNORoom"}) {
    for (int game = 0; game < 5; ++game) {
      SCOPED_TRACE(type);
      Event event = StartAlone(type, {}, "abcdef");
      const auto started = event.at;
      models::RoomRoundData last = *event.Round();
      while (!IsEnd(event)) {
        event = Next();
        if (!event.Round()) continue;
        const models::RoomRoundData round = *event.Round();
        // Until the first symbol is known and a card lies on the table, a new round may come only
        // about two seconds after the start, between 1.89 and 2.11.
        if (round.playCards.empty() && last.currentSymbol == "None") {
          EXPECT_NEAR(std::chrono::duration<double>(event.at - started).count(), 2, 0.11);
        }
        // The list of played cards must only grow during a game: with 7 cards before and 8 now,
        // the span holds just the eighth. It points into round, so it is valid for this pass only.
        const auto played = std::span(round.playCards).subspan(last.playCards.size());
        if (round.unoData) ExpectSoundStep(*last.unoData, *round.unoData, played);
        if (round.sevenDevilsData) ExpectSoundStep(*last.sevenDevilsData, *round.sevenDevilsData, played);
        last = round;
      }
      const auto& hands = last.unoData ? last.unoData->playersData : last.sevenDevilsData->playersData;
      const std::string winner = last.unoData ? last.unoData->winnerPlayerId : last.sevenDevilsData->winnerPlayerId;
      EXPECT_TRUE(std::ranges::find(hands, winner, &models::PlayerHandData::playerId)->hand.empty());
    }
  }
}

}  // namespace
