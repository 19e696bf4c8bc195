/*
 * Shows a profile's souvenirs, each with its edition number and its giver, and lets the owner hide
 * them from others. ProfileSouvenirs::Fill hands the souvenirs to the list, whose cells show them
 * through SetData, and keeps the player's id for the page with all souvenirs. The open or closed
 * eye doesn't come from the profile that is shown but from GameSettings, so Fill and the toggle
 * both redraw it through ShowVisibility.
 */
#include "social/profile/ProfileSouvenirs.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "player/cosmetics/Souvenirs.h"
#include "services/settings/GameSettings.h"
#include "social/profile/AllSouvenirs.h"
#include "social/profile/ProfileHelper.h"
#include "social/souvenirs/SouvenirGifts.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(SouvenirItemHelper)
VELORIA_COMPONENT(ProfileSouvenirsController)
VELORIA_COMPONENT(ProfileSouvenirs)

// --- One souvenir ---

void SouvenirItemHelper::Describe(Type& type) {
  VELORIA_FIELDS(SouvenirItemHelper, picture, title, edition, basePlayer, person, giver);
  VELORIA_OPTIONAL_FIELDS(SouvenirItemHelper, stranger);
  VELORIA_OPERATIONS(SouvenirItemHelper, OnClickThisSouvenir);
}

void SouvenirItemHelper::SetData(const SouvenirClientData& souvenir) {
  const AssetBundlePack::Souvenir item = SouvenirUtil::GetSouvenirById(souvenir.itemId);
  const std::string number = "<color=#FFE9A8>" + std::to_string(souvenir.currentItemNumber) + "</color>";
  const std::string total = std::to_string(souvenir.totalItems);
  picture->picture = item.sprite;
  title->Set(item.name);
  edition->Set({.fa = "نسخهٔ " + number + " از " + total, .en = "Edition " + number + " of " + total});
  itemId_ = souvenir.itemId;
  // Without a known giver, an empty player is set up here, so that a reused cell isn't left with
  // the giver before.
  basePlayer->PlayerSetup(souvenir.giver.value_or(models::RoomOnlinePlayer()), {});
  basePlayer->dontShowProfile = !souvenir.giver;
  person->SetActive(souvenir.giver.has_value());
  // If the souvenir's giver isn't known, there is no profile to open. So their picture is no button then, and a tap on
  // it does the same as a tap on the souvenir.
  if (auto* way = giver->GetObject().Find<Button>()) way->SetEnabled(souvenir.giver.has_value());
  // There are three cases: a known giver shows `person`, a giver who stays anonymous shows
  // `stranger`, and an unknown giver who isn't marked as anonymous shows neither, with an empty
  // text.
  if (stranger) stranger->SetActive(!souvenir.giver && souvenir.isAnonymous);
  if (souvenir.giver) {
    giver->Set({.fa = "از " + souvenir.giver->name, .en = "From " + souvenir.giver->name});
  } else {
    giver->Set({.fa = souvenir.isAnonymous ? "ناشناس" : "", .en = souvenir.isAnonymous ? "Anonymous" : ""});
  }
}

void SouvenirItemHelper::OnClickThisSouvenir() { SouvenirGifts::TellStory(SouvenirUtil::GetSouvenirById(itemId_)); }

// --- Those of a profile ---

void ProfileSouvenirs::Describe(Type& type) {
  VELORIA_FIELDS(ProfileSouvenirs, souvenirsController, souvenirsNoContent);
  VELORIA_OPTIONAL_FIELDS(ProfileSouvenirs, souvenirsVisibility);
  VELORIA_OPERATIONS(ProfileSouvenirs, OnClickShowAllSouvenirs, OnClickSouvenirsVisibilityToggle);
}

void ProfileSouvenirs::Awake() {
  souvenirsController->List().snapped.Add(*this, [](auto&&...) { PlaySound(AudioManager::instance->exp); });
}

void ProfileSouvenirs::Fill(const Profile& profile) {
  playerId_ = profile.data.id;
  souvenirsController->LoadData(profile.souvenirs);
  souvenirsNoContent->SetActive(profile.souvenirs.empty());
  ShowVisibility();
}

Picture ProfileSouvenirs::VisibilitySign() {
  const bool isPrivate = GameSettings::ProfileSouvenirVisibility() == ProfileFriendsVisibilityType::Private;
  return Picture::Named(isPrivate ? "people/eye-closed" : "icons/eye");
}

void ProfileSouvenirs::ShowVisibility() {
  // The button is optional, so a layout without it has no eye to update.
  if (souvenirsVisibility) souvenirsVisibility->picture = VisibilitySign();
}

void ProfileSouvenirs::OnClickShowAllSouvenirs() { AllSouvenirs::Open(playerId_); }

void ProfileSouvenirs::OnClickSouvenirsVisibilityToggle() {
  using enum ProfileFriendsVisibilityType;
  // Every value but Private counts as visible, so a tap then leads to Private, and the next one to
  // Public.
  const bool isPrivate = GameSettings::ProfileSouvenirVisibility() == Private;
  GameSettings::SetProfileSouvenirVisibility(isPrivate ? Public : Private);
  // The toggle needs a ProfileHelper above it, which keeps the mark that the profile has been
  // edited.
  GetObject().FindAbove<ProfileHelper>()->isProfileEdited = true;
  PlaySound(AudioManager::instance->buttonClickDown);
  ShowVisibility();
}

}  // namespace veloria
