/*
 * Replays a Hokm hand from the room's records. Begin sets up the seats; then each Follow deals a
 * new hand if the round number has changed, and feeds the recorded cards that are still unknown to
 * the local game. The resulting events go to the screen through the room's queue. The player's own
 * move is only sent to the server by Play; it changes the local game when it comes back in the
 * records.
 */
#include "online/hokm/OnlineHokm.h"

#include "base/Overloaded.h"
#include "online/core/DebugUtil.h"
#include "online/room/Decks.h"
#include "records/Cards.h"
#include "records/Symbols.h"

namespace veloria {

using namespace rules::hokm;
using models::RoomRoundData;

namespace {

constexpr const char* name = "OnlineHokm";

}  // namespace

// --- The table ---

void OnlineHokm::Begin(const RoomMoment& now, bool isRejoin) {
  const RoomView room(now);
  roomId_ = now.roomId;
  me_ = now.localPlayerId;
  isVisitor_ = room.IsVisitor();
  const auto& ordered = room.meta.orderedRoomOnlinePlayers;
  const auto mine = std::ranges::find(ordered, me_, &models::RoomOnlinePlayer::playerId);
  const std::ptrdiff_t place = mine == ordered.end() ? 0 : mine - ordered.begin();
  // The players' places alternate between team A and team B. At an odd place the player belongs to
  // team B, so Points swaps the scores to put their own team first. A visitor who isn't in the
  // list counts as place 0 and sees team A first.
  isSwapped_ = place % 2 == 1;

  HokmScreen::Start start{.isVisitor = isVisitor_};
  for (const RoomView::TableSeat& seat : room.TableSeats()) {
    seats_.push_back(seat.player->playerId);
    start.players.push_back(*seat.player);
  }
  if (seats_.size() != 2 && seats_.size() != 4) throw Error("Hokm has no table for so many players");
  game_ = Game({.seats = static_cast<int>(seats_.size()),
                .winCondition = room.meta.roomCondition,
                .haveModes = room.meta.haveSarasAndNaras});
  if (!isRejoin) start.draws = DrawHakem(room.meta);
  room_.queue.Add("InitStartGame",
                  [this, start = std::move(start)](ActionPipe::Turn turn) { screen_.Begin(start, std::move(turn)); });
}

// Puts the first deck into the order that the rules expect, which is by seat, starting with
// whoever came first. With seats A, B, C, D and the order of coming A, C, B, D, the second card
// drawn is B's: B came third, so it is deck[2]. In the next pass B gets deck[6].
std::vector<rules::Play> OnlineHokm::DrawHakem(const models::RoomMetaData& meta) const {
  // The first deck goes round in the order of coming, not of the seats.
  std::vector<const models::RoomOnlinePlayer*> came;
  for (const auto& player : meta.orderedRoomOnlinePlayers) came.push_back(&player);
  std::ranges::stable_sort(came, {}, &models::RoomOnlinePlayer::firstJoinOrder);
  const int first = SeatOf(came.front()->playerId);
  const rules::Cards deck = ToDeck(meta.shuffledCards, 0);
  rules::Cards drawn;
  for (std::size_t i = 0; i < deck.size(); ++i) {
    // The index of the first card in this pass round the table. The deck must divide evenly among
    // the seats, or the last pass could reach beyond its end.
    const std::size_t pass = i / seats_.size() * seats_.size();
    const std::string& seated = seats_[(static_cast<std::size_t>(first) + i) % seats_.size()];
    const auto place = std::ranges::find(came, seated, [](const auto* player) { return player->playerId; });
    drawn.push_back(deck[pass + static_cast<std::size_t>(place - came.begin())]);
  }
  return rules::hokm::DrawHakem(drawn, static_cast<int>(seats_.size()), first);
}

int OnlineHokm::SeatOf(const std::string& playerId) const {
  const auto found = std::ranges::find(seats_, playerId);
  if (found == seats_.end()) throw Error("Nobody at the table is " + playerId);
  return static_cast<int>(found - seats_.begin());
}

std::array<int, 2> OnlineHokm::Points(const RoomRoundData& round) const {
  std::array points{round.teamARoundScore, round.teamBRoundScore};
  if (isSwapped_) std::swap(points[0], points[1]);
  return points;
}

// --- What the records tell ---

void OnlineHokm::Follow(const RoomMoment& now) {
  const RoomRoundData& round = now.records.Get<RoomRoundData>();
  // Any news from the room ends the wait for an answer, so that the player can move again.
  isWaiting_ = false;
  if (round.round == 0) return;
  const auto follow = [&] {
    if (round.round != round_) DealHand(now, round);
    FollowHand(round);
  };
  if (DebugUtil::Guard(name, "Follow", follow)) return;
  // Following failed, so the hand is rebuilt from its first card. Round 0 forces DealHand to run,
  // and the phase Over makes it start a fresh game. This second attempt isn't guarded: if it fails
  // too, the error reaches the caller.
  round_ = 0;
  game_.table.phase = Phase::Over;
  follow();
}

void OnlineHokm::DealHand(const RoomMoment& now, const RoomRoundData& round) {
  const std::array<int, 2> points = Points(round);
  const int hakem = SeatOf(round.hakemPlayerId);
  // Deck 0 served to draw the hakem, and each finished hand uses up one more: at 3 to 2 this hand
  // is dealt from deck 6.
  const rules::Cards deck = ToDeck(now.records.Get<models::RoomMetaData>().shuffledCards, points[0] + points[1] + 1);
  // If the last hand was followed to its end, the local game has already worked out the same score
  // and hakem. Otherwise the records win.
  if (game_.table.phase != Phase::Deal || game_.table.points != points || game_.table.hakem != hakem) {
    if (round_ != 0) DebugUtil::LogError(name, "DealHand", "the hand before this one was not seen to its end");
    game_ = Game(game_.settings, hakem);
    game_.table.points = points;
  }
  const Events events = game_.Deal(deck);
  round_ = round.round;
  // The records list the cards of one hand only, so the counts start again with it.
  removed_ = chosen_ = played_ = 0;
  Show("GiveHokmHand", events);
}

// Applies the news in the order of the game: trump, cards put away, cards chosen from the stock,
// cards played. The records keep these in separate lists, so the order between them comes from
// here.
void OnlineHokm::FollowHand(const RoomRoundData& round) {
  if (game_.table.phase == Phase::Trump) {
    if (const auto trump = records::TrumpOf(round.GetKhalType())) Apply(game_.table.hakem, ChooseTrump{*trump});
  }
  ApplyNew(round.removedCards, removed_, true, [](rules::Card card) { return RemoveCard{card}; });
  ApplyNew(round.chosenCards, chosen_, true, [this](rules::Card card) {
    // The record names the card that was taken, while the rules ask whether it was the first of
    // the two on offer.
    if (game_.stock.empty() || (card != game_.stock[0] && card != game_.stock[1])) throw Error("no such card on offer");
    return WantCard{card == game_.stock[0]};
  });
  ApplyNew(round.playCards, played_, false, [](rules::Card card) { return PlayCard{card}; });
}

// Applies the cards beyond the first `known`: with 5 known and 7 recorded, those at index 5 and 6.
// An error thrown here makes Follow rebuild the hand.
template <typename ToMove>
void OnlineHokm::ApplyNew(const models::List<models::PlayCard>& cards, std::size_t& known, bool isOwnWordCounted,
                          ToMove toMove) {
  if (cards.size() < known) throw Error("cards were taken back");
  while (known < cards.size() && !room_.queue.HasToGo()) {
    const models::PlayCard& card = cards[known];
    if (card.playedAs == me_ && !isVisitor_) {
      // A card played by the room itself, in the local player's name, is an idle move. When
      // CountIdleMove returns false, the card stays unapplied and uncounted.
      if (card.playedBy == roomId_) {
        if (!room_.queue.CountIdleMove()) return;
      } else if (isOwnWordCounted && room_.queue.IsEmpty()) {
        room_.queue.ForgetIdleMoves();
      }
    }
    const std::optional<rules::Card> played = records::CardAt(card.cardIndex);
    if (!played) throw Error("There is no card " + std::to_string(card.cardIndex));
    Apply(SeatOf(card.playedAs), toMove(*played));
    // Counted only after the move has succeeded, so that `known` matches what the game has really
    // taken in.
    ++known;
  }
}

void OnlineHokm::Apply(int seat, const Move& move) { Show("Cards", game_.Apply(seat, move)); }

void OnlineHokm::Show(const char* kind, Events events) {
  // The queue may run this later, when game_ has moved on, so the step carries its own copy of the
  // game as it stood right after these events.
  room_.queue.Add(kind, [this, game = game_, events = std::move(events)](ActionPipe::Turn turn) {
    screen_.Show(game, events, std::move(turn));
  });
}

TableResult OnlineHokm::End(const RoomMoment& now) {
  TableResult result{.points = Points(now.records.Get<RoomRoundData>()), .isVisitor = isVisitor_};
  result.hasWon = result.points[0] >= game_.settings.winCondition;
  room_.queue.Add("EndGame", [this, result](ActionPipe::Turn turn) { screen_.End(result, std::move(turn)); });
  return result;
}

// --- The player's own moves ---

std::vector<Move> OnlineHokm::LegalMoves() const {
  // Seat 0 is the local player. Nothing is offered while the queue still has steps to show,
  // because the table then lags behind game_.
  if (isVisitor_ || isWaiting_ || round_ == 0 || !room_.queue.IsEmpty() || !room_.CanPlay()) return {};
  return game_.LegalMoves(0);
}

bool OnlineHokm::Play(const Move& move) {
  const std::vector<Move> moves = LegalMoves();
  if (std::ranges::find(moves, move) == moves.end()) return false;
  RoomCalls& calls = room_.calls;
  // If the call fails, isWaiting_ stays false and the player can try again at once.
  isWaiting_ = std::visit(
      Overloaded{
          [&](const ChooseTrump& choice) { return calls.SetOrUpdateKhalType(records::KhalOf(choice.trump)); },
          [&](const RemoveCard& put) { return calls.RemoveCard(put.card.Index(), round_); },
          [&](const WantCard& wish) { return calls.ChooseCard(game_.stock[wish.first ? 0 : 1].Index(), round_); },
          [&](const PlayCard& play) { return calls.PlayCard(play.card.Index(), game_.table.SumRound() + 1, round_); }},
      move);
  if (isWaiting_ && !std::holds_alternative<ChooseTrump>(move)) room_.queue.ForgetIdleMoves();
  return isWaiting_;
}

}  // namespace veloria
