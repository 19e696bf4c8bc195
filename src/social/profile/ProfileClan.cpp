/*
 * Shows the clan of the profile last given to `Fill` and opens its members on a tap. `ShowClan`
 * reads `shown_` without checking it, so it relies on the clan's object being inactive when the
 * profile has no clan.
 */
#include "social/profile/ProfileClan.h"

#include "engine/Describe.h"
#include "player/economy/Economy.h"
#include "social/clans/ClansManager.h"
#include "social/clans/ClansScreen.h"
#include "social/profile/ProfileHelper.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ProfileClan)

void ProfileClan::Describe(Type& type) {
  VELORIA_FIELDS(ProfileClan, clan, clanNoContent);
  VELORIA_OPERATIONS(ProfileClan, ShowClan);
}

void ProfileClan::Fill(const Profile& profile) {
  shown_ = profile.clan;
  clanNoContent->SetActive(!shown_);
  clan->GetObject().SetActive(shown_.has_value());
  if (shown_) clan->Init(*shown_, 0);
}

void ProfileClan::ShowClan() {
  if (UIManager::instance->IsHeld()) return TellOfClosedSection();
  constexpr int level = 50;
  if (Economy::Level() < level) {
    return Tell({.fa = "برای ورود به اکیپ سطح 50 یا بالاتر لازم است", .en = "You need level 50 to enter the clan"});
  }
  const Ref<Object> page = GetObject().FindAbove<ProfileHelper>()->GetObject();
  if (!Clans::data.clansData.empty()) return ClansManager::instance->ShowMembers(*shown_, page);
  // The clan is copied into the callback, so a later `Fill` can't change which clan opens. The
  // members are shown whichever value the callback receives.
  Clans::Load(WhileLoading([shown = *shown_, page](bool) { ClansManager::instance->ShowMembers(shown, page); }));
}

}  // namespace veloria
