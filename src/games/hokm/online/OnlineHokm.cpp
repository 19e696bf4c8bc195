/*
 * Follows an online game of Hokm by repeating the room's records through the rules. When the round
 * number changes, Follow sets up a new game with the recorded hakem and points; PlayHand then goes
 * through the hand from the deal to the latest card. Send passes the player's own moves to the
 * room and leaves the game unchanged.
 */
#include "games/hokm/online/OnlineHokm.h"

#include "base/Overloaded.h"
#include "games/records/Symbols.h"

namespace veloria {

using namespace rules::hokm;
using models::RoomRoundData;

// --- The table ---

void OnlineHokm::Begin(const RoomMoment& now, bool isRejoin) {
  const RoomView room(now);
  seats_ = OnlineSeats(room);
  if (seats_.ids.size() != 2 && seats_.ids.size() != 4) throw Error("Hokm has no table for so many players");
  game_ = Game({.seats = static_cast<int>(seats_.ids.size()),
                .winCondition = room.meta.roomCondition,
                .haveModes = room.meta.haveSarasAndNaras});
  // A player who comes back gets an empty list, so there is no drawing of the hakem to show.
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
    // Each row of the deck has one card per seat, placed by the order of joining. With four seats
    // and i = 5, the row starts at 4; if the player on that seat joined third, they get card 4 + 2
    // = 6.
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
  if (round.round != round_) {
    Game start(game_.settings, seats_.SeatOf(round.hakemPlayerId));
    start.table.points = Points(round);
    // The points before the hand select the deck: 1 at 0:0, 4 at 2:1. The number is kept for the
    // whole hand.
    deck_ = start.table.points[0] + start.table.points[1] + 1;
    StartHand(std::move(start));
    round_ = round.round;
  }
  const SeenCards cards(now.records);
  Repeat(cards, [&] { PlayHand(cards.Deck(deck_), round); });
}

// The game must stand before the deal, or Deal throws. The order of the steps is that of the
// phases, because the rules accept each kind of move only in its own phase.
void OnlineHokm::PlayHand(const rules::Cards& deck, const RoomRoundData& round) {
  Step("GiveHokmHand", game_.Deal(deck));
  if (const auto trump = records::TrumpOf(round.GetKhalType())) Apply(game_.table.hakem, ChooseTrump{*trump});
  ApplyAll(round.removedCards, [](rules::Card card) { return RemoveCard{card}; });
  ApplyAll(round.chosenCards, [this](rules::Card card) {
    // Without this check, any card other than the first would pass for a wish for the second one.
    if (game_.stock.empty() || (card != game_.stock[0] && card != game_.stock[1])) throw Error("no such card on offer");
    return WantCard{card == game_.stock[0]};
  });
  ApplyAll(round.playCards, [](rules::Card card) { return PlayCard{card}; });
}

TableResult OnlineHokm::End(const RoomMoment& now) {
  // The final score is read from the record, not from the repeated game.
  const std::array<int, 2> points = Points(now.records.Get<RoomRoundData>());
  return Close({.points = points, .hasWon = points[0] >= game_.settings.winCondition});
}

bool OnlineHokm::Send(const Move& move) {
  RoomCalls& calls = room_.calls;
  // Sending doesn't take the card out of the hand, so a size of 1 below means that this was the
  // last card.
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
