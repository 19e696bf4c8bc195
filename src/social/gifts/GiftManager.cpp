#include "social/gifts/GiftManager.h"

#include "base/Json.h"
#include "base/Log.h"
#include "cosmetics/Find.h"
#include "cosmetics/ShopInfo.h"
#include "economy/Economy.h"
#include "economy/VerificationManager.h"
#include "economy/VipManager.h"
#include "progression/ExpManager.h"
#include "progression/GameRewards.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/HonorChamberManager.h"
#include "services/backend/Social.h"
#include "services/packs/AssetBundleManager.h"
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
       "ارتباط ضعیف است. هدیه شما به زودی می‌رسد.");
}

void GiveSticker(int id) {
  using Pack = AssetBundlePack::StickerPack;
  Pack* pack = cosmetics::Find(Catalogues::Get().stickerPacks, &Pack::id, id);
  if (!pack) return log::Info("Give GiftCode Reward Sticker pack not found");
  if (pack->bought) return Tell("Sticker Purchased Before!", "استیکر قبلا خریداری شده!");
  pack->bought = true;
  UIManager::instance->OpenErrorPanel("Sticker \"" + pack->nameEn + "\" Purchase Done",
                                      "خرید استیکر \"" + pack->nameFa + "\" با موفقیت انجام شد");
}

// Gives one part of a gift and notes it for the popup that shows all of it.
class Giving {
 public:
  std::vector<GiftPanelReward> tiles;

  void Thing(GiftRewardType type, int id, const std::function<void(int)>& give) {
    if (id != -1) Give(type, id, give);
  }
  void Amount(GiftRewardType type, int amount, const std::function<void(int)>& give) {
    if (amount > 0) Give(type, amount, give);
  }

 private:
  void Give(GiftRewardType type, int value, const std::function<void(int)>& give) {
    give(value);
    tiles.push_back({type, std::to_string(value)});
  }
};

void GiveCosmetics(const GiftReward& reward, Giving& giving) {
  using enum GiftRewardType;
  ShopInfo& own = *ShopInfo::instance;
  const auto card = [&](CardSet set) { return [&own, set](int id) { own.GrantCard(set, id); }; };
  giving.Thing(avatar, reward.avatar, [&](int id) { own.GrantAvatar(id); });
  giving.Thing(back_card, reward.back_card, card(CardSet::Back));
  giving.Thing(front_card, reward.front_card, card(CardSet::Hokm));
  giving.Thing(uno_front_card, reward.uno_front_card, card(CardSet::Uno));
  giving.Thing(fourstones_front_card, reward.fourstones_front_card, card(CardSet::FourStones));
  giving.Thing(shelem_front_card, reward.shelem_front_card, card(CardSet::Shelem));
  giving.Thing(sticker_pack, reward.sticker_pack, GiveSticker);
  giving.Thing(chamber_cup, reward.chamber_cup, HonorChamberManager::AddNewCup);
  if (reward.double_avatar) {
    const auto [first, second] = *reward.double_avatar;
    own.GrantAvatar(first);
    own.GrantAvatar(second);
    giving.tiles.push_back({double_avatar, std::to_string(first) + "-" + std::to_string(second)});
  }
  giving.Thing(border, reward.border, [&](int index) { own.GrantBorder(index); });
  giving.Thing(dice, reward.dice, [&](int id) { own.GrantDice(id); });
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
        });
        ShopInfo::instance->SaveShopData();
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

void GiftManager::GiveReward(const GiftReward& reward, const std::string& itemId, const std::string& playerId) {
  using enum GiftRewardType;
  constexpr const char* source = "giftReward";
  Giving giving;
  GiveCosmetics(reward, giving);
  giving.Amount(coin, reward.coin, [](int n) { Economy::IncreaseCoin(n, source, Economy::Vip::WithBonus); });
  giving.Amount(ticket, reward.ticket, [](int n) { Economy::IncreaseTicket(static_cast<float>(n), source); });
  giving.Amount(lucky, reward.lucky, Economy::IncreaseLucky);
  giving.Amount(xp, reward.xp, [](int n) { GameRewards::instance->IncreaseExp(n); });
  giving.Amount(vip, reward.vip, [](int days) { VipManager::ActivateVip(days, VipType::Plus); });
  giving.Amount(vipm, reward.vipm, [](int days) { VipManager::ActivateVip(days, VipType::Normal); });
  giving.Amount(ticket_donate, reward.ticket_donate, [](int n) { Economy::IncreaseTicketDoante(n, source); });
  giving.Thing(green_verification, reward.green_verification,
               [](int days) { VerificationManager::SetVerification(days, false); });
  if (reward.souvenir) {
    constexpr http::Duration timeout{60000};
    Social::ApplySouvenir(
        playerId.empty() ? "GiftUI" : playerId, reward.souvenir->id, reward.souvenir->isAnonymous, {},
        [](const Post::Respond& error) { log::Warning("Souvenir not applied: " + error.data); }, timeout);
    giving.tiles.push_back({souvenir, std::to_string(reward.souvenir->id)});
  }
  if (reward.gold_spin == -1) GiftPanelUIHelper::Init(giving.tiles, "مبارکت باشه", "Congratulations");
}

}  // namespace veloria
