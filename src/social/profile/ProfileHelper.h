#pragma once

#include "social/profile/Profile.h"
#include "ui/Panels.h"

namespace veloria {

class BasePlayer;
class ScrollRect;

// The page of one player's profile: the player's own page, or the card of somebody else. The page consists of the
// sections below it, each a component of its own.
class ProfileHelper : public Component, public BackListener {
 public:
  Ref<ScrollRect> mainScrollRect;
  Ref<Object> loading;     // covers the page until the profile is there
  Ref<Object> head;        // the upper part of another player's profile, which `loading` doesn't cover
  Ref<Object> icons;       // a sign that the profile is being loaded
  Ref<Object> errorTexts;  // shown instead if the profile can't be loaded, with a button to try again
  Ref<Object> gone;        // shown instead when the player has ended their account

  std::string clientId;
  bool isLocalPlayer = false;
  bool isProfileEdited = false;  // whether something about the player has changed since the page was opened

  void ShowLoading(const std::string& playerId);
  // Shows that the profile can't be loaded; `isGone` when the player has ended their account.
  void ShowError(bool isGone = false);
  void Init(const Profile& profile, bool goToAvatarSection, bool goToCitySection);
  // Shows the player's new name.
  void ShowName(const std::string& name);
  const Profile& Shown() const { return profile_; }
  // Stores what was changed, and closes, or shows the card from which the player has come.
  void BackBtn();
  // Closes this profile, and all profiles from which the player has come here.
  void Close();
  void Retry();

  void OnBack() override { BackBtn(); }
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Cover(bool isLoading);
  Routine ScrollTo(Ref<Object> section);
  // Calls `show` for all seats in which the page shows its player.
  void ForEachSeat(const std::function<void(BasePlayer&)>& show);

  Profile profile_;
  std::vector<std::string> before_;  // the players from whose cards the way led to this one
};

}  // namespace veloria
