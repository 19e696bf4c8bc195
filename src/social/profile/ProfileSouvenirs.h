#pragma once

#include "lists/RowList.h"
#include "social/profile/Profile.h"

namespace veloria {

class BasePlayer;
class Image;
class Translation;

// A souvenir with its number in the edition, and who gave it.
class SouvenirItemHelper : public Component {
 public:
  Ref<Image> picture;
  Ref<Translation> title;
  Ref<Translation> edition;
  Ref<BasePlayer> basePlayer;  // the player who gave it
  Ref<Object> person;          // the face of the player who gave the souvenir
  Ref<Translation> giver;
  Ref<Object> stranger;  // shown for a giver who doesn't want to be known

  void SetData(const SouvenirClientData& souvenir);
  // Shows the story of the souvenir.
  void OnClickThisSouvenir();
  static void Describe(Type& type);

 private:
  int itemId_ = -1;
};

class ProfileSouvenirsController : public PooledList<SouvenirClientData, SouvenirItemHelper, &SouvenirClientData::id> {
};

// The souvenirs on a profile. Its owner decides whether others see them.
class ProfileSouvenirs : public Component, public ProfileSection {
 public:
  Ref<ProfileSouvenirsController> souvenirsController;
  Ref<Object> souvenirsNoContent;
  Ref<Image> souvenirsVisibility;  // an eye, only on the player's own page

  void OnClickShowAllSouvenirs();
  void OnClickSouvenirsVisibilityToggle();
  // The eye that shows whether others see the souvenirs.
  static Picture VisibilitySign();

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  void ShowVisibility();

  std::string playerId_;
};

}  // namespace veloria
