/*
 * Runs the comment panel against a scripted server that keeps a small model of the comments. A
 * test opens the panel, acts on it or its list, and compares the requests that reached the server
 * with the expected ones. The position seen_ moves on with each ExpectSent, so a check starts
 * where the last one ended and notices requests that nobody expected. The members removed, isAway
 * and refusal steer the replies.
 */
#include <ranges>

#include "engine/animation/Animation.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/InputField.h"
#include "player/RegisteredNumber.h"
#include "services/backend/VelorServices.h"
#include "services/settings/Configuration.h"
#include "social/comments/CommentController.h"
#include "social/comments/CommentPanel.h"
#include "tests/MainScene.h"
#include "tests/net/http/ScriptedServer.h"
#include "ui/popups/PopupManager.h"

namespace veloria {
namespace {

// Tests of the comments on a news item. It has 12 comments; the newest one has the number 1, and a page holds ten of
// them.
class CommentsTest : public MainScene {
 protected:
  CommentsTest() {
    Application::SetReachable(true);
    VelorServices::Setting() = VelorServicesSetting::Load();
    VelorServices::Setting().onlineUrl = server.Url("/");
  }

  CommentPanel& Open() {
    CommentPanel& panel = Instantiate("comments/panel", &Ui().GetObject()).Get<CommentPanel>();
    Show(panel);
    return panel;
  }
  // Opening must send one "get_news -1" and nothing else. A request left over from earlier steps
  // fails here too, so calling Show again also proves that the game was silent before.
  void Show(CommentPanel& panel, int subject = 5) {
    panel.Open({.id = subject,
                .request = &Social::DoVelorCinemaAction,
                .firstPage = "get_news",
                .reactions = "comment_like_history"});
    ExpectSent({"get_news -1"});
  }
  // Sending has to be confirmed in a popup, which is answered at once. The method doesn't wait for
  // the request; ExpectSent does that.
  void Write(CommentPanel& panel, const char* text) {
    panel.newCommentInputField->SetText(text);
    panel.OnClickSendNewComment();
    PopupManager::instance->OnSubmit(true);
  }

  // Checks that the game has sent exactly these requests since the last check, and waits for them if necessary.
  void ExpectSent(const std::vector<std::string>& expected) {
    std::vector<std::string> sent;
    // Waits for the number of requests, not their content. If too few come, the comparison below
    // fails and shows which ones are there.
    StepUntil([&] { return (sent = Sent()).size() >= seen_ + expected.size(); });
    EXPECT_EQ(std::vector<std::string>(sent.begin() + static_cast<std::ptrdiff_t>(seen_), sent.end()), expected);
    seen_ = sent.size();
    // The server knows of a request before the game has its answer. Waiting for the loading panel
    // keeps the next step from starting in between.
    EXPECT_TRUE(StepUntil([] { return !Ui().loadingPanel->IsActive(); }));
  }
  // Lists all requests that the game has sent, such as "comment_like 3", "get_comments page 1" or "new_comment -1
  // hello".
  std::vector<std::string> Sent() const {
    std::vector<std::string> sent;
    for (const auto& request : server.Requests()) {
      // Requests to other paths are skipped, so what the rest of the scene sends can't upset a
      // comparison.
      if (!request.path.ends_with("velor_cinema_action/")) continue;
      const Json body = Json::Parse(request.body);
      const auto field = [&](const char* name) { return body[name].As<std::string>(); };
      const std::string about =
          field("action") == "get_comments" ? "page " + field("comment_page") : field("comment_id");
      sent.push_back(field("action") + " " + about +
                     (field("comment_text").empty() ? "" : " " + field("comment_text")));
    }
    return sent;
  }

  // Writes one page, counted from 0. After a deletion 11 places remain, and each place from the
  // removed id on holds the next id. With removed = 3, page 0 holds 1, 2 and 4 to 11, and page 1
  // holds 12 alone.
  std::string Page(int page) const {
    Json comments = Json::List();
    for (int place = page * 10 + 1; place <= std::min(12 - (removed > 0), page * 10 + 10); ++place) {
      const int id = removed > 0 && place >= removed ? place + 1 : place;
      comments.Add(Json::Record{
          {"player_data", Json::Record{{"client_id", "sara"}, {"name", "Sara"}, {"avatar", id == 1 ? "12" : "x"}}},
          {"comment_data", Json::Record{{"id", id}, {"message", "سلام"}, {"like_count", id}}}});
    }
    return Json(Json::Record{{"comments", std::move(comments)}}).Write();
  }

