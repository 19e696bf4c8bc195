#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class Text;
class Toggle;

// How much the cities of a player are liked, and the way to them. On their own page players also decide whether the
// menu leads to their city.
class ProfileCity : public Component, public ProfileSection {
 public:
  Ref<Text> cityTotalLikesText;
  Ref<Text> cityTotalViewsText;
  Ref<Object> visit;               // the button that leads to the city, shown on other players' profiles
  Ref<Toggle> cityShortcutToggle;  // the switch for the way from the menu to the player's city, shown on their own page

  void OnClickOpenCity();
  void OnClickSouvenirsCityShortcutToggle(bool isOn);

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  std::string playerId_;
  bool isOwn_ = false;
};

}  // namespace veloria
