/*
 * Loads rankings from the server, keeps a copy of each by name, and raises the events from which
 * the screen draws itself. Open either shows a copy that is still fresh, or completes the sign-in
 * steps, uploads the player's results and calls Fetch, whose answer goes through Receive to Show.
 * Since the player can choose another ranking meanwhile, awaited_ and request_ decide whether an
 * answer still ends the wait. One routine counts down the stored rankings.
 */
#include "social/boards/LeaderBoard.h"

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/arrival/Arrival.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/boards/BoardRewards.h"
#include "social/boards/LeaderBoardScreen.h"
#include "social/push/NotificationsManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/widgets/NewsMark.h"

namespace veloria {

VELORIA_COMPONENT(LeaderBoard)

namespace {

// Marks the way to the rankings if a reward waits there. The player gets it when they open a ranking.
const StartRequest rewards("LeaderBoard.AskForRewards", [] {
  if (LeaderBoard::LeaderboardLevel() == -1 || Economy::Level() < LeaderBoard::LeaderboardLevel()) return;
  Social::Leaderboard(
      "daily",
      [](const Post::Respond& reply) {
        log::Guard("Leaderboard rewards", [&] {
          const Board board = Board::Read(reply.data);
          NewsMark::Set("ranking", board.pendingCoins + board.pendingTickets > 0);
        });
      },
      [](const Post::Respond&) { rewards.GotNoAnswer(); });
});

// Open may show these rankings again from the stored copy, but never others, such as "donate" or
// "tournament".
bool HasPeriod(const std::string& board) { return board == "daily" || board == "weekly" || board == "monthly"; }

}  // namespace

void LeaderBoard::Describe(Type& type) {
  VELORIA_OPERATIONS(LeaderBoard, StartLeaderboard, Leaderboard, OpenTournamentLeaderboard);
}

int LeaderBoard::LeaderboardLevel() { return GameSettings::Setting("lb_level", 5); }

void LeaderBoard::StartLeaderboard() {
  const int level = LeaderboardLevel();
  screen_ = Panels::Page("main/leaderboard");
  UIManager::instance->OpenPanel(screen_);
  // Stops a return to the menu left over from an earlier visit, which would otherwise close the
  // screen on a player who has just reopened it.
  leaving_.Stop();
  const bool isClosed = level == -1 || Economy::Level() < level;
  if (isClosed) {
    leaving_ = StartRoutine(SayIsClosed(level));
    return;
  }
  screen_->Get<LeaderBoardScreen>().comingSoonPanel->SetActive(false);
  Open(currentBoard.empty() ? "daily" : currentBoard);
}

Routine LeaderBoard::SayIsClosed(int level) {
  constexpr float delayTime = 2;
  screen_->Get<LeaderBoardScreen>().ShowClosed(level);
  co_await Seconds(delayTime);
  Leave();
}

Routine LeaderBoard::SayIsOffline() {
  constexpr float pause = 2;
  waiting.Invoke(Wait::Offline);
  co_await Seconds(pause);
  Leave();
}

void LeaderBoard::Leave() {
  waiting.Invoke(Wait::Over);
  if (screen_->IsShown()) UIManager::instance->GoToMainMenu();
}

void LeaderBoard::TellOfNoRanking() {
  if (screen_->IsShown()) Tell({.fa = "اینترنت را بررسی کنید", .en = "Check your internet"});
  Leave();
}

void LeaderBoard::Leaderboard(const std::string& boardName) {
  // A tap on the shown ranking while another one is loading has to reach Open, which cancels that
  // wait; hence the test that awaited_ is empty.
  constexpr int nearlyOver = 15;
  // If the ranking that is shown ends within a few seconds, it isn't loaded again, because the answer would soon be
  // outdated.
  if (boardName == currentBoard && awaited_.empty() && Current().seconds <= nearlyOver) return;
  Open(boardName);
}

void LeaderBoard::Open(const std::string& boardName) {
  leaving_.Stop();
  awaited_.clear();
  const int request = ++request_;
  const double updateTime = GameSettings::Setting("lb_updatetime", 30.0);
  const auto known = fetchedAt_.find(boardName);
  // With the default of 30 seconds, a daily ranking fetched 12 seconds ago is shown at once. One
  // fetched 30 seconds ago is loaded again, as is one whose remaining time has reached 0.
  const bool isFresh = HasPeriod(boardName) && known != fetchedAt_.end() && boards_.contains(boardName) &&
                       boards_.at(boardName).seconds > 0 && Time::SinceStart() - known->second < updateTime;
  if (isFresh) return Show(boardName);
  if (!Application::IsReachable()) {
    leaving_ = StartRoutine(SayIsOffline());
    return;
  }
  awaited_ = boardName;
  waiting.Invoke(Wait::Connecting);
  const Ref<LeaderBoard> self = this;
  const auto fail = [self, boardName, request] {
    if (self && self->EndFailedWait(boardName, request)) self->TellOfNoRanking();
  };
  // Before the ranking is loaded, repeats the steps of the game's start that have failed without a network, such as the
  // sign-in.
  Arrival::Complete(
      [self, boardName, request, fail] {
        // Uploads the player's results before the ranking is loaded, because the server computes the ranking from them.
        ProfileUpload::SaveOnline(
            [self, boardName, request](const Post::Respond&) {
              if (self) self->Fetch(boardName, request);
            },
            [fail](const Post::Respond&) { fail(); });
      },
      fail);
}

void LeaderBoard::Fetch(const std::string& boardName, int request) {
  const Ref<LeaderBoard> self = this;
  Social::Leaderboard(
      boardName,
      [self, boardName, request](const Post::Respond& reply) {
        if (!self) return;
        // If the reply can't be processed, the loading notice goes away, but the player stays on
        // the screen without a message.
        if (!log::Guard("Leaderboard", [&] { self->Receive(boardName, reply.data); })) {
          self->EndFailedWait(boardName, request);
        }
      },
      [self, boardName, request](const Post::Respond& error) {
        if (!self || !self->EndFailedWait(boardName, request)) return;
        if (error.response_type == "408" || error.response_type == "500") self->TellOfNoRanking();
      });
}

// Compares just the names, so a late answer to an earlier request for the awaited ranking is
// welcome too; failures also have to match the request number.
bool LeaderBoard::EndWait(const std::string& boardName) {
  if (boardName != awaited_) return false;
  awaited_.clear();
  waiting.Invoke(Wait::Over);
  return true;
}

// The number is checked first, so an outdated failure leaves awaited_ alone. If the player opens
// daily (1), weekly (2) and daily again (3), the failure of request 1 has the awaited name but not
// the latest number.
bool LeaderBoard::EndFailedWait(const std::string& boardName, int request) {
  return request == request_ && EndWait(boardName);
}

void LeaderBoard::Show(const std::string& boardName) {
  currentBoard = boardName;
  shown.Invoke();
}

void LeaderBoard::Receive(const std::string& boardName, const std::string& reply) {
  // Stored before the wait is checked, so a ranking that the player has turned away from is still
  // kept for later.
  boards_[boardName] = Board::Read(reply);
  fetchedAt_[boardName] = Time::SinceStart();
  // One routine serves all stored rankings; a second one would make their time run twice as fast.
  if (!timer_.IsRunning()) timer_ = StartRoutine(Timer());
  if (!EndWait(boardName)) return;  // ignores the loaded ranking if the player has chosen another one meanwhile
  Show(boardName);
  BoardRewards::Collect(Current().pendingCoins, Current().pendingTickets);
}

Routine LeaderBoard::Timer() {
  while (true) {
    for (auto& [name, board] : boards_) board.seconds = std::max(board.seconds - 1, 0);
    // Before the first Show there is no current ranking, and listeners that call Current() would
    // fail.
    if (HasCurrent()) ticked.Invoke();
    co_await Seconds(1);
  }
}

void LeaderBoard::OnPause(bool isPaused) {
  if (isPaused) LeaderboardLastHourNotif();
}

void LeaderBoard::LeaderboardLastHourNotif() const {
  constexpr int lastPlace = 50;
  constexpr int before = 7200;
  const auto daily = boards_.find("daily");
  if (daily == boards_.end()) return;
  const Board& board = daily->second;
  // Place 50 still counts, 0 doesn't. With 10000 seconds left, the notification gets 2800 seconds,
  // after which 7200 remain; with 7200 or fewer left, that moment has passed.
  if (board.pos == 0 || board.pos > lastPlace || board.seconds <= before) return;
  NotificationsManager::SetNotification("leaderboard", board.seconds - before);
}

}  // namespace veloria
