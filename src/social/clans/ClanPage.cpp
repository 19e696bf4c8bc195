/*
 * Shows the clan in ClansManager::selectedClan, which must be set before Fill runs, and the rows
 * of its members. Fill decides from the player's role and clan which buttons appear, and records
 * in isOwn_ and shownClan_ what it showed. The handler from Awake compares isOwn_ with the new
 * state to notice that the player's membership ended, and refills an open page. A row keeps its
 * member so that a tap can open ClanMemberMenu for them.
 */
#include "social/clans/ClanPage.h"

#include "base/Numbers.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "player/OwnId.h"
#include "social/clans/ClanMemberMenu.h"
#include "social/clans/ClanShop.h"
#include "social/clans/ClansManager.h"
#include "social/clans/ClansScreen.h"
#include "social/clans/HonourChamber.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(ClanMemberObj)
VELORIA_COMPONENT(ClanMemberList)
VELORIA_COMPONENT(ClanPage)

models::RoomOnlinePlayer ClansMember::Seat() const {
  return {.playerId = data.clientId,
          .name = info.name,
          .clanId = data.clanId,
          .border = info.Border(),
          .avatar = info.avatar,
          .level = info.borderLevel,
          .verificationType = info.verificationType};
}

// Pairs the two lists of a clan by position, with membersData deciding the length. If it has five
// entries and membersExposeData three, the last two members get an empty ClanMember instead of
// being left out.
std::vector<ClansMember> MembersOf(const Clan& clan) {
  std::vector<ClansMember> members;
  for (std::size_t i = 0; i < clan.membersData.size(); ++i) {
    const bool isKnown = i < clan.membersExposeData.size();
    members.push_back({isKnown ? clan.membersExposeData[i] : ClanMember(), clan.membersData[i]});
  }
  return members;
}

// --- A member ---

void ClanMemberObj::Describe(Type& type) {
  VELORIA_FIELDS(ClanMemberObj, creatorIcon, adminIcon, duellerIcon, donate, clanWarScore, warCount);
  VELORIA_OPERATIONS(ClanMemberObj, ShowMenu);
}

void ClanMemberObj::SetData(const ClansMember& member) {
  // Kept for ShowMenu, which needs the whole member when the row is tapped.
  member_ = member;
  GetObject().Get<BasePlayer>().PlayerSetup(member.Seat(), {});
  const MemberData& data = member.data;
  creatorIcon->SetActive(data.isCreator);
  // A creator who is also marked as admin gets just the creator's icon.
  adminIcon->SetActive(data.isAdmin && !data.isCreator);
  duellerIcon->SetActive(data.isDueller);
  donate->text = FormatInteger(data.donate);
  clanWarScore->text = FormatInteger(data.score);
  warCount->text = std::to_string(data.warCount);
  const MemberData* me = Clans::Me();
  // Hides the parent, so that whatever surrounds the number goes with it. Only the admins and the
  // creator of this member's clan see it.
  warCount->GetObject().Parent()->SetActive(me && (me->isAdmin || me->isCreator) && data.clanId == me->clanId);
}

void ClanMemberObj::ShowMenu() { ClanMemberMenu::Open(member_); }

// --- The page ---

void ClanPage::Describe(Type& type) {
  type.Field("name", &ClanPage::nameText);
  VELORIA_FIELDS(ClanPage, flag, stones, bio, level, capacity, cup, clanDonate, wars, duels, clanDonateGoal, goalText,
                 donateProgressBar, members, joinLevel, subBtn, donateBtn, leaveBtn, clanSetting, chatBtn, voiceBtn,
                 inClanWarBtn, clanShop);
  VELORIA_OPERATIONS(ClanPage, OpenClanChamberOfHonorPanel);
}

