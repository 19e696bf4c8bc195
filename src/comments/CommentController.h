#pragma once

#include <map>

#include "base/Random.h"
#include "comments/CommentCellView.h"
#include "comments/CommentSubject.h"
#include "lists/PooledList.h"

namespace veloria {

// The comments below one thing, page by page, and what people do with those of others. CommentPanel writes new ones.
class CommentController : public PooledList<Comment, CommentCellView, &Comment::id> {
 public:
  // What a tap on a comment leads to.
  Event<const Comment&> answering;
  Event<const Comment&> editing;
  // One is gone, whoever deleted it.
  Event<int> removed;

  // Shows what people say about something, from the beginning.
  void Open(CommentSubject subject);
  // Writes a new comment, which may answer another one, or changes the words of one of the player's own.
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
    bool isCovered = true;  // nothing else can be done until the answer is there
    std::string key = {};   // what is sent again under the same one is done once
  };
  using OnReply = std::function<void(const Post::Respond&)>;
  // Answers that come when the list has begun anew are dropped.
  void Ask(const Request& request, OnReply onDone, OnReply onError = {});
  void Write(const Request& request, std::function<void()> onDone, OnRefused onRefused);
  void AskFirstPage(std::function<void(const Json& reply)> onDone, bool isCovered = true, OnReply onError = {});
  void LoadFirstPage(bool isAgain = false);
  // What didn't come is asked for again, as long as somebody waits for it.
  Routine AskAgain();
  // Shows a part of "noContentObj", or none as long as nobody knows.
  void SayWhyEmpty(std::string_view reason);
  void LoadNextPage();
  void SendLike(const Comment& comment, bool isLike);
  void CastVote(const Comment& comment, bool isLike, CommentReactions::Reaction before);
  // Others vote too.
  void RefreshCounters(int id);
  void OnRemoved(int id);

  CommentSubject subject_;
  CommentReactions reactions_;
  std::map<int, int> pages_;  // on which page each comment came
  int nextPage_ = 0;
  bool isAsking_ = false;  // for the next page
  bool isEnded_ = false;
  bool lacksAnswer_ = false;  // the list is empty, since its first page couldn't be had
  int visit_ = 0;
  // Begins the keys of his comments until he sees what has become of them: the same words, sent again, are one.
  std::string attempt_ = NewRandomId();
};

}  // namespace veloria
