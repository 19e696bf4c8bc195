#pragma once

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class InputField;
class Text;
class Translation;

// Asks for the password of a locked table or room. Only the server knows the right one.
class RoomPassword : public Component {
 public:
  Ref<Translation> title;
  Ref<Text> roomNamePasswordPanel;
  Ref<InputField> password;
  Ref<Translation> passwordErrorTxt;

  // `onEntered` gets the text each time the player tries.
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
