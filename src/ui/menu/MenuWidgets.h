#pragma once

#include "engine/Component.h"

namespace veloria {

class Button;
class Text;
class Translation;

// The parts of the menu that can change with the configuration, such as the button for online games.
class MenuWidgets : public Component {
 public:
  static inline Ref<MenuWidgets> instance;

  Ref<Text> version;
  Ref<Button> onlineButton;
  Ref<Object> underMaintain;  // a notice on the button for online games, shown while they are closed for maintenance
  Ref<Object> onlineGuide;    // a hint that invites the player to try the online tables
  Ref<Translation> onlinePlayersIngame;
  // A text in the place where the number of online players otherwise stands, shown while that number is hidden.
  Ref<Object> withWhom;

  void ShowVersion();
  void SetPublisherOptions();
  void SayUnderMaintenance();
  void CheckForCityShortcut();
  void SetOnlinePlayersObjectInOnlineMenu();
  // Shows how many people are online now.
  void ShowOnlinePlayers(int players);

  void Awake() override;
  void Update() override;
  static void Describe(Type& type);

 private:
  int onlinePlayers_ = 0;
  bool isReachable_ = true;
};

}  // namespace veloria
