#pragma once

#include <string>

namespace veloria {

// Opens the game's pages on social networks. The player gets coins for the first visit to each page if they use the
// page's own button.
class SocialLinks {
 public:
  static constexpr int instagramGift = 200;
  static constexpr int telegramGift = 200;

  // The coins that the first visit to the page will bring; 0 once it was rewarded.
  static int InstagramGift();
  static int TelegramGift();

  // Notes which social network's button the player has tapped: "Insta" or "Telegram". Must be called before the page is
  // opened.
  static void SetStringFlag(const std::string& value);
  static void OpenUrl(const std::string& url);
  // Opens the social network's page whose address is in the configuration. Does nothing if there is no address.
  static void OpenInstagramUrl();
  // Opens the address of the game's support. If it is an e-mail address, it is also copied.
  static void OpenContactUs();
};

}  // namespace veloria
