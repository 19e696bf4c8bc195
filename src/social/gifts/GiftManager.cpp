#include "social/gifts/GiftManager.h"

#include "analytics/GameAnalyticsUtil.h"
#include "base/Json.h"
#include "base/Log.h"
#include "chat/packs/PreDefineChatManager.h"
#include "chat/packs/StickerHelper.h"
#include "cosmetics/ShopInfo.h"
#include "economy/Economy.h"
#include "progression/ExpManager.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/KeptRewards.h"
#include "rewards/Rewards.h"
#include "services/backend/Social.h"
#include "settings/GameSettings.h"
#include "social/gifts/GiftClaims.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(GiftManager)

namespace {

void Tell(const char* en, const char* fa) { UIManager::instance->OpenErrorPanel(en, fa); }

// Whether the back end has decided; otherwise the same question must be asked again later.
bool IsFinal(const Post::Respond& error) {
  const int status = std::atoi(error.response_type.c_str());
  return status >= 400 && status < 500 && status != 401 && status != 408 && status != 429 &&
         error.data != "already_processing";
}

void TellItComesLater() {
  Tell("The connection is weak. Your gift will come soon.",
       "ارتباط ضعیف است. هدیهٔ شما به‌زودی می‌رسد.");
}

bool GiveSticker(int id) {
  StickerHelper& stickers = *StickerHelper::Instance;
  const std::vector<ChatPack> packs = stickers.Packs();
  const auto pack = std::ranges::find(packs, id, &ChatPack::id);
  if (pack == packs.end()) {
    log::Info("Give GiftCode Reward Sticker pack not found");
    return false;
  }
  if (pack->isBought) {
    Tell("Sticker Purchased Before!", "استیکر قبلا خریداری شده!");
    return true;
  }
  stickers.SaveBoughtItem(id);
  UIManager::instance->OpenErrorPanel("Sticker \"" + pack->nameEn + "\" Purchase Done",
                                      "خرید استیکر \"" + pack->nameFa + "\" با موفقیت انجام شد");
  return true;
}

void GivePhrases(int id) {
  PreDefineChatManager& phrases = *PreDefineChatManager::Instance;
  if (phrases.IsBought(id)) return Tell("Purchased Before!", "قبلا خریداری شده!");
  phrases.SaveBoughtItem(id);
}

void GiveSouvenir(const GiftReward::Souvenir& souvenir, const std::string& giver) {
  constexpr http::Duration timeout{60000};
  Social::ApplySouvenir(
      giver.empty() ? "GiftUI" : giver, souvenir.id, souvenir.isAnonymous, {},
      [](const Post::Respond& error) { log::Warning("Souvenir not applied: " + error.data); }, timeout);
}

// A gift that waits at a level. Its window is shown before anything else goes on.
bool isAskingForLevelGift = false;
const bool isFollowingLevels = [] {
  ExpManager::Follow({.reached =
                          [](int level) {
                            const std::string& code = LevelAt(level).giftCode;
                            if (code.empty()) return;
                            isAskingForLevelGift = true;
                            GiftManager::instance->GetGiftFromPush(code, "",
                                                                   [](bool) { isAskingForLevelGift = false; });
                          },
                      .show = []() -> Routine {
                        co_await While([] { return isAskingForLevelGift || GiftPanelUIHelper::IsOpen(); });
                      }});
  return true;
}();

}  // namespace

void GiftManager::AskForOpen() {
  for (const GiftClaim& claim : GiftClaim::Open()) Claim(claim.code, claim.giver, {});
}

// --- Codes ---

void GiftManager::Claim(const std::string& code, const std::string& giver, const Answers& answers) {
  const GiftClaim claim = GiftClaim::Begin(code, giver);
  const auto tell = [](const std::function<void()>& told) {
    if (told) told();
  };
  Social::ValidateGiftToken(
      code,
      [=](const Post::Respond& reply) {
        if (reply.data == "already owned") {
          claim.End();
          return tell(answers.wasUsed);
        }
        claim.End([&] {
          const Json gift = Json::Parse(reply.data);
          instance->GiveReward(GiftReward::Read(gift["data"]), gift.Get("version", ""), giver);
          ShopInfo::instance->SaveShopData();
        });
        tell(answers.taken);
      },
      [=](const Post::Respond& error) {
        const bool isFinal = IsFinal(error);
        if (isFinal) claim.End();
        if (!isFinal && !instance->asking_.IsRunning()) {
          instance->asking_ = instance->StartRoutine([]() -> Routine {
            constexpr float pause = 10;
            co_await Seconds(pause);
            instance->AskForOpen();
          });
        }
        if (answers.failed) answers.failed(isFinal ? error.data : "");
      },
      claim.key);
}

