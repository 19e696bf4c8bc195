#pragma once

#include <functional>
#include <string>

#include "base/Words.h"
#include "engine/Component.h"
#include "engine/input/Pointer.h"

namespace veloria {

class Animation;
class Image;
class Translation;

// The notice that drops in while somebody plays: what has come, and what can be done about it.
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
  std::string writer;  // the friend whose private message the notice tells of
  std::string caller;  // the friend who calls to a table

  // Shows a notice; `onDone` is told the answer. A second notice takes the place of the first.
  static void IngameNotif(const std::string& title, const Words& msg, type kind, bool haveGift,
                          std::function<void(bool)> onDone);
  void OnSubmit(bool answer);
  static bool IsOpen() { return instance && instance->isOpen_; }
  static bool IsInvitation() { return IsOpen() && instance->kind_ == type::Game; }
  // Whether the open notice is an answer to the player's own call.
  static bool IsAnswer() { return IsOpen() && instance->isAnswer_; }

  void Awake() override { instance = this; }
  // Takes the notice away when the player sits down at a table, where they have to see their cards: a friend's call is
  // declined, already while the player waits for the game; an answer to the player's own call is of no use any more;
  // other notices wait for the player.
  void Update() override;
  static void Describe(Type& type);

 private:
  void Show(bool isShown);

  type kind_ = type::Normal;
  bool isOpen_ = false;
  bool isAnswer_ = false;
  std::function<void(bool)> onSubmit_;
};

}  // namespace veloria
