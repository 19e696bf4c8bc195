/*
 * Runs a game for four seats by keeping two things in step: `game_`, which knows the rules, and
 * the `round` record, which the clients are sent. A move arrives through `OnMove` from a client or
 * through `MoveFor` from the computer. `Make` then applies it to `game_` and turns the resulting
 * events into entries of the record. `SendMoves` must follow, since it pushes the record and
 * compares the new phase of the rules with the stage that clients were told last, to find out
 * which stages, results or new deal come next.
 */
#include "server/games/ShelemTable.h"

#include "base/Overloaded.h"
#include "games/records/Cards.h"
#include "games/records/Shelem.h"
#include "games/records/Symbols.h"
#include "games/rules/Guesses.h"
#include "games/rules/Pauses.h"
#include "games/shelem/rules/ComputerPlayer.h"

namespace veloria::server {

using namespace rules::shelem;
namespace pauses = rules::pauses;
using models::ObligateType;
using models::ShelemGameState;

namespace {

// Turns the bid that a player's client has sent into a move; gives none when the bid makes no sense.
std::optional<Obligate> ReadBid(const models::ShelemObligation& bid) {
  // Passing and bidding shelem become plain numbers here, so the value sent along with them is
  // ignored. An ordinary bid must be above 0, or it would turn into a pass.
  if (bid.type == ObligateType::Pass) return Obligate{0};
  if (bid.type == ObligateType::Shelem) return Obligate{shelemBid};
  return bid.type == ObligateType::Obligate && bid.value > 0 ? std::optional(Obligate{bid.value}) : std::nullopt;
}

}  // namespace

Properties ShelemTable::Create() {
  meta.playersCount = 4;
  // This number becomes the game's `winCondition` in `OnStarted`, so 0 or a negative value is
  // raised to 1.
  meta.roomCondition = std::max(meta.roomCondition, 1);
  return CardTable::Create();
}

// The settings are copied from `meta` once, so later changes to `meta` don't reach the running
// game.
void ShelemTable::OnStarted() {
  game_ = Game({.winCondition = meta.roomCondition,
                .haveYasa = meta.haveYasaInShelem,
                .haveScoreDifference = meta.haveScoreDifferenceInShelem});
  DealHand({.shows = Seconds(pauses::goalIsRead + pauses::DealingShelem() + pauses::rest)});
}

// Starts a hand and clears what the record still holds of the one before. Clients get two pushes,
// first the fresh deal as `PreObligation` and then the opening of the auction.
void ShelemTable::DealHand(Pace pace) {
  const int first = services_.chance.lot(4);
  const rules::Cards deck = NewDeck();
  game_.Deal(deck, first);
  // The last hand may have ended with all cards shown, so the new deck needs a fresh start.
  // `ShowHands` reads `game_.hands` and therefore has to come after `Deal`.
  covered = {};
  covered.Add(deck);
  ShowHands();
  for (double& each : caution_) each = random.Range(0.0f, 1.0f);
  round.currentSymbol = NameOf(models::KhalType::WaitingForHokm);
  round.hakemPlayerId = std::string();
  round.nextPlayerId = round.shelemData->firstShufflePlayer = PlayerAt(first);
  round.playCards = round.removedCards = {};
  round.teamARoundScore = round.teamBRoundScore = 0;
  round.shelemData->gameState = ShelemGameState::PreObligation;
  round.shelemData->currentRoundObligations = {};
  round.shelemData->roundObligateValue = 0;
  Push(pace, meta, round);
  PushStage(ShelemGameState::Obligation, {.after = apart});
}

// Runs again before each push of moves, since a move can change what a seat holds.
void ShelemTable::ShowHands() {
  for (int seat = 0; seat < SeatCount(); ++seat) covered.Show(game_.hands[seat], seat);
}

// The stage stays in the record after the push, where `SendMoves` later reads it as the last one
// told.
void ShelemTable::PushStage(ShelemGameState stage, Pace pace) {
  round.shelemData->gameState = stage;
  Push(pace, round);
}

// A card arrives as the number it has in `covered`, and must be translated before the rules can
// judge it. A call with another name, or a number without a card, leaves `move` empty and is
// dropped.
void ShelemTable::OnMove(int seat, const RoomCall& call) {
  std::optional<Move> move;
  if (call.name == "OnPlayerObligate") {
    move = ReadBid(call.Read<models::ShelemObligation>(0));
  } else if (const auto card = records::CardAt(covered.CardOf(call.Read<models::PlayCard>(0).cardIndex))) {
    if (call.name == "OnPlayerRemoveCard") move = RemoveCard{*card};
    if (call.name == "OnPlayCard") move = PlayCard{*card};
  }
  // `Make` applies a move without checking it, so illegal ones have to stop here.
  if (!move || !game_.IsLegal(seat, *move)) return;
  Pace pace;
  Make(seat, *move, nullptr, pace);
  SendMoves(pace);
}

void ShelemTable::MoveFor(int seat, const models::Text& author) {
  Pace pace;
  const bool isBidding = game_.table.phase == Phase::Obligation;
  // An idle person passes, since nobody should bid in their place.
  const bool passes = isBidding && !IsLeftToComputer(seat);
  if (isBidding) {
    // With a caution of 0.3, a strength of 0.5 makes the seat bold and one of 0.2 doesn't. A
    // strength of 0 or less is never bold, as caution is never below 0.
    const bool isBold = caution_[seat] < StrengthAt(seat);
    Make(seat, passes ? Move{Obligate{0}} : MoveInRoom(game_, seat, isBold, random), author, pace);
    return SendMoves(pace);
  }
  // Putting cards away takes one move for each card, and all that remain are made in one go and
  // sent together. With two cards left the loop runs twice and `pace` grows by two pauses. In
  // other phases it runs once.
  do {
    Make(seat, ChooseMove(game_, seat), author, pace);
  } while (game_.table.phase == Phase::SelectFourCard);
  SendMoves(pace);
}

void ShelemTable::Make(int seat, const Move& move, const models::Text& author, Pace& pace) {
  const auto& table = game_.table;
  // Everybody is told the numbers of the cards that the hakem puts away, but not which of them have lain on the table.
  if (table.phase == Phase::SelectFourCard && table.played.empty()) covered.Mix(game_.hands[seat], random);
  // `table` is a reference, so from here on it shows the state after the move. The check above
  // needs the state before it.
  const Events events = game_.Apply(seat, move);
  round.nextPlayerId = PlayerAt(table.turn);
  for (const Event& event : events) {
    std::visit(Overloaded{
                   [&](const Obligated& bid) {
                     round.shelemData->currentRoundObligations.push_back(records::BidOf(PlayerAt(seat), bid.value));
                     // When the bidding is over, the last bidder is named as the next player, too: clients would ask
                     // anybody else for another bid.
                     if (table.phase != Phase::Obligation) round.nextPlayerId = PlayerAt(seat);
                     const float seen = bid.value == shelemBid ? pauses::shelemIsSeen : pauses::bidIsSeen;
                     pace = {.shows = Seconds(seen + pauses::link), .after = apart, .foreseen = thinksMeanwhile};
                   },
                   [&](const CardRemoved& removed) {
                     // The card's number in `covered` is recorded, not its real index as for a
                     // played card below, so the record doesn't reveal what was put away.
                     round.removedCards.push_back(CardBy(seat, covered.NumberOf(removed.card.Index()), 1, author));
                     pace.shows += Seconds(pauses::cardIsPutAway);
                   },
                   [&](const TrumpChosen& chosen) { round.currentSymbol = NameOf(records::KhalOf(chosen.trump)); },
                   [&](const CardPlayed& played) {
                     // The number of the trick to which the card belongs. It begins at 2, since the cards that the
                     // hakem, the highest bidder, has put away count as the first trick.
                     const int trick = table.SumRound() + (table.trick.empty() ? 1 : 2);
                     // In the first trick the first three cards get 0 + 2. After the fourth, the
                     // trick is already counted and empty, so that card gets 1 + 1, which is 2
                     // again.
                     round.playCards.push_back(CardBy(seat, played.card.Index(), trick, author));
                     pace.shows += Seconds(pauses::cardFlies + 0.1);
                   },
                   [&](const TrickTaken&) { pace.shows += Seconds(pauses::TakingTrick() + pauses::rest); },
                   [&](const PointsTaken&) {
                     round.teamARoundScore = table.roundScores[0];
                     round.teamBRoundScore = table.roundScores[1];
                   },
                   [&](const HandEnded&) { covered.ShowAll(); },
                   [&](const GameOver& over) { winner_ = over.team; },
                   [](const auto&) {},
               },
               event);
  }
}

void ShelemTable::SendMoves(const Pace& pace) {
  const auto& table = game_.table;
  // Read before any new stage is pushed: the phase has moved on already, and the difference
  // between the two tells what is due. A card in the middle of a hand matches no case below, so
  // nothing follows it.
  const ShelemGameState stage = round.shelemData->gameState;
  ShowHands();
  Push(pace, round);
  if (table.phase == Phase::SelectFourCard && stage == ShelemGameState::Obligation) {
    // The push above may have named the last bidder, who can be somebody who passed. Now the hakem
    // has to act.
    round.hakemPlayerId = round.nextPlayerId = PlayerAt(*table.hakem);
    round.shelemData->roundObligateValue = table.bid;
    const float seen = pauses::TakingWidow(!IsLeftToComputer(*table.hakem));
    PushStage(ShelemGameState::AppendTableCards,
              {.shows = Seconds(seen + pauses::link), .after = apart, .foreseen = thinksMeanwhile});
    // The branch below waits for exactly this stage before it opens the play.
    PushStage(ShelemGameState::RemoveHandCards, {.after = apart});
  } else if (table.phase == Phase::PlayCard && stage == ShelemGameState::RemoveHandCards) {
    PushStage(ShelemGameState::PlayCards, {.shows = Seconds(pauses::link), .after = apart});
  } else if (table.phase == Phase::Deal && stage == ShelemGameState::Obligation) {
    // The auction ended without a hand to play. This case must come before the next one, which
    // would write a result and count the round.
    DealHand({.shows = Seconds(pauses::redealIsRead + pauses::DealingShelem() + pauses::rest), .after = apart});
  } else if (table.phase == Phase::Deal || table.phase == Phase::Over) {
    // Has to happen before `DealHand` replaces the hand's data, and before the round number goes
    // up, since the result is stored under the number of the finished round.
    WriteResult();
    if (table.phase == Phase::Over) {
      PushStage(ShelemGameState::ShowRoundResult, {.after = apart});
      PushStage(ShelemGameState::ShowGameResult, {.after = apart});
      return EndWith({.after = apart}, winner_);
    }
    PushStage(ShelemGameState::ShowRoundResult, {.shows = Seconds(pauses::shelemResultIsRead), .waits = true});
    ++round.round;
    // The next deal comes while the scores are shown, so that whoever closes them early waits for nothing.
    DealHand({.shows = Seconds(pauses::shelemScoresAreSeen + pauses::DealingShelem()), .waits = true});
  }
}

// Works out the finished hand once more from the table's scores, hakem and bid. There must be a
// hakem.
void ShelemTable::WriteResult() {
  const auto& table = game_.table;
  const HandEnded hand = CalculateHandScore(table.roundScores, *table.hakem, table.bid, game_.settings.haveYasa);
  round.shelemData->allRoundsScore.push_back(records::ToRecord(hand, round.round));
  round.shelemData->teamATotalScore = table.totalScores[0];
  round.shelemData->teamBTotalScore = table.totalScores[1];
}

// The prize is the same whichever side is guessed. With a `lastPredictRound` of 2, guesses are
// open in hands 0 and 1, each time until `shelemTricks` is reached. No value means that the guess
// is refused.
std::optional<int> ShelemTable::PrizeFor(const models::RoomPlayerPrediction&) const {
  // Hands are counted from 0 here.
  const bool isOpen = meta.predictAmount > 0 && round.round < meta.lastPredictRound &&
                      game_.table.SumRound() < rules::guesses::shelemTricks;
  return isOpen ? std::optional(meta.predictAmount) : std::nullopt;
}

}  // namespace veloria::server
