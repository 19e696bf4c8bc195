#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class InputField;
class Text;
class Translation;

// Asks the player for the password of a table or talk room. The password isn't checked here, but by the server.
class RoomPassword : public Component {
 public:
  Ref<Translation> title;
  Ref<Text> roomNamePasswordPanel;
  Ref<InputField> password;
  Ref<Translation> passwordErrorTxt;

  // Opens the window. `onEntered` is called with the player's text each time they submit a password.
  void Open(const Words& asked, const std::string& roomName,
            std::function<void(const std::string& password)> onEntered);
  void CheckPassword();
  void ShowRefusal(const Words& why);

  void Awake() override;
  static void Describe(Type& type);

 private:
  std::function<void(const std::string& password)> onEntered_;
};

}  // namespace veloria
