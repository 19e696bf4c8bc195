#include "social/gifts/DiamondManager.h"

#include "base/AtStart.h"
#include "engine/platform/Preferences.h"
#include "player/economy/Trades.h"
#include "services/backend/Social.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

constexpr const char* numberMissing = "phone_number_missing";

// Whether the server has refused to give the player diamonds because they have no phone number. If so, it isn't asked
// again until the player has registered one.
bool isNumberMissing = false;

void Ask(const Json& diamonds, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  if (isNumberMissing && Preferences::GetInt("sms_verified") != 1) {
    return onError({.data = numberMissing, .response_type = "400"});
  }
  Social::AddDiamondResource(diamonds["resource"].As<std::string>(), diamonds["value"].As<int>(), onDone, onError,
                             std::chrono::seconds(60), key);
}

bool WaitsForNumber(const Json&, const std::string& reason) {
  if (reason != numberMissing) return false;
  if (!std::exchange(isNumberMissing, true)) {
    Tell({.fa = "لطفاً شمارهٔ موبایل خود را در تنظیمات ثبت کنید", .en = "Please register your phone number in settings"});
  }
  return true;
}

VELORIA_AT_START {
  Trades::Register(
      "diamonds",
      {.ask = Ask,
       .done =
           [](const Json&, const std::string&) {
             isNumberMissing = false;
             Tell(
                 {.fa =
                      "الماس‌های شما به حساب کاربری شما در وب‌سایت اضافه شد",
                  .en = "Your diamonds were added to your website profile"});
           },
       .refused =
           [](const Json&) {
             Tell(
                 {.fa =
                      "واریز الماس‌های شما با مشکل مواجه شده است، به ادمین مراجعه کنید",
                  .en = "Your diamonds couldn't be paid in, contact an admin"});
           },
       .mayChange = WaitsForNumber});
}

}  // namespace

void DiamondManager::AddDiamond(const std::string& resourceName, int value) {
  // Forgets that the server has refused earlier diamonds. If it refuses these as well, the player is told again that
  // they need a phone number.
  isNumberMissing = false;
  Trades::Make("diamonds", Json::Record{{"resource", resourceName}, {"value", value}});
}

}  // namespace veloria
