#pragma once

#include "games/ludo/table/ClassicLudoUIHelper.h"
#include "games/table/TableView.h"

namespace veloria {

class Toggle;

// The Ludo table: a board for up to four players and one for six, each with its seats. Only one of the two boards is in
// use.
class ClassicLudoManager : public TableView {
 public:
  static inline Ref<ClassicLudoManager> instance;

  std::vector<Ref<Object>> sides;  // the Ludo board for four players with its seats, then the one for six
  // For games between two teams: the colour of the player's own team, then that of the other team.
  std::vector<Color> teamColors;

  ClassicLudoUIHelper& ActiveHelper() const;
  // The switch by which the player lets their die roll automatically.
  Toggle& AutoDice() const;
  // Gives the Ludo board the look that belongs to the game map that the players have chosen. If two teams play, the
  // seats get the colours of the teams.
  void SetActiveClassicLudoHelper(const std::string& roomId, bool isTeamGame);
  // Shows a message that asks the player to roll the die. After a six it says that they may roll again. In the first
  // turn of a game it explains how to roll.
  void AskForRoll(bool isAgain, bool rollsByItself);
  // Lets the player choose which of these pieces to move, and explains how at the first choice of a game.
  void AskForMove(const std::vector<int>& nuts, int dice);
  // Shows a short message for the player alone, below their own face. Elsewhere an opponent would seem to say it.
  void TellPlayer(const Words& news);
  // How long the animation takes that sets up the pieces of a new game, in seconds.
  float LudoGameInitDuration() const;

  // Seats the players; their number also decides which board is used.
  void SetSeats(int count, int ownSeat = 0) override;
  void ShowTurn(std::optional<int> seat) override;
  Words WordsFor(int count) const override;
  void ShowTableNews(const Words& news) override;
  void TellToDo(const Words& order) override;
  // Sets whether the player only watches the game. For spectators the board is smaller, so that there is room for the
  // bar with their buttons.
  void SetWatched(bool isWatched) override;
  void Clear() override;

  void Awake() override;
  static void Describe(Type& type);

 protected:
  std::vector<int> PlacesFor(int count) const override;

 private:
  void SetPlayersUIPlaces(bool isTeamGame);
  // Chooses the box for the next short message.
  void SpeakIn(const char* box);
  Object& Side() const { return *sides.at(isForSix_ ? 1 : 0); }
  void PlaySound(LudoSound sound, int index) const;

  bool isForSix_ = false;
  bool hasAsked_ = false;
  bool hasOffered_ = false;
};

}  // namespace veloria
