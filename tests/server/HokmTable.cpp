/*
 * Plays Hokm at a table of the server and checks what its clients are told. A test starts a table
 * with people or with computer players, sends calls as a device would, and takes the server's
 * events one after another; an event can hold the room's data, the list of players and the state
 * of the round. Whole games are checked against the rules by a second game that repeats the
 * reported moves. Other tests prepare the decks, so that the hands are known, or measure the time
 * between events. Events come in order, so an unexpected one also makes later checks fail.
 */
#include "games/hokm/rules/Game.h"
#include "games/records/Symbols.h"
#include "server/games/CardTable.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::OnlinePlayerState;
using models::OnlinePlayerType;
using models::RoomState;

namespace {

class HokmTableTest : public TableTest {
 protected:
  // Sends the card as the JSON text that a device sends. The trick number is fixed at 1, so this
  // suits the first trick of a hand.
  void Play(const std::string& player, int card) {
    const models::PlayCard wish{.playedAs = player, .cardIndex = static_cast<std::uint8_t>(card), .setIndex = 1};
    Call(player, "OnPlayCard", {models::ToString(wish)});
  }
};

TEST_F(HokmTableTest, ComputerPlayersFillTheTableAndThePersonComesBackToTheirCards) {
  Open("FourPlayerStandardRoom",
       {.haveVisitor = true, .visitorPlayersCount = 2, .playersCount = 4, .roomCondition = 7, .haveFirstPlayAi = true});
  std::vector<Event> events;
  // Each arrival brings one event with the whole list of players so far, which grows from one to
  // four.
  for (std::size_t people = 1; people <= 4; ++people) {
    const Event event = Next();
    EXPECT_EQ(event.records.size(), 1u);
    ASSERT_EQ(event.Players()->onlinePlayers.size(), people);
    if (people == 1) EXPECT_EQ(event.Players()->onlinePlayers[0].firstJoinOrder, 1);
  }
  const Event preparing = Next();
  EXPECT_EQ(preparing.records.size(), 2u) << "friends hear that they can still sit down";
  EXPECT_EQ(preparing.Meta()->roomState, RoomState::Preparing);
  EXPECT_EQ(preparing.Meta()->orderedRoomOnlinePlayers.size(), 4u);
  EXPECT_EQ(preparing.Meta()->shuffledCards.size(), 1u);
  const Event started = Next();
  // The table stays in preparation for 1.5 seconds before the cards are dealt.
  EXPECT_NEAR(std::chrono::duration<double>(started.at - preparing.at).count(), 1.5, 0.11);
  EXPECT_EQ(started.records.size(), 3u);
  EXPECT_EQ(started.Meta()->roomState, RoomState::Started);
  EXPECT_EQ(started.Round()->round, 1);
  EXPECT_EQ(started.Round()->currentSymbol, "WaitingForHokm");

  Enter("eye");
  // Relies on the person keeping index 0. The visitor who has just entered is added at the end of
  // the list.
  const auto me = [&](const Event& event) { return event.Players()->onlinePlayers[0]; };
  EXPECT_EQ(Next().Players()->onlinePlayers.back().playerType, OnlinePlayerType::Visitor);
  room->OnLinkLost("a");
  const Event dropped = Next();
  EXPECT_EQ(me(dropped).playerType, OnlinePlayerType::Bot);
  EXPECT_EQ(me(dropped).playerState, OnlinePlayerState::Left);
  const auto isTheirs = [](const models::PlayCard& card) { return card.playedAs == "a"; };
  models::List<models::PlayCard> cards;
  while (std::ranges::none_of(cards, isTheirs)) cards = Next().Round()->playCards;
  // The card still belongs to the seat of the absent player, and `playedBy` tells that somebody
  // else has chosen it. The other seats have had computer players from the start, so nothing is
  // noted there.
  EXPECT_EQ(cards.back().playedBy, "room");
  EXPECT_TRUE(std::ranges::all_of(cards, [&](const auto& card) { return isTheirs(card) || card.playedBy.IsNull(); }));

  // A player who returns to a room first gets the room's old state, in which they are still marked as absent. Then the
  // server tells everybody that they are back.
  const auto found = room->Return("a");
  // The next lines read through this result, so the test can't go on without it.
  ASSERT_TRUE(found);
  const auto& known = found->properties->at("room_players_data");
  EXPECT_EQ(models::Deserialize<models::RoomPlayersData>(known)->onlinePlayers[0].playerState, OnlinePlayerState::Left);
  EXPECT_EQ(me(Next()).playerState, OnlinePlayerState::Syncing);
  // Coming back takes two steps: the player counts as syncing until their device reports that it
  // has caught up, and only then stops being a bot.
  Call("a", "OnPlayerSynced", {"a"});
  const Event synced = Next();
  EXPECT_EQ(me(synced).playerType, OnlinePlayerType::Player);
  EXPECT_EQ(me(synced).playerState, OnlinePlayerState::Synced);
}

// Plays the same game as the server: repeats each move that the server reports, as a player's device does, and checks
// that the result is the same.
class Follower {
 public:
  // Takes the first record at once. No round has been followed yet, so it counts as the beginning
  // of hand 1, and its cards are dealt here.
  Follower(const models::RoomMetaData& meta, const models::RoomRoundData& start, const std::vector<rules::Cards>& decks)
      : meta_(meta),
        decks_(decks),
        game_({.seats = static_cast<int>(meta.orderedRoomOnlinePlayers.size()), .winCondition = meta.roomCondition},
              SeatOf(start.hakemPlayerId)) {
    Follow(start, false);
  }

