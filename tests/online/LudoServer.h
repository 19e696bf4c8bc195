/*
 * Plays a game of Ludo by the real rules, with computer moves for whoever has the turn, and keeps
 * beside it the room records that a client reads. Start has to come first, since it names the
 * first player and writes the pieces. After that Step changes the game and copies the outcome into
 * the records, and For packs these as one player sees them. A roll or move and the passing of the
 * turn are written by separate steps, with isTurnDue carrying the debt from one to the next.
 */
#pragma once

#include "models/json/Packing.h"
#include "online/room/RoomMoment.h"
#include "rules/ludo/ComputerPlayer.h"

namespace veloria {

// How far a piece has come on its way; -1 in the yard. The same on every player's board.
inline int StepsOf(const rules::ludo::Game& game, int seat, int nut) {
  const int place = game.table.places[static_cast<std::size_t>(seat)][static_cast<std::size_t>(nut)];
  return place < 0 ? -1 : game.GetBoard().CountSteps(game.BoardSeat(seat), place);
}

// A room of Ludo as its server writes it, one push after the other.
struct LudoServer {
  LudoServer(std::vector<std::string> players, int condition, bool isFriendly, std::uint64_t seed)
      : ids(std::move(players)),
        chance(seed),
        game({.seats = static_cast<int>(ids.size()),
              .winCondition = condition,
              .isFriendly = isFriendly,
              .online = true}) {
    meta.roomState = models::RoomState::Waiting;
    meta.roomCondition = condition;
    meta.playersCount = game.settings.seats;
    meta.ludoGameType = isFriendly ? models::LudoGameType::Friendly : models::LudoGameType::AllPlayerOpponents;
    for (const std::string& id : ids) {
      models::RoomOnlinePlayer& player = people.onlinePlayers.emplace_back();
      player.playerId = player.name = id;
      player.playerType = models::OnlinePlayerType::Player;
      player.playerState = models::OnlinePlayerState::Synced;
      // Counts from 1, because the player is already in the list when its size is read.
      player.firstJoinOrder = static_cast<std::uint8_t>(people.onlinePlayers.size());
    }
    meta.orderedRoomOnlinePlayers = people.onlinePlayers;
  }

  // Everybody gets the same records; just localPlayerId differs. Predictions and donations are
  // packed with their default values, as nothing here fills them.
  RoomMoment For(const std::string& player) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = "ClassicLudoRoom";
    now.localPlayerId = player;
    now.records = RoomRecords({{"room_meta_data", models::Serialize(meta)},
                               {"room_dynamic_data", models::Serialize(board)},
                               {"room_players_data", models::Serialize(people)},
                               {"room_players_prediction_data", models::Serialize(models::RoomPlayerPredictionData())},
                               {"room_players_donation_data", models::Serialize(models::RoomPlayerDonationData())}});
    return now;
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
    // Written anew in the order of seats and then pieces: with four pieces each, piece 2 of seat 1
    // stands at index 6.
    board.playersNuts.clear();
    for (int seat = 0; seat < game.settings.seats; ++seat) {
      for (int nut = 0; nut < game.NutCount(); ++nut) {
        board.playersNuts.push_back({.id = nut, .ownerId = At(seat), .nutPlacePosition = game.table.places[seat][nut]});
      }
    }
  }
  void PassTurn() {
    board.nextPlayerId = At(game.table.turn);
    // Goes up even when the same player goes on, so two turns in a row of one player still differ
    // in the record.
    ++board.turnTimeCounter;
    board.dice->isWaitingForRoll = true;
  }
  // The next thing that happens: a roll, a move, the turn or the end.
  void Step() {
    if (isTurnDue) {
      isTurnDue = false;
      return PassTurn();
    }
    // Taken before Apply, which may hand the turn on; the roll has to be written under the name of
    // the one who made it.
    const int seat = game.table.turn;
    if (game.table.phase == rules::ludo::Phase::Roll) {
      const int value = rules::ludo::RollDice(game, chance);
      // A single event is the bare roll, and a move follows. More than one is taken to mean that
      // the turn has gone on without a move.
      isTurnDue = game.Apply(seat, rules::ludo::Roll{value}).size() > 1;
      // The right side is worked out from the old dice before they are replaced, so a rollCounter
      // of 4 becomes 5. isWaitingForRoll isn't named and falls back to its default until PassTurn
      // sets it.
      board.dice = {.value = value, .rolledBy = At(seat), .rollCounter = board.dice->rollCounter + 1};
    } else if (game.table.phase == rules::ludo::Phase::Move) {
      game.Apply(seat, rules::ludo::AiMove(game, seat, chance));
      WriteNuts();
      // Due after a move even if the same player rolls again, since PassTurn is what makes the
      // dice wait for a roll.
      isTurnDue = game.table.phase != rules::ludo::Phase::Over;
    } else {
      meta.roomState = models::RoomState::Ended;
      const bool isFirst = game.WinNutCount(0, true) >= game.settings.winCondition;
      if (game.settings.isFriendly) {
        board.winnerTeamType = isFirst ? models::TeamType::TeamA : models::TeamType::TeamB;
      } else {
        // Without teams the winner is the seat with all its pieces counted. Were there several,
        // the last of them would stand in the record.
        for (int other = 0; other < game.settings.seats; ++other) {
          if (game.WinNutCount(other) == game.NutCount()) board.winnerPlayerId = At(other);
        }
      }
    }
  }

  // Must stay declared before game: members are set up in the order of their declaration, and game
  // takes its number of seats from ids.
  std::vector<std::string> ids;
  Random chance;
  rules::ludo::Game game;
  bool isTurnDue = false;
  models::RoomMetaData meta;
  models::ludo::RoomDynamicData board;
  models::RoomPlayersData people;
};

}  // namespace veloria
