#include "server/games/FourStonesTable.h"

#include "games/fourstones/rules/ComputerPlayer.h"
#include "games/records/Cards.h"
#include "games/records/FourStones.h"
#include "games/rules/Guesses.h"
#include "games/rules/Pauses.h"

namespace veloria::server {

using namespace rules::fourstones;
using rules::TeamOf;
namespace pauses = rules::pauses;

Properties FourStonesTable::Create() {
  meta.playersCount = meta.playersCount == 2 ? 2 : 4;
  meta.roomCondition = std::clamp(meta.roomCondition, 1, 255);
  return CardTable::Create();
}

bool FourStonesTable::IsOnTurn(int seat) const {
  return seat == game_.table.turn && (game_.table.phase == Phase::Play || game_.table.phase == Phase::Choose);
}

void FourStonesTable::OnStarted() {
  game_ = Game({.seats = SeatCount(), .rounds = meta.roomCondition}, services_.chance.lot(SeatCount()));
  round.fourStoneData.emplace();
  round.currentSymbol = NameOf(models::StoneType::Undefined1);
  DealRound();
  Push({.shows = Seconds(pauses::DealingRound(SeatCount()) + pauses::rest)}, meta, round);
}

void FourStonesTable::DealRound() {
  const rules::Cards deck = NewDeck();
  game_.Deal(deck);
  // Jacks may not lie open on the table when the game begins, so they are moved to the bottom of the stock. Then the
  // stock is shuffled again, since the last player would otherwise get all of them.
  if (!std::equal(game_.stock.begin(), game_.stock.end(), deck.begin())) random.Shuffle(game_.stock);
  won_ = {};
  round.round = static_cast<std::uint8_t>(game_.table.round);
  round.hakemPlayerId = PlayerAt(game_.table.hakem);
  models::FourStoneData& data = *round.fourStoneData;
  data.showRoundResult = false;
  data.playCards = {};
  data.tableCards = {};
  for (const rules::Card card : game_.table.cards) {
    data.tableCards.push_back({.cardIndex = static_cast<std::uint8_t>(card.Index()), .setIndex = 1});
  }
  WriteHands();
  WriteWon();
}

void FourStonesTable::WriteHands() {
  models::FourStoneData& data = *round.fourStoneData;
  data.playersData.clear();
  covered = {};
  for (int seat = 0; seat < SeatCount(); ++seat) {
    data.playersData.push_back({.playerId = PlayerAt(seat), .hand = covered.Add(game_.hands[seat], seat)});
  }
  data.isLastSet = game_.table.IsLastSet();
  round.teamASetScore = game_.table.set;
  round.nextPlayerId = PlayerAt(game_.table.turn);
}

void FourStonesTable::WriteWon() {
  round.fourStoneData->fourStoneRoundScores = {};
  for (const int team : {0, 1}) {
    round.fourStoneData->fourStoneRoundScores[TeamTypeOf(team)] = records::ToRecord(won_[team]);
  }
}

void FourStonesTable::OnMove(int seat, const RoomCall& call) {
  std::optional<Move> move;
  if (call.name == "OnPlayCard") {
    if (const auto card = records::CardAt(call.Read<models::FourStonePlayCard>(0).cardIndex)) {
      move = rules::PlayCard{*card};
    }
  } else if (call.name == "OnCheckCards") {
    TakeCards wish;
    for (const auto& card : call.Read<models::FourStoneCheckCardsData>(0).cardsData) {
      if (const auto wanted = records::CardAt(card.index)) wish.cards.push_back(*wanted);
    }
    move = std::move(wish);
  }
  if (move && game_.IsLegal(seat, *move)) Make(seat, *move, nullptr);
}

void FourStonesTable::MoveFor(int seat, const models::Text& author) {
  do {
    Make(seat, ChooseMove(game_, seat), author);
  } while (game_.table.phase == Phase::Choose);
}

void FourStonesTable::Make(int seat, const Move& move, const models::Text& author) {
  const Events events = game_.Apply(seat, move);
  if (const auto* played = Find<CardPlayed>(events)) PushCard(seat, played->card, author);
  if (game_.table.phase == Phase::Choose) return;
  PushTurn(seat, events);
  if (Find<SetStarted>(events)) {
    WriteHands();
    Push({.shows = Seconds(pauses::DealingSet(SeatCount()) + pauses::rest), .after = apart}, round);
  } else if (Find<RoundEnded>(events)) {
    PushResult(events);
  }
}

void FourStonesTable::PushCard(int seat, rules::Card card, const models::Text& author) {
  lastCard_ = card;
  const auto index = static_cast<std::uint8_t>(card.Index());
  models::FourStoneData& data = *round.fourStoneData;
  std::erase(data.playersData.at(seat).hand, covered.NumberOf(index));
  const models::FourStonePlayCard played{.playedAs = PlayerAt(seat),
                                         .playedBy = author,
                                         .nextPlayer = PlayerAt(game_.table.NextSeat(seat)),
                                         .cardIndex = index,
                                         .setIndex = static_cast<std::uint8_t>(round.teamASetScore)};
  data.tableCards.push_back(played);
  data.playCards.push_back(played);
  // The played card is sent before the turn passes to the next player, since clients take the card from the player
  // whose turn it is. The next message changes the turn.
  Push({.shows = Seconds(pauses::stoneIsSeen + pauses::link), .after = apart, .foreseen = thinksMeanwhile}, round);
}

void FourStonesTable::PushTurn(int seat, const Events& events) {
  Pace pace{.after = apart, .foreseen = thinksMeanwhile};
  const auto* taken = Find<CardsTaken>(events);
  // If the player has captured cards, adds them to their team's pile. The cards that are left on the table at the end
  // of a round are reported by the same kind of event, but aren't added here; they may be the last played card alone.
  if (taken && taken->cards.size() > 1 && taken->cards.front() == lastCard_) {
    pace.shows = Seconds(pauses::Capturing() + (Find<Soor>(events) ? pauses::Sweeping() : 0));
    Won& won = won_[TeamOf(seat)];
    won.cards.insert(won.cards.end(), taken->cards.begin(), taken->cards.end());
    if (Find<Soor>(events)) ++won.soors;
    WriteWon();
    std::erase_if(round.fourStoneData->tableCards, [&](const models::FourStonePlayCard& card) {
      return std::ranges::find(taken->cards, rules::Card::At(card.cardIndex)) != taken->cards.end();
    });
  }
  round.nextPlayerId = PlayerAt(game_.table.NextSeat(seat));
  Push(pace, round);
}

void FourStonesTable::PushResult(const Events& events) {
  const auto& table = game_.table;
  // Writes down what both teams have won in the whole round, including the cards that were left on the table, which
  // stay there to be seen.
  won_ = table.won;
  WriteWon();
  models::FourStoneData& data = *round.fourStoneData;
  for (const int team : {0, 1}) data.fourStoneRoundScores[TeamTypeOf(team)].totalScores = CalculateScore(won_[team]);
  data.showRoundResult = true;
  round.teamARoundScore = table.points[0];
  round.teamBRoundScore = table.points[1];
  const auto* over = Find<GameOver>(events);
  if (over) {
    data.fourStoneGameScores = {};
    for (const int team : {0, 1}) data.fourStoneGameScores[TeamTypeOf(team)] = table.points[team];
  }
  Push({.shows = Seconds(pauses::stonesAreCounted), .after = apart}, round);
  if (over) return EndWith({.after = apart}, over->team);
  DealRound();
  Push({.shows = Seconds(pauses::DealingRound(SeatCount()) + pauses::rest), .waits = true}, round);
}

std::optional<int> FourStonesTable::PrizeFor(const models::RoomPlayerPrediction& guess) const {
  const auto& table = game_.table;
  const bool isOpen = round.round <= meta.lastPredictRound && table.set <= rules::guesses::stonesSet &&
                      table.won[0].soors + table.won[1].soors == 0;
  return isOpen ? std::optional(PrizeByScore(guess)) : std::nullopt;
}

}  // namespace veloria::server
