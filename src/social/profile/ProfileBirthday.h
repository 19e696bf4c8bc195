#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class Text;
class Toggle;
class Translation;

// The player's birthday on his own page: set once, and shown to others or not.
class ProfileBirthday : public Component, public ProfileSection {
 public:
  Ref<Object> editBirthDayPanel;
  Ref<Object> birthDayChoice;  // day and month; hidden once they are set
  Ref<Text> birthDayDay;
  Ref<Translation> birthDayMonth;
  Ref<Toggle> visibilityBirthDayToggle;

  void OnClickOpenEditBirthDayPanel();
  void ChangeDay(int step);
  void ChangeMonth(int step);
  void OnClickSetBirthDay();

  void Fill(const Profile& profile) override { birthday_ = profile.birthday; }
  static void Describe(Type& type);

 private:
  void ShowDay();
  void SendBirthday();
  void TakeBirthday(const Profile::Birthday& birthday);

  std::optional<Profile::Birthday> birthday_;
  int inputDay_ = 1;
  int inputMonth_ = 1;
};

}  // namespace veloria
