/*
 * Shows spectators their bar, and shows players how many people are watching. Show takes in the
 * state of the room and sets `isVisitor_`, which decides which of the two sides is visible and
 * which list is filled; then it passes the room on to the predictions, donations and voice chat.
 * Taps on the tabs reach Open, the one place that changes `opened_`. ResetVisitorUI must run
 * between two rooms, because the known spectators and the counted visit are remembered until then.
 */
#include "rooms/visitors/OnlineVisitorUIHelper.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "games/progression/Deeds.h"
#include "player/economy/UserAudienceManager.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/TableSeats.h"
#include "rooms/visitors/VisitorDonations.h"
#include "rooms/visitors/VisitorPredictions.h"
#include "rooms/visitors/VisitorReactions.h"
#include "rooms/visitors/VisitorVoiceManager.h"
#include "rooms/visitors/VisitorsController.h"
#include "services/settings/GameSettings.h"
#include "social/friends/FriendsManager.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using models::MapType;

VELORIA_COMPONENT(OnlineVisitorUIHelper)

namespace {

// After this many visits to tables as a spectator, the player belongs to the back end's user group of spectators.
constexpr int visitsOfSpectators = 3;

}  // namespace

void OnlineVisitorUIHelper::Describe(Type& type) {
  VELORIA_FIELDS(OnlineVisitorUIHelper, reactions, predictions, donations, voices, predictCountText, donationCountText,
                 visitorCountText, visitorBG, visitorHeart, visitorHeartAbove, visitorHeartInside, visitorsController,
                 visitorBtns, visitorPanels, forPlayers, visitorCountPanel, visitorCountPanelBelow, visitorListPanel,
                 visitorsForInGamePlayersController, friendsVisitorAnimation, muteLogo, unMuteLogo);
  VELORIA_OPERATIONS(OnlineVisitorUIHelper, OnClickVisitors, OnClickPredict, OnClickDonate, OnClickComment,
                     OnClickVoice, OnClickVisitorBtn, OnClickMuteBtn);
}

void OnlineVisitorUIHelper::Awake() {
  // Reactions arrive as remarks and not with the room's state, so ShowReaction checks for itself
  // whether this object is active.
  OnlineUIHelper::instance->GetOnline().core.said.Add(*this, [this](const Remark& remark) {
    if (remark.kind == Remark::Kind::FromSpectator) ShowReaction(remark.playerId, remark.what);
  });
}

// --- The room ---

void OnlineVisitorUIHelper::Show(const RoomView& room, const OnlineGameModeInfo& map) {
  GetObject().SetActive(true);
  isVisitor_ = room.IsVisitor();
  visitorBG->SetActive(isVisitor_);
  const bool isLudo = map.IsLudo();
  visitorCountPanel->SetActive(!isLudo);
  visitorCountPanelBelow->SetActive(isLudo);
  const bool isShelem = map.mapType == MapType::Shelem;
  visitorHeart->SetActive(!isLudo && !isShelem);
  visitorHeartAbove->SetActive(isShelem);
  visitorHeartInside->SetActive(isLudo);
  isForSix_ = IsShedding(map.mapType);
  // In games for six only the tab for comments disappears. The tabs for predictions and donations
  // stay, and OnClickPredict and OnClickDonate answer with ComingSoon.
  visitorBtns.at(static_cast<std::size_t>(Tab::Comments))->SetActive(!isForSix_);

  std::vector<models::RoomOnlinePlayer> visitors;
  for (const models::RoomOnlinePlayer* const visitor : room.Visitors()) visitors.push_back(*visitor);
  SetVisitorUI(visitors);
  SetCount(predictCountText, room.predictions.roomPlayerPredictions.size());
  SetCount(donationCountText, room.donations.roomPlayerDonations.size());
  predictions->Show(room);
  donations->ReceiveDonate(room.donations, !isVisitor_);
  voices->Follow(room);
  if (room.meta.roomState == models::RoomState::Ended) donations->ResetDonatePanel();
  // A visit counts only if the room finds the local player too. Until then `isJoinedBefore_` stays
  // false, and a later Show tries again.
  if (isVisitor_ && room.FindPlayer(room.now.localPlayerId)) CountVisit();
}

// Hides the spectators' bar, and what players see of spectators, while the result of a round needs the whole table.
void OnlineVisitorUIHelper::Update() {
  const bool isCovered = TableSeats::IsCovered();
  visitorBG->SetActive(isVisitor_ && !isCovered);
  forPlayers->SetActive(!isVisitor_ && !isCovered);
}

// Compares the spectators with those of the last call. The sound depends on their number alone,
// the list on their ids: if {a, b} becomes {a, c}, there is no sound, but the list is loaded again
// and c is checked for being a friend. At the first call in a room `visitors_` is empty, so
// friends who are already watching count as newcomers.
void OnlineVisitorUIHelper::SetVisitorUI(const std::vector<models::RoomOnlinePlayer>& visitors) {
  SetCount(visitorCountText, visitors.size());
  if (visitors.size() != visitors_.size()) PlaySound(AudioManager::instance->exp);
  std::set<std::string> present;
  bool hasFriendCome = false;
  for (const models::RoomOnlinePlayer& visitor : visitors) {
    present.insert(visitor.playerId);
    hasFriendCome |= !visitors_.contains(visitor.playerId) && FriendsManager::instance->Find(visitor.playerId);
  }
  // An empty list goes on even if nothing has changed. After a reset `visitors_` is empty too, and
  // without this exception the first look at a table without spectators would end before LoadData.
  if (present == visitors_ && !visitors.empty()) return;
  visitors_ = std::move(present);
  (isVisitor_ ? visitorsController : visitorsForInGamePlayersController)->LoadData(visitors, Reload::InPlace);
  if (isVisitor_ || !hasFriendCome) return;
  for (const Ref<Animation>& sign : friendsVisitorAnimation) sign->Play();
  PlaySound(AudioManager::instance->notif.at(2));
}

