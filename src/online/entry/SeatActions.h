#pragma once

#include <memory>
#include <string>

#include "base/Words.h"
#include "online/core/OnlineScreens.h"

namespace veloria {

// What one player may do about another at the table, beside playing. He is told what came of it.
class SeatActions {
 public:
  explicit SeatActions(OnlineScreens& screens) : screens_(screens) {}

  void SendFriendRequest(const std::string& playerId);
  // He keeps the table waiting: told to the back end.
  void ReportUser(const std::string& playerId, std::function<void()> onFailed);
  // What he has said lately is sent to the moderators.
  void ReportUserVoice(const std::string& playerId, const std::string& reason);

 private:
  // Shows words when an answer comes, unless all this is gone by then.
  std::function<void(const Words&)> Teller() const;

  OnlineScreens& screens_;
  std::map<std::string, std::string> unsentVoices_;  // by player, for the next try
  std::shared_ptr<char> life_ = std::make_shared<char>();
};

}  // namespace veloria
