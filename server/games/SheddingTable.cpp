/*
 * Runs two shedding games with one template; overloads chosen by the type of the game supply what
 * differs between them, such as symbols, card effects and the calls that make a choice. Moves of
 * people come through `OnMove`, which checks them, and those of the computer through `MoveFor`;
 * both end in `Make`. That applies the move to `game_`, copies the new state into `round` with
 * `WriteTable`, and adds up from the events how long clients need to show it. `OnStarted` must
 * have run before, since it creates the game's part of `round` that the others write to.
 */
#include "server/games/SheddingTable.h"

#include "base/Overloaded.h"
#include "games/records/Cards.h"
#include "games/records/Symbols.h"
#include "games/rules/Pauses.h"
#include "games/sevendevils/rules/ComputerPlayer.h"
#include "games/uno/rules/ComputerPlayer.h"

namespace veloria::server {

namespace devils = rules::sevendevils;
namespace uno = rules::uno;
namespace pauses = rules::pauses;
using models::CustomBehaviourType;
using rules::shedding::Phase;

namespace {

constexpr Seconds drawsAlone{1};

// --- What differs between the two games ---

auto& DataOf(const devils::Game&, models::RoomRoundData& round) { return round.sevenDevilsData; }
auto& DataOf(const uno::Game&, models::RoomRoundData& round) { return round.unoData; }

// While a suit is being chosen, the card to match doesn't settle the symbol yet, so clients get a
// waiting symbol instead of its suit.
models::Text SymbolOf(const devils::Game& game) {
  const bool isOpen = game.table.phase == Phase::ChooseSuit;
  return NameOf(isOpen ? models::KhalType::WaitingForHokm : records::KhalOf(game.table.toMatch.suit));
}
models::Text SymbolOf(const uno::Game& game) {
  const bool isOpen = game.table.phase == Phase::ChooseSuit;
  return NameOf(isOpen ? models::UnoColorType::WaitingForChangeColor : records::ColorTypeOf(game.table.toMatch.color));
}

// Only the value counts, not the suit. For `None`, `Make` leaves the record without an effect.
CustomBehaviourType EffectOf(rules::Card card) {
  switch (card.value) {
    case 2:
      return CustomBehaviourType::PassCard;
    case 7:
      return CustomBehaviourType::PenaltyCards;
    case 8:
      return CustomBehaviourType::BonusCard;
    case 10:
      return CustomBehaviourType::ChangeTurnType;
    case rules::jack:
      return CustomBehaviourType::ChangeHokm;
    case rules::ace:
      return CustomBehaviourType::IgnoreNextPlayer;
    default:
      return CustomBehaviourType::None;
  }
}
CustomBehaviourType EffectOf(uno::Card card) {
  switch (card.value) {
    case uno::switchTurn:
      return CustomBehaviourType::ChangeTurnType;
    case uno::plusTwo:
    case uno::plusFour:
      return CustomBehaviourType::PenaltyCards;
    case uno::ban:
      return CustomBehaviourType::IgnoreNextPlayer;
    case uno::changeColor:
      return CustomBehaviourType::ChangeHokm;
    default:
      return CustomBehaviourType::None;
  }
}

// Gives nothing for calls that aren't a choice and for suits that can't be read. Whether the
// choice is allowed at this moment is left to `IsLegal` in `OnMove`.
std::optional<devils::Move> ReadChoice(const devils::Game&, const RoomCall& call, const auto& seatOf) {
  if (call.name == "OnTakeCard") return devils::TakeCard{};
  if (call.name == "OnPassCard") return devils::ChoosePlayer{seatOf(call.Read<models::PassCard>(1).targetPlayer)};
  if (call.name != "OnChooseHokm") return std::nullopt;
  const auto suit = records::SuitOf(static_cast<models::KhalType>(call.Number(1)));
  return suit ? std::optional(devils::ChooseHokm{*suit}) : std::nullopt;
}
std::optional<uno::Move> ReadChoice(const uno::Game&, const RoomCall& call, const auto&) {
  if (call.name != "OnChooseColor") return std::nullopt;
  const auto color = records::ColorOf(static_cast<models::UnoColorType>(call.Number(1)));
  return color ? std::optional(uno::ChooseColor{*color}) : std::nullopt;
}

}  // namespace

template <typename Game>
Properties SheddingTable<Game>::Create() {
  meta.playersCount = rules::shedding::maxSeats;
  return CardTable::Create();
}

template <typename Game>
void SheddingTable<Game>::OnStarted() {
  using Card = typename Game::Cards::value_type;
  game_ = Game({.online = true});
  typename Game::Cards deck;
  // `NewDeck` gives cards of the common type; their index turns them into cards of this game.
  for (const rules::Card card : NewDeck()) deck.push_back(Card::At(card.Index()));
  // The second lot is 0 or 1, and adding 1 makes it one of the directions 1 and 2.
  const int first = services_.chance.lot(SeatCount());
  game_.Deal(std::move(deck), first, static_cast<rules::shedding::Direction>(1 + services_.chance.lot(2)));

  // Has to come before `WriteTable`, which dereferences this record.
  auto& data = DataOf(game_, round).emplace();
  WriteTable();
  // `WriteTable` has just set the symbol of the first card. It is taken back here, so that the
  // message about the deal doesn't give away a card that is only shown with the next one.
  round.currentSymbol = std::string("None");
  Push({.shows = Seconds(pauses::Dealing(SeatCount(), static_cast<int>(game_.hands[0].size())))}, meta, round);

  data.firstCard = records::ToRecord(game_.table.toMatch);
  round.currentSymbol = SymbolOf(game_);
  Push({.shows = Seconds(pauses::handIsSeen + pauses::firstCardIsSeen + pauses::rest), .after = Seconds(2)}, round);
}

template <typename Game>
void SheddingTable<Game>::WriteTable() {
  auto& data = *DataOf(game_, round);
  data.turnDirectionType = static_cast<models::TurnDirectionType>(game_.table.direction);
  data.playersData.clear();
  // Begins anew each time, so that cards which have left a hand since the last move don't stay in
  // the list.
  covered = {};
  for (int seat = 0; seat < SeatCount(); ++seat) {
    data.playersData.push_back({.playerId = PlayerAt(seat), .hand = covered.Add(game_.hands[seat], seat)});
  }
  if (game_.table.phase == Phase::Over) covered.ShowAll();
  round.nextPlayerId = PlayerAt(game_.table.turn);
  round.currentSymbol = SymbolOf(game_);
}

template <typename Game>
bool SheddingTable<Game>::IsChoosing() const {
  return game_.table.phase == Phase::ChoosePlayer || game_.table.phase == Phase::ChooseSuit;
}

template <typename Game>
Seconds SheddingTable<Game>::TimeToThink(int seat) const {
  // Being stuck only matters while a card is to be played; a player who must choose a suit or
  // another player keeps the usual time even if no card in their hand fits.
  const bool isStuck = game_.table.phase == Phase::Play && !game_.CheckHand(seat);
  return isStuck ? drawsAlone : CardTable::TimeToThink(seat);
}

template <typename Game>
void SheddingTable<Game>::OnMove(int seat, const RoomCall& call) {
  auto move = ReadChoice(game_, call, [&](const std::string& player) { return SeatOf(player); });
  if (call.name == "OnPlayCard" || call.name == "OnBonusCard") {
    // The played card is the first parameter of `OnPlayCard`, but the second one of `OnBonusCard`.
    const auto wish = call.Read<models::PlayCard>(call.name == "OnPlayCard" ? 0 : 1);
    const auto card = records::CardAt<typename Game::Cards::value_type>(wish.cardIndex);
    if (card) move = rules::shedding::PlayCard<typename Game::Cards::value_type>{*card};
  }
  // Calls that can't be read and moves against the rules are dropped here without an answer, and
  // the table stays as it was.
  if (move && game_.IsLegal(seat, *move)) Make(seat, *move, nullptr);
}

template <typename Game>
void SheddingTable<Game>::MoveFor(int seat, const models::Text& author) {
  // If the played card asks for a choice, such as a suit, the computer makes that choice, too. Otherwise the player for
  // whom it plays would be late once more, which would count as another missed turn.
  do {
    // When a card leads to a choice, this runs once for the card and once more for the choice, and
    // clients get a separate change for each.
    Make(seat, AiMove(game_, seat, random), author);
  } while (IsChoosing());
}

template <typename Game>
void SheddingTable<Game>::Make(int seat, const auto& move, const models::Text& author) {
  using Card = typename Game::Cards::value_type;
  auto& data = *DataOf(game_, round);
  // An effect may have been left in the record while its player was choosing or had a bonus turn.
  // This move ends that.
  data.behaviourData.reset();
  Pace pace{.shows = Seconds(pauses::link), .waits = true};
  // For things that players only need to look at: computer players may already think during the
  // last half second of them.
  const auto watch = [&pace](float seconds) {
    pace.shows += Seconds(seconds);
    pace.foreseen = thinksMeanwhile;
  };
  bool isAnswer = false;  // whether a card was played automatically, in answer to the one that the player chose
  const auto events = game_.Apply(seat, move, random);
  // Must follow `Apply` and precede the loop: it replaces the hands and the symbol with those
  // after the whole move, while the events only add the played cards, the effect and the time to
  // show them.
  WriteTable();
  for (const auto& event : events) {
    std::visit(Overloaded{
                   [&](const rules::shedding::CardPlayed<Card>& played) {
                     const int index = played.card.Index();
                     round.playCards.push_back(
                         CardBy(played.seat, index, timesPlayed_[index]++, isAnswer ? models::Text(nullptr) : author));
                     pace.shows += Seconds(pauses::cardIsLaid);
                     const CustomBehaviourType effect = EffectOf(played.card);
                     // Stands before the check for answers, since each penalty card takes time to
                     // see. If a 7 is answered by another 7, both add their time, but only the
                     // first one sets the effect, and the second is recorded without an author.
                     if (effect == CustomBehaviourType::PenaltyCards) watch(pauses::penaltyIsSeen);
                     if (std::exchange(isAnswer, true)) return;
                     if (effect == CustomBehaviourType::None) return;
                     data.behaviourData = {.customBehaviourType = effect, .targetPlayerId = PlayerAt(seat)};
                     // Tells clients that this penalty card also lets its player choose a colour
                     // or suit. The phase is the one after the whole move.
                     data.behaviourData->waitingToChangeColor =
                         effect == CustomBehaviourType::PenaltyCards && game_.table.phase == Phase::ChooseSuit;
                   },
                   [&](const rules::shedding::CardsTaken<Card>& taken) {
                     pace.shows += Seconds(pauses::Drawing(static_cast<int>(taken.cards.size())));
                   },
                   [&](const rules::shedding::DirectionChanged&) { watch(pauses::newDirectionIsSeen); },
                   [&](const rules::shedding::SeatSkipped&) { watch(pauses::skipIsSeen); },
                   [&](const devils::HokmChosen&) { watch(pauses::suitIsRead); },
                   [&](const uno::ColorChosen&) { watch(pauses::suitIsRead); },
                   [](const auto&) {},
               },
               event);
  }
  if (game_.table.phase == Phase::Over) {
    data.behaviourData.reset();
    // The end of the game must be the last event; `std::get` throws if it is another one.
    data.winnerPlayerId = PlayerAt(std::get<rules::shedding::GameOver>(events.back()).seat);
    return EndWith(pace, std::nullopt);
  }
  Push(pace, round);
  // Whoever plays a bonus card and is still on turn keeps the effect in the record until the next
  // move. If the turn has passed on, it is removed like the others.
  const bool isBonus = data.behaviourData &&
                       data.behaviourData->customBehaviourType == CustomBehaviourType::BonusCard &&
                       game_.table.turn == seat;
  if (data.behaviourData && !IsChoosing() && !isBonus) {
    // Removes the effect of the last card, such as a change of direction, from the room's records once it was shown.
    // Otherwise clients would show it again with every message.
    data.behaviourData.reset();
    // This change takes no time to show, so it doesn't restart the time of the player on turn. It
    // comes at least a second after the previous one, but doesn't wait until clients have shown
    // that one fully.
    Push({.after = Seconds(1), .isAnnounced = false}, round);
  }
}

// The member functions are defined here and not in the header, so other files can only link
// against the games that are instantiated here. A further game needs its own line.
template class SheddingTable<rules::sevendevils::Game>;
template class SheddingTable<rules::uno::Game>;

}  // namespace veloria::server
