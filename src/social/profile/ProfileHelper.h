#pragma once

#include <functional>

#include "social/profile/Profile.h"
#include "ui/Panels.h"

namespace veloria {

class BasePlayer;
class ScrollRect;

// The page with a player's profile: that of the player who uses this device, or somebody else's. Each part of the page,
// such as the list of friends, is a component of its own.
class ProfileHelper : public Component, public BackListener {
 public:
  Ref<ScrollRect> mainScrollRect;
  Ref<Object> loading;     // covers the profile page until the profile has been loaded
  Ref<Object> head;        // the top of another player's profile, which is already visible while the rest is loading
  Ref<Object> icons;       // the sign that the profile is loading
  Ref<Object> errorTexts;  // the message that the profile couldn't be loaded, with a button to try again
  Ref<Object> gone;        // tells that the player whose profile was opened has deleted their account

  std::string clientId;
  bool isLocalPlayer = false;
  bool isProfileEdited = false;  // whether the player has changed something in their profile since the page was opened

  void ShowLoading(const std::string& playerId);
  // Shows that the profile can't be loaded; `isGone` means that the player has deleted their account.
  void ShowError(bool isGone = false);
  void Init(const Profile& profile, bool goToAvatarSection = false, bool goToCitySection = false);
  // Shows the player's new name.
  void ShowName(const std::string& name);
  const Profile& Shown() const { return profile_; }
  // Saves the changes to the profile, and closes it. If it was opened from another profile, that one is shown again.
  void BackBtn();
  // Closes this profile, and all profiles through which the player has come to it.
  void Close();
  void Retry();

  void OnBack() override { BackBtn(); }
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Cover(bool isLoading);
  Routine ScrollTo(Ref<Object> section);
  // Calls the function `show` for each part of the page that shows the picture of the profile's owner.
  void ForEachSeat(const std::function<void(BasePlayer&)>& show);

  Profile profile_;
  // The ids of the players whose profiles were opened before this one. The back button returns to them.
  std::vector<std::string> before_;
};

}  // namespace veloria
