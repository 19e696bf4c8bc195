#include "social/comments/CommentController.h"

#include "engine/text/StringExtensionsUtil.h"
#include "player/OwnId.h"
#include "services/settings/GameSettings.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CommentController)

namespace {

// Reads a reply of the services. If it can't be read, it counts as one without comments.
Json ReadReply(const Post::Respond& reply) {
  try {
    return Json::Parse(reply.data);
  } catch (const Error&) {
    return Json::Record();
  }
}

}  // namespace

void CommentController::Awake() {
  OnListEnded.Add([this] { LoadNextPage(); });
}

void CommentController::OnEnable() { StartRoutine(AskAgain()); }

void CommentController::Show(CommentCellView& view, const Comment& comment) {
  view.SetData(
      comment, reactions_.Find(subject_.id, comment.id),
      {.isOwn = comment.author.playerId == OwnId(), .canRemove = subject_.isOwn || GameSettings::IsChatAdmin()});
}

// --- Reading ---

void CommentController::Open(CommentSubject subject) {
  subject_ = std::move(subject);
  reactions_ = CommentReactions(subject_.reactions);
  SayWhyEmpty("");
  SetEmpty();
  LoadFirstPage();
}

void CommentController::SayWhyEmpty(std::string_view reason) {
  for (const char* const known : {"nobody", "noAnswer"}) noContentObj->Get(known).SetActive(known == reason);
}

void CommentController::Ask(const Request& request, OnReply onDone, OnReply onError) {
  const auto answer = [self = Ref(this), visit = visit_, isCovered = request.isCovered](OnReply then) {
    return [=](const Post::Respond& reply) {
      if (isCovered) UIManager::instance->ShowLoading(false);
      if (then && self && self->visit_ == visit) then(reply);
    };
  };
  const auto fail = [this, id = request.comment, onError = std::move(onError)](const Post::Respond& error) {
    if (id >= 0 && error.data == "not_found") {
      Tell({.fa = "این نظر پاک شده است", .en = "This comment has been deleted"});
      return OnRemoved(id);
    }
    if (onError) onError(error);
  };
  if (request.isCovered) UIManager::instance->ShowLoading(true);
  subject_.request(request.action, subject_.id, request.comment, request.text, request.page, answer(std::move(onDone)),
                   answer(fail), request.key);
}

void CommentController::AskFirstPage(std::function<void(const Json&)> onDone, bool isCovered, OnReply onError) {
  const auto take = [this, onDone = std::move(onDone)](const Post::Respond& respond) {
    const Json reply = ReadReply(respond);
    onDone(reply);
    if (subject_.refreshed) subject_.refreshed(reply);
  };
  Ask({.action = subject_.firstPage, .isCovered = isCovered}, take, std::move(onError));
}

void CommentController::LoadFirstPage(bool isAgain) {
  // If the player opens the comments on something else, the server's replies to earlier requests are ignored. That
  // doesn't apply when the same comments are loaded again, so a comment that was already sent still gets its reply.
  if (!isAgain) ++visit_;
  isAsking_ = lacksAnswer_ = false;
  ShowLoading(false);
  const auto take = [this, isAgain](const Json& reply) {
    if (!isAgain) attempt_ = NewRandomId();
    std::vector<Comment> page = Comment::ReadPage(reply);
    pages_.clear();
    for (const Comment& comment : page) pages_[comment.id] = 0;
    nextPage_ = 1;
    isEnded_ = page.empty();
    // Chooses the text for an empty list before the loading sign disappears. Otherwise the text would appear only while
    // the sign fades out.
    if (page.empty()) SayWhyEmpty("nobody");
    LoadData(std::move(page));
  };
  AskFirstPage(take, !isAgain, [this](const Post::Respond&) {
    lacksAnswer_ = GetData().empty();
    if (lacksAnswer_) SayWhyEmpty("noAnswer");
  });
}

Routine CommentController::AskAgain() {
  for (;;) {
    co_await Seconds(5);
    if (lacksAnswer_) LoadFirstPage(true);
  }
}

void CommentController::LoadNextPage() {
  if (isAsking_ || isEnded_) return;
  isAsking_ = true;
  ShowLoading(true);
  const auto finish = [this] {
    isAsking_ = false;
    // Hides the loading sign. If the end of the list is in view, the list then loads the next page of comments.
    ShowLoading(false);
  };
  Ask(
      {.action = "get_comments", .page = nextPage_, .isCovered = false},
      [this, finish, asked = nextPage_](const Post::Respond& reply) {
        std::vector<Comment> page = Comment::ReadPage(ReadReply(reply));
        for (const Comment& comment : page) pages_[comment.id] = asked;
        isEnded_ = page.empty() && nextPage_ == asked;
        // If the number of the next page has changed, a comment was deleted meanwhile, and the same page must be asked
        // for again.
        if (nextPage_ == asked) ++nextPage_;
        if (!page.empty()) AddData(std::move(page));
        finish();
      },
      [finish](const Post::Respond&) { finish(); });
}