  // Each record holds the whole hand so far. The new moves are those beyond the lengths of the
  // lists in the last record, for example index 4 if four cards were known and five are reported.
  void Follow(const models::RoomRoundData& round, bool isEnd) {
    const auto& table = game_.table;
    const bool isNewHand = round.round != last_.round;
    if (isNewHand) {
      ASSERT_EQ(round.round, last_.round + 1);
      game_.Deal(decks_.at(round.round));  // the first deck has found the hakem
      // Forgets the lists of the previous hand, so that the loops below start at index 0 again.
      last_ = {};
      EXPECT_TRUE(round.playCards.empty());
    }
    // A changed symbol means that the trump has been named. While the table waits for it, there is
    // nothing to apply.
    if (round.currentSymbol != last_.currentSymbol && round.currentSymbol != "WaitingForHokm") {
      game_.Apply(table.turn, rules::hokm::ChooseTrump{*records::TrumpOf(round.GetKhalType())});
    }
    // Counted before the new moves are applied, for the check below that a record brings at most
    // one more played or chosen card.
    const std::size_t before = last_.playCards.size() + last_.chosenCards.size();
    for (std::size_t i = last_.removedCards.size(); i < round.removedCards.size(); ++i) {
      game_.Apply(SeatOf(round.removedCards[i].playedAs), rules::RemoveCard{CardOf(round.removedCards[i])});
    }
    for (std::size_t i = last_.chosenCards.size(); i < round.chosenCards.size(); ++i) {
      const rules::Card card = CardOf(round.chosenCards[i]);
      // The rules ask whether the player wants the top card of the stock, but the record names the
      // card that was taken. Any other card means that the player has declined the top one.
      game_.Apply(SeatOf(round.chosenCards[i].playedAs), rules::hokm::WantCard{card == game_.stock[0]});
      EXPECT_EQ(SeatOf(round.chosenCards[i].nextPlayer), table.turn);
    }
    for (std::size_t i = last_.playCards.size(); i < round.playCards.size(); ++i) {
      const models::PlayCard& card = round.playCards[i];
      EXPECT_EQ(card.roundIndex, round.round);
      // Tricks are numbered from 1. With four seats, the cards 0 to 3 belong to trick 1 and card 4
      // opens trick 2.
      EXPECT_EQ(card.setIndex, i / table.seats + 1);
      game_.Apply(SeatOf(card.playedAs), rules::PlayCard{CardOf(card)});
      EXPECT_EQ(SeatOf(card.nextPlayer), table.turn);
    }
    EXPECT_LE(round.playCards.size() + round.chosenCards.size(), before + 1);
    // While cards are being removed, the record's next player isn't compared with the rules.
    if (table.phase != rules::hokm::Phase::Remove) EXPECT_EQ(SeatOf(round.nextPlayerId), table.turn);
    EXPECT_EQ(round.isChoosingCardStarted,
              table.seats == 2 && last_.removedCards.size() + round.removedCards.size() >= 5);
    EXPECT_EQ((std::array{round.teamASetScore, round.teamBSetScore}), table.tricks);
    // The last card already ends the game by the rules, but this record isn't the end yet. The end
    // is a later record that brings no further card.
    EXPECT_EQ(isEnd, table.phase == rules::hokm::Phase::Over && !round.playCards.empty() &&
                         round.playCards.size() == last_.playCards.size());
    if (isNewHand || isEnd) EXPECT_EQ((std::array{round.teamARoundScore, round.teamBRoundScore}), table.points);
    if (isNewHand) EXPECT_EQ(SeatOf(round.hakemPlayerId), table.hakem);
    // Has to come last, because everything above compares the new record with the previous one.
    last_ = round;
  }

