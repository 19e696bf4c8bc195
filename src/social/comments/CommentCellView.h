#pragma once

#include "engine/Component.h"
#include "social/comments/Comment.h"
#include "social/comments/CommentReactions.h"

namespace veloria {

class BasePlayer;
class CommentController;
class LikeItem;
class Text;

// Shows one comment in the list.
class CommentCellView : public Component {
 public:
  Ref<BasePlayer> basePlayer;
  Ref<Object> replied;  // shows the beginning of the comment that this one answers
  Ref<Text> replyNickName;
  Ref<Text> replyText;
  Ref<Text> message;
  Ref<Text> date;
  Ref<Object> editedMark;
  Ref<LikeItem> like;
  Ref<LikeItem> dislike;
  Ref<Object> removeBtn;
  Ref<Object> reportBtn;
  Ref<Object> editBtn;

  struct Rights {
    bool isOwn = false;
    bool canRemove = false;
  };
  void SetData(const Comment& comment, CommentReactions::Reaction reaction, Rights rights);

  void OnClickLike();
  void OnClickDislike();
  void OnClickRemove();
  void OnClickReport();
  void OnClickEdit();
  void OnClickCommentMessageTxt();

  static void Describe(Type& type);

 private:
  // Calls a function of the list, such as the one that removes a comment, for the comment in this row. Does nothing if
  // the list no longer has the comment.
  void With(void (CommentController::*act)(Comment)) const;

  int id_ = 0;
};

}  // namespace veloria
