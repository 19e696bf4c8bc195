#include "social/account/SocialLinks.h"

#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "player/PlayerData.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/settings/GameSettings.h"
#include "social/gifts/GiftManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

namespace {

struct Page {
  const char* flag;  // the name of the button that leads to the game's page on a social network
  // The saved setting that tells whether the player already got the gift for visiting the page on the social network.
  const char* key;
  const char* titleFa;
  const char* resource;
  const char* item;
  int gift;
  bool isChosen = false;
};
Page instagram{"Insta", "instagram", "هدیهٔ اینستاگرام", "Instagram Gift", "Instagram", SocialLinks::instagramGift};
Page telegram{"Telegram", "telegram", "هدیهٔ تلگرام", "Telegram Gift", "Telegram", SocialLinks::telegramGift};

// Pays the player's gift for their first visit to the game's page on a social network. Returns false if the gift was
// already paid, or if the page wasn't opened by its own button.
bool Reward(const Page& page) {
  constexpr int most = 999;  // gifts of more than 999 coins aren't reported to analytics
  if (!page.isChosen || Preferences::GetInt(page.key) != 0) return false;
  PlayerData::Save(page.key, 1);
  GiftManager::instance->Gift(page.titleFa, page.gift, page.resource);
  if (page.gift <= most) {
    GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin,
                                        static_cast<float>(page.gift), "Gift", page.item);
  }
  return true;
}

int GiftOf(const Page& page) { return Preferences::GetInt(page.key) == 0 ? page.gift : 0; }

}  // namespace

int SocialLinks::InstagramGift() { return GiftOf(instagram); }
int SocialLinks::TelegramGift() { return GiftOf(telegram); }

void SocialLinks::SetStringFlag(const std::string& value) {
  for (Page* page : {&instagram, &telegram}) page->isChosen |= value == page->flag;
}

void SocialLinks::OpenUrl(const std::string& url) {
  Application::OpenAddress(url);
  if (!Reward(instagram)) Reward(telegram);
}

void SocialLinks::OpenInstagramUrl() {
  const std::string url = GameSettings::GetInstagramLink();
  if (url.empty()) return;
  Application::OpenAddress(url);
  Reward(instagram);
}

void SocialLinks::OpenContactUs() {
  constexpr std::string_view mail = "mailto:";
  const std::string address = GameSettings::AdminTelegramUrl();
  Application::OpenAddress(address);
  if (!address.starts_with(mail)) return;
  // Copies the e-mail address as well, because the game can't know whether a mail program has opened.
  const std::string mailbox = address.substr(mail.size());
  Application::SetClipboard(mailbox);
  Tell({.fa = "نشانی ما کپی شد:\n" + mailbox, .en = "Our address is copied:\n" + mailbox});
}

}  // namespace veloria
