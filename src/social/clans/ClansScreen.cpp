/*
 * Shows two halves of one screen, the list of clans and the page of a single clan, and switches
 * between them. Every switch goes through Open, which turns one half on and the other off. The
 * clan on the page is kept in ClansManager::selectedClan, so OpenClan sets it before anything that
 * reads it. StepTo saves the present state in steps_ before it opens a clan, and StepBack restores
 * the newest one. The list and the tabs are refreshed whenever Clans::changed is raised.
 */
#include "social/clans/ClansScreen.h"

#include "ads/AdsManager.h"
#include "ads/VideoAdHelper.h"
#include "base/Numbers.h"
#include "base/Replace.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "social/clans/ClanPage.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanArms)
VELORIA_COMPONENT(ClanStoneSigns)
VELORIA_COMPONENT(ClanObj)
VELORIA_COMPONENT(ClanList)
VELORIA_COMPONENT(ClansScreen)

namespace {

// An index outside 0 to count - 1 falls back to picture 0, and numbers below 10 get a leading
// zero. With a count of 20, flag 7 gives "clans/flag-07", 12 gives "clans/flag-12" and 25 gives
// "clans/flag-00".
Picture Numbered(const char* name, int index, int count) {
  const int known = index >= 0 && index < count ? index : 0;
  return Picture::Named(std::string("clans/") + name + (known < 10 ? "-0" : "-") + std::to_string(known));
}

}  // namespace

void ClanArms::Describe(Type& type) { VELORIA_FIELDS(ClanArms, flag, border); }

void ClanArms::Show(int flagIndex, int borderIndex) {
  constexpr int borders = 6;
  flag->picture = Numbered("flag", flagIndex, Clans::Rules().flagCount);
  border->picture = Numbered("border", borderIndex, borders);
}

void ClanStoneSigns::Describe(Type& type) { VELORIA_FIELDS(ClanStoneSigns, signs); }

void ClanStoneSigns::Show(const Clan& clan) {
  const bool isOwn = Clans::HasClan() && clan.clanId == Clans::Own().clanId;
  for (std::size_t i = 0; i < signs.size(); ++i) {
    // Goals are counted from 1 and signs from 0, so signs[0] belongs to goal 1. The signs must
    // therefore be in the same order as the values of DonateGoal.
    signs[i]->SetActive(isOwn && Clans::IsUsed(static_cast<DonateGoal>(i + 1)));
  }
}

// --- A clan ---

void ClanObj::Describe(Type& type) {
  type.Field("name", &ClanObj::nameText);
  VELORIA_FIELDS(ClanObj, flag, stones, level, capacity, cup, bio);
  VELORIA_OPTIONAL_FIELDS(ClanObj, index, own);
  VELORIA_OPERATIONS(ClanObj, ShowMembers);
}

void ClanObj::Init(const Clan& clan, int rank) {
  // Keeps a copy, because ShowMembers needs the clan later, when the player taps the row.
  info_ = clan;
  flag->Show(clan.flagIndex, clan.borderIndex);
  stones->Show(clan);
  nameText->text = clan.name;
  level->text = std::to_string(clan.level);
  capacity->text = std::to_string(clan.memberCount);
  cup->text = FormatInteger(clan.score);
  bio->text = ReplaceAll(clan.bio, "\n", " ");
  bio->GetObject().SetActive(!clan.bio.empty());
  // The rank and the highlight are optional fields, so a layout may leave them out.
  if (index) index->text = std::to_string(rank);
  if (own) own->SetActive(Clans::HasClan() && clan.clanId == Clans::Own().clanId);
}

void ClanObj::ShowMembers() { ClansManager::instance->ShowMembers(info_); }

// --- The screen ---

void ClansScreen::Describe(Type& type) {
  VELORIA_FIELDS(ClansScreen, clanParent, memberParent, ownTab, allTab, tabs, way, clans, advert, create, price,
                 refresh);
  VELORIA_OPERATIONS(ClansScreen, RefreshClans);
}

void ClansScreen::Awake() {
  price->text = UIManager::SetNut(ClansManager::Clan_Price());
  Clans::changed.Add(*this, [this] {
    Fill();
    ShowTabs();
  });
  // The event only reports later changes, so the clans that are already known are filled in here.
  Fill();
}

void ClansScreen::OnEnable() {
  const bool hasAdverts = AdsManager::instance->clansAds;
  advert->Parent()->SetActive(hasAdverts);
  VideoAdHelper::instance->SetClansAds(advert);
  if (hasAdverts) VideoAdHelper::instance->ClansNativeBannerAd();
}