// Updates the page of the player's own clan while it is open, for example when other members give tickets or leave.
// Also notices when an admin has removed the player from the clan.
void ClanPage::Awake() {
  Clans::changed.Add(*this, [this] {
    ClansManager& manager = *ClansManager::instance;
    const bool isOwn = manager.selectedClan.clanId == Clans::Own().clanId;
    if (isOwn) manager.selectedClan = Clans::Own();
    // isOwn_ still holds the result of the last Fill. This has to be worked out before Fill runs
    // below, which overwrites it.
    const bool isOut = isOwn_ && !isOwn;
    // The selected clan is no longer replaced with fresh data, so the player is taken out of this
    // copy before the page counts and lists its members.
    if (isOut) manager.selectedClan.Drop(OwnId());
    if ((isOwn || isOut) && GetObject().IsActive()) Fill();
    if (!isOut || !IsShown()) return;
    // The player was removed from the clan. Closes all windows above the clan's page, because only members may use
    // them.
    UIManager::instance->OpenPanel(UIManager::instance->clanPanel);
    Tell({.fa = "شما دیگر عضو این اکیپ نیستید", .en = "You are no longer a member of this clan"});
  });
}

void ClanPage::Fill() {
  const Clan& clan = ClansManager::instance->selectedClan;
  const bool isOwn = Clans::HasClan() && clan.clanId == Clans::Own().clanId;
  isOwn_ = isOwn;
  flag->Show(clan.flagIndex, clan.borderIndex);
  stones->Show(clan);
  nameText->text = clan.name;
  level->text = std::to_string(clan.level);
  capacity->text = std::to_string(clan.membersData.size()) + " / " + std::to_string(clan.membersCap);
  cup->text = FormatInteger(clan.score);
  bio->text = clan.bio;
  bio->GetObject().SetActive(!clan.bio.empty());
  for (const Ref<Text>& label : wars) {
    // warLimit is what remains of the day's duels, and the level is how many are allowed: level 5
    // with a warLimit of 2 gives "3 / 5".
    label->text = std::to_string(clan.level - clan.warLimit) + " / " + std::to_string(clan.level);
  }
  ShowGoal(clan, isOwn);

  // Stays null on another clan's page, so a player who leads their own clan gets no leader's
  // buttons there.
  const MemberData* me = isOwn ? Clans::Me() : nullptr;
  const bool leads = me && (me->isAdmin || me->isCreator);
  subBtn->SetActive(!isOwn);
  const std::string minLevel = std::to_string(clan.minLevel);
  joinLevel->Set({.fa = "از سطح " + minLevel, .en = "From level " + minLevel});
  joinLevel->GetObject().SetActive(clan.minLevel > 1);
  clanSetting->SetActive(leads);
  // Admins and the creator get the settings button instead of this one.
  leaveBtn->SetActive(isOwn && !leads);
  const bool isModerator = ChatManager::instance->configs.IsModerator(OwnId());
  // Members need a clan of at least minimumChatLevel. For a moderator on another clan's page the
  // required level is 0, though it is still compared with the level of their own clan.
  chatBtn->SetActive((isOwn || isModerator) && Clans::Own().level >= (isOwn ? Clans::Rules().minimumChatLevel : 0));
  voiceBtn->SetActive(isOwn);
  inClanWarBtn->SetActive(isOwn);
  duels->SetActive(!isOwn);
  // With a single member the button stays visible but can't be used.
  inClanWarBtn->Get<Button>().interactable = clan.membersData.size() > 1;
  clanShop->SetActive(me && me->isCreator);
  // Stores the new id and compares the previous one in the same step. An update of the same clan
  // thus reloads the list in place, and a different clan starts it from the top.
  const bool isOther = std::exchange(shownClan_, clan.clanId) != clan.clanId;
  members->LoadData(MembersOf(clan), isOther ? Reload::FromStart : Reload::InPlace);
}

void ClanPage::ShowGoal(const Clan& clan, bool isOwn) {
  // For other clans the page shows progress to the next level, whatever goal they have chosen. A
  // donateMax of 0 then counts as the highest level.
  const ClanGoal goal = isOwn ? ClanGoal::Chosen() : ClanGoal{DonateGoal::Level, clan.donate, clan.donateMax};
  clanDonateGoal->picture = goal.Icon();
  const bool isNextLevel = goal.kind == DonateGoal::Level && !goal.IsHighestLevel();
  goalText->Set(isNextLevel ? Words{.fa = "تا سطح بعدی", .en = "To the next level"} : goal.Name());
  clanDonate->text = goal.Progress();
  donateProgressBar->Set(goal.Part());
  donateBtn->SetActive(isOwn && !goal.IsHighestLevel());
}

void ClanPage::OpenClanChamberOfHonorPanel() {
  ClanHonorCupController::Open(ClansManager::instance->selectedClan.chamberCups);
}

}  // namespace veloria
