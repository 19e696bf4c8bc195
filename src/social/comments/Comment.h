#pragma once

#include <optional>

#include "base/DateTime.h"
#include "base/Json.h"
#include "models/room/Players.h"

namespace veloria {

// A comment below a news item or a city.
struct Comment {
  struct Quote {
    std::string name;
    std::string message;
  };

  int id = 0;
  models::RoomOnlinePlayer author;
  bool haveVipPlus = false;
  bool haveVip = false;
  std::string message;
  std::int64_t likeCount = 0;
  std::int64_t dislikeCount = 0;
  DateTime createdAt;
  std::optional<DateTime> editedTime;
  std::optional<Quote> reply;  // the comment that this one answers

  // Reads a page of comments as the services send it. Parts that can't be read stay empty.
  static std::vector<Comment> ReadPage(const Json& page);
};

}  // namespace veloria
