/*
 * Turns the records of an online room into states of the game, and the difference between two
 * states into events for the table. Follow reads a record, counts idle turns, then shows either
 * the whole table or a single step, and finally the result of the round. game_ and played_ hold
 * what was shown last, so they may only change after the comparison. Begin must run first, because
 * reading needs its seats and settings. Send takes the player's moves the other way.
 */
#include "games/fourstones/online/OnlineFourStones.h"

#include "base/Overloaded.h"
#include "games/online/core/DebugUtil.h"
#include "games/records/Cards.h"
#include "games/records/FourStones.h"

namespace veloria {

using namespace rules::fourstones;
using models::TeamType;
using rules::Card;
using rules::Cards;

namespace {

constexpr int kickLimit = 5;  // a player who doesn't play is removed from the game when their fifth such turn begins

bool Has(const Cards& cards, Card card) { return std::ranges::find(cards, card) != cards.end(); }

}  // namespace

// --- The table ---

void OnlineFourStones::Begin(const RoomMoment& now, bool isRejoin) {
  const RoomView room(now);
  seats_ = OnlineSeats(room);
  game_ = Game({.seats = static_cast<int>(seats_.ids.size()), .rounds = room.meta.roomCondition});
  Open(isRejoin);
}

TableResult OnlineFourStones::End(const RoomMoment& now) {
  const Records& round = now.records.Get<Records>();
  return Close(seats_.Teams(round.teamARoundScore, round.teamBRoundScore));
}

// --- What the records tell ---

void OnlineFourStones::Follow(const RoomMoment& now) {
  const Records& round = now.records.Get<Records>();
  isWaiting_ = false;
  // Before the first deal there is nothing to show, but the waiting has ended already.
  if (round.round == 0 || !round.fourStoneData || round.fourStoneData->playersData.empty()) return;
  DebugUtil::Guard("OnlineFourStones", "Follow", [&] {
    // Read can throw; it builds a separate game, so the last shown state is still whole then.
    const Game next = Read(round, SeenCards(now.records));
    if (!CountTurn(next.table)) return;
    // A single step needs a known state of the same round; a first record, a new round or a jump
    // shows everything.
    if (!isDealt_ || next.table.round != game_.table.round || !IsNextStep(round)) {
      ShowWhole(next);
    } else {
      ShowStep(next, round);
    }
    isDealt_ = true;
    // Set only after showing, because ShowStep compares with the old count to find a newly played
    // card.
    played_ = round.fourStoneData->playCards.size();
    if (round.fourStoneData->showRoundResult) ShowResult(round);
  });
}

Game OnlineFourStones::Read(const Records& round, const SeenCards& seen) const {
  const models::FourStoneData& stones = *round.fourStoneData;
  Game game(game_.settings, seats_.SeatOf(round.hakemPlayerId));
  Table& table = game.table;
  table.round = round.round;
  // Keeps the set between 1 and the number of deals of four cards: 12 / 4 = 3 sets for four seats,
  // 12 / 2 = 6 for two.
  table.set = std::clamp<int>(round.teamASetScore, 1, 12 / table.seats);
  table.turn = seats_.SeatOf(round.nextPlayerId);
  table.points = seats_.Teams<int>(round.teamARoundScore, round.teamBRoundScore);
  for (const models::FourStonePlayCard& card : stones.tableCards) table.cards.push_back(CardOf(card.cardIndex));
  for (const models::PlayerHandData& hand : stones.playersData) {
    Cards& cards = game.hands[static_cast<std::size_t>(seats_.SeatOf(hand.playerId))];
    // Hands hold numbers that are looked up among the seen cards of the same records, while cards
    // on the table carry their card index directly.
    for (const int number : hand.hand) cards.push_back(seen.At(number));
  }
  const auto won = [&](TeamType team) {
    const auto found = stones.fourStoneRoundScores.find(team);
    // A team without an entry has won nothing yet.
    return found == stones.fourStoneRoundScores.end() ? Won() : records::WonOf(found->second);
  };
  table.won = seats_.Teams(won(TeamType::TeamA), won(TeamType::TeamB));

  // Finds out what must happen next: cards are dealt, a player chooses which cards on the table to take, or a player
  // plays a card.
  table.phase = Phase::Play;
  // The result of a round comes before all else. Otherwise, if the last card was played by the
  // very player who is next, that move isn't finished; in the remaining cases the next player
  // plays a card.
  if (stones.showRoundResult) {
    table.phase = Phase::Deal;
  } else if (!stones.playCards.empty() && stones.playCards.back().playedAs == round.nextPlayerId) {
    const Card last = CardOf(stones.playCards.back().cardIndex);
    // The played card must lie last, because it is cut off below to find what it can capture among
    // the others.
    if (table.cards.empty() || table.cards.back() != last) throw Error("a card that was played is nowhere");
    const Cards others(table.cards.begin(), table.cards.end() - 1);
    // Two or more captures need the player's choice; with one or none there is nothing to decide.
    table.phase = GetPossibilities(last, others).size() > 1 ? Phase::Choose : Phase::Deal;
  }
  return game;
}

bool OnlineFourStones::IsNextStep(const Records& round) const {
  const std::size_t played = round.fourStoneData->playCards.size();
  const int set = round.teamASetScore;
  // After 5 played cards, a record with 5 or 6 is a step; one with 4 or 7 makes the whole table be
  // shown. The set may likewise stay or rise by one.
  return played >= played_ && played <= played_ + 1 && set >= game_.table.set && set <= game_.table.set + 1;
}

bool OnlineFourStones::CountTurn(const Table& now) const {
  const Table& before = game_.table;
  // Several records can arrive during one turn; only the first may count as a new one.
  const bool isNew = before.turn != 0 || before.round != now.round;
  // Seat 0 is the player at this device. True lets Follow go on; visitors and other players' turns
  // have nothing to count.
  if (seats_.isVisitor || now.phase != Phase::Play || now.turn != 0 || !isNew) return true;
  constexpr int warning = 2;  // the player is warned this many turns before they are removed for not playing
  return room_.queue.CountIdleMove(kickLimit, warning);
}

// Adds the events by which the table shows that all players get new cards.
void OnlineFourStones::TellSet(Events& events) const {
  // Reads game_, so the new state must be stored there before this is called.
  const Table& table = game_.table;
  events.push_back(SetStarted{table.set, table.IsLastSet()});
  for (int i = 0, seat = table.hakem; i < table.seats; ++i, seat = table.NextSeat(seat)) {
    events.push_back(rules::CardsDealt{seat, game_.hands[static_cast<std::size_t>(seat)]});
  }
}

void OnlineFourStones::ShowWhole(const Game& now) {
  game_ = now;
  // A new round comes through here, which allows its result to be shown later.
  isResultShown_ = false;
  Events events;
  TellSet(events);
  // Must stay the last event: the table helper looks at the end of the list to know that it must
  // clear the table.
  events.push_back(TableLaid{game_.table.cards});
  Show("GiveHand", std::move(events));
}

void OnlineFourStones::ShowStep(const Game& now, const Records& round) {
  const models::FourStoneData& stones = *round.fourStoneData;
  const Game before = std::exchange(game_, now);
  Events events;
  Cards lying = before.table.cards;
  // False when the player has only chosen a capture: the card was played in an earlier record and
  // already lies last on the old table.
  if (stones.playCards.size() > played_) {
    const models::FourStonePlayCard& card = stones.playCards.back();
    events.push_back(CardPlayed{seats_.SeatOf(card.playedAs), CardOf(card.cardIndex)});
    lying.push_back(CardOf(card.cardIndex));
  }
  Cards taken;
  // What lay there and is gone now was taken. If 1, 2 and 3 lay there, 4 is played and only 2 is
  // left, this gives 1, 3, 4, which is then turned to 4, 1, 3.
  for (const Card card : lying) {
    if (!Has(game_.table.cards, card)) taken.push_back(card);
  }
  if (!taken.empty() && !stones.playCards.empty()) {
    const int seat = seats_.SeatOf(stones.playCards.back().playedAs);
    const std::size_t team = static_cast<std::size_t>(rules::TeamOf(seat));
    // A sweep is known only by the team's count, which has risen since the last state.
    if (game_.table.won[team].soors > before.table.won[team].soors) events.push_back(Soor{seat});
    // Moves the card that was played to the front of the list, where the table expects it. The cards that it has
    // captured follow.
    std::ranges::rotate(taken, taken.end() - 1);
    events.push_back(CardsTaken{seat, taken});
  }
  // New cards come after the capture, so that the table finishes the old set first.
  if (game_.table.set != before.table.set) TellSet(events);
  // A change of turn alone is shown too, with no events, since the turn mark and the clock must
  // move on.
  if (!events.empty() || game_.table.turn != before.table.turn) Show("Cards", std::move(events));
}

void OnlineFourStones::ShowResult(const Records& round) {
  // Later records may still carry the result; it is shown once until the whole table is laid
  // again.
  if (std::exchange(isResultShown_, true)) return;
  const auto score = [&](TeamType team) {
    const auto found = round.fourStoneData->fourStoneRoundScores.find(team);
    return found == round.fourStoneData->fourStoneRoundScores.end() ? 0 : found->second.totalScores;
  };
  Show("EndRound", {RoundEnded{seats_.Teams<int>(score(TeamType::TeamA), score(TeamType::TeamB))}});
}

bool OnlineFourStones::Send(const Move& move) {
  RoomCalls& calls = room_.calls;
  const auto take = [&](const TakeCards& choice) {
    models::FourStoneCheckCardsData wish;
    wish.senderPlayerId = seats_.me;
    for (const Card card : choice.cards) wish.cardsData.push_back(records::ToStoneRecord(card));
    return calls.FourStoneCheckCard(wish);
  };
  const auto play = [&](const rules::PlayCard& play) {
    // The set goes along with the card, as last shown here.
    return calls.FourStonesPlayCard(play.card.Index(), game_.table.set);
  };
  const bool isSent = std::visit(Overloaded{play, take}, move);
  // Only a move that was sent clears the count of idle turns; after a failed call it stays.
  if (isSent) room_.queue.ForgetIdleMoves();
  return isSent;
}

}  // namespace veloria
