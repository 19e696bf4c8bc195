#pragma once

#include <functional>
#include <map>

#include "base/Random.h"
#include "social/comments/CommentCellView.h"
#include "social/comments/CommentSubject.h"
#include "ui/lists/PooledList.h"

namespace veloria {

// The list of comments on one subject. It loads them page by page, and lets the player react to them. New comments are
// written in `CommentPanel`.
class CommentController : public PooledList<Comment, CommentCellView, &Comment::id> {
 public:
  // Raised when the player taps a comment in order to answer it, or to edit it.
  Event<const Comment&> answering;
  Event<const Comment&> editing;
  // Raised when a comment was deleted, whoever has done it.
  Event<int> removed;

  // Shows the comments on a subject, from the beginning.
  void Open(CommentSubject subject);
  // `SendComment` writes a new comment, which may answer another one. `EditComment` changes one of the player's own
  // comments.
  using OnRefused = std::function<void(const std::string& word)>;
  void SendComment(const std::string& text, int answered, std::function<void()> onDone, OnRefused onRefused);
  void EditComment(const std::string& text, int id, std::function<void()> onDone, OnRefused onRefused);

  void Like(Comment comment) { SendLike(comment, true); }
  void Dislike(Comment comment) { SendLike(comment, false); }
  void Remove(Comment comment);
  void Report(Comment comment);
  void Answer(Comment comment) { answering.Invoke(comment); }
  void Edit(Comment comment) { editing.Invoke(comment); }

  void Awake() override;
  void OnEnable() override;

 protected:
  void Show(CommentCellView& view, const Comment& comment) override;

 private:
  struct Request {
    std::string action;
    int comment = -1;
    std::string text = {};
    int page = 0;
    bool isCovered = true;  // whether the screen is blocked until the server answers this request about comments
    // Identifies a request about comments; if it is sent twice, the server carries it out only once.
    std::string key = {};
  };
  using OnReply = std::function<void(const Post::Respond&)>;
  // Sends a request to the server. If the player opens other comments before the answer comes, the answer is ignored.
  void Ask(const Request& request, OnReply onDone, OnReply onError = {});
  void Write(const Request& request, std::function<void()> onDone, OnRefused onRefused);
  void AskFirstPage(std::function<void(const Json& reply)> onDone, bool isCovered = true, OnReply onError = {});
  void LoadFirstPage(bool isAgain = false);
  // Loads the first page of comments again every few seconds, until the server answers.
  Routine AskAgain();
  // Shows a text that tells why the list of comments is empty. Shows none while the reason is unknown.
  void SayWhyEmpty(std::string_view reason);
  void LoadNextPage();
  void SendLike(const Comment& comment, bool isLike);
  void CastVote(const Comment& comment, bool isLike, CommentReactions::Reaction before);
  // Reads the numbers of likes and dislikes of a comment again, because other people vote, too.
  void RefreshCounters(int id);
  void OnRemoved(int id);

  CommentSubject subject_;
  CommentReactions reactions_;
  std::map<int, int> pages_;  // for each comment's id, the number of the page of the server's list that contained it
  int nextPage_ = 0;
  bool isAsking_ = false;  // whether the next page of comments is being loaded
  bool isEnded_ = false;
  bool lacksAnswer_ = false;  // whether the list is empty because its first page couldn't be loaded
  int visit_ = 0;
  // The first part of the keys with which the player's comments are sent. It stays the same until the player has seen
  // the result, so the server accepts a comment that is sent twice only once.
  std::string attempt_ = NewRandomId();
};

}  // namespace veloria
