/*
 * Runs the page on which a player writes, answers and edits comments on one subject. Open sets the
 * limits, counters and notice for the subject and hands it to the CommentController, whose events
 * open and close the reply and edit panels. A click on a send button goes through Confirm, which
 * strips the markup and asks the player, and then to the controller, which reports back to OnSent
 * or OnRefused.
 */
#include "social/comments/CommentPanel.h"

#include <regex>

#include "base/Trim.h"
#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/text/Words.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Translation.h"
#include "player/RegisteredNumber.h"
#include "player/economy/VerificationManager.h"
#include "services/settings/GameSettings.h"
#include "social/comments/CommentController.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(CommentPanel)

namespace {

// A reason for which the services refuse a comment.
struct Refused {
  const char* word;
  Words why;
  // For a refused comment: whether the server would refuse all further comments here for the same reason.
  bool isLasting;
};
// Has a name of its own because Open also shows this text when the subject is closed from the
// start.
const Refused isClosed = {"comments_disabled",
                          {.fa = "قابلیت نوشتن پیام در این شهر بسته شده است", .en = "Comments are closed in this city"},
                          true};
const Refused refusals[] = {{"is_profanity", politeWordsOnly, false},
                            {"chat_muted", closedForViolation, true},
                            {"not_found", {.fa = "این دیگر وجود ندارد", .en = "This no longer exists"}, true},
                            isClosed};

int LongestComment() {
  constexpr int longest = 85, longestWithBadge = 250;
  return VerificationManager::GetVerificationType() == VerificationType::None ? longest : longestWithBadge;
}

void ShowCount(Text& count, const InputField& field) {
  constexpr int little = 10;
  // The counter appears 10 UTF-16 units before the limit: with a limit of 85 it shows from 75
  // units on, since 75 + 10 >= 85, and stays empty at 74.
  const bool isNearEnd = static_cast<int>(Utf16Length(field.Text())) + little >= field.limit;
  count.text = isNearEnd ? field.LengthText() : "";
}

// Removes the markup from a text.
std::string WordsOf(const std::string& text) {
  // Static, so that the pattern is compiled once. Whatever stands between "<" and the next ">"
  // goes, even if it isn't a tag: "a < b > c" loses "< b >". A "<" without a later ">" stays.
  static const std::regex tags("<[^>]*>");
  return std::string(Trim(std::regex_replace(text, tags, "")));
}

}  // namespace

void CommentPanel::Describe(Type& type) {
  VELORIA_FIELDS(CommentPanel, comments, newCommentInputField, newCommentCount, replyPanel, replyNickName, replyText,
                 editPanel, editCommentInputField, editCommentCount, notice, noticeText);
  VELORIA_OPERATIONS(CommentPanel, OnClickSendNewComment, CloseReply, OnClickEditComment, CloseEditPanel);
}

void CommentPanel::Awake() {
  comments->answering.Add([this](const Comment& comment) { OpenReplyPanel(comment); });
  comments->editing.Add([this](const Comment& comment) { OpenEditPanel(comment); });
  // A comment can disappear while the player is answering or editing it; its panel must then
  // close, or they would write to an id that is gone.
  comments->removed.Add([this](int id) {
    if (id == answered_) CloseReply();
    if (id == edited_) CloseEditPanel();
  });
  for (const Ref<InputField>& field : {newCommentInputField, editCommentInputField}) {
    field->changed.Add([this](const std::string&) { ShowCounts(); });
  }
}

