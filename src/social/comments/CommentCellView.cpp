/*
 * Shows one comment in a row of the list and passes the player's taps on to that list. SetData
 * fills the row but keeps only the comment's id. Each tap goes through With, which uses the id to
 * find the current comment in the CommentController above, so that an action gets the newest data
 * and not what was drawn.
 */
#include "social/comments/CommentCellView.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/Words.h"
#include "social/comments/CommentController.h"
#include "social/comments/LikeItem.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(CommentCellView)

void CommentCellView::Describe(Type& type) {
  VELORIA_FIELDS(CommentCellView, basePlayer, replied, replyNickName, replyText, message, date, editedMark, like,
                 dislike, removeBtn, reportBtn, editBtn);
  VELORIA_OPERATIONS(CommentCellView, OnClickLike, OnClickDislike, OnClickRemove, OnClickReport, OnClickEdit,
                     OnClickCommentMessageTxt);
}

void CommentCellView::SetData(const Comment& comment, CommentReactions::Reaction reaction, Rights rights) {
  id_ = comment.id;
  basePlayer->PlayerSetup(comment.author, {.vip = comment.haveVipPlus, .vipm = comment.haveVip});
  // Switched off as well as on, because the row may be filled again with other data.
  replied->SetActive(comment.reply.has_value());
  if (comment.reply) {
    replyNickName->text = comment.reply->name;
    replyText->text = ShortQuote(comment.reply->message);
  }
  message->text = comment.message;
  editedMark->SetActive(comment.editedTime.has_value());
  // The time of the last edit replaces that of writing: a comment written at 10:05 and edited at
  // 11:20 shows 11:20.
  date->text = comment.editedTime.value_or(comment.createdAt).Format("HH:mm");
  like->Init(reaction.like, comment.likeCount);
  dislike->Init(reaction.dislike, comment.dislikeCount);
  // Depends on canRemove, not on isOwn: the owner of the subject or a chat admin can remove other
  // people's comments, too. Reporting and editing exclude each other.
  removeBtn->SetActive(rights.canRemove);
  reportBtn->SetActive(!rights.isOwn);
  editBtn->SetActive(rights.isOwn);
}

void CommentCellView::With(void (CommentController::*act)(Comment)) const {
  // The row must lie below a CommentController, as the result is used at once.
  auto* const list = GetObject().FindAbove<CommentController>();
  const int index = list->IndexOf(id_);
  // The action takes the comment by value, so its copy stays valid even if the action changes the
  // list.
  if (index >= 0) (list->*act)(list->GetData()[static_cast<std::size_t>(index)]);
}

void CommentCellView::OnClickLike() { With(&CommentController::Like); }
void CommentCellView::OnClickDislike() { With(&CommentController::Dislike); }
void CommentCellView::OnClickRemove() { With(&CommentController::Remove); }
void CommentCellView::OnClickReport() { With(&CommentController::Report); }
void CommentCellView::OnClickEdit() { With(&CommentController::Edit); }
void CommentCellView::OnClickCommentMessageTxt() { With(&CommentController::Answer); }

}  // namespace veloria
