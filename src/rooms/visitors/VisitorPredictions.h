#pragma once

#include "engine/Component.h"
#include "games/online/room/RoomView.h"

namespace veloria {

class BasePlayer;
class Opacity;
class Text;
class Translation;

// Lets spectators guess who wins: shows buttons for the teams or players, and a window that tells what the guess costs
// and brings.
class VisitorPredictions : public Component {
 public:
  // --- In the bar ---
  Ref<Object> teamVsTeamPredictButtons;
  Ref<Object> playersVsPlayersPredictButtons;
  Ref<Object> youPredictBefore;
  Ref<Translation> predictTeamName;
  // What a spectator taps in order to guess. While no guess is possible, this is pale, but a tap still tells why.
  std::vector<Ref<Opacity>> keys;
  // The players who are shown below the two buttons with which a spectator guesses the winning team, in the order of
  // their seats.
  std::vector<Ref<BasePlayer>> predictPlayers;
  // The players from whom a spectator chooses the winner, in the order of their seats. Not used in games in which
  // spectators guess the winning team.
  std::vector<Ref<BasePlayer>> playersVsPlayersPredictNames;

  // --- The window ---
  Ref<Object> visitorPredictPanel;
  Ref<Object> teams;
  Ref<Text> team;
  // The players of both teams in the window that confirms a spectator's guess, in the order of their seats.
  std::vector<Ref<BasePlayer>> teamPlayers;
  Ref<BasePlayer> playersVsPlayersPredictedBasePlayer;
  Ref<Translation> predictFee;
  Ref<Text> predictReward;

  void Show(const RoomView& room);
  // Called before the panel for guesses opens. Returns false if the player can neither make a guess nor see an earlier
  // one; then a message tells them why.
  bool Open();

  // Called when a spectator taps the team that they expect to win: 1 is the first team, 2 the second.
  void OnClickWinnerTeam(int teamIndex);
  void OnClickPredictOnPlayer(int seat);
  void OnClickConfirmWinnerTeamOrPlayer(bool confirm);
  void ResetPredictPanel();

  static void Describe(Type& type);

 private:
  void Seat(const models::List<models::RoomOnlinePlayer>& players);
  void Choose(const models::RoomPlayerPrediction& guess);
  void Confirm();
  bool Send(bool isLudo) const;
  // Waits for the server's answer to a spectator's guess, and gives the tickets back if the server doesn't take the
  // guess.
  Routine AwaitAnswer(int fee, std::string roomId);

  std::vector<std::string> seated_;
  models::RoomPlayerPrediction guess_;
  bool hasPredicted_ = false;
  RoutineHandle paying_;
};

}  // namespace veloria