  // How many entries of Sent() earlier checks have covered.
  std::size_t seen_ = 0;
  std::atomic<int> removed = 0;      // the id of the comment that the player has deleted last
  std::atomic<bool> isAway = false;  // while this is true, the test's server answers every request with an error
  // The error text with which the test's server refuses new comments; empty while it accepts them.
  std::string refusal;
  // Declared last, because its handler reads the members above and the server must be destroyed
  // before them.
  ScriptedServer server{[this](const auto& request, auto& line) {
    const Json body = request.body.empty() ? Json::Record() : Json::Parse(request.body);
    const std::string action = body.GetOr("action", std::string());
    // Noted before isAway is looked at, so a deletion takes effect even if its reply is an error.
    if (action == "delete_comment") removed = body.GetOr("comment_id", 0);
    if (isAway) return line.Answer(500, "{}");
    const bool isRefused = action == "new_comment" && !refusal.empty();
    // A request without a page number gets page 0.
    const std::string data = isRefused ? refusal : Page(body.GetOr("comment_page", 0));
    line.Answer(isRefused ? 400 : 200, Json(Json::Record{{"data", data}}).Write());
  }};
};

TEST_F(CommentsTest, PagesFollowTheFirstOneUntilOneIsEmpty) {
  CommentPanel& panel = Open();
  CommentController& comments = *panel.comments;
  ASSERT_EQ(comments.GetData().size(), 10u);
  // The server sends the avatar as text: "12" becomes 12, while "x" is no number and becomes 0.
  EXPECT_EQ(comments.GetData()[0].author.avatar, 12);
  EXPECT_EQ(comments.GetData()[1].author.avatar, 0);
  comments.List().JumpToEnd();
  ExpectSent({"get_comments page 1"});
  EXPECT_TRUE(StepUntil([&] { return comments.GetData().size() == 12; }));
  // A short page doesn't end the list: page 1 brought two comments, and page 2 is still asked for.
  // Its places would start at 21, so it is empty, and the next jump must send nothing.
  comments.List().JumpToEnd();
  ExpectSent({"get_comments page 2"});
  Run(1);
  comments.List().JumpToEnd();
  Run(1);
  Show(panel);  // opens the comments again, and checks that the game had sent no request since the last page
}

TEST_F(CommentsTest, WhatCouldntBeHadIsAskedForAgainAndNotCalledMissing) {
  isAway = true;
  const CommentController& comments = *Open().comments;
  const auto shows = [&](const char* why) { return comments.noContentObj->Get(why).IsShown(); };
  EXPECT_TRUE(StepUntil([&] { return shows("noAnswer"); }));
  EXPECT_FALSE(shows("nobody"));
  isAway = false;
  // Nobody presses a button here. The list has to ask again by itself.
  Run(5);
  EXPECT_TRUE(StepUntil([&] { return comments.GetData().size() == 10; }));
  // While the loading sign fades out, the text for an empty list must not appear for a moment.
  EXPECT_FALSE(comments.noContentObj->Get("nobody").IsActive());
  // Ten more seconds would reveal further repeats. The two requests are the one that failed and
  // the one that succeeded.
  Run(10);
  EXPECT_EQ(std::ranges::count(Sent(), "get_news -1"), 2);
}

TEST_F(CommentsTest, WhereOneIsRemovedNoOtherIsMissed) {
  CommentController& comments = *Open().comments;
  comments.Remove(comments.GetData()[2]);
  PopupManager::instance->OnSubmit(true);
  ExpectSent({"delete_comment 3"});
  EXPECT_EQ(comments.IndexOf(3), -1);
  comments.List().JumpToEnd();
  // The deletion moved comment 11 from page 1 to the last place of page 0. Going on with page 1
  // would miss it, so page 0 is asked for again.
  ExpectSent({"get_comments page 0"});
  // Waits for the first page of comments. If its last comment is already visible, the game loads the next page, too.
  EXPECT_TRUE(StepUntil([&] { return comments.GetData().size() >= 10; }));
  comments.List().JumpToEnd();
  // Eleven comments remain, so number 12 is the last one, at index 10.
  EXPECT_TRUE(StepUntil([&] { return comments.IndexOf(12) == 10; }));
}

TEST_F(CommentsTest, OneThinksOneThingOfAComment) {
  CommentController& comments = *Open().comments;
  // A copy, because each vote loads the comments again and the list's data may change under a
  // reference.
  const Comment third = comments.GetData()[2];
  const auto remembered = [] { return Preferences::GetString("comment_like_history"); };
  comments.Dislike(third);
  ExpectSent({"comment_dislike 3", "get_comments page 0"});
  comments.Like(third);
  // The opposite vote is taken back before the new one is sent. The same vote given twice, as
  // below, is just taken back.
  ExpectSent({"comment_undo_dislike 3", "comment_like 3", "get_comments page 0"});
  // Key 0 holds the id of the news item, 5, and key 1 that of the comment, 3. When the vote is
  // withdrawn, the whole entry goes.
  EXPECT_EQ(remembered(), R"([{"0":5,"1":3,"2":true,"3":false}])");
  comments.Like(third);
  ExpectSent({"comment_undo_like 3", "get_comments page 0"});
  EXPECT_EQ(remembered(), "[]");
}

TEST_F(CommentsTest, NobodyVotesWithoutKnowingWhetherTheyDid) {
  // A lone bracket isn't valid JSON, so the earlier votes can't be read. The game must neither
  // overwrite them nor send a vote; Show at the end would notice one.
  Preferences::SetString("comment_like_history", "[");
  CommentPanel& panel = Open();
  panel.comments->Like(panel.comments->GetData()[2]);
  EXPECT_EQ(Preferences::GetString("comment_like_history"), "[");
  Show(panel);
}

TEST_F(CommentsTest, WordsAloneAreSent) {
  CommentPanel& panel = Open();
  EXPECT_EQ(panel.newCommentInputField->limit, 85);
  // Without tags and spaces nothing is left of this text, so it causes no request. The first one
  // comes from the next text.
  Write(panel, " <b></b> ");
  Write(panel, " <b>hello</b> there ");
  ExpectSent({"new_comment -1 hello there", "get_news -1"});
  // The reply holds for one comment: the next "hello" goes to comment 3, and the one after it
  // carries -1 again.
  panel.comments->Answer(panel.comments->GetData()[2]);
  Write(panel, "hello");
  ExpectSent({"new_comment 3 hello", "get_news -1"});
  Write(panel, "hello");
  ExpectSent({"new_comment -1 hello", "get_news -1"});
}

TEST_F(CommentsTest, WhatWasBegunStaysUntilItIsSentOrAboutSomethingElse) {
  CommentPanel& panel = Open();
  panel.newCommentInputField->SetText("half a");
  panel.comments->Edit(panel.comments->GetData()[2]);
  panel.editCommentInputField->SetText("better");
  panel.OnClickEditComment();
  PopupManager::instance->OnSubmit(true);
  ExpectSent({"edit_comment 3 better", "get_news -1"});
  Show(panel);
  EXPECT_EQ(panel.newCommentInputField->Text(), "half a");
  // A new comment that was begun survives an edit and a reopening for item 5. Another item, 6,
  // empties the field.
  Show(panel, 6);
  EXPECT_EQ(panel.newCommentInputField->Text(), "");
}

TEST_F(CommentsTest, WhatIsRefusedStaysInTheField) {
  CommentPanel& panel = Open();
  refusal = "is_profanity";
  Write(panel, "hello");
  // No "get_news -1" follows, as it does after a comment that is accepted.
  ExpectSent({"new_comment -1 hello"});
  EXPECT_EQ(panel.newCommentInputField->Text(), "hello");
  EXPECT_FALSE(panel.notice->IsActive());
  for (const char* lasting : {"comments_disabled", "not_found"}) {
    // Hidden again, or the second case would pass on the notice that the first one left.
    panel.notice->SetActive(false);
    refusal = lasting;
    Write(panel, "hello");
    ExpectSent({"new_comment -1 hello"});
    EXPECT_TRUE(panel.notice->IsActive()) << lasting;
  }
}

TEST_F(CommentsTest, ADeletedCommentLeavesTheListAndTheWordsOfWhoAnswersIt) {
  CommentPanel& panel = Open();
  panel.comments->Answer(panel.comments->GetData()[2]);
  // For a reply, this refusal means that comment 3 is gone. It leaves the list and the reply ends,
  // but the player's words stay.
  refusal = "not_found";
  Write(panel, "hello");
  ExpectSent({"new_comment 3 hello"});
  EXPECT_EQ(panel.comments->IndexOf(3), -1);
  EXPECT_FALSE(panel.replyPanel->IsActive());
  EXPECT_EQ(panel.newCommentInputField->Text(), "hello");
}

TEST_F(CommentsTest, WordsThatAreSentAgainWithoutAnAnswerAreOneComment) {
  CommentPanel& panel = Open();
  // Sends a text and returns the key of the latest new comment. It searches backwards, because a
  // request for the list may follow the comment.
  const auto key = [&](const char* text) {
    const std::size_t before = Sent().size();
    Write(panel, text);
    StepUntil([&] { return Sent().size() > before; });
    EXPECT_TRUE(StepUntil([] { return !Ui().loadingPanel->IsActive(); }));
    for (const auto& request : server.Requests() | std::views::reverse) {
      if (request.body.find("new_comment") != std::string::npos) return request.Header("Idempotency-Key");
    }
    return std::string();
  };
  refusal = "cut off";
  const std::string first = key("hello");
  EXPECT_TRUE(Ui().errorPanel->GetObject().IsShown());
  EXPECT_NE(key("another"), first);
  refusal = "";
  // The key belongs to the words until they are accepted: "hello" gets its first key back, even
  // though another text was tried in between.
  EXPECT_EQ(key("hello"), first);
  EXPECT_NE(key("hello"), first) << "the player has seen the first one, and means a second";
}

TEST_F(CommentsTest, WhoHasToRegisterANumberFirstReadsSo) {
  Preferences::SetString("appConfig", Json(Json::Record{{"data", R"({"chat_phone_required":1})"}}).Write());
  Configuration::Read();
  CommentPanel& panel = Open();
  EXPECT_TRUE(panel.notice->IsActive());
  RegisteredNumber::SetRegisterNumber("09121234567");
  // The notice is checked again after reopening the panel, since the number was registered while
  // it was open.
  Show(panel);
  EXPECT_FALSE(panel.notice->IsActive());
  RegisteredNumber::SetRegisterNumber("");
}

}  // namespace
}  // namespace veloria
