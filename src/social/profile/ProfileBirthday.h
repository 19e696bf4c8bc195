#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class SnapScrollHelper;
class Toggle;

// The player's birthday in their own profile: they can set it once, and choose whether others see it.
class ProfileBirthday : public Component, public ProfileSection {
 public:
  static constexpr int neededLevel = 20;

  Ref<Object> editBirthDayPanel;
  Ref<Object> birthDayChoice;  // the controls with which the player chooses the day and month of their birthday
  Ref<Object> birthDayIsSet;   // the note that the birthday is set and can't be changed any more
  Ref<SnapScrollHelper> dayScrollerSnapScrollHelper;
  Ref<SnapScrollHelper> monthScrollerSnapScrollHelper;
  Ref<Toggle> visibilityBirthDayToggle;

  void OnClickOpenEditBirthDayPanel();
  void OnClickSetBirthDay();

  void Fill(const Profile& profile) override { birthday_ = profile.birthday; }
  static void Describe(Type& type);

 private:
  void FillWheels();
  // Shows as many days to choose from as the chosen month has.
  void CheckMonthDays();
  int MonthDays() const;
  int Day() const;
  void SendBirthday();
  void TakeBirthday(const Profile::Birthday& birthday);

  std::optional<Profile::Birthday> birthday_;
  // The day that the player has chosen. It is remembered while they scroll past months that are too short for it.
  int wantedDay_ = 1;
  int inputMonth_ = 1;
};

}  // namespace veloria
