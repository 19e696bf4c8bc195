#include "social/boards/LeaderBoard.h"

#include "base/Log.h"
#include "economy/Economy.h"
#include "economy/ProfileUpload.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/platform/Application.h"
#include "services/backend/Social.h"
#include "settings/GameSettings.h"
#include "social/boards/BoardRewards.h"
#include "social/boards/LeaderBoardScreen.h"
#include "social/push/NotificationsManager.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(LeaderBoard)

namespace {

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
  leaving_.Stop();
  const bool isClosed = level == -1 || Economy::Level() < level;
  if (isClosed) {
    leaving_ = StartRoutine(SayIsClosed(level));
    return;
  }
  screen_->Get<LeaderBoardScreen>().comingsoonPanel->SetActive(false);
  const std::string last = currentBoard.empty() ? "daily" : currentBoard;
  ResetBoard();
  Leaderboard(last);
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

void LeaderBoard::GiveUp() {
  if (screen_->IsShown()) Tell({.fa = "اینترنت رو بررسی کنید", .en = "Check Internet"});
  Leave();
}

void LeaderBoard::Leaderboard(const std::string& boardName) {
  constexpr int nearlyOver = 15;
  // What is nearly over isn't asked for again: the answer would be gone as soon as it is there.
  if (boardName == currentBoard && HasCurrent() && Current().seconds <= nearlyOver) return;
  leaving_.Stop();
  const double updateTime = GameSettings::Setting("lb_updatetime", 30.0);
  const auto known = fetchedAt_.find(boardName);
  const bool isFresh = HasPeriod(boardName) && known != fetchedAt_.end() && boards_.contains(boardName) &&
                       boards_.at(boardName).seconds > 0 && Time::SinceStart() - known->second < updateTime;
  currentBoard = boardName;
  if (isFresh) return shown.Invoke();
  if (!Application::IsReachable()) {
    timer_.Stop();
    leaving_ = StartRoutine(SayIsOffline());
    return;
  }
  waiting.Invoke(Wait::Connecting);
  const Ref<LeaderBoard> self = this;
  // The ranking counts what the device has told.
  ProfileUpload::SaveOnline(
      [self, boardName](const Post::Respond&) {
        if (self) self->Fetch(boardName);
      },
      [self](const Post::Respond&) {
        if (self) self->GiveUp();
      });
}

void LeaderBoard::Fetch(const std::string& boardName) {
  const Ref<LeaderBoard> self = this;
  Social::Leaderboard(
      boardName,
      [self, boardName](const Post::Respond& reply) {
        if (!self) return;
        if (!log::Guard("Leaderboard", [&] { self->Receive(boardName, reply.data); })) self->waiting.Invoke(Wait::Over);
      },
      [self](const Post::Respond& error) {
        if (!self) return;
        self->waiting.Invoke(Wait::Over);
        if (error.response_type == "408" || error.response_type == "500") self->GiveUp();
      });
}

void LeaderBoard::Receive(const std::string& boardName, const std::string& reply) {
  boards_[boardName] = Board::Read(reply);
  fetchedAt_[boardName] = Time::SinceStart();
  if (boardName != currentBoard) return;  // another one was chosen meanwhile
  shown.Invoke();
  timer_.Stop();
  if (Current().seconds > 0) timer_ = StartRoutine(Timer());
  BoardRewards::Collect(Current().pendingCoins);
}

Routine LeaderBoard::Timer() {
  // While another board is on its way there is nothing to show.
  while (!HasCurrent() || Current().seconds > 0) {
    for (auto& [name, board] : boards_) board.seconds = std::max(board.seconds - 1, 0);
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
  if (board.pos == 0 || board.pos > lastPlace || board.seconds <= before) return;
  NotificationsManager::SetNotification("leaderboard", board.seconds - before);
}

}  // namespace veloria
