#pragma once

#include "base/Words.h"
#include "comments/CommentSubject.h"
#include "engine/Component.h"
#include "ui/Panels.h"

namespace veloria {

class CommentController;
class InputField;
class Text;
class Translation;
struct Comment;

// A place to talk about something: what people said, and the field in which the player joins in.
class CommentPanel : public Component, public BackStep {
 public:
  Ref<CommentController> comments;
  Ref<InputField> newCommentInputField;
  Ref<Text> newCommentCount;  // how much of the room is taken, once little is left
  Ref<Object> replyPanel;
  Ref<Text> replyNickName;
  Ref<Text> replyText;
  Ref<Object> editPanel;
  Ref<InputField> editCommentInputField;
  Ref<Text> editCommentCount;
  Ref<Object> notice;  // takes the place of the field when the player can't write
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
  // Goes on with what is left to be said, when the player is sure of it.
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
