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
  Ref<Translation> birthDayText;
  Ref<Translation> playerVersion;
  Ref<Text> phoneNumberTxt;
  Ref<Object> phoneNumberParent;
  Ref<Object> setPhoneNumberOrEmailAddressObj;  // the button for adding a phone number, shown while there is none
  // The text and the buttons below let players set their birthday, and show whether others can see it. They exist only
  // in the player's own profile.
  Ref<Translation> birthDayVisibility;
  // The button with which the player sets their birthday. Once it is set, `birthDayEye` is shown instead, which hides
  // the birthday from others.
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

// A bar at the top of the profile with a small picture and the player's name. It appears when the large picture has
// been scrolled out of sight.
class ProfileTopBar : public Component, public ProfileSection {
 public:
  Ref<BasePlayer> smallPlayer;
  Ref<Object> bar;

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

}  // namespace veloria
