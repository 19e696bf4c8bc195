#pragma once

#include "engine/Component.h"

namespace veloria {

class Button;
class Text;
class Translation;

// The parts of the menu that depend on the configuration.
class MenuWidgets : public Component {
 public:
  static inline Ref<MenuWidgets> instance;

  Ref<Text> version;
  Ref<Button> onlineButton;
  Ref<Object> underMaintain;  // covers the online button and tells why it can't be used
  Ref<Object> onlineGuide;    // points at the online button
  Ref<Translation> onlinePlayersIngame;
  Ref<Object> withWhom;  // a text in place of the number of online players, shown while that number isn't known

  void ShowVersion();
  void SetPublisherOptions();
  void SayUnderMaintenance();
  void CheckForCityShortcut();
  void SetOnlinePlayersObjectInOnlineMenu();
  // Shows how many people are online now.
  void ShowOnlinePlayers(int players);

  void Awake() override;
  static void Describe(Type& type);

 private:
  int onlinePlayers_ = 0;
};

}  // namespace veloria
