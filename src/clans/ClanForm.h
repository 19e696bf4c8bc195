#pragma once

#include <string>

#include "services/backend/Post.h"

namespace veloria {

// What travels with a clan's action; what it doesn't need keeps its default. It owns its texts, so that it may be built
// step by step.
struct ClanForm {
  std::string requestId = {};
  std::string clanId = {};
  int donate = 0;
  std::string clanName = {};
  int donateMax = 0;
  int borderIndex = 0;
  int flagIndex = 0;
  int maxMember = 0;
  std::string permission = {};
  std::string bio = {};
  int minLevel = 0;
  int sendAdmins = 0;
  std::string rules = {};
  int stoneIndex = -1;
  int stoneDonate = 0;

  // The form of a member who does something in his own clan.
  static ClanForm Own();
  void Send(const char* action, Post::Callback onDone, Post::Callback onError = {}, const std::string& key = {}) const;
};

}  // namespace veloria
