/*
 * Decides whether the player may write in a chat now, and how much their badge lets them send.
 * Find tests one rule after another and returns the text of the first that applies, so the order
 * of the tests decides what the player reads. ChatInput::Send stops at an obstacle unless
 * allowsPhrases is set, which only the last test does. Nothing is stored here, so an answer holds
 * just for the moment of the call.
 */
#include "chat/ChatObstacle.h"

#include <cmath>

#include "chat/Chat.h"
#include "chat/ChatManager.h"
#include "player/OwnId.h"
#include "player/RegisteredNumber.h"
#include "player/economy/Balances.h"
#include "player/economy/VerificationManager.h"
#include "player/economy/VipManager.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

// How many minutes are left until the player's account is old enough to write to everybody. The services check that,
// too, but they refuse a message without an answer.
int MinutesUntilPublic() {
  const int demanded = GameSettings::Setting("public_chat_after", 0);
  if (demanded == 0) return 0;  // without a demand, clocks that differ must not matter
  const double passed = GameSettings::ServerTime().SecondsSince(GameSettings::RegisterDate()) / 60;
  // With 30 minutes demanded and 12.4 passed, 17.6 is rounded up to 18. An old account gives zero
  // or less, which Find takes as no wait. The upper limit matters if the registration date lies
  // after the server's time: 5 minutes ahead would give 35, but 30 is returned.
  return std::min(demanded, static_cast<int>(std::ceil(demanded - passed)));
}

}  // namespace

std::optional<ChatObstacle> ChatObstacle::Find(const Chat& chat, bool isAnswering) {
  const ChatManager& manager = *ChatManager::instance;
  if (!manager.BanReason().empty()) return ChatObstacle{Words::Same(manager.BanReason())};
  if (const int seconds = manager.SecondsOfPause()) {
    const std::string left = std::to_string(seconds);
    return ChatObstacle{{.fa = "کمی صبر کنید: " + left, .en = "Please wait: " + left}};
  }
  const bool isAdmin = chat.IsChatAdmin();
  const ChatConfig config = manager.configs.GetChatConfig(chat.ConfigType());
  // A chat closed by its configuration still lets its admins write, while isClosed on the chat
  // itself stops them as well.
  if ((config.isClosed && !isAdmin) || chat.isClosed) return ChatObstacle{chatIsClosed};
  if (chat.ConfigType() == ChatConfigType::Public && Balances::Level() < config.minLevel) {
    const std::string level = std::to_string(config.minLevel);
    return ChatObstacle{{.fa = "حداقل سطح " + level + " نیاز است", .en = "Minimum level " + level + " required"}};
  }
  const bool isPublic = chat.ConfigType() == ChatConfigType::Public || chat.ConfigType() == ChatConfigType::Tiers;
  if (const int minutes = MinutesUntilPublic(); isPublic && !isAdmin && minutes > 0) {
    const std::string left = std::to_string(minutes);
    return ChatObstacle{
        {.fa =
             "تا " + left +
             " دقیقهٔ دیگر می‌توانید اینجا بنویسید؛ سر میزها و به دوستان از همین حالا",
         .en = "You can write here in " + left + " min; at tables and to friends right now"}};
  }
  const bool isVip = VipManager::VIP();
  // This setting demands a VIP membership too. Somebody who lacks both reads it in one text;
  // somebody with only a phone number passes this block and is stopped by the VIP test below.
  if (GameSettings::IsChatPhoneRequired()) {
    const bool hasPhone = RegisteredNumber::IsPhoneNumberRegistered();
    if (!hasPhone && !isVip) {
      return ChatObstacle{{.fa = "برای ارسال پیام، اشتراک VIP+ و ثبت شمارهٔ موبایل الزامی است",
                           .en = "You need VIP+ and a registered phone number to write"}};
    }
    if (!hasPhone) {
      return ChatObstacle{
          {.fa = "برای ارسال پیام، ثبت شمارهٔ موبایل الزامی است", .en = "You need a registered phone number to write"}};
    }
  }
  // In the chat for players of similar levels the configuration may demand a VIP membership for new messages, but not
  // for answers.
  const bool needsVip = config.needVip && !(isAnswering && chat.ConfigType() == ChatConfigType::Tiers);
  if ((needsVip || GameSettings::IsChatPhoneRequired()) && !isVip) {
    return ChatObstacle{{.fa = "برای ارسال پیام، اشتراک VIP+ الزامی است", .en = "You need VIP+ to write"}};
  }
  if (chat.chatType == ChatType::global && chat.globalChatType == GlobalChatType::Private && !isAnswering) {
    return ChatObstacle{
        {.fa = "برای گفتگوی خصوصی به پیام یک دوست پاسخ دهید", .en = "Answer a friend's message to talk in private"}};
  }
  const bool isFree =
      manager.configs.IsModerator(OwnId()) ||
      (config.greenVerificationNormalChat && VerificationManager::GetVerificationType() == VerificationType::Green);
  // This test stays last because its obstacle lets phrases through. Placed earlier, it would hide
  // stricter obstacles, and their phrases would be sent.
  if (config.chatVisibility == ChatVisibility::PreDefine && !isFree) {
    return ChatObstacle{{.fa = "فقط پیام‌های آماده", .en = "Ready-made phrases only"}, true};
  }
  return {};
}

ChatLimits ChatLimits::OfPlayer() {
  // The values are characters, lines and seconds of voice. A Blue badge allows longer texts than a
  // Green one, 500 characters against 250, but no voice messages.
  switch (VerificationManager::GetVerificationType()) {
    case VerificationType::Gold:
      return {1000, 20, 120};
    case VerificationType::Blue:
      return {500, 15, 0};
    case VerificationType::Green:
      return {250, 10, 30};
    default:
      return {150, 5, 0};
  }
}

}  // namespace veloria
