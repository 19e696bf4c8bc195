#pragma once

#include <functional>
#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/input/Pointer.h"
#include "engine/sound/SoundClip.h"

namespace veloria {

class Animation;
class Image;
class Translation;

// The panel that shows a notification at the upper edge of the screen while the app is open, with buttons for answering
// it.
class NotifPanel : public Component, public ShiftingKeys {
 public:
  enum class type { Game, Gift, Normal, Invite, Prediction, Birthday, ProfileGift, SouvenirGift, SouvenirCityGift };
  static inline Ref<NotifPanel> instance;

  Ref<Object> yesBtn;
  Ref<Object> noBtn;
  Ref<Object> getBtn;
  Ref<Object> okBtn;
  Ref<Object> panel;
  Ref<Translation> faTitle;
  Ref<Translation> faMsg;
  Ref<Image> logo;
  std::string writer;  // the id of the friend who has sent a private message, if the notification is about one
  std::string caller;  // the id of the friend who invites the player to a table

  // Shows a notification, and replaces the one that is shown. `onDone` gets true if the player accepts it, and false if
  // they decline it.
  static void IngameNotif(const std::string& title, const Words& msg, type kind, bool haveGift,
                          std::function<void(bool)> onDone);
  // Changes a friend's invitation that is shown, since what the friend does has changed.
  void Reword(const Words& msg, std::function<void(bool)> onDone);
  void OnSubmit(bool answer);
  // Closes the notification without an answer, since none is needed any more.
  void Withdraw();
  static bool IsOpen() { return instance && instance->isOpen_; }
  // Whether the notification still waits for a moment at which the player sees it.
  static bool IsWaiting() { return IsOpen() && !instance->panel->IsActive(); }
  static bool IsInvitation() { return IsOpen() && instance->kind_ == type::Game; }
  // Whether an invitation is shown whose friend no longer waits for the player.
  static bool IsLateInvitation() { return IsInvitation() && instance->isReworded_; }
  // Whether the notification that is shown is a friend's answer to an invitation from this player.
  static bool IsAnswer() { return IsOpen() && instance->isAnswer_; }

  void Awake() override;
  // Hides the notification while the player is at a game's table, where it would cover their cards. An invitation from
  // a friend is declined then, and a friend's answer is dropped; other notifications are shown after the game.
  void Update() override;
  static void Describe(Type& type);

 private:
  void Show(bool isShown);
  // Whether the notification appears below the keys at the upper edge, which the player may want to tap.
  bool LeavesKeysFree() const;

  Vec2 place_;  // where most notifications appear
  type kind_ = type::Normal;
  bool isOpen_ = false;
  bool isAnswer_ = false;
  Sound sound_;  // what rings when the notification appears; empty once it has
  bool isReworded_ = false;
  Vec2 shift_;  // how far the notification is from its usual place
  std::function<void(bool)> onSubmit_;
};

}  // namespace veloria
