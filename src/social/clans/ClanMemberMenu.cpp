#include "social/clans/ClanMemberMenu.h"

#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Toggle.h"
#include "player/OwnId.h"
#include "seats/BasePlayer.h"
#include "social/clans/ClanReport.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanMemberMenu)

// A role that is given or taken: the question before it, its action with the answer, and what it means.
struct ClanMemberMenu::Change {
  clans::News question;
  const char* action;
  const char* answer;
  clans::News done;
};

void ClanMemberMenu::Describe(Type& type) {
  VELORIA_FIELDS(ClanMemberMenu, donate, clanWarScore, warCount, enableDisableAdmin, enabledisableDueller, kick, admin,
                 dueller, dailyReportBtnAdminPanel, seasonReportBtnAdminPanel);
  VELORIA_OPERATIONS(ClanMemberMenu, Kick, ChangeAdmin, ChangeDueller, ShowDailyReport, ShowSeasonReport);
}

void ClanMemberMenu::Open(const ClansMember& member) {
  const MemberData* me = Clans::Me();
  const bool isModerator = ChatManager::instance->configs.IsModerator(OwnId());
  const bool isOwn = Clans::HasClan() && member.data.clanId == Clans::Own().clanId;
  if (!me || (!isOwn && !isModerator) || !(me->isAdmin || me->isCreator)) return;
  if (!me->isCreator && !isModerator && (member.data.isAdmin || member.data.isCreator)) return;
  ClansManager& manager = *ClansManager::instance;
  manager.selectedMember = member.data;
  Panels::Page<ClanMemberMenu>("clans/member").Show(member);
  manager.OpenPage("member");
}

void ClanMemberMenu::Show(const ClansMember& member) {
  const MemberData& data = member.data;
  GetObject().Get<BasePlayer>().PlayerSetup(member.Seat(), {.level = true});
  donate->text = std::to_string(data.donate);
  clanWarScore->text = std::to_string(data.score);
  warCount->text = std::to_string(data.warCount);
  admin->SetSilently(data.isAdmin);
  dueller->SetSilently(data.isDueller);
  for (const Ref<Object>& part : {enableDisableAdmin, enabledisableDueller, kick}) part->SetActive(!data.isCreator);
  const bool seesReports = Clans::Own().IsCreator(OwnId()) || ChatManager::instance->configs.IsModerator(OwnId());
  dailyReportBtnAdminPanel->SetActive(seesReports);
  seasonReportBtnAdminPanel->SetActive(seesReports);
}

void ClanMemberMenu::Close() {
  if (GetObject().IsActive()) UIManager::instance->ClosePanel(GetObject());
}

void ClanMemberMenu::Kick() {
  Close();
  PopupManager::Ask(
      "آیا با اخراج این کاربر از اکیپ موافقید؟", "Are you sure to Kick this Client ?",
      [] {
        ClanForm form = ClanForm::Own();
        form.requestId = ClansManager::instance->selectedMember.clientId;
        clans::Ask("remove_member", form, [](const std::string& answer) {
          if (answer == "remove close") return clans::Tell(clans::closedBySeason);
          if (answer != "leave clan") return;
          clans::Tell({"Client Kicked", "کاربر اخراج شد"});
          ClansManager::instance->GetClans(true, true);
        });
      },
      PopupManager::type::Danger);
}

void ClanMemberMenu::SetRole(const Change& change) {
  Close();
  PopupManager::Ask(change.question.fa, change.question.en, [change] {
    clans::Ask(
        change.action, {.requestId = ClansManager::instance->selectedMember.clientId},
        [change](const std::string& answer) {
          if (answer != change.answer) return;
          clans::Tell(change.done);
          ClansManager::instance->GetClans(true, true);
        },
        &clans::unreachable);
  });
}

void ClanMemberMenu::EnableAdmin() {
  SetRole({{"Are you sure to Enable Admin ?", "آیا میخواهید این کاربر را ادمین کنید؟"},
           "admin",
           "admin",
           {"Client is Admin now", "کاربر ادمین اکیپ شد"}});
}

void ClanMemberMenu::DisableAdmin() {
  SetRole({{"Are you sure to Disable Admin ?", "آیا میخواهید این کاربر ادمین نباشد؟"},
           "remove_admin",
           "remove",
           {"Client is Normal now", "به کاربر معمولی تغییر کرد"}});
}

void ClanMemberMenu::EnableDuelPermision() {
  SetRole({{"Are you sure to Give Dueler Permission ?", "آیا مجوز شرکت در دوئل می دهید؟"},
           "dueller",
           "dueller",
           {"Client is Dueller now", "کاربر مجوز دوئل دریافت کرد"}});
}

void ClanMemberMenu::DisableDuelPermision() {
  SetRole({{"Are you sure to Get Dueler Permission ?", "آیا مجوز شرکت در دوئل را غیر فعال می کنید؟"},
           "remove_dueller",
           "remove_dueller",
           {"Client is Normal now", " مجوز دوئل غیر فعال شد"}});
}

void ClanMemberMenu::ChangeAdmin() { ClansManager::instance->selectedMember.isAdmin ? DisableAdmin() : EnableAdmin(); }

void ClanMemberMenu::ChangeDueller() {
  ClansManager::instance->selectedMember.isDueller ? DisableDuelPermision() : EnableDuelPermision();
}

void ClanMemberMenu::ShowDailyReport() { ClanReport::Ask("daily_report"); }
void ClanMemberMenu::ShowSeasonReport() { ClanReport::Ask("season_report"); }

}  // namespace veloria
