#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class BasePlayer;
class Image;
class Text;
class Translation;

// Who it is: the seat, what he says of himself, his birthday and number.
class ProfileHeader : public Component, public ProfileSection {
 public:
  Ref<BasePlayer> player;
  Ref<Translation> bioText;
  Ref<Translation> birthDayTxt;
  Ref<Translation> playerVersion;
  Ref<Text> phoneNumberTxt;
  Ref<Object> phoneNumberParent;
  Ref<Object> setPhoneNumberOrEmailAddressObj;  // in its place while there is none
  // What only the player's own page shows.
  Ref<Translation> birthDayVisibility;
  Ref<Object> setBirthDay;  // once it is set, the eye takes its place
  Ref<Image> birthDayEye;

  void Fill(const Profile& profile) override;
  void ShowBio(const std::string& bio, bool isOwn);
  void ShowBirthday(const std::optional<Profile::Birthday>& birthday, bool isOwn);
  void Awake() override;
  static void Describe(Type& type);

 private:
  void ShowNumber(const std::string& number);
};

// Keeps a small seat with the name in sight once the large one has left the view.
class ProfileTopBar : public Component, public ProfileSection {
 public:
  Ref<BasePlayer> smallPlayer;
  Ref<Object> bar;
  float shownFrom = 0.1f;  // of the page's way

  void Awake() override;
  void Fill(const Profile& profile) override;
  static void Describe(Type& type);
};

}  // namespace veloria
