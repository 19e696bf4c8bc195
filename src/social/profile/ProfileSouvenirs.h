#pragma once

#include "social/profile/Profile.h"
#include "ui/lists/RowList.h"

namespace veloria {

class BasePlayer;
class Image;
class Translation;

// Shows a souvenir with its number, such as "Edition 3 of 100", and the player who has given it.
class SouvenirItemHelper : public Component {
 public:
  Ref<Image> picture;
  Ref<Translation> title;
  Ref<Translation> edition;
  Ref<BasePlayer> basePlayer;  // shows the player who gave the souvenir
  Ref<Object> person;
  Ref<Translation> giver;
  Ref<Object> stranger;  // the picture of an unknown person, shown if the giver doesn't want to be named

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
  // The button with an eye in the player's own profile, which shows whether others can see the souvenirs.
  Ref<Image> souvenirsVisibility;

  void OnClickShowAllSouvenirs();
  void OnClickSouvenirsVisibilityToggle();
  // The picture of an open or a closed eye, which shows whether others can see the player's souvenirs.
  static Picture VisibilitySign();

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);

 private:
  void ShowVisibility();

  std::string playerId_;
};

}  // namespace veloria
