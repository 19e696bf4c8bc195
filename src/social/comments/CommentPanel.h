#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "social/comments/CommentSubject.h"
#include "ui/Panels.h"

namespace veloria {

class CommentController;
class InputField;
class Text;
class Translation;
struct Comment;

// The page with the comments on a news item or a city: the list of comments, and the field in which the player writes.
class CommentPanel : public Component, public BackStep {
 public:
  Ref<CommentController> comments;
  Ref<InputField> newCommentInputField;
  Ref<Text> newCommentCount;  // the length of the comment that the player is writing; shown when it is almost too long
  Ref<Object> replyPanel;
  Ref<Text> replyNickName;
  Ref<Text> replyText;
  Ref<Object> editPanel;
  Ref<InputField> editCommentInputField;
  Ref<Text> editCommentCount;
  Ref<Object> notice;  // the notice that replaces the text field if the player can't write comments
  Ref<Translation> noticeText;

  void Open(CommentSubject subject);

  void OnClickSendNewComment();
  void CloseReply();
  void OnClickEditComment();
  void CloseEditPanel();
  bool StepBack() override;

  void Awake() override;
  static void Describe(Type& type);

 private:
  void OpenReplyPanel(const Comment& comment);
  void OpenEditPanel(const Comment& comment);
  // If the field holds any text, asks the player whether to send it, and then sends it.
  void Confirm(const InputField& field, std::function<void(const std::string& text)> send);
  void ShowCounts();
  void OnSent();
  void OnRefused(const std::string& word);
  void ShowNotice(const Words& words);

  int subject_ = -1;
  Words question_;
  int answered_ = -1;
  int edited_ = -1;
};

}  // namespace veloria
