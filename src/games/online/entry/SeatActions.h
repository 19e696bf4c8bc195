#pragma once

#include <functional>
#include <memory>
#include <string>

#include "base/Words.h"
#include "games/online/core/OnlineScreens.h"

namespace veloria {

// Lets the player report another person at the table: for playing too slowly, or for what they have said. A message
// tells the player whether the report has arrived.
class SeatActions {
 public:
  explicit SeatActions(OnlineScreens& screens) : screens_(screens) {}

  void SendFriendRequest(const std::string& playerId);
  // Reports to the back end that this player keeps the table waiting.
  void ReportUser(const std::string& playerId, std::function<void()> onFailed);
  // Sends the moderators a recording of what this player has said lately.
  void ReportUserVoice(const std::string& playerId, const std::string& reason);

 private:
  // Returns a callback that shows the player the server's message. The callback does nothing if this object no longer
  // exists.
  std::function<void(const Words&)> Teller() const;

  OnlineScreens& screens_;
  // For each player who was reported, the voice recording that couldn't be sent yet.
  std::map<std::string, std::string> unsentVoices_;
  std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace veloria
