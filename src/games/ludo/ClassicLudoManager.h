#pragma once

#include "games/ludo/ClassicLudoUIHelper.h"
#include "games/table/TableView.h"

namespace veloria {

class Toggle;

// The Ludo table: a board for up to four players and one for six, each with its seats. Only one of the two boards is in
// use.
class ClassicLudoManager : public TableView {
 public:
  static inline Ref<ClassicLudoManager> Instance;

  std::vector<Ref<Object>> sides;  // the board for four players with its seats, then the one for six
  std::vector<Color> teamColors;   // the colour of the player's own team, then that of the other team

  ClassicLudoUIHelper& ActiveHelper() const;
  // The switch by which the player lets their die roll automatically.
  Toggle& AutoDice() const;
  // Gives the board the look that belongs to a map. If two teams play, the seats get the colours of the teams.
  void SetActiveClassicLudoHelper(const std::string& roomId, bool isTeamGame);
  // Shows a message that asks the player to roll the die. After a six it says that they may roll again. In the first
  // turn of a game it explains how to roll.
  void AskForRoll(bool isAgain, bool rollsByItself);
  // Lets the player choose which of these pieces to move, and explains how at the first choice of a game.
  void AskForMove(const std::vector<int>& nuts, int dice);
  // How long the animation takes that sets up the pieces of a new game, in seconds.
  float LudoGameInitDuration() const;

  // Seats the players; their number also decides which board is used.
  void SetSeats(int count, int ownSeat = 0) override;
  void ShowTurn(std::optional<int> seat) override;
  // Shows the table to a spectator, and leaves room for the spectators' bar.
  void SetWatched(bool isWatched) override;
  void Clear() override;

  void Awake() override;
  static void Describe(Type& type);

 protected:
  std::vector<int> PlacesFor(int count) const override;

 private:
  void SetPlayersUIPlaces(bool isTeamGame);
  Object& Side() const { return *sides.at(isForSix_ ? 1 : 0); }
  void PlaySound(LudoSound sound, int index) const;

  bool isForSix_ = false;
  bool hasAsked_ = false;
  bool hasOffered_ = false;
};

}  // namespace veloria
