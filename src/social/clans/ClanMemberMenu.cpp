/*
 * Lets a clan's creator and admins remove a member, change their roles or ask for reports about
 * them. Open checks the player's rights and stores the member in ClansManager::selectedMember,
 * from which the buttons' methods later take the id and the current roles, so it has to run before
 * them. Removing a member and changing a role follow the same path: close the menu, ask the
 * player, send the request, and reload the clan once the server gives the expected answer.
 */
#include "social/clans/ClanMemberMenu.h"

#include "base/Numbers.h"
#include "base/Words.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Toggle.h"
#include "player/OwnId.h"
#include "social/clans/ClanReport.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ClanMemberMenu)

// A change to a clan member's role, such as making them an admin: the question to the player, the request to the
// server, the expected answer, and the message when it is done.
struct ClanMemberMenu::Change {
  Words question;
  const char* action;
  // Not always the same word as the action: "remove_admin" is answered with "remove".
  const char* answer;
  Words done;
};

void ClanMemberMenu::Describe(Type& type) {
  VELORIA_FIELDS(ClanMemberMenu, donate, clanWarScore, warCount, enableDisableAdmin, enabledisableDueller, kick, admin,
                 dueller, dailyReportBtnAdminPanel, seasonReportBtnAdminPanel);
  VELORIA_OPERATIONS(ClanMemberMenu, Kick, ChangeAdmin, ChangeDueller, ShowDailyReport, ShowSeasonReport);
}

void ClanMemberMenu::Open(const ClansMember& member) {
  const MemberData* me = Clans::Me();
  // A moderator may open the menu for members of other clans too, but must still be an admin or
  // the creator in their own clan, because the check of `me` below applies to everyone.
  const bool isModerator = ChatManager::instance->configs.IsModerator(OwnId());
  const bool isOwn = Clans::HasClan() && member.data.clanId == Clans::Own().clanId;
  if (!me || (!isOwn && !isModerator) || !(me->isAdmin || me->isCreator)) return;
  // An admin who is neither the creator nor a moderator can manage only ordinary members and
  // duellers. For another admin, or for their own row, the menu doesn't open.
  if (!me->isCreator && !isModerator && (member.data.isAdmin || member.data.isCreator)) return;
  ClansManager& manager = *ClansManager::instance;
  // Set before the page opens, because its buttons act on this stored member.
  manager.selectedMember = member.data;
  Panels::Page<ClanMemberMenu>("clans/member").Show(member);
  manager.OpenPage("member");
}

void ClanMemberMenu::Show(const ClansMember& member) {
  const MemberData& data = member.data;
  GetObject().Get<BasePlayer>().PlayerSetup(member.Seat(), {.level = true});
  donate->text = FormatInteger(data.donate);
  clanWarScore->text = FormatInteger(data.score);
  warCount->text = std::to_string(data.warCount);
  admin->SetSilently(data.isAdmin);
  dueller->SetSilently(data.isDueller);
  // The creator of a clan can't be removed or given another role, so these controls disappear for
  // them.
  for (const Ref<Object>& part : {enableDisableAdmin, enabledisableDueller, kick}) part->SetActive(!data.isCreator);
  // Being an admin isn't enough for the reports: they are offered to the creator of the player's
  // own clan and to moderators.
  const bool seesReports = Clans::Own().IsCreator(OwnId()) || ChatManager::instance->configs.IsModerator(OwnId());
  dailyReportBtnAdminPanel->SetActive(seesReports);
  seasonReportBtnAdminPanel->SetActive(seesReports);
}

void ClanMemberMenu::Close() {
  if (GetObject().IsActive()) UIManager::instance->ClosePanel(GetObject());
}

// Sends the request only after the player has agreed. The member's id is read from selectedMember
// at that moment, not when the button is tapped. Of the answers, "remove close" leads to a message
// that the season prevents it, and "leave clan" means that the member is gone.
void ClanMemberMenu::Kick() {
  Close();
  PopupManager::Ask(
      {.fa = "آیا با اخراج این کاربر از اکیپ موافقید؟", .en = "Are you sure you want to remove this player?"},
      [] {
        ClanForm form = OwnClanForm();
        form.requestId = ClansManager::instance->selectedMember.clientId;
        clans::Ask("remove_member", form, [](const std::string& answer) {
          if (answer == "remove close") return Tell(clans::closedBySeason);
          if (answer != "leave clan") return;
          Tell({.fa = "کاربر اخراج شد", .en = "Player removed"});
          ClansManager::instance->ReloadOwnClan();
        });
      },
      PopupManager::type::Danger);
}

// Shared by the four role changes, which differ only in their Change. The callbacks capture it by
// value, because the callers pass a temporary that no longer exists when the player or the server
// answers.
void ClanMemberMenu::SetRole(const Change& change) {
  Close();
  PopupManager::Ask(change.question, [change] {
    clans::Ask(
        change.action, {.requestId = ClansManager::instance->selectedMember.clientId},
        [change](const std::string& answer) {
          // The message and the reload depend on the exact word in Change::answer, so a wrong word
          // there would make a successful change look as if nothing had happened.
          if (answer != change.answer) return;
          Tell(change.done);
          ClansManager::instance->ReloadOwnClan();
        },
        &clans::unreachable);
  });
}

void ClanMemberMenu::EnableAdmin() {
  SetRole({{.fa = "آیا می‌خواهید این کاربر را ادمین کنید؟",
            .en = "Do you want to make this player an admin?"},
           "admin",
           "admin",
           {.fa = "کاربر ادمین اکیپ شد", .en = "The player is an admin now"}});
}

void ClanMemberMenu::DisableAdmin() {
  SetRole({{.fa = "آیا می‌خواهید این کاربر ادمین نباشد؟",
            .en = "Do you want to remove this player as admin?"},
           "remove_admin",
           "remove",
           {.fa = "به کاربر معمولی تغییر کرد", .en = "The player is an ordinary member now"}});
}

void ClanMemberMenu::EnableDuelPermission() {
  SetRole(
      {{.fa = "آیا مجوز شرکت در دوئل می‌دهید؟", .en = "Do you want to let this player duel?"},
       "dueller",
       "dueller",
       {.fa = "کاربر مجوز دوئل دریافت کرد", .en = "The player may duel now"}});
}

void ClanMemberMenu::DisableDuelPermission() {
  SetRole({{.fa = "آیا مجوز شرکت در دوئل را غیرفعال می‌کنید؟",
            .en = "Do you want to stop this player from duelling?"},
           "remove_dueller",
           "remove_dueller",
           {.fa = "مجوز دوئل غیرفعال شد", .en = "The player may not duel any more"}});
}

// Goes by the role stored in selectedMember, not by the toggle's position: if isAdmin is true
// there, the tap asks about taking the role away.
void ClanMemberMenu::ChangeAdmin() { ClansManager::instance->selectedMember.isAdmin ? DisableAdmin() : EnableAdmin(); }

void ClanMemberMenu::ChangeDueller() {
  ClansManager::instance->selectedMember.isDueller ? DisableDuelPermission() : EnableDuelPermission();
}

void ClanMemberMenu::ShowDailyReport() { ClanReport::Ask("daily_report"); }
void ClanMemberMenu::ShowSeasonReport() { ClanReport::Ask("season_report"); }

}  // namespace veloria
