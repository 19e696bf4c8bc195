/*
 * Adapts the page to how much a profile has to show. ProfileNewcomer swaps sections for a simpler
 * view when there are no games, achievements or cups, and ProfileFold shrinks a section that has
 * nothing in it. Both read whether a "nothing here" object is active, so the sections that switch
 * those objects must be filled first.
 */
#include "social/profile/ProfileNewcomer.h"

#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "social/profile/ProfileSouvenirs.h"

namespace veloria {

VELORIA_COMPONENT(ProfileNewcomer)
VELORIA_COMPONENT(ProfileFold)

void ProfileNewcomer::Describe(Type& type) {
  VELORIA_FIELDS(ProfileNewcomer, noGames, later, souvenirs, three, two, eye);
  VELORIA_OPERATIONS(ProfileNewcomer, ToggleSouvenirs);
}

void ProfileNewcomer::Fill(const Profile& profile) {
  const bool isNew =
      noGames->IsActive() && profile.data.achievementIndexes.size() < 2 && profile.data.chamberCups.empty();
  GetObject().SetActive(isNew);
  for (const Ref<Object>& section : later) section->SetActive(!isNew);
  const bool hasSouvenirs = !profile.souvenirs.empty();
  // Experienced players always see the souvenirs section, new ones only if they have souvenirs.
  souvenirs->GetObject().SetActive(!isNew || hasSouvenirs);
  three->SetActive(!hasSouvenirs);
  two->SetActive(hasSouvenirs);
  eye->picture = ProfileSouvenirs::VisibilitySign();
}

void ProfileNewcomer::ToggleSouvenirs() {
  souvenirs->OnClickSouvenirsVisibilityToggle();
  eye->picture = ProfileSouvenirs::VisibilitySign();
}

void ProfileFold::Describe(Type& type) {
  VELORIA_FIELDS(ProfileFold, nothing);
  VELORIA_OPTIONAL_FIELDS(ProfileFold, content);
}

void ProfileFold::Fill(const Profile&) {
  constexpr float low = 74;
  const Vec2 size = GetObject().Size();
  // The full height is remembered once, since a later call may find the section already shrunk. A
  // section of height 300 goes to 74 when empty, and back to 300 when it has content.
  if (high_ == 0) high_ = size.y;
  const bool isEmpty = nothing->IsActive();
  GetObject().SetSize({size.x, isEmpty ? low : high_});
  for (const Ref<Object>& part : content) part->SetActive(!isEmpty);
}

}  // namespace veloria
