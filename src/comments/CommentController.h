#pragma once

#include <map>

#include "base/Random.h"
#include "comments/CommentCellView.h"
#include "comments/CommentSubject.h"
#include "lists/PooledList.h"

namespace veloria {

// The comments on one subject, loaded page by page, and what the player does with those of others. New comments are
// written in `CommentPanel`.
class CommentController : public PooledList<Comment, CommentCellView, &Comment::id> {
 public:
  // Told when a tap on a comment begins an answer, or an edit.
  Event<const Comment&> answering;
  Event<const Comment&> editing;
  // Told when a comment is gone, whoever has deleted it.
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
    bool isCovered = true;  // whether a cover keeps the player from doing anything else until the answer comes
    std::string key = {};   // if a request is sent again with the same key, the services carry it out only once
  };
  using OnReply = std::function<void(const Post::Respond&)>;
  // Sends a request. If the list has begun anew before the answer comes, the answer is dropped.
  void Ask(const Request& request, OnReply onDone, OnReply onError = {});
  void Write(const Request& request, std::function<void()> onDone, OnRefused onRefused);
  void AskFirstPage(std::function<void(const Json& reply)> onDone, bool isCovered = true, OnReply onError = {});
  void LoadFirstPage(bool isAgain = false);
  // Repeats a request that got no answer, as long as somebody waits for it.
  Routine AskAgain();
  // Shows one of the texts in "noContentObj", or none while the reason is unknown.
  void SayWhyEmpty(std::string_view reason);
  void LoadNextPage();
  void SendLike(const Comment& comment, bool isLike);
  void CastVote(const Comment& comment, bool isLike, CommentReactions::Reaction before);
  // Other people vote, too, so the counters are read again.
  void RefreshCounters(int id);
  void OnRemoved(int id);

  CommentSubject subject_;
  CommentReactions reactions_;
  std::map<int, int> pages_;  // tells on which page each comment came
  int nextPage_ = 0;
  bool isAsking_ = false;  // whether the next page was asked for
  bool isEnded_ = false;
  bool lacksAnswer_ = false;  // whether the list is empty because its first page couldn't be loaded
  int visit_ = 0;
  // The keys of the player's comments begin with this. It stays the same until the player has seen the result, so a
  // comment that is sent again counts once.
  std::string attempt_ = NewRandomId();
};

}  // namespace veloria
