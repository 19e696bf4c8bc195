#pragma once

#include <functional>

#include "services/backend/Social.h"
#include "ui/popups/Tell.h"

namespace veloria {

// Something on which players can comment, such as a news item or a city, and the rules for its comments.
struct CommentSubject {
  int id = -1;
  // The function that sends requests about these comments to the services.
  decltype(&Social::DoVelorCinemaAction) request = nullptr;
  std::string firstPage = "get_comments";  // the server's name for the request that loads the first page of comments
  // The preference that stores the player's likes and dislikes of these comments.
  std::string reactions;
  Words question = areYouSure;  // the question that the player must confirm before a comment is sent
  // Whether the player may delete other players' comments on this subject. Moderators always may.
  bool isOwn = false;
  bool isClosed = false;  // whether the player may only read the comments

  // Called with each answer of the server that holds the first page of comments. The same answer may hold new data
  // about the news item itself, such as its number of likes.
  std::function<void(const Json& reply)> refreshed = {};
  // Called when the player has written a comment.
  std::function<void()> written = {};
};

}  // namespace veloria
