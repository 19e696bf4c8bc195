#pragma once

#include "services/backend/Social.h"
#include "ui/popups/Tell.h"

namespace veloria {

// Something on which people comment, such as a news item, with everything in which its comments differ from others.
struct CommentSubject {
  int id = -1;
  // The function that sends requests about these comments to the services.
  decltype(&Social::DoVelorCinemaAction) request = nullptr;
  std::string firstPage = "get_comments";  // the action that loads the first page
  std::string reactions;                   // the preference that stores the player's own reactions
  Words question = areYouSure;             // the question that the player must confirm before a comment is sent
  // Whether the player may delete others' comments here, as moderators may everywhere.
  bool isOwn = false;
  bool isClosed = false;  // whether the player may only read the comments

  // Called with each reply that holds the first page of comments. The reply may also tell other things about the
  // subject.
  std::function<void(const Json& reply)> refreshed = {};
  // Called when the player has written a comment.
  std::function<void()> written = {};
};

}  // namespace veloria