 private:
  // A player who isn't at the table gets the number after the last seat, such as 4 at a table of
  // four.
  int SeatOf(const std::string& player) const {
    const auto& seats = meta_.orderedRoomOnlinePlayers;
    return static_cast<int>(std::ranges::find(seats, player, &models::RoomOnlinePlayer::playerId) - seats.begin());
  }
  // A number below `firstCovered` is the card itself. From there on, it is a place in the deck of
  // the current hand: `firstCovered + 13` means the card at index 13 of that deck.
  rules::Card CardOf(const models::PlayCard& card) const {
    const int covered = card.cardIndex - records::firstCovered;
    return covered < 0 ? rules::Card::At(card.cardIndex) : decks_.at(last_.round).at(static_cast<std::size_t>(covered));
  }

  // Must be declared before `game_`, whose constructor arguments look up the hakem's seat in it.
  const models::RoomMetaData meta_;
  // A reference, because the server's decks are added to this list during the game. The list has
  // to outlive the follower.
  const std::vector<rules::Cards>& decks_;
  rules::hokm::Game game_;
  models::RoomRoundData last_;
};

TEST_F(HokmTableTest, ClientsCanFollowWholeGames) {
  const struct {
    const char* type;
    std::string people;
    models::PlayerPositionType positions;
    std::string seats;
  } cases[] = {{"FourPlayerStandardRoom", "abcd", models::PlayerPositionType::TypeOne, "acbd"},
               {"FourPlayerStandardRoom", "abcd", models::PlayerPositionType::TypeThree, "abdc"},
               {"FourPlayerStandardRoom", "abc", models::PlayerPositionType::None, "acb"},
               {"FourPlayerStandardRoom", "abc", models::PlayerPositionType::TypeThree, "abc"},
               {"DuelRoom", "ab", models::PlayerPositionType::None, "ab"}};
  NoteDecks();
  for (const auto& one : cases) {
    SCOPED_TRACE(one.seats);
    // The follower finds a deck by the number of its round, so the decks of the previous game must
    // be gone.
    decks.clear();
    Event event = StartAlone(one.type, {.roomCondition = 3, .playerPositionType = one.positions}, one.people);
    // A copy, because `event` is overwritten by the events that follow.
    const models::RoomMetaData meta = *event.Meta();
    // With three people, `seats` has three letters, so the place of the computer player isn't
    // checked.
    for (std::size_t seat = 0; seat < one.seats.size(); ++seat) {
      EXPECT_EQ(meta.orderedRoomOnlinePlayers[seat].playerId, std::string(1, one.seats[seat]));
    }
    // If a computer player joins the table just when the game starts, the server also sends the new list of players.
    EXPECT_EQ(event.records.size(), one.people.size() == 3 ? 4u : 3u);
    Follower follower(meta, *event.Round(), decks);
    do {
      event = Next();
      if (event.Round()) follower.Follow(*event.Round(), IsEnd(event));
    } while (!IsEnd(event));
    EXPECT_EQ(event.Round()->visitorsUniqueCounter, 1);
    // Nothing more may come from a table whose game has ended.
    Pass(30);
    EXPECT_TRUE(IsQuiet());
  }
}

TEST_F(HokmTableTest, ATrickIsWrittenAsItIsPlayed) {
  // Whoever gets card 12 from the first deck becomes the hakem. Here it is the second card and
  // goes to player b; in the duel below it is the first and goes to player a. The second deck is
  // dealt in its natural order.
  PutDecks({{0, 12}, {}});
  Start("FourPlayerStandardRoom", {.roomCondition = 2}, "abcd");
  EXPECT_EQ(Round().hakemPlayerId, "b");
  // Player a isn't the hakem, so this call must have no effect. If it had, the next event would
  // show another trump than the one that player b names.
  Call("a", "OnChooseHokm", {"a", 2});
  Call("b", "OnChooseHokm", {"b", 3});
  EXPECT_EQ(Next().Round()->currentSymbol, "Pik");
  // The fields for who has played the card and who comes next are sent empty. The server fills
  // them in itself: null for the first and "c" for the second.
  Call("b", "OnPlayCard", {R"({"0":"b","1":"","3":"","4":0,"5":1,"6":1})"});
  const models::PlayCard led = Next().Round()->playCards.at(0);
  EXPECT_EQ(models::ToString(led), R"({"0":"b","1":null,"3":"c","4":0,"5":1,"6":1})");
  Play("c", 9);
  Play("d", 13);  // the server refuses this card, because player d has hearts and must play one
  Play("d", 12);
  Play("a", 15);
  // Skips the cards of players c and d. The refused card has caused no event, so the third event
  // is the card of player a.
  Next();
  Next();
  const models::RoomRoundData taken = *Next().Round();
  EXPECT_EQ(taken.playCards.size(), 4u);
  // Card 15 isn't a heart but a trump, and so it beats card 12, the highest heart of this trick.
  EXPECT_EQ(taken.nextPlayerId, "a");
  EXPECT_EQ(taken.playCards.back().nextPlayer, "a");
  EXPECT_EQ(taken.teamASetScore, 1);
}

TEST_F(HokmTableTest, TheComputerLeadsItsAceAtOnce) {
  PutDecks({});
  for (const auto& [type, people] : {std::pair("FourPlayerStandardRoom", "abcd"), {"DuelRoom", "ab"}}) {
    StartAlone(type, {.roomCondition = 2}, people);
    while (Round().playCards.empty()) Next();
    // The suit doesn't matter here; an ace of any suit will do.
    EXPECT_EQ(rules::Card::At(Round().playCards[0].cardIndex).value, rules::ace) << type;
  }
}

TEST_F(HokmTableTest, CardsAreDealtHonestlyUnlessTheMapWantsThemEven) {
  // Deals many hands of 13 cards, and returns the share of hands in which no suit has more than four cards.
  NoteDecks();
  const auto flatHands = [&](const models::RoomMetaData& meta) {
    int hands = 0, flat = 0;
    while (hands < 6000) {
      decks.clear();
      Start("FourPlayerStandardRoom", meta, "abcd");
      for (const rules::Cards& deck : decks) {
        // The noted decks are dealt again by the rules alone. Naming a trump is needed because the
        // hands are completed only after that; which trump it is makes no difference.
        rules::hokm::Game game({}, 0);
        game.Deal(deck);
        game.Apply(0, rules::hokm::ChooseTrump{rules::Trump::Del});
        for (const rules::Cards& hand : game.hands) {
          std::array<int, rules::suitCount> suits{};
          for (const rules::Card card : hand) ++suits[static_cast<std::size_t>(card.suit)];
          // Thirteen cards in four suits always make at least one suit of four or more. A longest
          // suit of exactly four is therefore the flattest hand possible, such as 4-3-3-3 or
          // 4-4-3-2.
          flat += std::ranges::max(suits) == 4;
          ++hands;
        }
      }
    }
    return static_cast<double>(flat) / hands;
  };
  // With honest shuffling, 35.1 percent of all bridge-like hands are this flat. For 6000
  // independent hands the share would vary by about 0.006, so the tolerance leaves plenty of room
  // for chance.
  EXPECT_NEAR(flatHands({.roomCondition = 20}), 0.351, 0.035);
  EXPECT_GT(flatHands({.roomCondition = 20, .shuffleMinCap = 0.8f, .shuffleMaxCap = 3}), 0.7);
}

TEST_F(HokmTableTest, ComputersKeepNobodyWaiting) {
  const auto seconds = [](Clock::duration time) { return std::chrono::duration<double>(time).count(); };
  double tricks = 0, playing = 0;
  bool wasWhole = false;  // whether there was a deal in which all 52 cards were played
  for (int game = 0; game < 50 && !wasWhole; ++game) {
    Event last = StartAlone("FourPlayerStandardRoom", {.roomCondition = 7}, "abcd");
    Clock::time_point led;
    for (Event event = Next(); !IsEnd(event); event = Next()) {
      if (!event.Round()) continue;
      const std::size_t cards = event.Round()->playCards.size();
      if (cards == 1) led = event.at;
      // Card 25 opens the seventh trick. The time since the first card therefore covers six whole
      // tricks, including the pauses after them.
      if (cards == 25) {
        tricks += 6;
        playing += seconds(event.at - led);
      }
      // When a hand is over, the cards that are left are shown to all players. The computer player chooses the next
      // trump only after the players have had time to see them, and not later.
      if (cards == 0 && last.Round()->playCards.size() >= 28 && event.Round()->currentSymbol == "WaitingForHokm") {
        const Clock::time_point ended = last.at;
        wasWhole = last.Round()->playCards.size() == 52;
        while (Round().currentSymbol == "WaitingForHokm") Pass(0.1);
        const double left = 52 - static_cast<double>(last.Round()->playCards.size());
        // The pause grows with the cards to be shown. After 28 cards, 24 are left, which gives 12
        // + 0.12 * 24 = 14.88 seconds; after all 52 cards it is 8.2.
        EXPECT_NEAR(seconds(Clock::now() - ended), wasWhole ? 8.2 : 12 + 0.12 * left, 1);
      }
      last = event;
    }
  }
  // Without such a deal in 50 games, the shorter pause would have gone unchecked.
  EXPECT_TRUE(wasWhole);
  EXPECT_NEAR(playing / tricks, 6.7, 0.5);
}

TEST_F(HokmTableTest, ComputersLookAtAStrikeBeforeTheyPlayOn) {
  StartAlone("FourPlayerStandardRoom", {.roomCondition = 7}, "abcd");
  rules::TrickTable table;
  std::map<rules::Blow, double> shortest;  // the time until the next card of the trick
  Clock::time_point before;
  for (Event event = Next(); !IsEnd(event); event = Next()) {
    if (!event.Round()) continue;
    const models::RoomRoundData round = *event.Round();
    if (round.playCards.empty()) continue;
    const double time = std::chrono::duration<double>(event.at - before).count();
    // The time belongs to the card that was on the table before this one, so it is noted before
    // the new card is put down. The wait before the first card of a trick isn't counted.
    if (!table.trick.empty()) {
      // `emplace` keeps an entry that already exists, and the next line then lowers it if this
      // time is shorter.
      const auto [least, isFirst] = shortest.emplace(table.LastBlow(), time);
      least->second = std::min(least->second, time);
    }
    before = event.at;
    table.trump = records::TrumpOf(round.GetKhalType());
    table.Put(0, rules::Card::At(round.playCards.back().cardIndex));
    if (table.trick.size() == 4) table.trick.clear();
  }
  // A card needs 0.2 s to come down.
  EXPECT_LT(shortest.at(rules::Blow::Lands), 0.8);
  // `at` throws if the game has had no card of this kind, so the test can't pass without having
  // seen one.
  EXPECT_GE(shortest.at(rules::Blow::Strikes), 0.8);
  EXPECT_GE(shortest.at(rules::Blow::Shines), 1.1);
}

TEST_F(HokmTableTest, NobodyNamesATrumpForAHandThatTheyHaveNotSeen) {
  Start("FourPlayerStandardRoom", {.roomCondition = 7}, "abcd");
  while (std::max(Round().teamASetScore, Round().teamBSetScore) < 7) Next();
  const auto nameTrump = [&] {
    // The test doesn't know who is the hakem of the next hand, so all four try. The calls of the
    // others have no effect.
    for (const char* player : {"a", "b", "c", "d"}) Call(player, "OnChooseHokm", {player, 3});
  };
  nameTrump();
  // The new hand still waits for its trump, so the calls that came before the deal haven't been
  // kept for it.
  const Event dealt = Next();
  EXPECT_EQ(dealt.Round()->round, 2);
  EXPECT_EQ(dealt.Round()->currentSymbol, "WaitingForHokm");
  Pass(1);
  EXPECT_TRUE(IsQuiet());
  nameTrump();
  EXPECT_EQ(Next().Round()->currentSymbol, "Pik");
}

TEST_F(HokmTableTest, TheDuelBeginsWithItsOwnExchange) {
  PutDecks({{12}, {}});
  Start("DuelRoom", {.roomCondition = 2}, "ab");
  EXPECT_EQ(Round().hakemPlayerId, "a");
  const auto call = [&](const std::string& player, const char* function, int card) {
    Call(player, function,
         {models::ToString(models::PlayCard{.playedAs = player, .cardIndex = static_cast<std::uint8_t>(card)})});
  };
  Call("a", "OnChooseHokm", {"a", 2});
  Pass(0.5);
  // Player a tries to put away four cards, and player b two. Five are gone in the end, so the
  // fourth card of player a was refused.
  for (const int card : {0, 1, 2, 3}) call("a", "OnChooseRemoveCard", card);
  for (const int card : {5, 6}) call("b", "OnChooseRemoveCard", card);
  EXPECT_EQ(Round().removedCards.size(), 5u);
  EXPECT_TRUE(Round().isChoosingCardStarted);
  // In a Hokm duel, players take their cards from the deck: they are shown two at a time, and choose one. Player a
  // tries to choose a card that isn't shown yet, which the server refuses.
  call("a", "OnChooseCard", 12);
  EXPECT_TRUE(Round().chosenCards.empty());
  // The hands have taken cards 0 to 9, so the first pair is 10 and 11. Taking 11 means declining
  // the card that is shown.
  call("a", "OnChooseCard", 11);
  EXPECT_EQ(Round().chosenCards.at(0).nextPlayer, "b");
  // Whoever takes the second card of a pair hasn't seen it, so they can only name the number that stands for it.
  const auto seenBy = [&](const char* player, int card) {
    // True if the texts known to this player let them turn the covered number into the real card.
    return records::SeenCard(KnownText(player, records::coveredCards), records::firstCovered + card) == card;
  };
  EXPECT_TRUE(seenBy("b", 12));
  EXPECT_FALSE(seenBy("b", 13));
  call("b", "OnChooseCard", records::firstCovered + 13);
  ASSERT_EQ(Round().chosenCards.size(), 2u);
  EXPECT_TRUE(seenBy("b", 13));
  // The other player learns nothing of either card of the pair.
  EXPECT_FALSE(seenBy("a", 12) || seenBy("a", 13));
  // Takes the first card of each remaining pair, from 14 and 15 up to 50 and 51. With the ten
  // cards dealt before, the 21 pairs make up the whole deck of 52.
  for (int pair = 2; pair < 21; ++pair) call(pair % 2 ? "b" : "a", "OnChooseCard", 10 + 2 * pair);
  EXPECT_TRUE(Round().isDuelStarted);
  EXPECT_EQ(Round().nextPlayerId, "a");

  // If a player leaves the game, the computer plays for them. It takes its usual time for each move, even if that
  // player was quick.
  room->OnLinkLost("b");
  call("a", "OnPlayCard", 11);
  Pass(5);
  EXPECT_GE(Round().playCards.size(), 2u);
}

TEST_F(HokmTableTest, TheComputerTakesASecondForEachPairOfTheDuel) {
  StartAlone("DuelRoom", {.roomCondition = 1}, "ab");
  const auto chosen = [&] { return Round().chosenCards.size(); };
  while (chosen() == 0) Next();
  const Clock::time_point first = Clock::now();
  while (chosen() < 21) Next();
  // From the first of 21 choices to the last there are 20 steps of about a second.
  EXPECT_NEAR(std::chrono::duration<double>(Clock::now() - first).count(), 20, 3);
}

}  // namespace