// --- Writing ---

void CommentController::Write(const Request& request, std::function<void()> onDone, OnRefused onRefused) {
  Ask(
      request,
      [this, onDone](const Post::Respond&) {
        attempt_ = NewRandomId();
        onDone();
        if (subject_.written) subject_.written();
        LoadFirstPage();
      },
      [onRefused](const Post::Respond& reply) { onRefused(reply.data); });
}

void CommentController::SendComment(const std::string& text, int answered, std::function<void()> onDone,
                                    OnRefused onRefused) {
  const std::string what = std::to_string(subject_.id) + ' ' + std::to_string(answered) + ' ' + text;
  Write({.action = "new_comment",
         .comment = answered,
         .text = text,
         .key = attempt_ + std::to_string(std::hash<std::string>()(what))},
        std::move(onDone), std::move(onRefused));
}

void CommentController::EditComment(const std::string& text, int id, std::function<void()> onDone,
                                    OnRefused onRefused) {
  // When the player has edited their own comment, forgets whether they have liked or disliked it, because its words
  // have changed.
  const auto forget = [this, id, onDone = std::move(onDone)] {
    reactions_.Save(subject_.id, id, {});
    onDone();
  };
  Write({.action = "edit_comment", .comment = id, .text = text}, forget, std::move(onRefused));
}

// --- What others wrote ---

void CommentController::SendLike(const Comment& comment, bool isLike) {
  if (!reactions_.IsReadable()) return;
  const CommentReactions::Reaction before = reactions_.Find(subject_.id, comment.id);
  const bool isOther = isLike ? before.dislike : before.like;
  if (!isOther) return CastVote(comment, isLike, before);
  // A player can't like and dislike the same comment, so the other vote is taken back first.
  Ask({.action = isLike ? "comment_undo_dislike" : "comment_undo_like", .comment = comment.id},
      [this, comment, isLike](const Post::Respond&) { CastVote(comment, isLike, {}); });
}

void CommentController::CastVote(const Comment& comment, bool isLike, CommentReactions::Reaction before) {
  const bool isTakenBack = isLike ? before.like : before.dislike;
  const std::string what = isLike ? "like" : "dislike";
  Ask({.action = (isTakenBack ? "comment_undo_" : "comment_") + what, .comment = comment.id},
      [this, id = comment.id, isLike, isTakenBack](const Post::Respond&) {
        reactions_.Save(subject_.id, id, {.like = isLike && !isTakenBack, .dislike = !isLike && !isTakenBack});
        RefreshCounters(id);
      });
}

void CommentController::RefreshCounters(int id) {
  const int index = IndexOf(id);
  if (index >= 0) Change(index, GetData()[static_cast<std::size_t>(index)]);
  const auto page = pages_.find(id);
  if (page == pages_.end()) return;
  Ask({.action = "get_comments", .page = page->second, .isCovered = false}, [this](const Post::Respond& reply) {
    for (const Comment& fresh : Comment::ReadPage(ReadReply(reply))) {
      const int listed = IndexOf(fresh.id);
      if (listed < 0) continue;
      Comment changed = GetData()[static_cast<std::size_t>(listed)];
      changed.likeCount = fresh.likeCount;
      changed.dislikeCount = fresh.dislikeCount;
      Change(listed, std::move(changed));
    }
  });
}

void CommentController::Remove(Comment comment) {
  const auto remove = [self = Ref(this), id = comment.id] {
    if (!self) return;
    self->Ask({.action = "delete_comment", .comment = id}, [self, id](const Post::Respond&) { self->OnRemoved(id); });
  };
  PopupManager::Ask(areYouSure, remove, PopupManager::type::Danger);
}

void CommentController::OnRemoved(int id) {
  reactions_.Save(subject_.id, id, {});
  removed.Invoke(id);
  SayWhyEmpty("nobody");  // if the deleted comment was the last one, shows that there are none
  // All later comments have moved up by one place. The next page would therefore miss one comment, so the last page is
  // asked for again.
  nextPage_ = std::max(0, nextPage_ - 1);
  if (const int index = IndexOf(id); index >= 0) PooledList::Remove(index);
  if (subject_.refreshed) AskFirstPage([](const Json&) {});
}

void CommentController::Report(Comment comment) {
  PopupManager::Ask(areYouSure, [self = Ref(this), comment] {
    if (!self) return;
    const int subject = self->subject_.id;
    const std::string reason = "CinemaNewsReport_" + std::to_string(subject) + "_" + std::to_string(comment.id);
    const auto finish = WhileLoading([] {});
    Social::CinemaNewsReport(comment.author.playerId, subject, reason,
                             StringExtensionsUtil::RemoveEmoji(comment.message), finish, finish);
  });
}

}  // namespace veloria
