#pragma once

#include "games/ludo/ClassicLudoUIHelper.h"
#include "games/table/TableView.h"

namespace veloria {

class Toggle;

// The Ludo table as it is seen: a board for up to four players and one for six, each with the seats around it and all
// that belongs there. One of the two is in use.
class ClassicLudoManager : public TableView {
 public:
  static inline Ref<ClassicLudoManager> Instance;

  std::vector<Ref<Object>> sides;  // the board for four, that for six
  std::vector<Color> teamColors;   // the player's own, that of the others

  ClassicLudoUIHelper& ActiveHelper() const;
  // The switch for automatic rolling.
  Toggle& AutoDice() const;
  // Dresses the board for this map. In a game of teams the seats wear the colours of their sides.
  void SetActiveClassicLudoHelper(const std::string& roomId, bool isTeamGame);
  // Tells the player to roll: once more, or for the first time how.
  void AskForRoll(bool isAgain, bool rollsByItself);
  // Lets the player choose among these pieces; tells for the first time how.
  void AskForMove(const std::vector<int>& nuts, int dice);
  // How long a new game takes to set its pieces up, in seconds.
  float LudoGameInitDuration() const;

  // Chooses the board too.
  void SetSeats(int count, int ownSeat = 0) override;
  void ShowTurn(std::optional<int> seat) override;
  // Leaves the spectators' bar its room.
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
