/*
 * Lets the player choose a birthday on two wheels and sends it to the server. Opening the panel
 * resets the choice to the first day of the first month; the wheels then write to `wantedDay_` and
 * `inputMonth_`, from which `Day` derives a day that fits the month. The choice follows the
 * calendar of the game's language until `SendBirthday` converts it. `birthday_` and the page
 * change only after the server has accepted the request.
 */
#include "social/profile/ProfileBirthday.h"

#include "base/PersianDate.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "engine/text/TimeUtil.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "player/economy/Economy.h"
#include "services/backend/Social.h"
#include "social/profile/ProfileHeader.h"
#include "social/profile/ProfileHelper.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/lists/scrolling/SnapScrollHelper.h"
#include "ui/lists/scrolling/SnapScrollManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ProfileBirthday)

void ProfileBirthday::Describe(Type& type) {
  VELORIA_FIELDS(ProfileBirthday, editBirthDayPanel, birthDayChoice, birthDayIsSet, dayScrollerSnapScrollHelper,
                 monthScrollerSnapScrollHelper, visibilityBirthDayToggle);
  VELORIA_OPERATIONS(ProfileBirthday, OnClickOpenEditBirthDayPanel, OnClickSetBirthDay);
}

void ProfileBirthday::OnClickOpenEditBirthDayPanel() {
  if (Economy::Level() < neededLevel) {
    const std::string level = std::to_string(neededLevel);
    return Tell({.fa = "برای ثبت تاریخ تولد به سطح " + level + " نیاز است",
                 .en = "You need level " + level + " to set your birthday"});
  }
  // These values match index 0, to which `FillWheels` turns both wheels.
  wantedDay_ = inputMonth_ = 1;
  birthDayChoice->SetActive(!birthday_);
  birthDayIsSet->SetActive(birthday_.has_value());
  // The switch starts on unless the stored birthday is explicitly invisible, so it is also on when
  // no birthday is set.
  visibilityBirthDayToggle->SetSilently(!birthday_ || birthday_->visibility != BirthdayVisibilityType::Invisible);
  UIManager::instance->OpenPopup(editBirthDayPanel);
  FillWheels();
}

void ProfileBirthday::FillWheels() {
  Object& days = *dayScrollerSnapScrollHelper->scrollRect->content;
  Object& months = *monthScrollerSnapScrollHelper->scrollRect->content;
  // The items stay in the wheels after the first opening. An empty day wheel therefore means that
  // items and listeners are still to be added; adding them again would double both.
  const bool isNew = days.Children().empty();
  constexpr int mostDays = 31, allMonths = 12;
  for (int day = 1; isNew && day <= mostDays; ++day) {
    Object& item = Instantiate("main/wheel-item", &days);
    item.Get<Translation>().Set(Words::Same(std::to_string(day)));
    item.SetActive(true);
  }
  for (int month = 1; isNew && month <= allMonths; ++month) {
    Object& item = Instantiate("main/wheel-item", &months);
    item.Get<Translation>().Set(
        {.fa = PersianDate::MonthName(month), .en = BirthDayUtil::GetBirthDayInGlobal(1, month).substr(2)});
    item.SetActive(true);
  }
  if (isNew) {
    // The wheel counts from 0 and days from 1, so index 14 is day 15.
    dayScrollerSnapScrollHelper->closestSnapPositionChanged.Add([this](int index) { wantedDay_ = index + 1; });
    monthScrollerSnapScrollHelper->closestSnapPositionChanged.Add([this](int index) {
      inputMonth_ = index + 1;
      CheckMonthDays();
    });
  }
  for (const Ref<SnapScrollHelper>& wheel : {dayScrollerSnapScrollHelper, monthScrollerSnapScrollHelper}) {
    SnapScrollManager::instance->lastActiveIndexes[wheel->index] = 0;
    wheel->Reopen();
  }
  CheckMonthDays();
}

// No year is chosen, so February has 29 days here. In the Persian calendar months 1 to 6 have 31
// days, months 7 to 11 have 30, and the last one is given 29.
int ProfileBirthday::MonthDays() const {
  constexpr int global[] = {31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
  if (!LanguageManager::IsFarsi()) return global[inputMonth_ - 1];
  return inputMonth_ <= 6 ? 31 : inputMonth_ == 12 ? 29 : 30;
}

// If the player wants day 31, month 2 of the global calendar gives 29, and month 3 gives 31 again,
// because `wantedDay_` isn't overwritten here.
int ProfileBirthday::Day() const { return std::min(wantedDay_, MonthDays()); }

void ProfileBirthday::CheckMonthDays() {
  SnapScrollHelper& wheel = *dayScrollerSnapScrollHelper;
  int day = 0;
  // This relies on the items being in the order of the days: in a month of 29 days, items 30 and
  // 31 are hidden.
  for (Object* item : wheel.scrollRect->content->Children()) item->SetActive(++day <= MonthDays());
  SnapScrollManager::instance->lastActiveIndexes[wheel.index] = Day() - 1;
  wheel.Reopen();
}

void ProfileBirthday::OnClickSetBirthDay() {
  PopupManager::Ask(areYouSure, [this] { SendBirthday(); });
}

// Sends the player's birthday to the server. The date can be set only once; later the player can only change whether
// others see it.
void ProfileBirthday::SendBirthday() {
  // A birthday that is already set keeps its date; only its visibility is replaced below.
  Profile::Birthday wanted = birthday_.value_or(Profile::Birthday{Day(), inputMonth_});
  if (!birthday_ && LanguageManager::IsFarsi()) {
    // Players who use the game in Persian choose a date of the Persian calendar. It is converted to the date on which
    // their birthday falls this year.
    const auto date = PersianDate::Within(DateTime::Now().Local().year, inputMonth_, Day()).Moment().Local();
    wanted = {date.day, date.month};
  }
  // The visibility is set after the conversion, which replaces the whole value and would reset it.
  wanted.visibility =
      visibilityBirthDayToggle->IsOn() ? BirthdayVisibilityType::Visible : BirthdayVisibilityType::Invisible;
  // The component may be gone when the answer arrives, so the callback checks this reference
  // first.
  const Ref<ProfileBirthday> self = this;
  const auto take = [=](const Post::Respond&) {
    if (self) self->TakeBirthday(wanted);
  };
  // If the date is already set, zeros are sent for day and month, and only the visibility carries
  // a choice.
  Social::SetBirthday(birthday_ ? 0 : wanted.day, birthday_ ? 0 : wanted.month, wanted.visibility, WhileLoading(take),
                      WhileLoading(&TellOfBrokenLink));
}

void ProfileBirthday::TakeBirthday(const Profile::Birthday& birthday) {
  birthday_ = birthday;
  ProfileHelper& page = *GetObject().Find<ProfileHelper>();
  page.GetObject().FindBelow<ProfileHeader>()->ShowBirthday(birthday, true);
  page.isProfileEdited = true;
  if (editBirthDayPanel->IsActive()) UIManager::instance->ClosePanel(editBirthDayPanel);
}

}  // namespace veloria
