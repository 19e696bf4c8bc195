#pragma once

#include "social/profile/Profile.h"
#include "ui/Panels.h"

namespace veloria {

class BasePlayer;
class ScrollRect;

// The page of one player's profile: the player's own, or the card with that of somebody else. What it shows are the
// sections below it, each a component of its own.
class ProfileHelper : public Component, public BackListener {
 public:
  Ref<ScrollRect> mainScrollRect;
  Ref<Object> loading;     // covers the page until the profile is there
  Ref<Object> head;        // of a card: what rises above that cover
  Ref<Object> icons;       // the sign that it is on its way
  Ref<Object> errorTexts;  // in its place, with a key to try again
  Ref<Object> gone;        // or this, which nothing helps

  std::string clientId;
  bool isLocalPlayer = false;
  bool isProfileEdited = false;  // something is shown differently since the page was opened

  void ShowLoading(const std::string& playerId);
  // `isGone`: the player has ended his account.
  void ShowError(bool isGone = false);
  void Init(const Profile& profile, bool goToAvatarSection, bool goToCitySection);
  // The player is called otherwise now.
  void ShowName(const std::string& name);
  const Profile& Shown() const { return profile_; }
  // Stores what was changed, and closes, or shows the card from which the player has come.
  void BackBtn();
  // Closes all the cards through which they have gone.
  void Close();
  void Retry();

  void OnBack() override { BackBtn(); }
  void Awake() override;
  static void Describe(Type& type);

 private:
  void Cover(bool isLoading);
  Routine ScrollTo(Ref<Object> section);
  // Those in which the page shows its player.
  void ForEachSeat(const std::function<void(BasePlayer&)>& show);

  Profile profile_;
  std::vector<std::string> before_;  // from whose cards he has gone on to this one
};

}  // namespace veloria
