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
  Ref<Object> visit;               // on others' cards, where there is a city to see
  Ref<Toggle> cityShortcutToggle;  // only on the player's own page

  void OnClickOpenCity();
  void OnClickSouvenirsCityShortcutToggle(bool isOn);

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  std::string playerId_;
  bool isOwn_ = false;
};

}  // namespace veloria
