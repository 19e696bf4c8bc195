#include "social/notices/NotifPanel.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Image.h"
#include "engine/draw/Window.h"
#include "engine/ui/Translation.h"
#include "games/table/GameEndPanel.h"
#include "social/notices/Moment.h"
#include "social/push/Sentences.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/doors/TableDoor.h"
#include "ui/menu/MenuCounters.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/UpperEdge.h"

namespace veloria {

VELORIA_COMPONENT(NotifPanel)

namespace {

// How much lower some notifications appear than the others.
constexpr Vec2 belowKeys{0, -116}, belowCounters{0, -220};

// Whether the player watches a game, and learns there whether they have predicted its winner.
bool IsWatching() {
  return UIManager::instance->IsAtTable() && TableDoor::instance && TableDoor::instance->IsWatching();
}

}  // namespace

void NotifPanel::Describe(Type& type) {
  VELORIA_FIELDS(NotifPanel, yesBtn, noBtn, getBtn, okBtn, panel, faTitle, faMsg, logo);
  VELORIA_OPERATIONS(NotifPanel, OnSubmit);
}

void NotifPanel::Awake() { place_ = panel->AnchoredPosition(); }

void NotifPanel::IngameNotif(const std::string& title, const Words& msg, type kind, bool haveGift,
                             std::function<void(bool)> onDone) {
  struct Look {
    std::size_t sound;
    const char* icon;
  };
  constexpr Look looks[] = {{0, "icons/cards"},          {1, "icons/gift"},           {2, "icons/bell"},
                            {3, "icons/friends"},        {0, "icons/prediction"},     {4, "people/post-birthday"},
                            {4, "people/post-souvenir"}, {4, "people/post-souvenir"}, {4, "icons/city"}};
  NotifPanel& notice = Panels::Page<NotifPanel>("main/notice", "notices");
  // A friend's invitation is shown above all windows, because the friend is waiting for an answer, and so is what a
  // spectator wins, because the game's result opens at the same time. Other notifications are covered by open windows.
  UIManager& ui = *UIManager::instance;
  const bool liesAbove = kind == type::Game || (kind == type::Prediction && IsWatching());
  notice.GetObject().SetParent(&ui.GetObject().Get(liesAbove ? "calls" : "notices"), false);
  notice.isAnswer_ = push::NamesIn(push::Sentence::answerFrom, title).has_value();
  notice.faTitle->Set(push::Shown(title));
  notice.faMsg->Set(msg);
  const Look& look = looks[static_cast<std::size_t>(kind)];
  notice.logo->picture = Picture::Named(look.icon);
  const std::vector<Sound>& sounds = AudioManager::instance->notif;
  notice.sound_ = look.sound < sounds.size() ? sounds[look.sound] : Sound();

  const bool asks = kind == type::Game;
  const bool gives = kind == type::Gift || (kind >= type::Birthday && haveGift);
  notice.yesBtn->SetActive(asks);
  notice.noBtn->SetActive(asks);
  notice.getBtn->SetActive(gives);
  notice.okBtn->SetActive(!asks && !gives);
  notice.onSubmit_ = std::move(onDone);
  notice.writer.clear();
  notice.kind_ = kind;
  notice.isOpen_ = true;
  notice.isReworded_ = false;
  notice.panel->SetActive(false);
  if (!asks) notice.Update();
}

void NotifPanel::Reword(const Words& msg, std::function<void(bool)> onDone) {
  faMsg->Set(msg);
  onSubmit_ = std::move(onDone);
  isReworded_ = true;
  shiftedAt = Time::SinceStart();
}

bool NotifPanel::LeavesKeysFree() const {
  // Whoever waits at a table may want to leave it after a friend's answer. An invitation stays for minutes, so it must
  // not cover the ways back from other pages; the result of a game has none.
  return isAnswer_ || (kind_ == type::Game ? !GameEndPanel::IsOpen() : TableDoor::IsAwaited());
}

// Shows or hides the notification. When it appears, its buttons ignore taps for a moment, because the player may have
// wanted to tap something else at this place.
void NotifPanel::Show(bool isShown) {
  const bool appears = isShown && !panel->IsActive();
  const Vec2 shift = MenuCounters::instance->AreFilling() ? belowCounters : LeavesKeysFree() ? belowKeys : Vec2();
  if (appears || shift_ != shift) {
    shiftedAt = Time::SinceStart();
    shift_ = shift;
    panel->SetAnchoredPosition(place_ + shift);
  }
  if (appears && kind_ == type::Game) Window::CallPlayer();
  if (const Sound sound = appears ? std::exchange(sound_, {}) : Sound()) PlaySound(sound);
  panel->SetActive(isShown);
}

void NotifPanel::Update() {
  if (!isOpen_) return panel->SetActive(false);
  // The notification waits while another message is shown at the top of the screen.
  const bool isFree = panel->IsActive() || UpperEdge::IsFree();
  if (kind_ == type::Game) {
    const push::Moment moment = push::PresentMoment(caller);
    if (moment == push::Moment::Busy) return OnSubmit(false);
    return Show(moment == push::Moment::Free && isFree);
  }
  // Notifications wait until the player has left the game's table. Only spectators see there at once whether they have
  // predicted the winner.
  if (isAnswer_) return push::HearsAnswers() ? Show(isFree) : OnSubmit(false);
  // In the menu, and in windows above it, they also wait until the player has seen what a game or a gift has brought,
  // since they cover the counters. But one that is already there stays: who has read it doesn't want to see it twice.
  const bool areCountersFree = !MenuCounters::instance->AreFilling() && (!UIManager::instance->mainMenu->IsShown() ||
                                                                         WindowTurn::IsNext(WindowTurn::Rank::Call));
  Show(isFree && (areCountersFree || panel->IsActive()) &&
       (!UIManager::instance->IsAtTable() || (kind_ == type::Prediction && IsWatching())));
}

void NotifPanel::OnSubmit(bool answer) {
  const auto tell = std::exchange(onSubmit_, {});
  Withdraw();
  if (tell) tell(answer);
}

void NotifPanel::Withdraw() {
  isOpen_ = false;
  panel->SetActive(false);
  onSubmit_ = {};
}

}  // namespace veloria
