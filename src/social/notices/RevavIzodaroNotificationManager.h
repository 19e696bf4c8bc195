#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "social/push/NotifData.h"

namespace veloria {

struct Notification;

// Registers the device for notifications, and handles those that arrive.
class RevavIzodaroNotificationManager : public Component {
 public:
  static inline Ref<RevavIzodaroNotificationManager> instance;

  void Init();
  void Receive(const Notification& notification);
  // Whether a friend has invited the player to a table and is waiting for the answer.
  bool IsCalled() const;

  void Update() override;
  void OnQuit() override;

 private:
  static void OnToken(const std::string& token);
  static void ExecuteInBackground(const NotifData& data, bool wasOpened);
  void ExecuteInGame(const NotifData& data, const std::string& title, const std::string& body);
  static void TellOfMissedCall();
  // What a friend's invitation says while the player doesn't answer: the friend waits, no longer keeps a seat, or
  // plays.
  enum class CallSays { Waits, Begins, Plays };
  // Changes the invitation that is shown as time passes.
  void TellHowFarFriendIs(CallSays stage);

  struct Waiting {
    NotifData data;
    std::string title;
    std::string body;
    // When a friend's invitation came, if it came just after a game; it is declined if it waits too long.
    std::optional<double> calledAt;
  };
  NotifData shownCall_;  // the last invitation by a friend that was shown
  double shownCallAt_ = 0;
  CallSays shownCallSays_ = CallSays::Waits;
  std::vector<Waiting> waiting_;  // the notifications that can't be shown yet, the oldest first
};

}  // namespace veloria