void GiftManager::GetGiftCode(const std::string& code) {
  if (code.empty() || code == tempGiftCode_) return;
  tempGiftCode_ = code;
  Claim(code, "GiftUI",
        {.wasUsed = [] { Tell("already owned", "کد قبلا استفاده شده است"); },
         .failed =
             [this](const std::string& reason) {
               tempGiftCode_.clear();
               if (reason.empty()) return TellItComesLater();
               if (reason == "expired") return Tell("expired", "کد منقضی شده است");
               if (reason == "limit reached") return Tell("limit reached", "جایزه تمام شده است");
               Tell("wrong code", "کد اشتباه است");
             }});
}

void GiftManager::GetGiftFromPush(const std::string& giftCode, const std::string& playerId, Done onDone) {
  const auto tell = [onDone](bool isTaken) {
    if (onDone) onDone(isTaken);
  };
  if (giftCode.empty()) return tell(false);
  Claim(giftCode, playerId,
        {.taken = [=] { tell(true); },
         .wasUsed =
             [=] {
               Tell("Gift Is Used Before", "هدیه قبلا استفاده شده");
               tell(false);
             },
         .failed =
             [=](const std::string& reason) {
               if (reason.empty()) {
                 TellItComesLater();
               } else {
                 Tell("Gift is Finished", "هدیه تمام شده است");
               }
               tell(false);
             }});
}

// --- What they bring ---

void GiftManager::Gift(const std::string& titleFa, int value, const std::string& resource) {
  constexpr int most = 999;
  if (value > most) return;
  GiftPanelUIHelper::Init({{GiftRewardType::coin, std::to_string(value)}}, titleFa, "Congratulations");
  Economy::IncreaseCoin(value, resource, Economy::Vip::WithBonus);
}

void GiftManager::UltraGift(int tableFee, int tableReward) {
  // Some players are asked how they like a smaller one.
  const bool isFee = GameSettings::Setting("coin_off", std::string("b")) == "b";
  Economy::IncreaseCoin(isFee ? tableFee : tableReward, "UltraGift");
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin,
                                      static_cast<float>(tableReward), "Gift", "Double");
}

void GiftManager::GiveReward(const GiftReward& reward, const std::string& itemId, const std::string& playerId) {
  std::vector<GiftPanelReward> given;
  for (const GiftPanelReward& part : reward.Parts()) {
    const bool isSticker = part.giftRewardType == GiftRewardType::sticker_pack;
    const bool isGiven =
        isSticker ? GiveSticker(reward.sticker_pack) : Rewards::Give(part, {"Gift", itemId.c_str(), "giftReward"});
    if (isGiven) given.push_back(part);
  }
  if (reward.ticket_donate > 0) Social::Transaction("Gift_Donate_Ticket", "donate_ticket_small", 0);
  if (reward.chat_pack != -1) GivePhrases(reward.chat_pack);
  if (reward.tournament_point >= 0) KeptRewards::Keep("tournament_point", std::to_string(reward.tournament_point));
  if (reward.souvenir) {
    GiveSouvenir(*reward.souvenir, playerId);
    given.push_back({GiftRewardType::souvenir, std::to_string(reward.souvenir->id)});
  }
  // The wheel shows what it brings by itself.
  if (reward.gold_spin == -1) return GiftPanelUIHelper::Init(given, "مبارکت باشه", "Congratulations");
  KeptRewards::Keep("gold_spin", std::to_string(reward.gold_spin));
  Tell("A golden spin waits for you on the lucky wheel", "یک چرخش طلایی در گردونهٔ شانس منتظر شماست");
}

}  // namespace veloria
