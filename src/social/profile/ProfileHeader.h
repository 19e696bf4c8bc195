#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// The head of a profile: the player's seat, their words about themselves, their birthday and phone number.
class ProfileHeader : public Component, public ProfileSection {
 public:
  Ref<BasePlayer> player;
  Ref<Translation> bioText;
  Ref<Translation> birthDayTxt;
  Ref<Translation> playerVersion;
  Ref<Text> phoneNumberTxt;
  Ref<Object> phoneNumberParent;
  Ref<Object> setPhoneNumberOrEmailAddressObj;  // shown instead of the phone number while there is none
  // The fields below are shown only on the player's own page.
  Ref<Translation> birthDayVisibility;
  Ref<Object> setBirthDay;  // the button for the birthday; once that is set, an eye takes the button's place
  Ref<Image> birthDayEye;

  void Fill(const Profile& profile) override;
  void ShowBio(const std::string& bio, bool isOwn);
  void ShowBirthday(const std::optional<Profile::Birthday>& birthday, bool isOwn);
  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowNumber(const std::string& number);
};

// Keeps a small seat with the player's name in sight once the large one has left the view.
class ProfileTopBar : public Component, public ProfileSection {
 public:
  Ref<BasePlayer> smallPlayer;
  Ref<Object> bar;
  float shownFrom = 0.1f;  // how far the page must be scrolled before the small seat appears, from 0 to 1

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

}  // namespace veloria
