#pragma once

#include "services/backend/Social.h"
#include "ui/popups/Tell.h"

namespace veloria {

// A subject on which people comment, with everything in which its comments differ from those on other subjects.
struct CommentSubject {
  int id = -1;
  // The request by which everything is done with these comments.
  decltype(&Social::DoVelorCinemaAction) request = nullptr;
  std::string firstPage = "get_comments";  // the action that loads the first page
  std::string reactions;                   // the preference that stores the player's own reactions
  Words question = areYouSure;             // asked before a comment is sent
  // Whether the player may delete others' comments here, as moderators may everywhere.
  bool isOwn = false;
  bool isClosed = false;  // whether the player may only read

  // Called with each reply that holds the first page. The reply may tell other things, too.
  std::function<void(const Json& reply)> refreshed = {};
  // Called when the player has written a comment.
  std::function<void()> written = {};
};

}  // namespace veloria
