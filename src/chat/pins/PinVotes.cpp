/*
 * Keeps the poll in a pinned notice up to date and sends the player's vote. A routine that starts
 * when the poll is enabled asks for the result at a fixed interval, and each reply redraws the
 * bars and the total. A vote that is accepted, or was already given, asks for the result at once.
 * A result that can't be fetched or read hides the whole notice.
 */
#include "chat/pins/PinVotes.h"

#include "base/Log.h"
#include "chat/Parts.h"
#include "chat/pins/PinRow.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "games/online/core/PresentRoom.h"
#include "services/backend/Social.h"

namespace veloria {

VELORIA_COMPONENT(PinVotes)

namespace {

// The pause between two requests for the result of a poll that is pinned above the chat, in seconds.
constexpr float voteUpdateInterval = 10;

void ShowShare(Bar& bar, int votes, int total) {
  // Without votes the share is 0, which avoids a division by zero. One vote of three gives
  // "33.33%".
  const float share = total == 0 ? 0 : static_cast<float>(votes) / static_cast<float>(total);
  bar.Set(share);
  char percent[16];
  std::snprintf(percent, sizeof percent, "%.2f%%", static_cast<double>(share) * 100);
  bar.GetObject().FindBelow<Text>()->text = percent;
}

}  // namespace

void PinVotes::Describe(Type& type) {
  VELORIA_FIELDS(PinVotes, choice_, result_, yesBar_, noBar_, totalText_);
  VELORIA_OPERATIONS(PinVotes, VoteYes, VoteNo);
}

void PinVotes::OnEnable() {
  // A vote that was still waiting when the poll was last disabled mustn't block the buttons now.
  isVoting_ = false;
  StartRoutine(FollowVotes());
}

Routine PinVotes::FollowVotes() {
  while (true) {
    // While the player is in a room no request is sent, but the loop goes on and tries again after
    // the pause.
    if (!PresentRoom::IsIn()) AskVotes();
    co_await Seconds(voteUpdateInterval);
  }
}

void PinVotes::HidePin() { GetObject().FindAbove<PinRow>()->GetObject().SetActive(false); }

void PinVotes::AskVotes() {
  // The reply may come after the poll has been destroyed, so the callbacks hold a `Ref` and test
  // it first.
  const Ref<PinVotes> self = this;
  const auto show = [self](const Post::Respond& reply) {
    if (self && !log::Guard("Votes", [&] { self->ShowVotes(Json::Parse(reply.data)); })) self->HidePin();
  };
  const auto hide = [self](const Post::Respond&) {
    if (self) self->HidePin();
  };
  Social::DoPinActionByClient("vote_result", static_cast<int>(PinType::Vote), "", show, hide);
}

void PinVotes::ShowVotes(const Json& result) {
  const int yes = result["yes"].As<int>();
  const int no = result["no"].As<int>();
  // The buttons and the result exclude each other: "None" shows the buttons, and any other vote
  // shows the result. Three "yes" and one "no" give 75.00%, 25.00% and a total of 4.
  const bool canVote = result.GetChecked("client_vote", "None") == "None";
  chat::Show(choice_, canVote);
  chat::Show(result_, !canVote);
  ShowShare(*yesBar_, yes, yes + no);
  ShowShare(*noBar_, no, yes + no);
  totalText_->text = std::to_string(yes + no);
}

void PinVotes::Vote(const char* vote) {
  // Sets the flag and tests its old value in one step, so further taps are ignored until a reply
  // or a failure clears it.
  if (std::exchange(isVoting_, true)) return;
  const Ref<PinVotes> self = this;
  const auto count = [self](const Post::Respond& reply) {
    if (!self) return;
    self->isVoting_ = false;
    // "voted_before" also asks for the result, whose "client_vote" then decides whether the
    // buttons give way to the bars. Other replies leave the poll as it is.
    if (reply.data == "vote_ok" || reply.data == "voted_before") self->AskVotes();
  };
  const auto fail = [self](const Post::Respond&) {
    log::Warning("Cant OnVoteAction");
    if (self) self->isVoting_ = false;
  };
  Social::DoPinActionByClient("vote", static_cast<int>(PinType::Vote), vote, count, fail);
}

}  // namespace veloria