void ClansScreen::Fill() {
  std::vector<std::pair<int, Clan>> rows;
  // The size is read before the row is added, so the first clan gets rank 0 + 1 = 1. Ranks simply
  // follow the order of clansData.
  for (const Clan& clan : Clans::data.clansData) rows.emplace_back(static_cast<int>(rows.size()) + 1, clan);
  clans->LoadData(std::move(rows), Reload::InPlace);
  create->SetActive(!Clans::HasClan());
}

void ClansScreen::Open(bool isList) {
  // The player has joined a game while the clans were loading, so this screen stays closed.
  if (UIManager::instance->IsHeld()) return;
  clanParent->SetActive(isList);
  memberParent->SetActive(!isList);
  // Must come after the two halves are switched, because ShowsOwn looks at whether memberParent is
  // active.
  ShowTabs();
  tabs->SetActive(!isFromProfile_);
  way->SetActive(isFromProfile_);
  if (!GetObject().IsActive()) UIManager::instance->OpenPanel(GetObject());
}

// HasClan is checked before Own is asked for its id. A selected clan alone is not enough, since
// selectedClan keeps its value while the list is shown.
bool ClansScreen::ShowsOwn() const {
  return memberParent->IsActive() && Clans::HasClan() &&
         ClansManager::instance->selectedClan.clanId == Clans::Own().clanId;
}

// The tabs get opposite values, so the tab for all clans is also on while the page of another clan
// is shown.
void ClansScreen::ShowTabs() {
  ownTab->SetSilently(ShowsOwn());
  allTab->SetSilently(!ShowsOwn());
}

void ClansScreen::ShowList() {
  // Comes before Open, which reads isFromProfile_ to choose between the tabs and the way back to
  // the profile.
  Forget();
  Open(true);
}

void ClansScreen::ShowClan(const Clan& clan) {
  // Old steps are dropped only if the screen was closed. While it is open they stay, so the player
  // can still go back through them; no step is added for this clan.
  if (!GetObject().IsActive()) Forget();
  OpenClan(clan);
}

void ClansScreen::Forget() {
  steps_.clear();
  isFromProfile_ = false;
}

void ClansScreen::OpenClan(const Clan& clan) {
  // Comes before Open, because the tabs compare this clan's id with that of the player's own clan.
  ClansManager::instance->selectedClan = clan;
  Open(false);
  memberParent->Get<ClanPage>().Fill();
}

// Example: the player taps clan A in the list, then clan B in a profile opened above A. The steps
// are then {list} and {A, profile}. The first StepBack shows A with that profile over it, the
// second shows the list.
void ClansScreen::StepTo(const Clan& clan, Ref<Object> profile) {
  UIManager& ui = *UIManager::instance;
  // Open would refuse as well, but by then a step would have been saved for a page that never
  // appeared.
  if (ui.IsHeld()) return;
  if (GetObject().IsActive()) {
    steps_.push_back({clanParent->IsActive(), ClansManager::instance->selectedClan, isFromProfile_, profile});
    // Closes all windows above the screen of the clans, so that the player sees the clan that they have tapped.
    if (profile) ui.OpenPanel(GetObject());
  } else {
    Forget();
    // The player has tapped a clan in somebody's profile. Closes the screen of the clans first, so that it opens again
    // above that profile.
    if (profile) ui.ClosePanel(GetObject());
  }
  // Set only now, because the saved step needs the old value and Forget resets it to false.
  isFromProfile_ = static_cast<bool>(profile);
  OpenClan(clan);
}

bool ClansScreen::StepBack() {
  if (steps_.empty()) return false;
  // Takes the step out before pop_back destroys it; OpenClan still needs its clan afterwards.
  const Step before = std::move(steps_.back());
  steps_.pop_back();
  isFromProfile_ = before.isFromProfile;
  before.isList ? Open(true) : OpenClan(before.clan);
  // Comes last, so that the profile lies above the page that was just opened again.
  if (before.profile) UIManager::instance->ShowOver(before.profile);
  return true;
}

void ClansScreen::ShowVirarad() {
  // Neither half is active after this. The next Open turns one of them on again.
  clanParent->SetActive(false);
  memberParent->SetActive(false);
}

void ClansScreen::RefreshClans() {
  clans::Lock("RefreshClans", {refresh->GetObject()});
  ClansManager::instance->GetClans(true, ShowsOwn());
}

}  // namespace veloria
