/*
 * Plays on the server's four stones tables and compares the round data that come back with what
 * the rules demand. A test fixes the deck and the draws of chance where particular cards matter,
 * starts a table, and then sends moves as a player would or lets the computer play. Results are
 * read event by event with Next and NextRound, or as the present state with Round after Pass has
 * let time go by. Decks, past games and the terms of a map are set before the table they are meant
 * for is opened.
 */
#include "games/fourstones/rules/Game.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::TeamType;

namespace {

class FourStonesTableTest : public TableTest {
 protected:
  // The table gets the move as text that names the card by its index. The index is narrowed to
  // eight bits, which is enough for the highest one used here, 51.
  void Play(const std::string& player, int card) {
    Call(player, "OnPlayCard",
         {models::ToString(
             models::FourStonePlayCard{.playedAs = player, .cardIndex = static_cast<std::uint8_t>(card)})});
  }
  // Events without round data are dropped on the way, so a test that needs them has to read them
  // with Next itself.
  models::RoomRoundData NextRound() {
    Event event = Next();
    while (!event.Round()) event = Next();
    return *event.Round();
  }
};

TEST_F(FourStonesTableTest, ACardIsLaidBeforeItTakesOthers) {
  PutDecks({});
  services.chance.lot = [](int) { return 0; };
  const Event start = Start("FourStoneRoom", {.roomCondition = 1}, "abcd");
  EXPECT_EQ(start.Round()->fourStoneData->tableCards.size(), 4u);
  EXPECT_EQ(start.Round()->fourStoneData->fourStoneRoundScores.size(), 2u);
  // A move has two halves. Laying card 51 raises the table from 4 cards to 5 and leaves the turn
  // with a. Choosing card 34 then removes both, 5 - 2 = 3, and passes the turn to b.
  Play("a", 51);
  const models::RoomRoundData laid = NextRound();
  EXPECT_EQ(laid.fourStoneData->tableCards.size(), 5u);
  EXPECT_EQ(laid.nextPlayerId, "a");
  models::FourStoneCheckCardsData choice{.senderPlayerId = "a"};
  choice.cardsData.push_back({.index = 34});
  Call("a", "OnCheckCards", {models::ToString(choice)});
  const models::RoomRoundData taken = NextRound();
  EXPECT_EQ(taken.fourStoneData->tableCards.size(), 3u);
  EXPECT_EQ(taken.nextPlayerId, "b");
  // Three cards lie here and three more come, so the empty table below means that all six have
  // gone, though b, c and d send no OnCheckCards.
  for (const auto& [player, card] : {std::pair("b", 46), {"c", 40}, {"d", 39}}) {
    Play(player, card);
    Pass(2);
  }
  EXPECT_TRUE(Round().fourStoneData->tableCards.empty());
  EXPECT_EQ(Round().fourStoneData->fourStoneRoundScores.at(TeamType::TeamB).clearTableCount, 1);
}

TEST_F(FourStonesTableTest, OpponentsAreAsStrongAsThePlayer) {
  services.chance.lot = [](int) { return 0; };
  // Returns the cards that the next three players lay after player a has played, or has closed their game.
  const auto play = [this](bool isAway) {
    // Each call opens a new table with the same deck and the same first card, so different answers
    // come from the settings around it or from chance.
    PutDecks({{0, 40}});
    Open("FourStoneRoom", {.roomFee = 500, .playersCount = 4, .roomCondition = 1, .haveFirstPlayAi = true});
    while (Meta().roomState != models::RoomState::Started) Pass(1);
    Pass(8);
    Play("a", 51);
    if (isAway) room->OnLinkLost("a");
    while (Round().fourStoneData->playCards.size() < 4) Pass(0.1);
    // Index 0 is a's own card 51, so the answers begin at index 1.
    const auto cards = Round().fourStoneData->playCards;
    return std::array<int, 3>{cards[1].cardIndex, cards[2].cardIndex, cards[3].cardIndex};
  };
  // In the order of play after a, with the partner's card in the middle.
  constexpr std::array careless{47, 39, 38}, thoughtful{46, 41, 37};
  lastGames.assign(20, models::GameHistoryType::Lose);
  std::set<int> first;
  // If four cards were equally likely, 80 games would miss one of them less than once in a billion
  // runs.
  for (int i = 0; i < 80; ++i) first.insert(play(false)[0]);
  EXPECT_EQ(first.size(), 4u) << "against somebody who always loses, any card may come";
  services.termsOf = [](auto&, int) { return MapTerms{.mostFee = 500, .costsTickets = true}; };
  EXPECT_EQ(play(false), careless) << "where more is at stake, only the partner thinks ahead";
  // Differs from the terms above only in leastFee, which is enough to turn the careless answers
  // into the thoughtful ones.
  services.termsOf = [](auto&, int) { return MapTerms{.leastFee = 10, .mostFee = 500, .costsTickets = true}; };
  EXPECT_EQ(play(false), thoughtful) << "lost games don't make a player's own dear table easy";
  services.termsOf = [](auto&, int) { return MapTerms(); };
  int thoughts = 0;
  for (int i = 0; i < 60; ++i) {
    const std::array<int, 3> cards = play(true);
    thoughts += cards[0] == thoughtful[0];
    EXPECT_EQ(cards[1], 41) << "a partner whom everybody has left doesn't think ahead";
  }
  // Accepts 31 to 59 of 60 games. A thoughtful card in half of the games, 30, would fail, and so
  // would one in all 60.
  EXPECT_NEAR(thoughts, 45, 14) << "closing the game makes nothing easier";
  lastGames.assign(20, models::GameHistoryType::Win);
  EXPECT_EQ(play(false), thoughtful);
  // The returned cards don't matter here. The call leaves a table that a has left, with four cards
  // played, so the fifth is laid for a by the computer.
  play(true);
  while (Round().fourStoneData->playCards.size() < 5) Pass(0.1);
  EXPECT_EQ(Round().fourStoneData->playCards[4].cardIndex, 48) << "in a closed game the computer plays as at home";
}

TEST_F(FourStonesTableTest, NoCardIsThrownAwayForWhoeverIsLateOrAway) {
  services.chance.lot = [](int) { return 0; };
  lastGames.assign(20, models::GameHistoryType::Lose);
  std::set<int> played;
  for (int i = 0; i < 40; ++i) {
    PutDecks({{0, 40}});
    Start("FourStoneRoom", {.roomCondition = 1}, "ab");
    // Even turns cut a's link, and odd turns leave a connected but silent.
    if (i % 2 == 0) room->OnLinkLost("a");
    while (Round().fourStoneData->playCards.empty()) Pass(0.5);
    played.insert(Round().fourStoneData->playCards[0].cardIndex);
  }
  // One card in all 40 games: being late or away makes no difference, and the lost games bring no
  // variety.
  EXPECT_EQ(played.size(), 1u);
}

TEST_F(FourStonesTableTest, ALastCardLeftAloneIsNotWonByItsPlayer) {
  // Puts two cards on top of the deck, so that one card is left on the table when the computer players have played all
  // others.
  lastGames.assign(20, models::GameHistoryType::Win);  // the computer leaves nothing to chance
  PutDecks({{0, 23}});
  services.chance.lot = [](int) { return 0; };
  Event event = StartAlone("FourStoneRoom", {.roomCondition = 1}, "ab");
  while (!event.Round() || !event.Round()->fourStoneData->showRoundResult) event = Next();
  // The card still lies there while the result is shown. If the last move had won it, the table
  // would be empty.
  EXPECT_EQ(event.Round()->fourStoneData->tableCards.size(), 1u);
}

TEST_F(FourStonesTableTest, AJackThatMayNotLieOpenComesToAnybody) {
  PutDecks({});
  constexpr int jackOfEmerald = 35;
  Event event = StartAlone("FourStoneRoom", {.roomCondition = 12}, "abcd");
  std::set<std::string> holders;
  // Follows the hands from deal to deal until the jack has been seen with two players. If it
  // stayed with one, the game would end with a single holder.
  for (; holders.size() < 2 && !IsEnd(event); event = Next()) {
    // Keeps a copy, because the loop below walks through a hand inside it.
    const std::optional<models::RoomRoundData> round = event.Round();
    if (!round) continue;
    for (const auto& [player, hand] : round->fourStoneData->playersData) {
      if (std::ranges::find(hand, jackOfEmerald) != hand.end()) holders.insert(player);
    }
  }
  EXPECT_EQ(holders.size(), 2u);
}

TEST_F(FourStonesTableTest, WholeGamesCanBeFollowed) {
  for (const std::string people : {"ab", "abcd"}) {
    Event event = StartAlone("FourStoneRoom", {.roomCondition = 2}, people);
    models::RoomRoundData last = *event.Round();
    int results = 0;
    std::size_t played = 0;
    while (!IsEnd(event)) {
      event = Next();
      if (!event.Round()) continue;
      const models::RoomRoundData round = *event.Round();
      // The reference before points into last, so last may be replaced only at the end of the
      // turn.
      const models::FourStoneData &now = *round.fourStoneData, &before = *last.fourStoneData;
      if (now.playCards.size() > before.playCards.size()) {
        ++played;
        EXPECT_EQ(now.playCards.size(), before.playCards.size() + 1);
        EXPECT_EQ(now.playCards.back().playedAs, last.nextPlayerId);
        // Laying a card doesn't pass the turn on, since the player may still take cards with it.
        EXPECT_EQ(round.nextPlayerId, last.nextPlayerId);
        EXPECT_EQ(now.tableCards.size(), before.tableCards.size() + 1);
      }
      if (now.showRoundResult && !before.showRoundResult) {
        ++results;
        // Four cards lie open at the start, so 52 - 4 = 48 are played in a round, whether two or
        // four people sit at the table.
        EXPECT_EQ(played, 48u);
        played = 0;
        EXPECT_EQ(round.teamARoundScore - last.teamARoundScore,
                  now.fourStoneRoundScores.at(TeamType::TeamA).totalScores);
        EXPECT_EQ(now.tableCards, before.tableCards);
      }
      // Comes after the count of results, because the event with the second result already has to
      // carry the scores of the game.
      EXPECT_EQ(now.fourStoneGameScores.IsNull(), results < 2);
      last = round;
    }
    // The event that ends the game may hold no round, so last is the newest round that was seen.
    EXPECT_EQ(last.fourStoneData->fourStoneGameScores.at(TeamType::TeamB), last.teamBRoundScore);
  }
}

}  // namespace
