/*
 * Refreshes a coloured label from the services' settings, and switches its own object off when the
 * application isn't in debug mode.
 */
#include "services/backend/GUINotification.h"

#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "services/backend/VelorServices.h"

namespace veloria {

VELORIA_COMPONENT(GUINotification)

void GUINotification::Awake() { GetObject().SetActive(Application::IsDebug()); }

// Reads the setting anew each time, so a changed server shows without a restart.
void GUINotification::Update() {
  const bool isOnline = VelorServices::Setting().serverUse == VelorServicesSetting::ServerType::online;
  Text& text = GetObject().Get<Text>();
  text.text = isOnline ? "online" : "offline";
  text.color = isOnline ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1};
}

}  // namespace veloria
