/*
 * Fills the top of a profile page, and the small bar that replaces it when the page is scrolled.
 * Fill passes the loaded profile on to ShowBio, ShowBirthday and ShowNumber, which choose between
 * the real value and a placeholder. These also run later on their own: ProfileEditing calls
 * ShowBio after an edit, and a change of the registered number calls ShowNumber. The same code
 * serves the player's own page and those of others, so the controls for the phone number and
 * birthday may be absent.
 */
#include "social/profile/ProfileHeader.h"

#include "base/PersianDate.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/text/TimeUtil.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/RegisteredNumber.h"
#include "player/economy/Economy.h"
#include "social/profile/ProfileBirthday.h"
#include "social/profile/ProfileHelper.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ProfileHeader)
VELORIA_COMPONENT(ProfileTopBar)

void ProfileHeader::Describe(Type& type) {
  VELORIA_FIELDS(ProfileHeader, player, bioText, birthDayText, playerVersion);
  // Only `phoneNumberParent` and `birthDayVisibility` are tested before use. The other phone
  // fields must exist whenever the first does, and `setBirthDay` and `birthDayEye` whenever the
  // second does.
  VELORIA_OPTIONAL_FIELDS(ProfileHeader, phoneNumberTxt, phoneNumberParent, setPhoneNumberOrEmailAddressObj,
                          birthDayVisibility, setBirthDay, birthDayEye);
}

void ProfileHeader::Awake() {
  if (phoneNumberParent) {
    RegisteredNumber::changed.Add(*this, [this](const std::string& number) { ShowNumber(number); });
  }
}

void ProfileHeader::Fill(const Profile& profile) {
  const ClientData& data = profile.data;
  player->PlayerSetup(profile.Seat(),
                      {.vip = data.isVipPlus == 1,
                       .vipm = data.isVipNormal == 1,
                       .level = true,
                       .tournamentBooster = data.tournamentBooster ? data.tournamentBooster->multiplier : 0});
  // If the profile has no version, the version of the running app is shown.
  const std::string version = data.version.empty() ? std::string(Application::Version()) : std::string(data.version);
  playerVersion->Set({.fa = "نسخهٔ " + version, .en = "Version " + version});
  ShowBio(data.bio, profile.isOwn);
  ShowBirthday(profile.birthday, profile.isOwn);
  if (phoneNumberParent) ShowNumber(std::string(data.number));
}

void ProfileHeader::ShowNumber(const std::string& number) {
  // An invalid number counts as none: the text is emptied, and the button for adding a number
  // takes the place of the number. Exactly one of the two is visible.
  const bool hasNumber = StringExtensionsUtil::IsValidPhoneNumber(number);
  phoneNumberTxt->text = hasNumber ? number : "";
  phoneNumberParent->SetActive(hasNumber);
  setPhoneNumberOrEmailAddressObj->SetActive(!hasNumber);
}

void ProfileHeader::ShowBio(const std::string& bio, bool isOwn) {
  if (!bio.empty()) {
    // The player's own words are shown unchanged in both languages.
    bioText->Set(Words::Same(bio));
  } else if (isOwn) {
    bioText->Set({.fa = "چند کلمه از خودتان بنویسید", .en = "Write a few words about yourself"});
  } else {
    bioText->Set({.fa = "هنوز چیزی ننوشته است", .en = "Hasn't written anything yet"});
  }
}

void ProfileHeader::ShowBirthday(const std::optional<Profile::Birthday>& birthday, bool isOwn) {
  // A hidden birthday is withheld only from others; its owner still sees the date, with a note
  // that it is hidden.
  const bool isHidden = birthday && birthday->visibility == BirthdayVisibilityType::Invisible;
  if (!birthday) {
    birthDayText->Set({.fa = isOwn ? "تاریخ تولدتان را ثبت کنید" : "تولد ثبت نشده",
                       .en = isOwn ? "Set your birthday" : "No birthday"});
  } else if (isHidden && !isOwn) {
    birthDayText->Set({.fa = "تولد پنهان است", .en = "Birthday is hidden"});
  } else {
    // The birthday has no year. To convert it to the Persian calendar, the current year is used.
    const PersianDate day =
        PersianDate::Of(DateTime::FromLocal(DateTime::Now().Local().year, birthday->month, birthday->day, 12));
    birthDayText->Set({.fa = BirthDayUtil::GetBirthDayInPersianDate(day.day, day.month),
                       .en = BirthDayUtil::GetBirthDayInGlobal(birthday->day, birthday->month)});
  }
  // Pages without the birthday controls end here, with just the text filled in.
  if (!birthDayVisibility) return;
  // The needed level is mentioned only while no birthday is set. A player who already has one sees
  // who can see it, whatever their level.
  if (!birthday && Economy::Level() < ProfileBirthday::neededLevel) {
    const std::string level = std::to_string(ProfileBirthday::neededLevel);
    birthDayVisibility->Set({.fa = "از سطح " + level, .en = "From level " + level});
  } else {
    birthDayVisibility->Set({.fa = isHidden ? "دیگران نمی‌بینند" : "دیگران می‌بینند",
                             .en = isHidden ? "Hidden from others" : "Others see it"});
  }
  // The button for setting the birthday and the eye exclude each other.
  setBirthDay->SetActive(!birthday);
  birthDayEye->GetObject().SetActive(birthday.has_value());
  birthDayEye->picture = Picture::Named(isHidden ? "people/eye-closed" : "icons/eye");
}

void ProfileTopBar::Describe(Type& type) { VELORIA_FIELDS(ProfileTopBar, smallPlayer, bar); }

void ProfileTopBar::Awake() {
  // How far the page is scrolled when the bar appears: 1 is its top, and 0 its bottom.
  constexpr float shownFrom = 0.9f;
  // With the threshold at 0.9, a position of 0.95 keeps the bar hidden and 0.85 shows it.
  GetObject().FindAbove<ProfileHelper>()->mainScrollRect->changed.Add(
      *this, [this](Vec2 place) { bar->SetActive(place.y < shownFrom); });
}

void ProfileTopBar::Fill(const Profile& profile) { smallPlayer->PlayerSetup(profile.Seat(), {}); }

}  // namespace veloria
