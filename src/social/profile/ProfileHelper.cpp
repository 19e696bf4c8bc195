/*
 * Runs the profile page from loading to closing. ShowLoading notes whose profile is wanted and
 * covers the page; then either Init hands the data to the sections below it and uncovers the page,
 * or ShowError replaces the loading sign with a message. `clientId` ties these steps together: it
 * tells late answers from current ones, finds the seats that show the owner, and feeds the history
 * in `before_`. BackBtn walks back through that history, and saves edits before it leaves a
 * profile.
 */
#include "social/profile/ProfileHelper.h"

#include "base/Log.h"
#include "engine/Describe.h"
#include "engine/ui/ListView.h"
#include "player/OwnId.h"
#include "social/profile/ProfileManager.h"
#include "ui/UIManager.h"
#include "ui/lists/scrolling/ScrollRectUtil.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileHelper)

void ProfileHelper::Describe(Type& type) {
  VELORIA_FIELDS(ProfileHelper, mainScrollRect, loading, icons, errorTexts, gone);
  VELORIA_OPTIONAL_FIELDS(ProfileHelper, head);
  VELORIA_OPERATIONS(ProfileHelper, BackBtn, Close, Retry);
}

void ProfileHelper::Awake() {
  ShopInfo::changed.Add(*this, [this] {
    if (!isLocalPlayer) return;
    ForEachSeat([](BasePlayer& seat) { seat.ShowOwn(); });
  });
}

void ProfileHelper::ForEachSeat(const std::function<void(BasePlayer&)>& show) {
  for (BasePlayer* seat : GetObject().AllBelow<BasePlayer>()) {
    // The page can also hold seats of other players, so each seat is matched by its id.
    if (seat->playerId == clientId) show(*seat);
  }
}

void ProfileHelper::Cover(bool isLoading) {
  loading->SetActive(isLoading);
  if (head) head->SetActive(!isLoading);
}

void ProfileHelper::ShowLoading(const std::string& playerId) {
  // A page that was closed starts with an empty history. On an open page, the former profile is
  // remembered unless it is the same one, as with Retry, or its id was cleared by BackBtn. Opening
  // B from A leaves {A}; going back takes A out and adds nothing.
  if (!GetObject().IsActive()) {
    before_.clear();
  } else if (clientId != playerId && !clientId.empty()) {
    before_.push_back(clientId);
  }
  clientId = playerId;
  isLocalPlayer = playerId == OwnId();
  Cover(true);
  icons->SetActive(true);
  errorTexts->SetActive(false);
  gone->SetActive(false);
  UIManager::instance->ShowOver(GetObject());
}

void ProfileHelper::ShowError(bool isGone) {
  icons->SetActive(false);
  (isGone ? gone : errorTexts)->SetActive(true);
}

void ProfileHelper::Init(const Profile& profile, bool goToAvatarSection, bool goToCitySection) {
  profile_ = profile;
  for (ProfileSection* section : GetObject().AllBelow<ProfileSection>()) {
    // Each section has its own guard, so one that fails doesn't keep the others from being filled.
    log::Guard("Profile", [&] { section->Fill(profile_); });
  }
  Cover(false);
  // Scrolls every part of the profile's page back to its beginning. Lists do that by themselves.
  for (ScrollRect* view : GetObject().AllBelow<ScrollRect>()) {
    // The vertical position 1 is the top. Horizontally, lists begin at the right edge in
    // right-to-left languages.
    if (!dynamic_cast<ListView*>(view)) view->SetNormalizedPosition({IsRightToLeft() ? 1.0f : 0.0f, 1});
  }
  if (!IsShown()) return;  // the player has closed the profile before the server's answer came
  // If both places are asked for, the avatars win.
  const char* wanted = goToAvatarSection ? "avatars" : goToCitySection ? "city" : nullptr;
  if (Object* section = wanted ? mainScrollRect->content->Find(wanted) : nullptr) StartRoutine(ScrollTo(section));
}

void ProfileHelper::ShowName(const std::string& name) {
  ForEachSeat([&](BasePlayer& seat) { seat.ShowName(name); });
}

Routine ProfileHelper::ScrollTo(Ref<Object> section) {
  constexpr float seconds = 1;
  // The parts of the page get their positions at the end of the frame, so the scrolling must wait for that.
  co_await EndOfFrame();
  co_await ScrollRectUtil::IEVerticalScrollToTransformTarget(mainScrollRect, section, seconds);
}

void ProfileHelper::BackBtn() {
  if (isProfileEdited) ShopInfo::instance->SaveShopData();
  // Cleared after saving, so that going back through further profiles doesn't save again.
  isProfileEdited = false;
  if (!before_.empty()) {
    // The id is moved out first because pop_back destroys the element.
    const std::string player = std::move(before_.back());
    before_.pop_back();
    clientId.clear();  // forgets whose profile was shown, so that the back button doesn't return to it
    return ProfileManager::instance->CheckProfile(player);
  }
  UIManager::instance->ClosePanel(GetObject());
  AudioManager::instance->PlayBackAudioEffect(AudioManager::instance->back);
}

void ProfileHelper::Close() {
  // With an empty history, BackBtn closes the page instead of returning to an earlier profile.
  before_.clear();
  BackBtn();
}

void ProfileHelper::Retry() { ProfileManager::instance->CheckProfile(clientId); }

}  // namespace veloria
