#pragma once

#include "games/ludo/rules/ComputerPlayer.h"
#include "games/ludo/table/LudoDeeds.h"
#include "games/table/GameTable.h"

namespace veloria {

class ClassicLudoManager;

// Ludo against computer players.
class OfflineLudoHelper : public GameTable<rules::ludo::Game, rules::ludo::Move, ClassicLudoManager> {
 public:
  void StartGame() override;
  void ResumeGame(const models::OfflineRoomMetaData& meta, const models::OfflineRoomRoundData& round) override;
  void ResetGame() override;

  // Whether the die rolls by itself when it is the player's turn.
  static bool AutoDice();
  // Called when the player taps the switch that lets their die roll by itself.
  void OnClickAutoDice(bool isOn);

  void Awake() override;
  static void Describe(Type& type);

 private:
  // Gives the board the look that belongs to the chosen table, sets up the pieces, and starts the game.
  Routine Begin();
  // Sets the look of each player's die. The player has chosen theirs, and the computer players get random ones.
  void SetDice(const models::List<std::int32_t>& diceIndexes) const;
  // Gives the die to the player on this seat. Does nothing if they already have it, as after a six.
  Routine PassDice(int seat);
  void Roll();
  bool CanBringOutAnother(const std::vector<int>& nuts) const;

  Routine Think(int seat) override;
  void Prepare(int seat, rules::ludo::Move& move) override;
  Routine LetPlayerChoose() override;
  void Count(const Events& events) override;
  void CountDeeds(const Events& events) override { CountLudo(events); }
  models::OfflineRoomRoundData Record() const override;
  Routine Show(Events events) override;

  int firstSeat_ = 0;
  int diceSeat_ = -1;  // the seat of the player whose turn it was last to roll the die; -1 before the first turn
};

}  // namespace veloria
