#pragma once

#include "engine/Component.h"
#include "social/clans/ClanPage.h"

namespace veloria {

class Toggle;

// The menu with which a clan's creator and admins manage a member, for example by giving them a role.
class ClanMemberMenu : public Component {
 public:
  Ref<Text> donate, clanWarScore, warCount;
  Ref<Object> enableDisableAdmin, enabledisableDueller, kick;
  Ref<Toggle> admin, dueller;
  Ref<Object> dailyReportBtnAdminPanel, seasonReportBtnAdminPanel;

  // Opens the menu for this member of the clan, unless the player isn't allowed to do anything about them.
  static void Open(const ClansMember& member);

  void Kick();
  void EnableAdmin();
  void DisableAdmin();
  void EnableDuelPermission();
  void DisableDuelPermission();
  void ChangeAdmin();
  void ChangeDueller();
  void ShowDailyReport();
  void ShowSeasonReport();

  static void Describe(Type& type);

 private:
  void Show(const ClansMember& member);
  void Close();
  struct Change;
  void SetRole(const Change& change);
};

}  // namespace veloria
