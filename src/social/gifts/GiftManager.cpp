#include "social/gifts/GiftManager.h"

#include "base/AtStart.h"
#include "base/Folded.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "chat/packs/PreDefineChatManager.h"
#include "chat/packs/StickerHelper.h"
#include "games/progression/ExpManager.h"
#include "games/table/GameEndPanel.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "rewards/GiftPanelUIHelper.h"
#include "rewards/KeptRewards.h"
#include "rewards/Rewards.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/gifts/DiamondManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(GiftManager)

namespace {

// Tells the player that their gift comes later. `word` is the server's answer, if there was one.
void TellItComesLater(const std::string& word) {
  if (!word.empty()) {
    return Tell({.fa = "این هدیه هنوز آماده نیست. خودش بعداً می‌رسد.",
                 .en = "This gift isn't ready yet. It will come by itself."});
  }
  Tell({.fa = "ارتباط ضعیف است. هدیهٔ شما به‌زودی می‌رسد.",
        .en = "The connection is weak. Your gift will come soon."});
}

bool GiveSticker(int id) {
  StickerHelper& stickers = *StickerHelper::instance;
  const std::vector<ChatPack> packs = stickers.Packs();
  const auto pack = std::ranges::find(packs, id, &ChatPack::id);
  if (pack == packs.end()) {
    log::Info("Give GiftCode Reward Sticker pack not found");
    return false;
  }
  if (pack->isBought) {
    Tell({.fa = "استیکر قبلاً خریداری شده!", .en = "Sticker already purchased!"});
    return true;
  }
  stickers.SaveBoughtItem(id);
  Tell({.fa = "خرید استیکر \"" + pack->name.fa + "\" با موفقیت انجام شد",
        .en = "Sticker \"" + pack->name.en + "\" purchased"});
  return true;
}

void GivePhrases(int id) {
  PreDefineChatManager& phrases = *PreDefineChatManager::instance;
  if (phrases.IsBought(id)) return Tell({.fa = "قبلاً خریداری شده!", .en = "Already purchased!"});
  phrases.SaveBoughtItem(id);
}

// --- The request ---

constexpr const char* wasUsed = "already owned";
constexpr const char* levelTooLow = "level too low";
constexpr const char* wrongCode = "wrong code";

// Finds the level for which this gift code is the reward. Gives 0 for other codes, and if the player isn't there yet.
int LevelOf(const std::string& code) {
  const auto& levels = Levels();
  const auto found = std::ranges::find_if(levels, [&](const Experience& level) {
    return !level.giftCode.empty() && Folded(level.giftCode) == Folded(code);
  });
  const auto level = static_cast<int>(found - levels.begin());
  return level <= Economy::Level() && found != levels.end() ? level : 0;
}

void AskForGift(const Json& gift, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  const std::string code = gift["code"].As<std::string>();
  const auto ask = [=](const Post::Respond&) { Social::ValidateGiftToken(code, onDone, onError, key); };
  if (LevelOf(code) == 0) return ask({});
  // The gift is a reward for reaching a level. The server must know the player's new level before it gives the gift, so
  // the profile is uploaded first.
  ProfileUpload::SaveOnline(ask, [onError](const Post::Respond&) { onError({.data = "no upload"}); });
}

constexpr const char* typed = "GiftUI";  // the value of "giver" for a gift code that the player has typed themselves

// If the player has typed this gift code, tells them that it is wrong or no longer valid.
void TellItBringsNothing(const Json& claim) {
  if (claim["giver"] != Json(typed)) return;
  Tell({.fa = "کد هدیه‌ای که نوشتید اشتباه است یا اکنون اعتبار ندارد",
        .en = "The gift code that you typed is wrong, or isn't valid now"});
}

// The code of the gift for the level that the player has just reached. It is empty once the server has answered, or if
// the answer takes too long.
std::string awaitedCode;

void Take(const Json& claim, const std::string& answer) {
  if (answer == wasUsed) return TellItBringsNothing(claim);
  const Json gift = Json::Parse(answer);
  const std::string code = claim["code"].As<std::string>();
  GiftManager::Show show;
  if (const int level = LevelOf(code); claim["giver"] == Json("") && level > 0) {
    const std::string number = std::to_string(level);
    const Words title{.fa = "به سطح " + number + " رسیدید!", .en = "You reached level " + number + "!"};
    show = [isAwaited = code == awaitedCode, title](const std::vector<GiftPanelReward>& given, const Words&) {
      // Whoever has tapped "play again" sees the gift when they are back in the menu, since friends may be waiting at
      // the next table.
      const bool isSeenNow = isAwaited && !GameEndPanel::IsNextAwaited();
      isSeenNow ? GiftPanelUIHelper::InitWithGain(given, title) : GiftPanelUIHelper::InitInTurn(given, title);
    };
  }
  GiftManager::instance->GiveReward(GiftReward::Read(gift["data"]), gift.GetChecked("version", ""),
                                    claim["giver"].As<std::string>(), show);
  ShopInfo::instance->SaveShopData();
}

// Returns a check whether the server has refused the gift of a level that the player has reached, for this reason.
std::function<bool(const Json& gift, const std::string& reason)> RefusesLevel(const char* expected) {
  return [expected](const Json& gift, const std::string& reason) {
    return reason == expected && LevelOf(gift["code"].As<std::string>()) > 0;
  };
}

VELORIA_AT_START {
  // A server that is older than the game may not know the gift yet.
  Trades::Register("gift", {.ask = AskForGift,
                            .done = Take,
                            .refused = TellItBringsNothing,
                            .mayChange = RefusesLevel(levelTooLow),
                            .mayBeLearnt = RefusesLevel(wrongCode),
                            .isSingle = true});
}

void Claim(const std::string& code, const std::string& giver, const Trades::Told& told) {
  Trades::Make("gift", Json::Record{{"code", code}, {"giver", giver}}, told);
}

// When the player reaches a level, asks the server for the gift that belongs to it. Other messages about the level wait
// for this gift, but at most five seconds.
VELORIA_AT_START {
  ExpManager::Register({.news = ExpManager::News::Gift,
                        .reached =
                            [](int level) {
                              awaitedCode = LevelAt(level).giftCode;
                              GiftManager::instance->GetGiftFromPush(awaitedCode, "",
                                                                     [](bool) { awaitedCode.clear(); });
                            },
                        .show = []() -> Routine {
                          constexpr float patience = 5;
                          co_await SecondsOr(patience, [] { return awaitedCode.empty(); });
                          awaitedCode.clear();
                        }});
}

}  // namespace