void OnlineVisitorUIHelper::SetCount(const std::vector<Ref<Text>>& labels, std::size_t count) {
  const std::string number = std::to_string(count);
  for (const Ref<Text>& label : labels) {
    // `std::exchange` writes the new number and returns the old text, so a label moves only when
    // its number changes: from "3" to "4", but not from "4" to "4".
    if (std::exchange(label->text, number) != number) label->GetObject().Get<Animation>().Play();
  }
}

void OnlineVisitorUIHelper::CountVisit() {
  // Show runs many times during one stay, but this flag lets only the first call through, until
  // ResetVisitorUI clears it.
  if (std::exchange(isJoinedBefore_, true)) return;
  Deeds::Count("visitor_panel");
  const int visits = GameSettings::AudienceVisitor() + 1;
  GameSettings::SetAudienceVisitor(visits);
  // Compares with == so that the group is set once: two stored visits make this the third and set
  // it, while the fourth skips it.
  if (visits == visitsOfSpectators) UserAudienceManager::SetUserGroup(UserAudienceManager::GroupType::visitor);
}

void OnlineVisitorUIHelper::OnSynced() {
  if (!isVisitor_ || !GetObject().IsActive()) return;
  Open(Tab::Visitors);
  PlaySound(AudioManager::instance->match);
}

void OnlineVisitorUIHelper::ResetVisitorUI() {
  // Closing the tabs comes first because Open still switches the microphone off through `voices`,
  // which is disposed of below.
  Open({});
  predictions->ResetPredictPanel();
  donations->Reset();
  voices->Dispose();
  visitors_.clear();
  visitorsController->SetEmpty();
  visitorsForInGamePlayersController->SetEmpty();
  visitorListPanel->SetActive(false);
  isVisitor_ = isJoinedBefore_ = false;
  GetObject().SetActive(false);
}

// --- The spectators' bar ---

void OnlineVisitorUIHelper::Toggle(Tab tab) {
  if (opened_ == tab) return Open({});
  PlaySound(AudioManager::instance->buttonClickDown);
  Open(tab);
}

bool OnlineVisitorUIHelper::ClosePanel() {
  // The list of spectators is open from the start, so it doesn't count as a panel that can be closed.
  if (!opened_ || opened_ == Tab::Visitors) return false;
  Open({});
  return true;
}

void OnlineVisitorUIHelper::OnClickPredict() {
  if (isForSix_) return UIManager::instance->ComingSoon();
  // The order of this condition matters. A tap on the tab that is already open closes it without
  // calling `predictions->Open()`; otherwise that call decides whether the tab may open.
  if (opened_ == Tab::Predictions || predictions->Open()) Toggle(Tab::Predictions);
}

void OnlineVisitorUIHelper::OnClickDonate() {
  if (isForSix_) return UIManager::instance->ComingSoon();
  if (opened_ == Tab::Donations || donations->Open()) Toggle(Tab::Donations);
}

void OnlineVisitorUIHelper::OnClickVoice() {
  if (!voices->Open()) return;
  // Unlike the other tabs, this one doesn't close at a second tap, which switches the microphone
  // instead. It closes when another tab opens or through OnClickCloseBtns or ClosePanel.
  if (opened_ == Tab::Voices) return voices->EnableDisableLocalVoice();
  Toggle(Tab::Voices);
  // Ignores the second tap of a double tap on the voice chat's tab, which would switch the microphone on.
  Input::Get().ExpectNewTap();
}

void OnlineVisitorUIHelper::Open(std::optional<Tab> tab) {
  opened_ = tab;
  // Switches the microphone off when the panel of the voice chat closes, because nothing else shows that it is on.
  if (tab != Tab::Voices) voices->CloseMicrophone();
  // The buttons and panels must be in the order of the enum Tab, because the index is turned into
  // a tab, and each button needs a panel at the same index. An empty `tab` equals none of them, so
  // everything closes.
  for (std::size_t i = 0; i < visitorBtns.size(); ++i) {
    const bool isOpen = tab == static_cast<Tab>(i);
    visitorPanels.at(i)->SetActive(isOpen);
    visitorBtns[i]->Get("current").SetActive(isOpen);
    visitorBtns[i]->Get("other").SetActive(!isOpen);
    // Gives the numbers on the tabs their usual size. An animation enlarges a number for a moment when it changes, and
    // leaves it so if the tab's look changes just then.
    for (Animation* const number : visitorBtns[i]->AllBelow<Animation>()) number->GetObject().SetLocalScale(1);
  }
}

void OnlineVisitorUIHelper::ShowReaction(const std::string& senderId, int face) {
  // Only players can mute reactions; for spectators the sign is ignored.
  if (!GetObject().IsActive() || (!isVisitor_ && muteLogo->IsActive())) return;
  const std::optional<Picture> picture = reactions->Fly(face);
  if (picture) (isVisitor_ ? visitorsController : visitorsForInGamePlayersController)->ShowReaction(senderId, *picture);
}

// --- The players' list ---

void OnlineVisitorUIHelper::OnClickVisitorBtn() { UIManager::instance->OpenPopup(visitorListPanel); }

void OnlineVisitorUIHelper::OnClickMuteBtn() {
  // The sign itself holds the setting, as there is no separate flag: ShowReaction reads whether
  // `muteLogo` is active.
  muteLogo->SetActive(!muteLogo->IsActive());
  unMuteLogo->SetActive(!muteLogo->IsActive());
}

}  // namespace veloria
