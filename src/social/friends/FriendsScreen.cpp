#include "social/friends/FriendsScreen.h"

#include "base/Folded.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/Translation.h"
#include "player/countdowns/TimeManager.h"
#include "services/backend/Social.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/UiFriendRequest.h"
#include "social/push/Push.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

using push::Sentence;

VELORIA_COMPONENT(FriendsScreen)

void FriendsScreen::Describe(Type& type) {
  VELORIA_FIELDS(FriendsScreen, friendsController, friendRequestsController, loading, friendsTab, requestsTab,
                 friendIdInput, resultText, refresh);
  VELORIA_OPERATIONS(FriendsScreen, ShowPage, SendRequest, ManualRefresh);
}

void FriendsScreen::Awake() {
  FriendsManager::instance->changed.Add(*this, [this] { Fill(); });
  friendIdInput->changed.Add([this](const std::string&) { ShowResult({}); });
  ShowPage(false);
}

void FriendsScreen::OnEnable() {
  if (UIManager::instance->IsGoingBack()) {
    StartRoutine(WaitForMessages(Reload::InPlace));
    return;
  }
  UiFriendRequest::opened.clear();
  ShowResult({});
  wasFull_ = isFull_ = false;
  StartRoutine(WaitForMessages(Reload::FromStart));
}

void FriendsScreen::Update() { FriendsManager::instance->FollowPresence(); }

Routine FriendsScreen::WaitForMessages(Reload how) {
  constexpr float longest = 1.5;
  const FriendsManager& friends = *FriendsManager::instance;
  isWaiting_ = !friends.knowsMessages && friends.privateMessages.messagesData.empty();
  Fill(how);
  if (!isWaiting_) co_return;
  co_await SecondsOr(longest, [] { return FriendsManager::instance->knowsMessages; });
  isWaiting_ = false;
  Fill();
}

void FriendsScreen::Fill(Reload how) {
  const FriendsManager& friends = *FriendsManager::instance;
  const bool hasFriends = std::ranges::any_of(friends.friendsData, &Friend::IsAccepted);
  // If the player has no friends, but has sent as many friend requests as allowed, the page lists these requests, so
  // that the player can take some back.
  const bool isFull = friends.friendsData.size() >= FriendsManager::mostFriends;
  // If the player can send friend requests again, hides the message that they can't.
  if (std::exchange(isFull_, isFull) && !isFull) ShowResult({});
  wasFull_ |= isFull;
  std::vector<Friend> listed;
  if ((hasFriends || wasFull_) && !isWaiting_) listed = Friend::SortData(friends.friendsData);
  // Sorts the friend requests in the order in which they are already shown; new ones come last.
  const auto keepPlaces = [](std::vector<Friend>& people, const FriendsController& shown) {
    std::ranges::stable_sort(people, {},
                             [&](const Friend& one) { return static_cast<unsigned>(shown.IndexOf(one.clientId)); });
  };
  const bool hasDrawer =
      std::ranges::any_of(listed, [](const Friend& one) { return UiFriendRequest::opened.contains(one.clientId); });
  if (hasDrawer) keepPlaces(listed, *friendsController);
  friendsController->LoadData(std::move(listed), how);
  if (isWaiting_) friendsController->noContentObj->SetActive(false);
  loading->SetActive(isWaiting_);
  std::vector<Friend> requests = friends.NewRequests();
  // Keeps the order of the friend requests while the player answers them. Declining can't be undone, so a tap mustn't
  // hit another request by mistake.
  if (how == Reload::InPlace) keepPlaces(requests, *friendRequestsController);
  friendRequestsController->LoadData(std::move(requests), how);
  const auto explain = [](const Object& empty, bool isKnown) {
    empty.Get("nobody").SetActive(isKnown);
    empty.Get("noAnswer").SetActive(!isKnown);
  };
  explain(*friendsController->noContentObj, friends.knowsFriends);
  explain(*friendRequestsController->noContentObj, friends.knowsRequests);
}

void FriendsScreen::ShowPage(bool showsRequests) {
  friendsTab->SetSilently(!showsRequests);
  requestsTab->SetSilently(showsRequests);
  friendsController->GetObject().SetActive(!showsRequests);
  friendRequestsController->GetObject().SetActive(showsRequests);
  ShowResult({});
}

void FriendsScreen::ShowResult(const Words& words, Color color) {
  resultText->Set(words);
  resultText->GetObject().Get<Text>().color = color;
  resultText->GetObject().SetActive(words != Words());
}

void FriendsScreen::SendRequest() {
  const Color green{0, 1, 0};
  const Color yellow{1, 0.92156863f, 0.015686275f};
  const Color red{1, 0.45f, 0.45f};
  if (FriendsManager::instance->friendsData.size() >= FriendsManager::mostFriends) {
    return ShowResult({.fa = "فهرست دوستانتان پر است", .en = "Your list of friends is full"}, red);
  }
  // Converts the typed player id to small letters without blanks, because phones write a capital letter first, and a
  // copied id may contain blanks.
  const std::string id = Folded(friendIdInput->Text());
  if (id.empty()) {
    // Shows an error because the field for the player id is empty, but not if it is only empty because the player has
    // just sent a friend request.
    if (!resultText->GetObject().IsActive()) friendIdInput->ShowError();
    return;
  }
  // Ignores a second tap while a friend request for the same id is being sent.
  if (std::exchange(asked_, id) == id) return;
  const Ref<FriendsScreen> self = this;
  Social::SendFriendRequest(
      id,
      [=](const Post::Respond& reply) {
        const bool isNew = reply.data == id;
        if (isNew) {
          push::SendTo(id, {.title = Say(Sentence::friendRequest),
                            .text = Say(Sentence::wantsToBeFriend, {push::OwnName()}),
                            .type = NotifType::invite});
          FriendsManager::instance->Refetch();
        }
        if (!self) return;
        self->asked_.clear();
        // Empties the field for the friend's id. `SetSilently` doesn't call the field's listener, which would hide the
        // message about the result.
        if (isNew && Folded(self->friendIdInput->Text()) == id) self->friendIdInput->SetSilently("");
        if (isNew) return self->ShowResult({.fa = "درخواست فرستاده شد", .en = "Friend request sent"}, green);
        self->ShowResult({.fa = "قبلاً درخواست داده‌اید", .en = "Friend request already sent"},
                         yellow);
      },
      [=](const Post::Respond& error) {
        if (self) self->asked_.clear();
        // If the server has refused the friend request, its message tells the player why. Messages about technical
        // failures aren't shown to the player.
        if (error.data.empty() || (error.response_type != "400" && error.response_type != "404")) {
          TellOfBadLink();
        } else if (self) {
          self->ShowResult(Words::Same(error.data), red);
        }
      });
}

void FriendsScreen::ManualRefresh() {
  constexpr int pause = 10;
  const bool asksRequests = requestsTab->IsOn();
  if (asksRequests) {
    FriendsManager::instance->GetRequest();
  } else {
    FriendsManager::instance->Refetch();
  }
  refresh->interactable = false;
  const Ref<FriendsScreen> self = this;
  TimeManager::instance->AddTimer(
      {.timerName = asksRequests ? "GetRequest" : "GetFriend", .timerDuration = pause, .onComplete = [self] {
         FriendsManager::instance->getFriends = false;
         if (self) self->refresh->interactable = true;
       }});
}

}  // namespace veloria
