/*
 * Keeps the menu's online parts in step with the settings, the connection and the number of
 * players online. `SetPublisherOptions` opens or closes online games, while `Update` and
 * `ShowOnlinePlayers` bring in the connection and the count. All three end in
 * `SetOnlinePlayersObjectInOnlineMenu`, which decides whether the count or the text in its place
 * is visible. The steps registered by name reach the component through its static instance, so it
 * must exist by the time they run.
 */
#include "ui/menu/MenuWidgets.h"

#include "base/AtStart.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "services/settings/GameSettings.h"
#include "ui/menu/MenuSigns.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(MenuWidgets)

namespace {

// `Awake` calls the same function. Running it twice does no harm, because it only sets states from
// the current settings.
const StartRequest isOnlineOpen("UIManager.Init", [] { MenuWidgets::instance->SetPublisherOptions(); });

VELORIA_AT_START {
  StartSteps::Register("UIManager.SetOnlinePlayersObjectInOnlineMenu",
                       [] { MenuWidgets::instance->SetOnlinePlayersObjectInOnlineMenu(); });
  StartSteps::Register("UIManager.CheckForCityShortcut", [] { MenuWidgets::instance->CheckForCityShortcut(); });
}

}  // namespace

void MenuWidgets::Awake() {
  ShowVersion();
  SetPublisherOptions();
}

void MenuWidgets::Describe(Type& type) {
  VELORIA_FIELDS(MenuWidgets, version, onlineButton, underMaintain, onlineGuide, onlinePlayersIngame, withWhom);
  VELORIA_OPERATIONS(MenuWidgets, SayUnderMaintenance);
}

// Hides the number of online players while there is no connection, because it would no longer be true.
void MenuWidgets::Update() {
  const bool isReachable = Application::IsReachable();
  // `std::exchange` stores the new state and returns the old one, so the objects are touched only
  // when the connection changes. The stored state starts as true, so a start without a connection
  // counts as a change in the first frame.
  if (std::exchange(isReachable_, isReachable) != isReachable) SetOnlinePlayersObjectInOnlineMenu();
}

void MenuWidgets::ShowVersion() { version->text = "v" + std::string(Application::Version()); }

void MenuWidgets::SetPublisherOptions() {
  const bool isOpen = GameSettings::IsOnlineOpen();
  onlineButton->interactable = isOpen;
  onlineButton->GetObject().Get("gleam").SetActive(isOpen);
  onlineGuide->SetActive(isOpen);
  // Must come before the next call, which reads from this notice whether online games are open.
  underMaintain->SetActive(!isOpen);
  SetOnlinePlayersObjectInOnlineMenu();
}

void MenuWidgets::SayUnderMaintenance() {
  Tell({.fa = "بازی آنلاین اکنون در دسترس نیست. بازی آفلاین همیشه باز است.",
        .en = "Online games can't be reached now. Offline games are always open."});
}

void MenuWidgets::CheckForCityShortcut() {
  if (GameSettings::IsCityShortcutEnabled()) {
    MenuSigns::instance->Show("city");
  } else {
    MenuSigns::instance->Hide("city");
  }
}

void MenuWidgets::SetOnlinePlayersObjectInOnlineMenu() {
  // Whether online games can be played, which is so unless the notice about maintenance covers their button.
  const bool isOpen = !underMaintain->IsActive();
  // With 120 players, a connection and open games, the count is shown if the settings allow it.
  // With 0 players, as before the first call of `ShowOnlinePlayers`, `withWhom` stands there
  // instead. During maintenance both are hidden.
  const bool isShown = isOpen && isReachable_ && GameSettings::CanShowOnlineCounter() && onlinePlayers_ > 0;
  onlinePlayersIngame->GetObject().Parent()->SetActive(isShown);
  withWhom->SetActive(isOpen && !isShown);
}

void MenuWidgets::ShowOnlinePlayers(int players) {
  // Kept so that a later change of the connection or the settings can show the count again without
  // a new number.
  onlinePlayers_ = players;
  const std::string count = FormatInteger(players);
  onlinePlayersIngame->Set({.fa = count + " نفر آنلاین", .en = count + " online"});
  SetOnlinePlayersObjectInOnlineMenu();
}

}  // namespace veloria