void GiftManager::Start() {
  KeptRewards::Register(
      "diamond", [](const std::string& value) { DiamondManager::AddDiamond("giftCode", ParseNumber<int>(value)); });
}

// --- Codes ---

void GiftManager::GetGiftCode(const std::string& code) {
  if (code.empty() || code == tempGiftCode_) return;
  tempGiftCode_ = code;
  Claim(code, typed, [this](Trades::State state, const std::string& word) {
    tempGiftCode_.clear();
    SayWhyNothingCame(state, word);
  });
}

bool GiftManager::SayWhyNothingCame(Trades::State state, const std::string& word) {
  if (state == Trades::State::Done && word != wasUsed) return false;
  if (state == Trades::State::Done) {
    Tell({.fa = "کد قبلاً استفاده شده است", .en = "Already used"});
  } else if (state == Trades::State::Open) {
    TellItComesLater(word);
  } else if (word == "expired") {
    Tell({.fa = "کد منقضی شده است", .en = "Expired"});
  } else if (word == "limit reached") {
    Tell({.fa = "جایزه تمام شده است", .en = "Limit reached"});
  } else if (word == levelTooLow) {
    Tell({.fa = "این هدیه در سطح بالاتری منتظر شماست", .en = "This gift waits for you at a higher level"});
  } else {
    Tell({.fa = "کد اشتباه است", .en = "Wrong code"});
  }
  return true;
}

void GiftManager::GetGiftFromPush(const std::string& giftCode, const std::string& playerId, Done onDone) {
  const auto tell = [onDone](bool isTaken) {
    if (onDone) onDone(isTaken);
  };
  if (giftCode.empty()) return tell(false);
  Claim(giftCode, playerId, [tell](Trades::State state, const std::string& word) {
    if (state == Trades::State::Open) TellItComesLater(word);
    if (state == Trades::State::Refused) Tell({.fa = "هدیه تمام شده است", .en = "The gift has run out"});
    if (word == wasUsed) Tell({.fa = "هدیه قبلاً استفاده شده", .en = "The gift has already been used"});
    tell(state == Trades::State::Done && word != wasUsed);
  });
}

// --- What they bring ---

void GiftManager::Gift(const std::string& titleFa, int value, const std::string& resource) {
  constexpr int most = 999;
  if (value > most) return;
  GiftPanelUIHelper::Init({Rewards::WithVip({GiftRewardType::coin, std::to_string(value)})},
                          {.fa = titleFa, .en = "Congratulations"});
  Economy::IncreaseCoin(value, resource, Economy::Vip::WithBonus);
}

int GiftManager::UltraGiftValue(int tableFee, int tableReward) {
  // The player gets as many coins as the game's entry fee, or as many as its prize. The configuration decides which, so
  // that its effect on different groups of players can be compared.
  const bool isFee = GameSettings::Setting("coin_off", std::string("b")) == "b";
  return isFee ? tableFee : tableReward;
}

void GiftManager::UltraGift(int tableFee, int tableReward) {
  // The menu counts these coins together with those of the game.
  Economy::IncreaseCoin(UltraGiftValue(tableFee, tableReward), "UltraGift", Economy::Vip::NoBonus,
                        Economy::Grant::Silent);
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, GameAnalyticsCurrencyType::Coin,
                                      static_cast<float>(tableReward), "Gift", "Double");
}

void GiftManager::GiveReward(const GiftReward& reward, const std::string& itemId, const std::string& playerId,
                             const Show& show) {
  std::vector<GiftPanelReward> given;
  for (const GiftPanelReward& part : reward.parts) {
    const auto& [type, value, vipShare] = part;
    if (type == GiftRewardType::ticket_donate) Social::Transaction("Gift_Donate_Ticket", "donate_ticket_small", 0);
    const bool isGiven = type == GiftRewardType::sticker_pack
                             ? GiveSticker(ParseNumber<int>(value))
                             : Rewards::Give(part, {"Gift", itemId.c_str(), "giftReward"});
    if (isGiven) given.push_back(Rewards::WithVip(part));
  }
  if (reward.chat_pack != -1) GivePhrases(reward.chat_pack);
  if (reward.tournament_point >= 0) KeptRewards::Keep("tournament_point", std::to_string(reward.tournament_point));
  if (reward.souvenir) {
    Rewards::GiveSouvenir(playerId.empty() ? "GiftUI" : playerId, reward.souvenir->id, reward.souvenir->isAnonymous);
    given.push_back({GiftRewardType::souvenir, std::to_string(reward.souvenir->id)});
  }
  // Shows the player what they have got. If the gift contains a spin of the golden wheel of fortune, the wheel is shown
  // instead.
  if (reward.gold_spin == -1) {
    return show ? show(given, congratulations) : GiftPanelUIHelper::Init(given, congratulations);
  }
  KeptRewards::Keep("gold_spin", std::to_string(reward.gold_spin));
}

}  // namespace veloria
