#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// The top of a profile: the player's picture and name, their text about themselves, their birthday and phone number.
class ProfileHeader : public Component, public ProfileSection {
 public:
  Ref<BasePlayer> player;
  Ref<Translation> bioText;
  Ref<Translation> birthDayTxt;
  Ref<Translation> playerVersion;
  Ref<Text> phoneNumberTxt;
  Ref<Object> phoneNumberParent;
  Ref<Object> setPhoneNumberOrEmailAddressObj;  // the button for adding a phone number, shown while there is none
  // The fields below are shown only on the player's own page.
  Ref<Translation> birthDayVisibility;
  // The button for setting the birthday; afterwards the button that hides the birthday from others is shown instead.
  Ref<Object> setBirthDay;
  Ref<Image> birthDayEye;

  void Fill(const Profile& profile) override;
  void ShowBio(const std::string& bio, bool isOwn);
  void ShowBirthday(const std::optional<Profile::Birthday>& birthday, bool isOwn);
  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowNumber(const std::string& number);
};

// Shows a small picture with the player's name at the top when the large one has been scrolled out of sight.
class ProfileTopBar : public Component, public ProfileSection {
 public:
  Ref<BasePlayer> smallPlayer;
  Ref<Object> bar;
  float shownFrom = 0.1f;  // how far the page must be scrolled before the small picture appears, from 0 to 1

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

}  // namespace veloria
