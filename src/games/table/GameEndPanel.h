#pragma once

#include <array>
#include <functional>
#include <optional>
#include <utility>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "games/table/OtherGames.h"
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
    Prize tickets;  // the prize in tickets, for games that don't pay their prize in coins
    Prize exp;
    Prize cups;
    Prize piggyTickets;  // the tickets that are added to the player's piggy bank, whose content they can buy later
  };

  // `WinGame` opens the panel with the result of a game that was won or drawn, and `LoseGame` that of a lost game.
  static GameEndPanel& WinGame(int reward, int fee, int cupValue, int expValue, bool onlineMode, bool isDraw,
                               bool isTicketFee, int piggyTicketAmount);
  static GameEndPanel& LoseGame(int expValue);
  // Opens the result panel for a spectator.
  static GameEndPanel& WatchGame() { return Open(Panel::Watched); }
  // Whether the panel with the result of a game is open.
  static bool IsOpen();
  // Whether the panel with the result is open, and the player has still to choose between another game and the menu.
  static bool IsUnanswered() { return FindUnanswered() != nullptr; }

  // Shows who played and who watched: two teams with their score, or two to six players with a crown for the winner.
  // `counts` tells for each seat how far it has come in games without teams; the table has the words for it.
  void ShowPlayers(const TableView& table, std::optional<std::array<int, 2>> points, std::optional<int> winner = {},
                   const std::vector<int>& counts = {});
  // Shows the players and the score to somebody who has played themselves. From now on the result counts as seen, so
  // that it isn't shown again after a restart.
  void ShowPlayers(const TableView& table, const models::GameResultData& result);
  // Raised when the result of a game is shown to somebody who has played. Spectators don't count.
  static inline Event<const models::GameResultData&> shown;
  void SetTitle(const Words& words);
  // Shows on the button for another game what that game costs. If `isSettled` is false, the price may still change, and
  // isn't shown.
  void ShowFee(int fee, bool isInCoins, bool isSettled = true);
  // Offers the player to go on to another game with the friends with whom they have played.
  void ShowOtherGames(const Company& company);
  void Show(const Result& result);

  // What the player has chosen in the panel after the game: the menu, or another game. Empty as long as they haven't
  // chosen.
  enum class Answer { Menu, Again };
  std::optional<Answer> answer;
  // The map of the other game to which the player wants to bring the company; nothing if they play the same one again.
  std::optional<OnlineGameModeInfo> otherMap;

  // Called when the player taps the button for another game. Players who can't pay for it go to the menu, where they
  // are told how to get more coins or tickets, perhaps by watching an advert.
  void PlayAgain() { PlayOn(fee_, isFeeInCoins_); }
  void ChooseOther();
  void GoToMenu() { answer = Answer::Menu; }
  void OnBack() override { GoToMenu(); }

  // Used when the player wants to go elsewhere, for example to a friend's table. Closes the result of the last game, if
  // it is open, and then calls `next` instead of starting another game of the same kind.
  static void LeaveFor(std::function<void()> next);
  // Begins another game after the result was shown. If a friend is inviting the player to a table, the player can
  // answer first. If they accept the invitation, the other game doesn't begin.
  static void BeginNext(std::function<void()> begin);
  // Tells that the player has asked for another online game, and will be called to it after they have seen what they
  // have won. This holds as long as somebody keeps the result of this function.
  [[nodiscard]] static std::shared_ptr<void> AwaitNext();
  // Whether the player is awaited at another table, so that no window should lead them elsewhere.
  static bool IsNextAwaited() { return next_ || !awaited_.expired(); }

  static void Describe(Type& type);

 private:
  void ShowAudience(const std::optional<models::Audience>& audience);
  void PlayOn(int fee, bool isInCoins);
  static Routine TellOfMissing(int fee, bool isInCoins);
  static GameEndPanel& Open(Panel::Place place);
  static GameEndPanel* FindUnanswered();
  // All prizes of a finished game, each with the name of the box in the panel that shows it.
  static std::array<std::pair<const char*, Prize>, 5> Prizes(const Result& result);
  Routine CountUp(Result result);
  // Shows the player's level with what they have gained, and what there is to look forward to.
  void ShowLevel(int gained);
  // Fills the bar that shows the player's level; the newly gained experience has a colour of its own.
  void FillBar(int before, int now, int full, const Words& words);
  void Write(const Result& result, float part);

  // The function that was passed to `LeaveFor`; it is called when the panel with the result has closed.
  static inline std::function<void()> next_;
  static inline std::weak_ptr<void> awaited_;
  int fee_ = 0;
  bool isFeeInCoins_ = true;
  Company company_;
};

}  // namespace veloria
