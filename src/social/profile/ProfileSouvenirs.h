#pragma once

#include "lists/RowList.h"
#include "social/profile/Profile.h"

namespace veloria {

class BasePlayer;
class Image;
class Translation;

// A souvenir with its number in the limited edition, and the player who gave it.
class SouvenirItemHelper : public Component {
 public:
  Ref<Image> picture;
  Ref<Translation> title;
  Ref<Translation> edition;
  Ref<BasePlayer> basePlayer;  // the player who gave the souvenir
  Ref<Object> person;          // the picture of the player who gave the souvenir
  Ref<Translation> giver;
  Ref<Object> stranger;  // shown instead of the picture if the giver wants to stay unknown

  void SetData(const SouvenirClientData& souvenir);
  // Shows the text about the souvenir's history.
  void OnClickThisSouvenir();
  static void Describe(Type& type);

 private:
  int itemId_ = -1;
};

class ProfileSouvenirsController : public PooledList<SouvenirClientData, SouvenirItemHelper, &SouvenirClientData::id> {
};

// The souvenirs in a profile. The profile's owner decides whether others see them.
class ProfileSouvenirs : public Component, public ProfileSection {
 public:
  Ref<ProfileSouvenirsController> souvenirsController;
  Ref<Object> souvenirsNoContent;
  // An eye that shows whether others see the souvenirs, only in the player's own profile.
  Ref<Image> souvenirsVisibility;

  void OnClickShowAllSouvenirs();
  void OnClickSouvenirsVisibilityToggle();
  // Updates the eye that shows whether others see the souvenirs.
  static Picture VisibilitySign();

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  void ShowVisibility();

  std::string playerId_;
};

}  // namespace veloria
