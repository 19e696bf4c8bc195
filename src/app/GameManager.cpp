#include "app/GameManager.h"

#include "base/AtStart.h"
#include "base/DateTime.h"
#include "engine/animation/Animation.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "player/economy/ProfileUpload.h"
#include "player/economy/ServerClock.h"
#include "player/economy/Trades.h"
#include "services/arrival/Arrival.h"
#include "services/backend/AccountEnd.h"
#include "services/settings/Configuration.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(GameManager)

namespace {

VELORIA_AT_START {
  StartSteps::Register("SetCustomDimension", [] { PlayerData::Save("market_type", Application::StoreChannel()); });
  StartSteps::Register("LastLogin", [] { PlayerData::Save("last_login", DateTime::Now().Format(storedDatePattern)); });
}

// Whether midnight has passed between these two times, in Greenwich or in Tehran. Challenges, offers and the piggy bank
// change at midnight in Greenwich, birthdays at midnight in Tehran.
bool IsAnotherDay(DateTime last, DateTime now) {
  constexpr double hour = 3600, tehran = 3.5 * hour;
  const auto isAnother = [&](double zone) {
    const auto dayOf = [&](DateTime time) { return std::floor((time.UnixSeconds() + zone) / (24 * hour)); };
    return dayOf(last) != dayOf(now);
  };
  return isAnother(0) || isAnother(tehran);
}

// Whether the player is at a table or on the way to one. The game doesn't reload any data then.
bool IsPlaying() {
  const UIManager& ui = *UIManager::instance;
  return ui.IsAtTable() || ui.IsSitting() || ui.IsOnTheWay();
}

// Repeats the requests to the server that failed when the game was started, after longer and longer pauses. After
// midnight all data are requested again as soon as the player is in the menu, since the game may stay open for weeks.
Routine AskAgain() {
  constexpr float soon = 10, seldom = 120;
  static DateTime answered;  // when the server had last answered all requests that the game sends at its start
  answered = ServerClock::Now();
  for (float pause = soon;;) {
    co_await Seconds(pause);
    const bool isUploaded = !ProfileUpload::IsDue();
    if (!isUploaded && Application::IsReachable() && Arrival::IsComplete()) ProfileUpload::SaveOnline();
    const bool mayAsk = Application::IsReachable() && !IsPlaying();
    if (mayAsk && UIManager::instance->IsMenuOpen() && IsAnotherDay(answered, ServerClock::Now())) {
      Arrival::Invalidate();
    }
    const bool isAllThere = isUploaded && Arrival::IsComplete() && !StartRequest::AreOpen();
    if (isAllThere) pause = soon;
    if (isAllThere || !mayAsk) continue;
    pause = std::min(2 * pause, seldom);
    Arrival::Complete([] {
      answered = ServerClock::Now();
      StartRequest::AskOpen();
    });
  }
}

// Tells the player that their old account is no longer on this device. Otherwise they would wonder why their name and
// coins have changed.
Routine TellOfLostAccount() {
  if (!Preferences::Has(accountIsLost)) co_return;
  const WindowTurn turn(WindowTurn::Rank::Result);
  co_await turn.Comes();
  PopupManager::instance->CreatePopup(
      {.fa =
           "حساب قبلی شما دیگر روی این دستگاه نیست. از این پس با حساب فعلی این دستگاه بازی می‌کنید.",
       .en = "Your old account is no longer on this device. You go on with the one that it has now."},
      PopupManager::type::Msg, [](bool) {
        Preferences::Delete(accountIsLost);
        PopupManager::instance->ClosePopup();
      });
}

}  // namespace

void GameManager::Awake() {
  Configuration::Read();
  Preferences::warn = [] {
    const Words news{.fa = "بازی ذخیره نمی‌شود. حافظه پر است؟",
                     .en = "Your game isn't saved. Is the disk full?"};
    if (!UIManager::instance) return false;
    Tell(news);
    return true;
  };
}

void GameManager::Start() {
  // At the start the menu is there at once, as a whole: it fades in only when the player comes back to it.
  UIManager::instance->mainMenu->Get<Animation>().PlayFrom("", 1);
  StartSteps::Run();
  Trades::AskForOpen();
  StartRoutine(TellOfLostAccount());
  StartRoutine(AskAgain());
}

}  // namespace veloria
