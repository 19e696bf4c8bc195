#pragma once

#include <string>

namespace veloria {

// The game's pages elsewhere. The first visit of each is rewarded, when it began with that page's own button.
class SocialLinks {
 public:
  static constexpr int instagramGift = 200;
  static constexpr int telegramGift = 200;

  // What the first visit still brings.
  static int InstagramGift();
  static int TelegramGift();

  // Names the page whose button was tapped, "Insta" or "Telegram".
  static void SetStringFlag(const std::string& value);
  static void OpenUrl(const std::string& url);
  // The page that the configuration names; nothing without one.
  static void OpenInstagramUrl();
  // Those who help. An address for letters is copied, too.
  static void OpenContactUs();
};

}  // namespace veloria
