#pragma once

#include "social/profile/Profile.h"

namespace veloria {

class ClanObj;

// The clan of the player whose profile is shown, with a button that opens the clan's page.
class ProfileClan : public Component, public ProfileSection {
 public:
  Ref<ClanObj> clan;
  Ref<Object> clanNoContent;

  void Fill(const Profile& profile) override;
  void ShowClan();
  static void Describe(Type& type);

 private:
  std::optional<Clan> shown_;
};

}  // namespace veloria
