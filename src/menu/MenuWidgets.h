#pragma once

#include "engine/Component.h"

namespace veloria {

class Button;
class Text;
class Translation;

// The parts of the menu that follow the configuration.
class MenuWidgets : public Component {
 public:
  static inline Ref<MenuWidgets> instance;

  Ref<Text> version;
  Ref<Button> onlineButton;
  Ref<Object> underMaintain;  // lies over the online button and says why it can't be used
  Ref<Object> onlineGuide;    // points at it
  Ref<Translation> onlinePlayersIngame;
  Ref<Object> withWhom;  // in its place while nobody knows how many there are

  void ShowVersion();
  void SetPublisherOptions();
  void SayUnderMaintenance();
  void CheckForCityShortcut();
  void SetOnlinePlayersObjectInOnlineMenu();
  // So many people are there now.
  void ShowOnlinePlayers(int players);

  void Awake() override;
  static void Describe(Type& type);

 private:
  int onlinePlayers_ = 0;
};

}  // namespace veloria
