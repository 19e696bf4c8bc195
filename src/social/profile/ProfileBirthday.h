#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class SnapScrollHelper;
class Toggle;

// The player's birthday on their own page: they set it once, and choose whether others see it.
class ProfileBirthday : public Component, public ProfileSection {
 public:
  static constexpr int neededLevel = 20;

  Ref<Object> editBirthDayPanel;
  Ref<Object> birthDayChoice;  // the choice of day and month
  Ref<Object> birthDayIsSet;   // shown instead of the choice once the birthday is set
  Ref<SnapScrollHelper> dayScrollerSnapScrollHelper;
  Ref<SnapScrollHelper> monthScrollerSnapScrollHelper;
  Ref<Toggle> visibilityBirthDayToggle;

  void OnClickOpenEditBirthDayPanel();
  void OnClickSetBirthDay();

  void Fill(const Profile& profile) override { birthday_ = profile.birthday; }
  static void Describe(Type& type);

 private:
  void FillWheels();
  // Gives the wheel of days as many days as the chosen month has.
  void CheckMonthDays();
  int MonthDays() const;
  int Day() const;
  void SendBirthday();
  void TakeBirthday(const Profile::Birthday& birthday);

  std::optional<Profile::Birthday> birthday_;
  int wantedDay_ = 1;  // the day that the player has chosen; a month that merely passes on the wheel may not have it
  int inputMonth_ = 1;
};

}  // namespace veloria