void CommentPanel::Open(CommentSubject subject) {
  // The text that the player has begun to write is only deleted if they now open the comments on something else.
  if (std::exchange(subject_, subject.id) != subject.id) {
    // Both panels refer to comments of the previous subject, so their ids mean nothing for the new
    // one.
    CloseReply();
    CloseEditPanel();
    newCommentInputField->SetSilently("");
  }
  // Must come before ShowCounts, which compares the length of the text with this limit.
  newCommentInputField->limit = editCommentInputField->limit = LongestComment();
  ShowCounts();
  notice->SetActive(false);
  if (subject.isClosed) ShowNotice(isClosed.why);
  // Checked last, so if the subject is closed as well, this text replaces the other one in the
  // notice.
  if (GameSettings::IsChatPhoneRequired() && !RegisteredNumber::IsPhoneNumberRegistered()) {
    ShowNotice(
        {.fa = "برای ارسال پیام، ثبت شمارهٔ موبایل الزامی است", .en = "You need a registered phone number to write"});
  }
  // Copied before the subject is moved into the controller in the next step.
  question_ = subject.question;
  comments->Open(std::move(subject));
}

// Closes both panels, and OpenReplyPanel and OpenEditPanel refuse to open while the notice is
// active, so a notice and an open panel don't occur together.
void CommentPanel::ShowNotice(const Words& words) {
  notice->SetActive(true);
  noticeText->Set(words);
  CloseReply();
  CloseEditPanel();
}

// --- Answering and editing ---

void CommentPanel::OpenReplyPanel(const Comment& comment) {
  if (notice->IsActive()) return;
  answered_ = comment.id;
  replyNickName->text = comment.author.name;
  replyText->text = ShortQuote(comment.message);
  replyPanel->SetActive(true);
  newCommentInputField->Focus();
}

void CommentPanel::CloseReply() {
  // With -1, the next comment that is sent answers no other comment.
  answered_ = -1;
  replyPanel->SetActive(false);
}

void CommentPanel::OpenEditPanel(const Comment& comment) {
  if (notice->IsActive()) return;
  edited_ = comment.id;
  editCommentInputField->SetSilently(comment.message);
  ShowCounts();
  editPanel->SetActive(true);
  editCommentInputField->Focus();
}

void CommentPanel::CloseEditPanel() { editPanel->SetActive(false); }

// Closes one panel for each step back, the edit panel first. The result is worked out before
// closing, because afterwards the panel would no longer count as shown.
bool CommentPanel::StepBack() {
  const bool isOpen = editPanel->IsShown() || replyPanel->IsShown();
  editPanel->IsShown() ? CloseEditPanel() : CloseReply();
  return isOpen;
}

void CommentPanel::ShowCounts() {
  ShowCount(*newCommentCount, *newCommentInputField);
  ShowCount(*editCommentCount, *editCommentInputField);
}

// --- Sending ---

void CommentPanel::Confirm(const InputField& field, std::function<void(const std::string&)> send) {
  const std::string text = WordsOf(field.Text());
  if (text.empty()) return;
  // The lambda copies the text and the function, since the player answers after this method has
  // returned. What is sent is the text as it was at the click.
  PopupManager::Ask(question_, [=] { send(text); });
}

void CommentPanel::OnClickSendNewComment() {
  // The id is copied at the click, so closing the reply while the question is open doesn't change
  // which comment is answered.
  Confirm(*newCommentInputField, [this, answered = answered_](const std::string& text) {
    comments->SendComment(text, answered, [this] { OnSent(); }, [this](const std::string& word) { OnRefused(word); });
  });
}

void CommentPanel::OnClickEditComment() {
  Confirm(*editCommentInputField, [this, edited = edited_](const std::string& text) {
    comments->EditComment(
        text, edited, [this] { CloseEditPanel(); }, [this](const std::string& word) { OnRefused(word); });
  });
}

// Only this clears the field after sending; after a refusal the text stays, so the player can
// change it and try again.
void CommentPanel::OnSent() {
  newCommentInputField->SetSilently("");
  ShowCounts();
  CloseReply();
  CloseEditPanel();
}

// A word that isn't in the table is treated as a bad connection. After "is_profanity" the player
// only gets a message, while "chat_muted" also puts up the notice, which stays until Open is
// called again.
void CommentPanel::OnRefused(const std::string& word) {
  const auto refused = std::ranges::find(refusals, word, &Refused::word);
  if (refused == std::end(refusals)) return TellOfBadLink();
  Tell(refused->why);
  if (refused->isLasting) ShowNotice(refused->why);
}

}  // namespace veloria
