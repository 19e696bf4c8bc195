#pragma once

#include <array>
#include <optional>
#include <utility>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "models/offline/GameResultData.h"
#include "models/room/Spectators.h"
#include "ui/Panels.h"

namespace veloria {

class TableView;

// The panel with the result of a game: who played, the score, and what the player has won. The numbers count up when
// the panel opens.
class GameEndPanel : public Component, public BackListener {
 public:
  struct Prize {
    int value = 0;
    int vip = 0;  // the extra prize for holders of a VIP membership
  };
  struct Result {
    Prize coins;
    Prize tickets;  // the prize in tickets, for games that don't pay in coins
    Prize exp;
    Prize cups;
    Prize piggyTickets;  // the tickets that go into the player's piggy bank
  };

  // Open the result panel for a game that was won or drawn, or for one that was lost.
  static GameEndPanel& WinGame(int reward, int fee, int cupValue, int expValue, bool onlineMode, bool isDraw,
                               bool isTicketFee, int piggyTicketAmount);
  static GameEndPanel& LoseGame(int expValue);
  // Opens the result panel for a spectator.
  static GameEndPanel& WatchGame() { return Open(Panel::Watched); }
  // Whether the result of a game is open.
  static bool IsOpen();
  // Whether a player is looking at the result of their game and has yet to choose what comes next.
  static bool IsUnanswered() { return FindUnanswered() != nullptr; }

  // Shows who played and who watched: two teams with their score, or two to six players with a crown for the winner.
  void ShowPlayers(const TableView& table, std::optional<std::array<int, 2>> points, std::optional<int> winner = {});
  // Shows the players and the score to somebody who has played; from now on the result counts as seen by them.
  void ShowPlayers(const TableView& table, const models::GameResultData& result);
  // Called when a result is shown to somebody who has played, offline or online.
  static inline Event<const models::GameResultData&> shown;
  void SetTitle(const Words& words);
  // Shows the price of another game on its button, unless that price may still rise (`isSettled` is false).
  void ShowFee(int fee, bool isInCoins, bool isSettled = true);
  void Show(const Result& result);

  // What the player has chosen after the game: the menu or another game; none until they have chosen.
  enum class Answer { Menu, Again };
  std::optional<Answer> answer;

  // Called when the player taps the button for another game. Players who can't pay for it go to the menu, where they
  // are told how to get more coins or tickets, perhaps by watching an advert.
  void PlayAgain();
  void GoToMenu() { answer = Answer::Menu; }
  void OnBack() override { GoToMenu(); }

  // Closes the result of the last game, if it is open, and then calls `next` instead of starting another game of the
  // same kind.
  static void LeaveFor(std::function<void()> next);
  // Begins the next game: at once, or after the player has answered a friend who calls them to a table. If they accept
  // the call, the game doesn't begin.
  static void BeginNext(std::function<void()> begin);

  static void Describe(Type& type);

 private:
  void ShowAudience(const std::optional<models::Audience>& audience);
  static Routine TellOfMissing(int fee, bool isInCoins);
  static GameEndPanel& Open(Panel::Place place);
  static GameEndPanel* FindUnanswered();
  // The prizes shown in a result, with the names of the boxes that show them.
  static std::array<std::pair<const char*, Prize>, 5> Prizes(const Result& result);
  Routine CountUp(Result result);
  // Fills the bar that shows the player's level; the newly gained experience has a colour of its own.
  void ShowLevel(int gained);
  void Write(const Result& result, float part);

  static inline std::function<void()> next_;  // what LeaveFor will call when the result is closed
  int fee_ = 0;
  bool isFeeInCoins_ = true;
};

}  // namespace veloria
