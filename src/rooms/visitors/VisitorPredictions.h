#pragma once

#include "engine/Component.h"
#include "online/room/RoomView.h"

namespace veloria {

class BasePlayer;
class Text;
class Translation;

// A spectator's guess about who wins: the sides to choose from, and a window that tells what the guess costs and
// brings.
class VisitorPredictions : public Component {
 public:
  // --- In the bar ---
  Ref<Object> teamVsTeamPredictButtons;
  Ref<Object> playersVsPlayersPredictButtons;
  Ref<Object> youPredictBefore;
  Ref<Translation> predictTeamName;
  // the players, by seat, as they are shown below the teams to choose from
  std::vector<Ref<BasePlayer>> predictPlayers;
  std::vector<Ref<BasePlayer>> playersVsPlayersPredictNames;  // the players, by seat, where each can be chosen alone

  // --- The window ---
  Ref<Object> visitorPredictPanel;
  Ref<Object> teams;
  Ref<Text> team;
  std::vector<Ref<BasePlayer>> teamPlayers;  // the players of the teams in the window, by seat
  Ref<BasePlayer> playersVsPlayersPredictedBasePlayer;
  Ref<Translation> predictFee;
  Ref<Text> predictReward;

  void Show(const RoomView& room);
  // Prepares the panel for guesses. False when the player can neither make a guess nor see one; then they are told why.
  bool Open();

  // Chooses a team: 1 is the first one, 2 the second.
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
  // Pays for the guess, and gives the tickets back when the server doesn't take it.
  Routine AwaitAnswer(int fee, std::string roomId);

  std::vector<std::string> seated_;
  models::RoomPlayerPrediction guess_;
  bool hasPredicted_ = false;
  RoutineHandle paying_;
};

}  // namespace veloria
