#pragma once

#include "lists/RowList.h"
#include "social/profile/Profile.h"

namespace veloria {

class Image;
class Translation;

// A souvenir with its number in the edition, and who gave it.
class SouvenirItemHelper : public Component {
 public:
  Ref<Image> picture;
  Ref<Translation> title;
  Ref<Translation> edition;
  Ref<Image> face;  // of who gave it
  Ref<Translation> giver;

  void SetData(const SouvenirClientData& souvenir);
  // Tells the souvenir's story.
  void OnClickThisSouvenir();
  // Of the one who gave it.
  void ShowProfile();
  static void Describe(Type& type);

 private:
  int itemId_ = -1;
  std::string giverId_;
};

class ProfileSouvenirsController : public PooledList<SouvenirClientData, SouvenirItemHelper, &SouvenirClientData::id> {
};

// The souvenirs on a profile. Its owner says whether others see them.
class ProfileSouvenirs : public Component, public ProfileSection {
 public:
  Ref<ProfileSouvenirsController> souvenirsController;
  Ref<Object> souvenirsNoContent;
  Ref<Image> souvenirsVisibility;  // an eye; only on the own page

  void OnClickShowAllSouvenirs();
  void OnClickSouvenirsVisibilityToggle();

  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  void ShowVisibility();

  std::string playerId_;
};

}  // namespace veloria
