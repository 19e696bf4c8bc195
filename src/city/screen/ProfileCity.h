#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class Text;
class Toggle;

// The part of a player's profile about their cities: how often these were liked and visited, and a button that opens
// them. On their own profile players also decide whether the main menu has a button for their city.
class ProfileCity : public Component, public ProfileSection {
 public:
  Ref<Text> cityTotalLikesText;
  Ref<Text> cityTotalViewsText;
  Ref<Object> visit;  // the button that leads to the city, shown on other players' profiles
  // The switch for the main menu's button to the player's city, shown on their own profile.
  Ref<Toggle> cityShortcutToggle;

  void OnClickOpenCity();
  void OnClickSouvenirsCityShortcutToggle(bool isOn);

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  std::string playerId_;
  bool isOwn_ = false;
};

}  // namespace veloria
