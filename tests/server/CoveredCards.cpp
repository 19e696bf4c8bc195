/*
 * Plays tables of six kinds to their end and checks, whenever a player is sent records, that these
 * tell no more covered cards than that player may know. SecretsIn turns the records into a set of
 * cards, and MostSecrets works out the limit from the round in those same records. The heard
 * callback compares the two, and stays silent once IsOpen finds the hand over. Decks must be noted
 * before play starts, because SecretsIn measures the decks in the records against decks.front().
 */
#include "games/records/Cards.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::RoomState;

namespace {

class CoveredCardsTest : public TableTest {
 protected:
  static bool IsShedding(const models::RoomRoundData& round) { return round.sevenDevilsData || round.unoData; }

  // The cards that somebody with these records is told, except for those that were played before everybody's eyes.
  std::set<int> SecretsIn(const Properties& records) const {
    // A set, so that a card which stands in several records counts once.
    std::set<int> told;
    const auto add = [&](int card) {
      if (card < rules::deckSize) told.insert(card);
    };
    const auto seen = records.find(records::coveredCards);
    // Records without coveredCards give an empty text here, and the loop adds nothing.
    for (const char letter : seen == records.end() ? "" : seen->second) {
      if (letter != records::unseenCard) add(records::CardOfLetter(letter));
    }
    const auto round = models::Deserialize<models::RoomRoundData>(records.at("room_round_data")).value();
    for (const auto* const list : {&round.removedCards, &round.chosenCards}) {
      for (const models::PlayCard& card : *list) add(card.cardIndex);
    }
    const auto addGame = [&](const auto& game) {
      if (!game) return;
      for (const models::PlayerHandData& player : game->playersData) std::ranges::for_each(player.hand, add);
      for (const auto& card : game->shuffleStack) add(card.index);
    };
    addGame(round.sevenDevilsData);
    addGame(round.unoData);
    addGame(round.fourStoneData);
    // At Zeviz Izevad and Uno, cards that were played come back into the hands.
    if (!IsShedding(round)) {
      // Erasing has to follow the additions above, since it can only take out what is already in
      // the set.
      for (const models::PlayCard& card : round.playCards) told.erase(card.cardIndex);
    }
    if (round.fourStoneData) {
      for (const auto& card : round.fourStoneData->playCards) told.erase(card.cardIndex);
    }
    // The only deck that is sent has found the hakem, and isn't dealt.
    const auto meta = models::Deserialize<models::RoomMetaData>(records.at("room_meta_data")).value();
    // Decks are added after the played cards are taken out. A card of a deck still to come
    // therefore counts as a secret even if the same card was already played in this hand.
    for (const models::ShuffledCard& deck : meta.shuffledCards) {
      if (deck.cardsIndex != records::IndexesOf(decks.front())) std::ranges::for_each(deck.cardsIndex, add);
    }
    return told;
  }

  // How many cards a player may know that the others don't: their hand, and what they have seen and put away.
  static std::size_t MostSecrets(const std::string& player, const models::RoomRoundData& round, bool isDuel) {
    const auto by = [&](const auto& cards) {
      return static_cast<std::size_t>(std::ranges::count(cards, player, [](auto& card) { return card.playedAs; }));
    };
    // The player must have an entry in playersData, because what find returns is used at once.
    const auto inHand = [&](const auto& game) {
      return std::ranges::find(game->playersData, player, &models::PlayerHandData::playerId)->hand.size();
    };
    if (round.sevenDevilsData) return inHand(round.sevenDevilsData);
    if (round.unoData) return inHand(round.unoData);
    if (round.fourStoneData) return inHand(round.fourStoneData);
    // Each choice accounts for two cards seen, and one more pair may be in view. After three
    // choices and no card played, that is 5 + 2 * (3 + 1) = 13.
    if (isDuel) return 5 + 2 * (by(round.chosenCards) + 1) - by(round.playCards);
    const bool isShelem = round.shelemData && round.shelemData->gameState != models::ShelemGameState::None;
    // After four cards of their own, the hakem may still know 16 - 4 = 12 and another player 12 -
    // 4 = 8.
    if (isShelem) return (round.hakemPlayerId == player ? 16 : 12) - by(round.playCards);
    return (round.currentSymbol == "WaitingForHokm" ? 5 : 13) - by(round.playCards);
  }

