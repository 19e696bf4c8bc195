#include "games/shelem/online/OnlineShelem.h"

#include "base/Overloaded.h"
#include "games/online/core/DebugUtil.h"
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
  const auto follow = [&] {
    const rules::Cards deck = ToDeck(now.records.Get<models::RoomMetaData>().shuffledCards, 0);
    if (IsNewDeal(deck, round)) DealHand(deck, round);
    FollowHand(round);
  };
  if (DebugUtil::Guard("OnlineShelem", "Follow", follow)) return;
  deck_.clear();
  game_.table.phase = Phase::Over;
  follow();
}

// Whether the server's records show a new deal. When nobody bids, the cards are dealt again, but the number of the hand
// stays the same.
bool OnlineShelem::IsNewDeal(const rules::Cards& deck, const RoomRoundData& round) const {
  return deck != deck_ || round.round != round_ || round.shelemData->currentRoundObligations.size() < bids_;
}

void OnlineShelem::DealHand(const rules::Cards& deck, const RoomRoundData& round) {
  // Adds up the results of the earlier hands. The server's records may already have the result of the hand that is
  // being dealt, which is left out.
  const auto& scores = round.shelemData->allRoundsScore;
  if (scores.size() < round.round) throw Error("a hand has no result");
  hands_.clear();
  std::array<int, 2> totals{};
  for (std::size_t i = 0; i < round.round; ++i) {
    HandEnded& hand = hands_.emplace_back(records::HandOf(scores[i]));
    if (seats_.isSwapped) {
      hand.team = 1 - hand.team;
      std::swap(hand.taken[0], hand.taken[1]);
      std::swap(hand.results[0], hand.results[1]);
    }
    for (const std::size_t team : {0, 1}) totals[team] += hand.results[team];
  }
  if (game_.table.phase != Phase::Deal || game_.table.totalScores != totals) {
    if (!deck_.empty()) DebugUtil::LogError("OnlineShelem", "DealHand", "the hand before was not seen to its end");
    game_ = Game(game_.settings);
    game_.table.totalScores = totals;
  }
  const Events events = game_.Deal(deck, seats_.SeatOf(round.shelemData->firstShufflePlayer));
  deck_ = deck;
  round_ = round.round;
  bids_ = removed_ = played_ = 0;
  Show("GiveHand", events);
}

void OnlineShelem::FollowHand(const RoomRoundData& round) {
  const auto& bids = round.shelemData->currentRoundObligations;
  for (; bids_ < bids.size(); ++bids_) Apply(seats_.SeatOf(bids[bids_].owner), Obligate{bids[bids_].value});
  ApplyNew(round.removedCards, removed_, [](rules::Card card) { return RemoveCard{card}; });
  ApplyNew(round.playCards, played_, [](rules::Card card) { return PlayCard{card}; });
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
