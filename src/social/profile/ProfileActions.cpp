/*
 * Runs the report form and the buttons in another player's profile. `Fill` stores whose profile is
 * shown, and the buttons use those stored data later, so it has to come before any tap. Whether
 * the two players are friends is looked up in FriendsManager, which decides between the request
 * button and the label, and between the two chat buttons. A report passes the form's length check
 * and a question to the player before it reaches `ReportUser`.
 */
#include "social/profile/ProfileActions.h"

#include "base/Log.h"
#include "base/Unicode.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/InputField.h"
#include "games/online/core/PresentRoom.h"
#include "player/economy/Economy.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/birthdays/BirthDayUIHelper.h"
#include "social/friends/FriendsManager.h"
#include "ui/UIManager.h"
#include "ui/doors/ShopDoor.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ProfileReportHelper)
VELORIA_COMPONENT(ProfileActions)

// --- The report's text ---

void ProfileReportHelper::Describe(Type& type) {
  VELORIA_FIELDS(ProfileReportHelper, minChar, maxChar, messageInputField, characterCountText);
  VELORIA_OPERATIONS(ProfileReportHelper, OnClickReportBtn);
}

void ProfileReportHelper::Awake() {
  messageInputField->changed.Add([this](const std::string&) { ChangeText(); });
  Init(maxChar);
}

void ProfileReportHelper::Init(int maxCharacter) {
  maxChar = maxCharacter;
  messageInputField->limit = maxCharacter;
  ChangeText();
}

void ProfileReportHelper::Clear() {
  // Setting the text silently doesn't run the listener from `Awake`, so the counter has to be
  // refreshed by hand.
  messageInputField->SetSilently("");
  ChangeText();
}

void ProfileReportHelper::ChangeText() { characterCountText->text = messageInputField->LengthText(); }

bool ProfileReportHelper::CheckLength() const {
  // The length is counted in UTF-16 units, so a character outside the basic plane, such as most
  // emoji, counts as two. With `minChar` at 10, nine letters are too few, but five such emoji are
  // enough.
  if (Utf16Length(messageInputField->Text()) >= static_cast<std::size_t>(minChar)) return true;
  messageInputField->ShowError();
  Tell({.fa = "دست‌کم 10 حرف بنویسید", .en = "Write at least 10 characters"});
  return false;
}

void ProfileReportHelper::OnClickReportBtn() {
  if (!CheckLength()) return;
  // The text is read when the player confirms, not when they tap the report button.
  PopupManager::Ask({.fa = "آیا از ارسال گزارش مطمئن هستید؟", .en = "Are you sure you want to send this report?"},
                    [this] { GetObject().FindAbove<ProfileActions>()->ReportUser(messageInputField->Text()); });
}

// --- What can be done ---

void ProfileActions::Describe(Type& type) {
  VELORIA_FIELDS(ProfileActions, sendRequestBtn, areFriends, closedChat, friendChat, reportPanel);
  VELORIA_OPERATIONS(ProfileActions, OpenReportPanel, SendFriendRequest, ChatBtn, OnClickGift, OnclickDonate);
}

void ProfileActions::Fill(const Profile& profile) {
  playerId_ = profile.data.id;
  vnnToken_ = profile.data.vnnToken;
  shown_ = {.clientId = profile.data.id,
            .clientName = profile.data.name,
            .avatarIndex = profile.data.avatarIndex,
            .borderLevelIndex = profile.data.level,
            .legendaryBorderIndex = profile.Border(),
            .verificationType = profile.data.verificationType};
  // This looks the player up by `playerId_`, so it must come after the id is set.
  ShowFriendship();
}

void ProfileActions::Awake() {
  // The list of friends can change while the profile is open, so the buttons follow each change
  // and not only `Fill`.
  FriendsManager::instance->changed.Add(*this, [this] { ShowFriendship(); });
}

void ProfileActions::ShowFriendship() {
  const Friend* known = FriendsManager::instance->Find(playerId_);
  // An entry in the list is not yet a friendship. For one that isn't accepted, `isYourFriend_` is
  // true but `isFriend` is false: the request button stays visible, and a tap on it tells the
  // player that a request was already sent.
  isYourFriend_ = known != nullptr;
  const bool isFriend = known && known->IsAccepted();
  areFriends->SetActive(isFriend);
  sendRequestBtn->SetActive(!isFriend);
  friendChat->SetActive(isFriend);
  closedChat->SetActive(!isFriend);
}

void ProfileActions::OpenReportPanel() {
  // The panel is reused, so text left from an earlier report is removed before it opens.
  reportPanel->Get<ProfileReportHelper>().Clear();
  UIManager::instance->OpenPopup(reportPanel);
}

void ProfileActions::ReportUser(const std::string& message) {
  UIManager::instance->ClosePanel(reportPanel);
  constexpr http::Duration timeout{60000};
  Social::ReportClient(
      "profile", playerId_, "profile report", message,
      [](const Post::Respond&) { Tell({.fa = "گزارش پروفایل ارسال شد", .en = "Profile report sent"}); },
      [](const Post::Respond& error) {
        log::Warning("ReportUser: " + error.data);
        // The general message is shown only if `TellIfGone` hasn't handled the error.
        if (!TellIfGone(error.data)) Tell({.fa = "ارتباط با سرور انجام نشد", .en = "Report not sent"});
      },
      timeout);
}

void ProfileActions::SendFriendRequest() {
  constexpr int level = 50;
  const auto tellItWasSent = [] {
    Tell({.fa = "درخواست دوستی قبلاً ارسال شده است", .en = "Friend request already sent"});
  };
  // Level 50 itself is enough; level 49 is refused.
  if (Economy::Level() < level) {
    return Tell(
        {.fa = "برای ارسال درخواست دوستی به سطح 50 یا بالاتر نیاز دارید", .en = "You need level 50 to send a request"});
  }
  if (isYourFriend_) return tellItWasSent();
  // The id is copied into the callback, so the answer is compared with the player whom the request
  // was for, even if `Fill` has shown another profile since.
  Social::SendFriendRequest(
      playerId_,
      [id = playerId_, tellItWasSent](const Post::Respond& reply) {
        // The server answers a new request with the player's id. Any other successful answer is
        // taken to mean that a request already existed.
        if (reply.data != id) return tellItWasSent();
        Tell({.fa = "درخواست دوستی انجام شد", .en = "Friend request sent"});
        FriendsManager::instance->Refetch();
      },
      [](const Post::Respond& error) {
        const Words failure{.fa = "ارتباط با سرور انجام نشد", .en = "Friend request not sent"};
        Tell(error.response_type == "404" ? playerIsGone : failure);
      });
}

void ProfileActions::ChatBtn() {
  // The entry is looked up again because the chat needs the friend's name, and because a request
  // that isn't accepted yet doesn't open a chat.
  const Friend* known = FriendsManager::instance->Find(playerId_);
  if (!known || !known->IsAccepted()) return UIManager::instance->ComingSoon();
  FriendsManager::instance->OpenChat(playerId_, known->clientName);
}

// --- What waits for its subject ---

void ProfileActions::OnClickGift() {
  if (ShopDoor::instance && !PresentRoom::IsIn() && GameSettings::CanShowGiftCardAndWebsiteSection()) {
    return ShopDoor::instance->OpenGiftCards(playerId_, vnnToken_);
  }
  TellOfClosedSection();
}

void ProfileActions::OnclickDonate() {
  if (PresentRoom::IsIn()) return TellOfClosedSection();
  SendGiftPanel::Open(shown_, DonateGiftCardType::Profile);
}

}  // namespace veloria