  // Whether the hand is over, so that all its cards lie open.
  static bool IsOpen(const models::RoomRoundData& round) {
    const auto isWon = [](const auto& game) { return game && !game->winnerPlayerId.empty(); };
    return std::max(round.teamASetScore, round.teamBSetScore) == 7 || round.playCards.size() == 48 ||
           isWon(round.sevenDevilsData) || isWon(round.unoData);
  }
};

TEST_F(CoveredCardsTest, NobodyIsSentACardBeforeTheyMaySeeIt) {
  NoteDecks();
  for (const std::string type :
       {"FourPlayerStandardRoom", "DuelRoom", "ShelemStandardRoom", "SevenDevilsRoom", "UNORoom", "FourStoneRoom"}) {
    SCOPED_TRACE(type);
    const bool isDuel = type == "DuelRoom";
    // The first deck noted must belong to this table, not to the one played before it.
    decks.clear();
    bool isResidentFree = !isDuel;
    services.findCompany = [&](auto&) {
      // The exchange clears the flag as it reads it, so the first call gets the newcomer and later
      // calls get nobody.
      return std::exchange(isResidentFree, false) ? std::optional(Newcomer{{.playerId = std::string("M")}, {}})
                                                  : std::nullopt;
    };
    std::size_t most = 0;
    heard = [&](const std::string& player, const Properties& records) {
      const auto round = models::Deserialize<models::RoomRoundData>(records.at("room_round_data")).value();
      if (IsOpen(round)) return;
      const std::size_t secrets = SecretsIn(records).size();
      // The condition takes in both sides of the ||, so the limit for the onlooker is 0.
      // MostSecrets is then not called, which matters because it looks up a hand by the player's
      // name.
      EXPECT_LE(secrets, player == "eye" || secrets == 0 ? 0 : MostSecrets(player, round, isDuel)) << player;
      most = std::max(most, secrets);
    };
    Open(type, {.haveVisitor = true,
                .haveAi = true,
                .visitorPlayersCount = 1,
                .playersCount = isDuel ? 2 : 4,
                .roomCondition = type == "ShelemStandardRoom" ? 200 : 2});
    Enter("b");
    while (Meta().roomState != RoomState::Started) Pass(0.1);
    Enter("eye");
    while (Meta().roomState != RoomState::Ended) {
      Pass(0.1);
      EXPECT_THAT(SecretsIn(*room->Summary("stranger").properties), testing::IsEmpty()) << "the list of tables";
      if (HasFailure()) return;
    }
    // Records that showed no cards whatsoever would pass the upper limits above, so this proves
    // that there was something to count.
    EXPECT_GE(most, 4u) << "players see their own cards";
    // The callback refers to variables of this turn of the loop, so it is dropped before they end.
    heard = nullptr;
  }
}

TEST_F(CoveredCardsTest, WhoGivesUpTheirSeatSeesNoMoreOfItsCards) {
  NoteDecks();
  Start("FourPlayerStandardRoom", {.haveVisitor = true, .visitorPlayersCount = 1, .roomCondition = 7}, "abcd");
  const auto own = [&] { return SecretsIn(*room->Snapshot("a").properties).size(); };
  EXPECT_EQ(own(), 5u);
  room->OnLinkLost("a");
  // A lost link keeps the seat, so the same five cards come back. Leaving, below, gives the seat
  // up, and entering again must not restore them.
  EXPECT_EQ(SecretsIn(*room->Return("a")->properties).size(), 5u);
  room->Leave("a", false);
  Enter("a");
  while (Round().currentSymbol == "WaitingForHokm") Pass(0.1);
  // By now the hokm is chosen and the seats hold more than the first five cards, so this covers
  // the later ones too.
  EXPECT_EQ(own(), 0u) << "they could tell their partner";
}

}  // namespace
