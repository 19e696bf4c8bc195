#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "social/push/NotifData.h"

namespace veloria {

struct Notification;

// Registers the device for notifications, and acts on those that arrive.
class RevavIzodaroNotificationManager : public Component {
 public:
  static inline Ref<RevavIzodaroNotificationManager> instance;

  // Joins the table that a notification names; set by whoever has the online tables. False when the player can't, of
  // which he is told.
  static inline std::function<bool(const NotifData&)> playWithFriends;
  // Somebody bids more than the player in the auction, and the way there; set by the shop.
  static inline std::function<void()> outbid;
  static inline std::function<void()> openAuction;

  void Init();
  void Receive(const Notification& notification);
  // Whether a friend who has called him waits for his answer.
  bool IsCalled() const;

  void Awake() override { instance = this; }
  void Update() override;
  void OnQuit() override;
  static void Describe(Type& type) {}

 private:
  static void OnToken(const std::string& token);
  static void ExecuteInBackground(const NotifData& data, bool wasOpened);
  void ExecuteInGame(const NotifData& data, const std::string& title, const std::string& body);

  struct Waiting {
    NotifData data;
    std::string title;
    std::string body;
    std::optional<double> calledAt;  // when a friend has called him between two games
  };
  std::vector<Waiting> waiting_;  // until an invitation is answered, the oldest first
};

}  // namespace veloria
