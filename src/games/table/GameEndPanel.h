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

// The result of a game: who played, the score, and what the player has got for it. The numbers count up when the panel
// opens.
class GameEndPanel : public Component, public BackListener {
 public:
  struct Prize {
    int value = 0;
    int vip = 0;  // what VIP adds to the prize
  };
  struct Result {
    Prize coins;
    Prize tickets;  // paid instead of coins
    Prize exp;
    Prize cups;
    Prize piggyTickets;  // for the piggy bank
  };

  // Open the panel of a game that was won or drawn, or of one that was lost.
  static GameEndPanel& WinGame(int reward, int fee, int cupValue, int expValue, bool onlineMode, bool isDraw,
                               bool isTicketFee, int piggyTicketAmount);
  static GameEndPanel& LoseGame(int expValue);
  // Opens the panel for somebody who has only watched.
  static GameEndPanel& WatchGame() { return Open(Panel::Watched); }
  // Whether the result of a game is open.
  static bool IsOpen();
  // Whether a player is looking at the result of their game and has yet to choose what comes next.
  static bool IsUnanswered() { return FindUnanswered() != nullptr; }

  // Writes who sat at the table and who watched: two teams with their score, or two to six people with a crown for the
  // winner.
  void ShowPlayers(const TableView& table, std::optional<std::array<int, 2>> points, std::optional<int> winner = {});
  // Shows the players and the score to somebody who has played; from now on their result counts as seen.
  void ShowPlayers(const TableView& table, const models::GameResultData& result);
  // Told the result that is shown to somebody who has played, offline or online.
  static inline Event<const models::GameResultData&> shown;
  void SetTitle(const Words& words);
  // Shows on the button for another game what that game costs, unless the price may still become higher (`isSettled` is
  // false).
  void ShowFee(int fee, bool isInCoins, bool isSettled = true);
  void Show(const Result& result);

  // What the player has chosen after the game: the menu or another game; none until they have chosen.
  enum class Answer { Menu, Again };
  std::optional<Answer> answer;

  // The key for another game was tapped. Players who can't pay for it go to the menu, where they are told how to get
  // more, and an advert may bring the fee back.
  void PlayAgain();
  void GoToMenu() { answer = Answer::Menu; }
  void OnBack() override { GoToMenu(); }

  // Closes the result of the last game, if it is open, and then calls `next` instead of beginning another game like the
  // last.
  static void LeaveFor(std::function<void()> next);
  // Begins the next game: at once, or when the player has answered a friend who calls, unless they follow that friend.
  static void BeginNext(std::function<void()> begin);

  static void Describe(Type& type);

 private:
  void ShowAudience(const std::optional<models::Audience>& audience);
  static Routine TellOfMissing(int fee, bool isInCoins);
  static GameEndPanel& Open(Panel::Place place);
  static GameEndPanel* FindUnanswered();
  // The prizes of a result, with the names of their boxes.
  static std::array<std::pair<const char*, Prize>, 5> Prizes(const Result& result);
  Routine CountUp(Result result);
  // Fills the bar that shows the player's level; the experience that was gained stands out from what was there before.
  void ShowLevel(int gained);
  void Write(const Result& result, float part);

  static inline std::function<void()> next_;  // of LeaveFor
  int fee_ = 0;
  bool isFeeInCoins_ = true;
};

}  // namespace veloria
