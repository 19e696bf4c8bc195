/*
 * Passes the typed password to the callback from `Open`. The window stays open after that, so that
 * `ShowRefusal` can show why the password was refused and the player can try again.
 */
#include "rooms/tablelist/RoomPassword.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(RoomPassword)

void RoomPassword::Describe(Type& type) {
  VELORIA_FIELDS(RoomPassword, title, roomNamePasswordPanel, password, passwordErrorTxt);
  VELORIA_OPERATIONS(RoomPassword, CheckPassword);
}

void RoomPassword::Awake() {
  password->changed.Add(*this, [this](const std::string&) { passwordErrorTxt->Set({}); });
}

void RoomPassword::Open(const Words& asked, const std::string& roomName,
                        std::function<void(const std::string& password)> onEntered) {
  // Replaces the callback of the previous room, because the same window is opened for one room
  // after another.
  onEntered_ = std::move(onEntered);
  title->Set(asked);
  roomNamePasswordPanel->text = roomName;
  password->SetSilently("");
  passwordErrorTxt->Set({});
  UIManager::instance->OpenPopup(GetObject());
}

void RoomPassword::CheckPassword() {
  passwordErrorTxt->Set({});
  onEntered_(password->Text());
}

// Empties the field for the next attempt. The reason stays until the player types, submits again
// or the window is reopened.
void RoomPassword::ShowRefusal(const Words& why) {
  password->SetSilently("");
  password->ShowError();
  passwordErrorTxt->Set(why);
}

}  // namespace veloria
