/*
 * Writes a profile's city numbers into labels and remembers whose profile it is. The button that
 * opens the city uses this stored id and ownership, so `Fill` has to run before it is pressed.
 */
#include "city/screen/ProfileCity.h"

#include "city/CityManager.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/StringExtensionsUtil.h"
#include "engine/ui/Toggle.h"
#include "services/settings/GameSettings.h"
#include "social/profile/ProfileHelper.h"
#include "ui/menu/MenuWidgets.h"

namespace veloria {

VELORIA_COMPONENT(ProfileCity)

void ProfileCity::Describe(Type& type) {
  VELORIA_FIELDS(ProfileCity, cityTotalLikesText, cityTotalViewsText);
  VELORIA_OPTIONAL_FIELDS(ProfileCity, visit, cityShortcutToggle);
  VELORIA_OPERATIONS(ProfileCity, OnClickOpenCity, OnClickSouvenirsCityShortcutToggle);
}

void ProfileCity::Fill(const Profile& profile) {
  playerId_ = profile.data.id;
  isOwn_ = profile.isOwn;
  // Without city data the labels show the numbers of a default-constructed object, and the button
  // to the city is hidden below.
  const SouvenirCityProfileData numbers = profile.data.souvenirCityData.value_or(SouvenirCityProfileData());
  cityTotalLikesText->text = StringExtensionsUtil::FormatNumber(numbers.totalLikesCount);
  cityTotalViewsText->text = StringExtensionsUtil::FormatNumber(numbers.totalViewsCount);
  if (visit) visit->SetActive(profile.data.souvenirCityData.has_value());
  if (cityShortcutToggle) cityShortcutToggle->SetSilently(GameSettings::IsCityShortcutEnabled());
}

void ProfileCity::OnClickOpenCity() { CityManager::instance->OpenCityOf(playerId_, !isOwn_); }

void ProfileCity::OnClickSouvenirsCityShortcutToggle(bool isOn) {
  // The setting is stored before the menu checks the shortcut, so that the check can find the new
  // choice.
  GameSettings::SetCityShortcutEnabled(isOn);
  MenuWidgets::instance->CheckForCityShortcut();
  GetObject().FindAbove<ProfileHelper>()->isProfileEdited = true;
}

}  // namespace veloria
