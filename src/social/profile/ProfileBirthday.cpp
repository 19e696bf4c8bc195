#include "social/profile/ProfileBirthday.h"

#include "base/PersianDate.h"
#include "economy/Economy.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "services/backend/Social.h"
#include "social/profile/ProfileHeader.h"
#include "social/profile/ProfileHelper.h"
#include "text/TimeUtil.h"
#include "ui/UIManager.h"
#include "ui/language/LanguageManager.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileBirthday)

void ProfileBirthday::Describe(Type& type) {
  VELORIA_FIELDS(ProfileBirthday, editBirthDayPanel, birthDayChoice, birthDayDay, birthDayMonth,
                 visibilityBirthDayToggle);
  VELORIA_OPERATIONS(ProfileBirthday, OnClickOpenEditBirthDayPanel, ChangeDay, ChangeMonth, OnClickSetBirthDay);
}

void ProfileBirthday::OnClickOpenEditBirthDayPanel() {
  if (Economy::Level() < 20) {
    return UIManager::instance->OpenErrorPanel("You Need LVL 20 To Set Your Birthday",
                                               "برای ثبت تاریخ تولد به سطح 20 نیاز است");
  }
  inputDay_ = inputMonth_ = 1;
  birthDayChoice->SetActive(!birthday_);
  visibilityBirthDayToggle->SetSilently(!birthday_ || birthday_->visibility != BirthdayVisibilityType::Invisible);
  ShowDay();
  UIManager::instance->OpenPopup(editBirthDayPanel);
}

void ProfileBirthday::ChangeDay(int step) {
  constexpr int days = 31;
  inputDay_ = (inputDay_ - 1 + step + days) % days + 1;
  ShowDay();
}

void ProfileBirthday::ChangeMonth(int step) {
  constexpr int months = 12;
  inputMonth_ = (inputMonth_ - 1 + step + months) % months + 1;
  ShowDay();
}

// The last days of a month are left out where it has none.
void ProfileBirthday::ShowDay() {
  constexpr int global[] = {31, 29, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
  const int longest = !LanguageManager::IsFarsi() ? global[inputMonth_ - 1]
                      : inputMonth_ <= 6          ? 31
                      : inputMonth_ == 12         ? 29
                                                  : 30;
  inputDay_ = std::min(inputDay_, longest);
  birthDayDay->text = std::to_string(inputDay_);
  const std::string name = BirthDayUtil::GetBirthDayInGlobal(1, inputMonth_).substr(2);
  birthDayMonth->Set(PersianDate::MonthName(inputMonth_), name);
}

void ProfileBirthday::OnClickSetBirthDay() {
  PopupManager::Ask("آیا مطمئن هستید؟", "Are you sure?", [this] { SendBirthday(); });
}

// Once it is set, only who sees it can be changed.
void ProfileBirthday::SendBirthday() {
  Profile::Birthday wanted = birthday_.value_or(Profile::Birthday{inputDay_, inputMonth_});
  if (!birthday_ && LanguageManager::IsFarsi()) {
    const DateTime day = PersianDate{PersianDate::Of(DateTime::Now()).year, inputMonth_, inputDay_}.Moment();
    wanted = {day.Local().day, day.Local().month};
  }
  wanted.visibility =
      visibilityBirthDayToggle->IsOn() ? BirthdayVisibilityType::Visible : BirthdayVisibilityType::Invisible;
  const Ref<ProfileBirthday> self = this;
  Social::SetBirthday(
      birthday_ ? 0 : wanted.day, birthday_ ? 0 : wanted.month, wanted.visibility,
      [=](const Post::Respond&) {
        if (self) self->TakeBirthday(wanted);
      },
      [](const Post::Respond&) {
        UIManager::instance->OpenErrorPanel("Some Error Happened", "مشکلی در ارتباط به وجود آمد");
      });
}

void ProfileBirthday::TakeBirthday(const Profile::Birthday& birthday) {
  birthday_ = birthday;
  ProfileHelper& page = *GetObject().Find<ProfileHelper>();
  page.GetObject().FindBelow<ProfileHeader>()->ShowBirthday(birthday, true);
  page.isProfileEdited = true;
  if (editBirthDayPanel->IsActive()) UIManager::instance->ClosePanel(editBirthDayPanel);
}

}  // namespace veloria
