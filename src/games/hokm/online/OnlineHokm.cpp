#include "games/hokm/online/OnlineHokm.h"

#include "base/Overloaded.h"
#include "games/online/core/DebugUtil.h"
#include "games/records/Symbols.h"

namespace veloria {

using namespace rules::hokm;
using models::RoomRoundData;

namespace {

constexpr const char* hokmName = "OnlineHokm";

}  // namespace

// --- The table ---

void OnlineHokm::Begin(const RoomMoment& now, bool isRejoin) {
  const RoomView room(now);
  seats_ = OnlineSeats(room);
  if (seats_.ids.size() != 2 && seats_.ids.size() != 4) throw Error("Hokm has no table for so many players");
  game_ = Game({.seats = static_cast<int>(seats_.ids.size()),
                .winCondition = room.meta.roomCondition,
                .haveModes = room.meta.haveSarasAndNaras});
  Open(isRejoin, isRejoin ? std::vector<rules::Play>() : DrawHakem(room.meta));
}

std::vector<rules::Play> OnlineHokm::DrawHakem(const models::RoomMetaData& meta) const {
  // The hakem is the player who chooses the trump suit. To find the first hakem of a game, the players get open cards,
  // in the order in which they have joined the room, not in the order of their seats.
  std::vector<const models::RoomOnlinePlayer*> came;
  for (const auto& player : meta.orderedRoomOnlinePlayers) came.push_back(&player);
  std::ranges::stable_sort(came, {}, &models::RoomOnlinePlayer::firstJoinOrder);
  const int first = seats_.SeatOf(came.front()->playerId);
  const std::size_t seats = seats_.ids.size();
  const rules::Cards deck = ToDeck(meta.shuffledCards, 0);
  rules::Cards drawn;
  for (std::size_t i = 0; i < deck.size(); ++i) {
    const std::string& seated = seats_.ids[(static_cast<std::size_t>(first) + i) % seats];
    const auto place = std::ranges::find(came, seated, [](const auto* player) { return player->playerId; });
    drawn.push_back(deck[i / seats * seats + static_cast<std::size_t>(place - came.begin())]);
  }
  return rules::hokm::DrawHakem(drawn, static_cast<int>(seats), first);
}

std::array<int, 2> OnlineHokm::Points(const RoomRoundData& round) const {
  return seats_.Teams(round.teamARoundScore, round.teamBRoundScore);
}

// --- What the records tell ---

void OnlineHokm::Follow(const RoomMoment& now) {
  const RoomRoundData& round = now.records.Get<RoomRoundData>();
  isWaiting_ = false;
  if (round.round == 0) return;
  const auto follow = [&] {
    if (round.round != round_) DealHand(now, round);
    FollowHand(round);
  };
  if (DebugUtil::Guard(hokmName, "Follow", follow)) return;
  round_ = 0;
  game_.table.phase = Phase::Over;
  follow();
}

void OnlineHokm::DealHand(const RoomMoment& now, const RoomRoundData& round) {
  const std::array<int, 2> points = Points(round);
  const int hakem = seats_.SeatOf(round.hakemPlayerId);
  const rules::Cards deck = ToDeck(now.records.Get<models::RoomMetaData>().shuffledCards, points[0] + points[1] + 1);
  if (game_.table.phase != Phase::Deal || game_.table.points != points || game_.table.hakem != hakem) {
    if (round_ != 0) DebugUtil::LogError(hokmName, "DealHand", "the hand before this one was not seen to its end");
    game_ = Game(game_.settings, hakem);
    game_.table.points = points;
  }
  const Events events = game_.Deal(deck);
  round_ = round.round;
  removed_ = chosen_ = played_ = 0;
  Show("GiveHokmHand", events);
}

void OnlineHokm::FollowHand(const RoomRoundData& round) {
  if (game_.table.phase == Phase::Trump) {
    if (const auto trump = records::TrumpOf(round.GetKhalType())) Apply(game_.table.hakem, ChooseTrump{*trump});
  }
  ApplyNew(round.removedCards, removed_, [](rules::Card card) { return RemoveCard{card}; });
  ApplyNew(round.chosenCards, chosen_, [this](rules::Card card) {
    if (game_.stock.empty() || (card != game_.stock[0] && card != game_.stock[1])) throw Error("no such card on offer");
    return WantCard{card == game_.stock[0]};
  });
  ApplyNew(round.playCards, played_, [](rules::Card card) { return PlayCard{card}; });
}

TableResult OnlineHokm::End(const RoomMoment& now) {
  const std::array<int, 2> points = Points(now.records.Get<RoomRoundData>());
  return Close({.points = points, .hasWon = points[0] >= game_.settings.winCondition});
}

bool OnlineHokm::Send(const Move& move) {
  RoomCalls& calls = room_.calls;
  const bool isSent = std::visit(
      Overloaded{
          [&](const ChooseTrump& choice) { return calls.SetOrUpdateKhalType(records::KhalOf(choice.trump)); },
          [&](const RemoveCard& put) { return calls.RemoveCard(put.card.Index(), round_); },
          [&](const WantCard& wish) { return calls.ChooseCard(game_.stock[wish.first ? 0 : 1].Index(), round_); },
          [&](const PlayCard& play) { return calls.PlayCard(play.card.Index(), game_.table.SumRound() + 1, round_); }},
      move);
  // A last card has played itself, so it doesn't show that the player is there.
  const bool isLast = game_.hands[0].size() == 1;
  if (isSent && !std::holds_alternative<ChooseTrump>(move) && !isLast) room_.queue.ForgetIdleMoves();
  return isSent;
}

}  // namespace veloria
