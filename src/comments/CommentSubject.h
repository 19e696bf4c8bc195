#pragma once

#include "services/backend/Social.h"
#include "ui/popups/Tell.h"

namespace veloria {

// What people talk about, and all in which its comments differ from those of other things.
struct CommentSubject {
  int id = -1;
  decltype(&Social::DoVelorCinemaAction) request = nullptr;  // carries everything that is done with comments
  std::string firstPage = "get_comments";                    // the action that brings the first page
  std::string reactions;                                     // the preference that remembers the player's own ones
  Words question = areYouSure;                               // before words are sent
  bool isOwn = false;                                        // the player keeps order here, as moderators do everywhere
  bool isClosed = false;                                     // he may only read

  // With each reply that brings the first page, and what else it tells.
  std::function<void(const Json& reply)> refreshed = {};
  // When the player has written something.
  std::function<void()> written = {};
};

}  // namespace veloria
