#pragma once

#include "engine/Component.h"
#include "social/profile/Profile.h"

namespace veloria {

class SnapScrollHelper;
class Toggle;

// The player's birthday on his own page: set once, and shown to others or not.
class ProfileBirthday : public Component, public ProfileSection {
 public:
  static constexpr int neededLevel = 20;

  Ref<Object> editBirthDayPanel;
  Ref<Object> birthDayChoice;  // day and month
  Ref<Object> birthDayIsSet;   // in their place afterwards
  Ref<SnapScrollHelper> dayScrollerSnapScrollHelper;
  Ref<SnapScrollHelper> monthScrollerSnapScrollHelper;
  Ref<Toggle> visibilityBirthDayToggle;

  void OnClickOpenEditBirthDayPanel();
  void OnClickSetBirthDay();

  void Fill(const Profile& profile) override { birthday_ = profile.birthday; }
  static void Describe(Type& type);

 private:
  void FillWheels();
  // The wheel of days has as many as the month.
  void CheckMonthDays();
  int MonthDays() const;
  int Day() const;
  void SendBirthday();
  void TakeBirthday(const Profile::Birthday& birthday);

  std::optional<Profile::Birthday> birthday_;
  int wantedDay_ = 1;  // a month that merely passes on the wheel may lack it
  int inputMonth_ = 1;
};

}  // namespace veloria
