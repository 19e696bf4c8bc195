#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"

namespace veloria {

class Button;
class Text;

// The parts of the menu that follow the configuration.
class MenuWidgets : public Component {
 public:
  static inline Ref<MenuWidgets> instance;

  Ref<Text> version;
  Ref<Button> onlineButton;
  Ref<Object> underMaintain;  // lies over the online button and says why it can't be used
  std::vector<Ref<Button>> lbBtn;
  std::vector<Ref<Object>> lbLb;  // the locks on those
  Ref<Object> citySectionShortcut;
  Ref<Object> onlinePlayersObject;
  Ref<Text> onlinePlayersIngame;

  void ShowVersion();
  void SetPublisherOptions();
  void SayUnderMaintenance();
  // Why the rankings can't be seen yet.
  void SayRankingClosed();
  void ActiveLeaderboard();
  void CheckForCityShortcut();
  void SetOnlinePlayersObjectInOnlineMenu();

  void Awake() override;
  static void Describe(Type& type);
};

}  // namespace veloria
