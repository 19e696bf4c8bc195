#pragma once

#include <memory>
#include <string>

#include "base/Words.h"
#include "online/core/OnlineScreens.h"

namespace veloria {

// What a player can do about another person at the table: report them as slow, or report what they have said. The
// player is told what came of it.
class SeatActions {
 public:
  explicit SeatActions(OnlineScreens& screens) : screens_(screens) {}

  void SendFriendRequest(const std::string& playerId);
  // Reports to the back end that this player keeps the table waiting.
  void ReportUser(const std::string& playerId, std::function<void()> onFailed);
  // Sends the moderators what this player has said lately.
  void ReportUserVoice(const std::string& playerId, const std::string& reason);

 private:
  // Makes a function that shows the player the words of an answer; it does nothing if this object is gone by then.
  std::function<void(const Words&)> Teller() const;

  OnlineScreens& screens_;
  std::map<std::string, std::string> unsentVoices_;  // recordings by player, kept for the next try
  std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace veloria
