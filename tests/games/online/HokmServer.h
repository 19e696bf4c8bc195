#pragma once

#include "games/hokm/rules/ComputerPlayer.h"
#include "games/online/room/Decks.h"
#include "games/records/Cards.h"
#include "tests/games/online/PlayedRoom.h"

namespace veloria {

// Replaces the server of an online game of Hokm. It writes the room's state after each step, in the form in which a
// real server sends it.
struct HokmServer : PlayedRoom {
  HokmServer(std::vector<std::string> players, int condition, std::uint64_t seed)
      : PlayedRoom(std::move(players), condition, seed),
        game({.seats = static_cast<int>(ids.size()), .winCondition = condition}) {}

  RoomMoment For(const std::string& player) const {
    return Moment(player, ids.size() == 2 ? "DuelRoom" : "FourPlayerStandardRoom", "room_round_data", round);
  }

  void Prepare() {
    meta.roomState = models::RoomState::Preparing;
    meta.orderedRoomOnlinePlayers = people.onlinePlayers;
    for (int i = 0; i < 2 * meta.roomCondition; ++i) {
      meta.shuffledCards.emplace_back().cardsIndex = records::IndexesOf(rules::ShuffledDeck(chance));
    }
  }
  void Start() {
    meta.roomState = models::RoomState::Started;
    const auto draws = rules::hokm::DrawHakem(ToDeck(meta.shuffledCards, 0), static_cast<int>(ids.size()));
    game = rules::hokm::Game(game.settings, draws.back().seat);
    Deal();
  }
  // Deals the cards for the next hand, or ends the game if it is won.
  void Deal() {
    round.teamARoundScore = game.table.points[0];
    round.teamBRoundScore = game.table.points[1];
    if (game.table.phase == rules::hokm::Phase::Over) {
      meta.roomState = models::RoomState::Ended;
      return;
    }
    game.Deal(ToDeck(meta.shuffledCards, game.table.points[0] + game.table.points[1] + 1));
    ++round.round;
    round.currentSymbol = "WaitingForHokm";
    round.hakemPlayerId = round.nextPlayerId = ids[static_cast<std::size_t>(game.table.hakem)];
    round.playCards = round.removedCards = round.chosenCards = {};
    round.isChoosingCardStarted = round.isDuelStarted = false;
  }

  // The seat of the player who must make the next move.
  int Turn() const {
    for (int seat = 0; seat < game.settings.seats; ++seat) {
      if (!game.LegalMoves(seat).empty()) return seat;
    }
    return game.table.turn;
  }
  // Makes the move that a computer player would make. If the computer moves for a player who does nothing, `playedBy`
  // is the room's id.
  void Move(const char* playedBy = nullptr) {
    const int seat = Turn();
    Apply(seat, rules::hokm::AiMove(game, seat, chance), playedBy);
  }
  void Apply(int seat, const rules::hokm::Move& move, const char* playedBy = nullptr) {
    using namespace rules::hokm;
    const int trick = game.table.SumRound() + 1;
    const rules::Cards stock = game.stock;
    game.Apply(seat, move);
    const auto note = [&](models::List<models::PlayCard>& list, rules::Card card) {
      models::PlayCard& played = list.emplace_back();
      played.playedAs = ids[static_cast<std::size_t>(seat)];
      played.playedBy = playedBy ? models::Text(playedBy) : models::Text(nullptr);
      played.nextPlayer = round.nextPlayerId = ids[static_cast<std::size_t>(game.table.turn)];
      played.cardIndex = static_cast<std::uint8_t>(card.Index());
      played.setIndex = static_cast<std::uint8_t>(trick);
      played.roundIndex = round.round;
    };
    if (const auto* choice = std::get_if<ChooseTrump>(&move)) round.currentSymbol = rules::ToString(choice->trump);
    if (const auto* put = std::get_if<RemoveCard>(&move)) note(round.removedCards, put->card);
    if (const auto* wish = std::get_if<WantCard>(&move)) note(round.chosenCards, stock[wish->first ? 0 : 1]);
    if (const auto* play = std::get_if<PlayCard>(&move)) note(round.playCards, play->card);
  }

  rules::hokm::Game game;
  models::RoomRoundData round;
};

}  // namespace veloria
