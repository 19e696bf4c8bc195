/*
 * Leaves the rules of play to `game_` and translates between it and the records that clients get.
 * A player's call comes in through OnMove, a move by the server through MoveFor. Both use Make,
 * which applies the move, writes its events into `round` and adds up the time to show them, and
 * then SendMoves, which sends `round` and goes on to the next hand or to the end. Hidden cards
 * travel under numbers from `covered`, which is made anew for each deal.
 */
#include "server/games/HokmTable.h"

#include "base/Overloaded.h"
#include "games/hokm/rules/ComputerPlayer.h"
#include "games/records/Cards.h"
#include "games/records/Symbols.h"
#include "games/rules/Guesses.h"
#include "games/rules/Pauses.h"

namespace veloria::server {

using namespace rules::hokm;
namespace pauses = rules::pauses;

namespace {

// In the game for two, players choose their cards from pairs. This is how long the choice from a pair is shown, and how
// long a computer player thinks about it: one second in all, since each hand has 21 pairs.
constexpr Seconds pairShows{0.5}, pairThinks{0.5};

}  // namespace

Properties HokmTable::Create() {
  // In a duel both bounds are 2, so the table has two players whatever was asked for. Otherwise 2
  // becomes 3, and 6 becomes 4.
  meta.playersCount = std::clamp(meta.playersCount, IsDuel() ? 2 : 3, MostSeats());
  meta.roomCondition = std::clamp(meta.roomCondition, 1, 20);
  return CardTable::Create();
}

void HokmTable::OnPreparing() {
  // This deck only finds the hakem, by cards that everybody sees.
  meta.shuffledCards = {{.cardsIndex = records::IndexesOf(NewDeck())}};
}

void HokmTable::OnStarted() {
  // Reorders the cards that decide who becomes the hakem. Clients turn them up in the order of the seats, but take them
  // from the deck in the order in which the players came.
  const int seats = SeatCount();
  const models::List<std::uint8_t>& deck = meta.shuffledCards[0].cardsIndex;
  rules::Cards open;
  // One round of cards after the other, seat by seat. With four seats the second round has `first`
  // = 4, so a seat for which JoinPlaceOf gives 2 gets deck[6]. A last round that is too short for
  // all seats is left out.
  for (int first = 0; first + seats <= rules::deckSize; first += seats) {
    for (int seat = 0; seat < seats; ++seat) open.push_back(rules::Card::At(deck[first + JoinPlaceOf(seat)]));
  }
  // The seat of the last draw becomes the hakem, and the number of draws sets how long clients
  // take to show them.
  const std::vector<rules::Play> draws = DrawHakem(open, seats);
  game_ = Game({.seats = seats, .winCondition = meta.roomCondition, .haveModes = meta.haveSarasAndNaras},
               draws.back().seat);
  DealHand();
  const Pace pace{.shows = Seconds(pauses::BeginningHokm(static_cast<int>(draws.size()), seats) + pauses::rest)};
  // At a table for three people the fourth player is a computer, which sits wherever the people leave a seat. This
  // finds that computer player.
  const auto& seated = meta.orderedRoomOnlinePlayers;
  const auto fourth =
      std::ranges::find_if(seated, [&](const auto& player) { return !Find(players.onlinePlayers, player.playerId); });
  if (fourth == seated.end()) return Push(pace, meta, round);
  players.onlinePlayers.push_back(*fourth);
  Push(pace, meta, round, players);
}

// This clears the last hand from `round`, so its final moves must have been sent before. The new
// points are written only here, so the message that ends a hand still carries the score from
// before it, unless the game is over.
void HokmTable::DealHand() {
  const auto& table = game_.table;
  const rules::Cards deck = NewDeck();
  game_.Deal(deck);
  covered = {};
  covered.Add(deck);
  ShowCards();
  ++round.round;
  round.currentSymbol = NameOf(models::KhalType::WaitingForHokm);
  round.hakemPlayerId = round.nextPlayerId = PlayerAt(table.hakem);
  round.playCards = round.removedCards = round.chosenCards = {};
  round.teamASetScore = round.teamBSetScore = 0;
  round.isChoosingCardStarted = round.isDuelStarted = false;
  WriteScore();
}

void HokmTable::ShowCards() {
  for (int seat = 0; seat < SeatCount(); ++seat) {
    covered.Show(game_.hands[seat], seat);
    covered.Show(game_.Offer(seat), seat);
  }
}

void HokmTable::WriteScore() {
  round.teamARoundScore = game_.table.points[0];
  round.teamBRoundScore = game_.table.points[1];
}

void HokmTable::OnMove(int seat, const RoomCall& call) {
  std::optional<rules::hokm::Move> move;
  if (call.name == "OnChooseHokm") {
    if (const auto trump = records::TrumpOf(static_cast<models::KhalType>(call.Number(1)))) move = ChooseTrump{*trump};
  } else if (const auto card = records::CardAt(covered.CardOf(call.Read<models::PlayCard>(0).cardIndex))) {
    // The pair on offer is the first two cards of the stock: place 0 becomes WantCard{true}, place
    // 1 WantCard{false}. A card that isn't in the stock gets the stock's size as its place.
    const auto offered = std::ranges::find(game_.stock, *card) - game_.stock.begin();
    if (call.name == "OnPlayCard") move = PlayCard{*card};
    if (call.name == "OnChooseRemoveCard") move = RemoveCard{*card};
    if (call.name == "OnChooseCard" && offered < 2) move = WantCard{offered == 0};
  }
  if (!move || !game_.IsLegal(seat, *move)) return;
  Pace pace;
  Make(seat, *move, nullptr, pace);
  SendMoves(pace);
}

void HokmTable::MoveFor(int seat, const models::Text& author) {
  Pace pace;
  // A seat can have several cards to remove in a row. They all go out in one message.
  do {
    Make(seat, ChooseMove(game_, seat), author, pace);
  } while (game_.table.phase == Phase::Remove && IsOnTurn(seat));
  SendMoves(pace);
}

void HokmTable::Make(int seat, const rules::hokm::Move& move, const models::Text& author, Pace& pace) {
  const auto& table = game_.table;
  // Apply has finished the whole move before the first event is handled, so `table` shows the
  // state after the move in each branch below.
  for (const Event& event : game_.Apply(seat, move)) {
    std::visit(Overloaded{
                   [&](const TrumpChosen& chosen) {
                     round.currentSymbol = NameOf(records::KhalOf(chosen.trump));
                     pace.shows += Seconds(IsDuel() ? 1 : pauses::DealingAfterTrump() + pauses::rest);
                     pace.after = apart;
                   },
                   [&](const CardRemoved& removed) {
                     // The covered number keeps the other player from learning which card this
                     // was. A played card is open, so it goes out under its real index.
                     round.removedCards.push_back(CardBy(seat, covered.NumberOf(removed.card.Index()), 0, author));
                     pace.shows += Seconds(0.5);
                   },
                   [&](const PairTaken& pair) {
                     round.nextPlayerId = PlayerAt(table.turn);
                     round.chosenCards.push_back(CardBy(seat, covered.NumberOf(pair.taken.Index()), 0, author));
                     pace.shows += pairShows + Seconds(table.phase == Phase::Play ? 1 : 0);
                   },
                   [&](const CardPlayed& played) {
                     round.nextPlayerId = PlayerAt(table.turn);
                     // Tricks count from 1. With two tricks taken, a card that leaves the trick
                     // open gets 2 + 1 = 3. The card that completes it finds SumRound() at 3 and
                     // the trick empty, and gets 3 as well.
                     const int trick = table.SumRound() + (table.trick.empty() ? 0 : 1);
                     round.playCards.push_back(CardBy(seat, played.card.Index(), trick, author));
                     pace.shows += Seconds(pauses::cardFlies);
                   },
                   [&](const TrickTaken&) {
                     round.teamASetScore = table.tricks[0];
                     round.teamBSetScore = table.tricks[1];
                     pace.shows += Seconds(pauses::TakingTrick() + pauses::rest);
                   },
                   [&](const HandEnded& hand) {
                     int left = 0;
                     for (const rules::Cards& cards : game_.hands) left += static_cast<int>(cards.size());
                     pace.shows += Seconds(pauses::EndingHokmHand(table.tricks[hand.team], left));
                     covered.ShowAll();  // all that is left in the hands is laid open
                   },
                   [](const auto&) {},
               },
               event);
  }
  if (IsDuel()) {
    // Both are false in Trump and Remove, only the first is true in Choose, and both are true
    // afterwards.
    round.isChoosingCardStarted = table.phase != Phase::Trump && table.phase != Phase::Remove;
    round.isDuelStarted = round.isChoosingCardStarted && table.phase != Phase::Choose;
  }
}

Seconds HokmTable::ComputerThinks() const {
  if (game_.table.phase == Phase::Choose) return pairThinks;
  return std::max(CardTable::ComputerThinks(), Seconds(rules::TimeToLook(game_.table.LastBlow())));
}

void HokmTable::SendMoves(const Pace& pace) {
  const auto& table = game_.table;
  ShowCards();
  Push(pace, round);
  if (table.phase == Phase::Over) {
    WriteScore();
    EndWith({.after = apart}, table.points[0] > table.points[1] ? 0 : 1);
  } else if (table.phase == Phase::Deal) {
    DealHand();
    Push({.shows = Seconds(pauses::DealingForHakem(SeatCount())), .after = Seconds(3)}, round);
  }
}

std::optional<int> HokmTable::PrizeFor(const models::RoomPlayerPrediction& guess) const {
  const auto& table = game_.table;
  // Guesses close when a team is one point short of the goal: with a room condition of 7 they are
  // open at 5 points, since 5 + 1 < 7, but not at 6. Within a hand they close once a team has
  // `hokmTricks` tricks.
  const int mostPoints = std::max(table.points[0], table.points[1]);
  const bool isOpen = !IsDuel() && table.phase == Phase::Play && round.round <= meta.lastPredictRound &&
                      mostPoints + 1 < meta.roomCondition &&
                      std::max(table.tricks[0], table.tricks[1]) < rules::guesses::hokmTricks;
  return isOpen ? std::optional(PrizeByScore(guess)) : std::nullopt;
}

}  // namespace veloria::server
