#pragma once

#include "games/ludo/rules/ComputerPlayer.h"
#include "tests/games/online/PlayedRoom.h"

namespace veloria {

// How many fields a piece has gone since it entered the board; -1 if it hasn't entered yet. This number is the same on
// the boards of all players.
inline int StepsOf(const rules::ludo::Game& game, int seat, int nut) {
  const int place = game.table.places[static_cast<std::size_t>(seat)][static_cast<std::size_t>(nut)];
  return place < 0 ? -1 : game.GetBoard().CountSteps(game.BoardSeat(seat), place);
}

// Replaces the server of an online game of Ludo. It writes the room's state after each step, in the form in which a
// real server sends it.
struct LudoServer : PlayedRoom {
  LudoServer(std::vector<std::string> players, int condition, bool isFriendly, std::uint64_t seed)
      : PlayedRoom(std::move(players), condition, seed),
        game({.seats = static_cast<int>(ids.size()),
              .winCondition = condition,
              .isFriendly = isFriendly,
              .online = true}) {
    meta.ludoGameType = isFriendly ? models::LudoGameType::Friendly : models::LudoGameType::AllPlayerOpponents;
    meta.orderedRoomOnlinePlayers = people.onlinePlayers;
  }

  RoomMoment For(const std::string& player) const {
    return Moment(player, "ClassicLudoRoom", "room_dynamic_data", board);
  }

  const std::string& At(int seat) const { return ids[static_cast<std::size_t>(seat)]; }
  void Start() {
    meta.roomState = models::RoomState::Started;
    board.nextPlayerId = At(game.table.turn);
    board.dice->isWaitingForRoll = true;
    for (const std::string& id : ids) board.notPlayCounterRemaining[id] = 3;
    WriteNuts();
  }
  void WriteNuts() {
    board.playersNuts.clear();
    for (int seat = 0; seat < game.settings.seats; ++seat) {
      for (int nut = 0; nut < game.NutCount(); ++nut) {
        board.playersNuts.push_back({.id = nut, .ownerId = At(seat), .nutPlacePosition = game.table.places[seat][nut]});
      }
    }
  }
  void PassTurn() {
    board.nextPlayerId = At(game.table.turn);
    ++board.turnTimeCounter;
    board.dice->isWaitingForRoll = true;
  }
  // Makes the next step of the game: a roll of the die, a move, the next player's turn or the end.
  void Step() {
    if (isTurnDue) {
      isTurnDue = false;
      return PassTurn();
    }
    const int seat = game.table.turn;
    if (game.table.phase == rules::ludo::Phase::Roll) {
      const int value = rules::ludo::RollDice(game, chance);
      isTurnDue = game.Apply(seat, rules::ludo::Roll{value}).size() > 1;
      board.dice = {.value = value, .rolledBy = At(seat), .rollCounter = board.dice->rollCounter + 1};
    } else if (game.table.phase == rules::ludo::Phase::Move) {
      game.Apply(seat, rules::ludo::AiMove(game, seat, chance));
      WriteNuts();
      isTurnDue = game.table.phase != rules::ludo::Phase::Over;
    } else {
      meta.roomState = models::RoomState::Ended;
      const bool isFirst = game.WinNutCount(0, true) >= game.settings.winCondition;
      if (game.settings.isFriendly) {
        board.winnerTeamType = isFirst ? models::TeamType::TeamA : models::TeamType::TeamB;
      } else {
        for (int other = 0; other < game.settings.seats; ++other) {
          if (game.WinNutCount(other) == game.NutCount()) board.winnerPlayerId = At(other);
        }
      }
    }
  }

  rules::ludo::Game game;
  bool isTurnDue = false;
  models::ludo::RoomDynamicData board;
};

}  // namespace veloria
