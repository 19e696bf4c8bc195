#include "games/shelem/online/OnlineShelem.h"

#include "base/Overloaded.h"
#include "games/records/Shelem.h"

namespace veloria {

using namespace rules::shelem;
using models::RoomRoundData;

// --- The table ---

void OnlineShelem::Begin(const RoomMoment& now, bool isRejoin) {
  const RoomView room(now);
  seats_ = OnlineSeats(room);
  if (seats_.ids.size() != 4) throw Error("Shelem has no table for so many players");
  game_ = Game({.winCondition = room.meta.roomCondition,
                .haveYasa = room.meta.haveYasaInShelem,
                .haveScoreDifference = room.meta.haveScoreDifferenceInShelem});
  Open(isRejoin);
}

TableResult OnlineShelem::End(const RoomMoment& now) {
  const auto shelem = now.records.Get<RoomRoundData>().shelemData.value_or(models::ShelemData());
  return Close(seats_.Teams(shelem.teamATotalScore, shelem.teamBTotalScore));
}

// --- What the records tell ---

void OnlineShelem::Follow(const RoomMoment& now) {
  const RoomRoundData& round = now.records.Get<RoomRoundData>();
  isWaiting_ = false;
  if (!round.shelemData || round.shelemData->gameState == models::ShelemGameState::None) return;
  const SeenCards cards(now.records);
  const rules::Cards deck = cards.Deck(0);
  if (IsNewDeal(deck, round)) {
    ReadResults(round);
    Game start(game_.settings);
    for (const HandEnded& hand : hands_) {
      for (const std::size_t team : {0, 1}) start.table.totalScores[team] += hand.results[team];
    }
    StartHand(std::move(start));
  }
  deck_ = deck;
  round_ = round.round;
  bids_ = round.shelemData->currentRoundObligations.size();
  firstSeat_ = seats_.SeatOf(round.shelemData->firstShufflePlayer);
  // The points of the hand, without those of its tricks.
  putAway_ = round.teamARoundScore + round.teamBRoundScore;
  for (std::size_t trick = 0; trick + 4 <= round.playCards.size(); trick += 4) {
    rules::Cards played;
    for (std::size_t i = 0; i < 4; ++i) played.push_back(cards.At(round.playCards[trick + i].cardIndex));
    putAway_ -= CalculateRoundScore(played);
  }
  Repeat(cards, [&] { PlayHand(round); });
}

// Whether the server's records show a new deal. When nobody bids, the cards are dealt again, but the number of the hand
// stays the same. Then the player sees other cards. Within a deal they only see more or fewer of them, and the hakem's
// change places before some are put away.
bool OnlineShelem::IsNewDeal(const rules::Cards& deck, const RoomRoundData& round) const {
  const auto seen = [](rules::Cards cards) {
    std::erase_if(cards, [](rules::Card card) { return IsCovered(card); });
    std::ranges::sort(cards);
    return cards;
  };
  const rules::Cards before = seen(deck_), now = seen(deck);
  const bool areOthers = !std::ranges::includes(before, now) && !std::ranges::includes(now, before);
  return deck_.empty() || areOthers || round.round != round_ ||
         round.shelemData->currentRoundObligations.size() < bids_ ||
         seats_.SeatOf(round.shelemData->firstShufflePlayer) != firstSeat_;
}

void OnlineShelem::ReadResults(const RoomRoundData& round) {
  // The server's records may already have the result of the hand that is being dealt, which is left out.
  const auto& scores = round.shelemData->allRoundsScore;
  if (scores.size() < round.round) throw Error("a hand has no result");
  hands_.clear();
  for (std::size_t i = 0; i < round.round; ++i) {
    HandEnded& hand = hands_.emplace_back(records::HandOf(scores[i]));
    if (!seats_.isSwapped) continue;
    hand.team = 1 - hand.team;
    std::swap(hand.taken[0], hand.taken[1]);
    std::swap(hand.results[0], hand.results[1]);
  }
}

void OnlineShelem::PlayHand(const RoomRoundData& round) {
  Step("GiveHand", game_.Deal(deck_, firstSeat_));
  for (const auto& bid : round.shelemData->currentRoundObligations) {
    Apply(seats_.SeatOf(bid.owner), Obligate{bid.value});
  }
  ApplyAll(round.removedCards, [](rules::Card card) { return RemoveCard{card}; });
  ApplyAll(round.playCards, [](rules::Card card) { return PlayCard{card}; });
}

// Only the hakem sees the cards that they put away. The others are told what these count.
void OnlineShelem::Correct() {
  const rules::shelem::Table& table = game_.table;
  if (table.phase == Phase::PlayCard && table.played.size() == 4) {
    game_.table.roundScores[static_cast<std::size_t>(rules::TeamOf(*table.hakem))] = putAway_;
  }
}

bool OnlineShelem::Send(const Move& move) {
  RoomCalls& calls = room_.calls;
  const bool isSent = std::visit(
      Overloaded{
          [&](const Obligate& bid) { return calls.ShelemObligation(records::BidOf(seats_.me, bid.value)); },
          [&](const RemoveCard& put) { return calls.ShelemRemoveCard(put.card.Index(), 1, round_); },
          // The server numbers the tricks of a hand. The cards that the hakem, who has won the bidding, puts away are
          // trick 1, so the first played trick is number 2.
          [&](const PlayCard& play) { return calls.PlayCard(play.card.Index(), game_.table.SumRound() + 2, round_); }},
      move);
  // A last card has played itself, so it doesn't show that the player is there.
  const bool isLast = game_.hands[0].size() == 1;
  if (isSent && !std::holds_alternative<Obligate>(move) && !isLast) room_.queue.ForgetIdleMoves();
  return isSent;
}

}  // namespace veloria
