/*
 * Hands rewards over to the managers that own them and tells the caller which ones arrived. A
 * configuration list goes through Read, then the list form of Give, which calls the single form
 * for each entry. The single form handles a few special kinds first, then tries GiveAmount for
 * what is counted and GiveThing for what has an id. Souvenirs take a longer way: GiveSouvenir
 * makes a trade, and the handler registered at start passes it to Social.
 */
#include "rewards/Rewards.h"

#include "base/AtStart.h"
#include "base/Log.h"
#include "base/Numbers.h"
#include "games/progression/GameRewards.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "player/economy/VerificationManager.h"
#include "player/economy/VipManager.h"
#include "rewards/HonorChamberManager.h"
#include "rewards/KeptRewards.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "services/backend/Social.h"

namespace veloria {

namespace {

using enum GiftRewardType;

void Report(GameAnalyticsCurrencyType currency, int amount, const Rewards::Source& source) {
  GameAnalyticsUtil::NewResourceEvent(FlowType::Source, currency, static_cast<float>(amount), source.type, source.id);
}

// The handler reads the keys that GiveSouvenir writes into the record: giver, id and anonymous. A
// key renamed on one side must be renamed on the other.
VELORIA_AT_START {
  Trades::Register("souvenir", {.ask = [](const Json& souvenir, const std::string& key, const Post::Callback& onDone,
                                          const Post::Callback& onError) {
                     Social::ApplySouvenir(souvenir["giver"].As<std::string>(), souvenir["id"].As<int>(),
                                           souvenir["anonymous"].As<bool>(), onDone, onError, std::chrono::seconds(60),
                                           key);
                   }});
}

// Gives VIP days. Plain VIP adds nothing for a player who has VIP+. They are told so, and keep the other rewards.
bool GiveVip(int days, VipType type) {
  // Asked before ActivateVip, so that the call can't influence the answer. ActivateVip runs even
  // when plain VIP is refused; the false result keeps the days out of the list of given rewards.
  const bool isRefused = type == VipType::Normal && VipManager::VIP();
  VipManager::ActivateVip(days, type, true, type == VipType::Plus);
  return !isRefused;
}

// A false result sends Give on to GiveThing. This happens for kinds that aren't counted here, but
// also for a refused vipm, for which the switch there has no case.
bool GiveAmount(GiftRewardType type, int amount, const Rewards::Source& source) {
  switch (type) {
    case coin:
      Economy::IncreaseCoin(amount, source.resource, Economy::Vip::WithBonus);
      // Analytics gets the plain amount, without the VIP bonus that Economy is asked for in the
      // line above.
      Report(GameAnalyticsCurrencyType::Coin, amount, source);
      return true;
    case ticket:
      Economy::IncreaseTicket(static_cast<float>(amount), source.resource);
      Report(GameAnalyticsCurrencyType::Ticket, amount, source);
      return true;
    case lucky:
      Economy::IncreaseLucky(amount);
      Report(GameAnalyticsCurrencyType::Lucky, amount, source);
      return true;
    case ticket_donate:
      Economy::IncreaseDonateTicket(amount, source.resource);
      return true;
    case xp:
      GameRewards::instance->IncreaseExp(amount);
      return true;
    case vip:
      return GiveVip(amount, VipType::Plus);
    case vipm:
      return GiveVip(amount, VipType::Normal);
    case green_verification:
      VerificationManager::SetVerification(amount, false);
      return true;
    default:
      return false;
  }
}

bool GiveThing(GiftRewardType type, int id, const Rewards::Source& source) {
  ShopInfo& own = *ShopInfo::instance;
  // Card kinds are recognised by CardSetOf, so the switch below has no cases for them.
  if (const auto set = CardSetOf(type)) {
    own.GrantCard(*set, id);
    return true;
  }
  switch (type) {
    case avatar:
      own.GrantAvatar(id);
      return true;
    case border:
      own.GrantBorder(id);
      return true;
    case dice:
      own.GrantDice(id);
      return true;
    case sticker_pack:
      own.GrantStickers(id);
      return true;
    case chamber_cup:
      HonorChamberManager::AddNewCup(id);
      return true;
    case music:
      own.GrantMusic(id);
      return true;
    case souvenir:
      Rewards::GiveSouvenir(source.type, id, false);
      return true;
    default:
      return false;
  }
}

bool GiveTwoAvatars(const std::string& value) {
  const std::size_t dash = value.find('-');
  if (dash == std::string::npos) throw Error("two avatars have a dash between them");
  // Both numbers are read before either avatar is granted: "12-40" grants 12 and 40, while an
  // unreadable second half grants neither.
  const int first = ParseNumber<int>(value.substr(0, dash));
  const int second = ParseNumber<int>(value.substr(dash + 1));
  ShopInfo::instance->GrantAvatar(first);
  ShopInfo::instance->GrantAvatar(second);
  return true;
}

}  // namespace

bool Rewards::Give(const GiftPanelReward& reward, const Source& source) {
  const auto& [type, value, vipShare] = reward;
  bool isGiven = false;
  // A value that can't be read ends in Guard, so isGiven stays false and a list of rewards goes on
  // with its next entry.
  log::Guard("The reward " + NameOf(type), [&] {
    if (type == double_avatar) {
      isGiven = GiveTwoAvatars(value);
    } else if (type == diamond || type == profile_visitor || type == tournament_booster) {
      KeptRewards::Keep(NameOf(type), value);
      isGiven = true;
    } else {
      const int number = ParseNumber<int>(value);
      isGiven = GiveAmount(type, number, source) || GiveThing(type, number, source);
    }
  });
  return isGiven;
}

GiftPanelReward Rewards::WithVip(GiftPanelReward reward) {
  // The value itself stays as it was. vipShare holds the extra coins for display, and Give doesn't
  // use it. The list form of Give comes here after the same value has already been read once, so
  // parsing it again holds no surprise.
  if (reward.giftRewardType == coin) reward.vipShare = VipManager::GetVipCoin(ParseNumber<int>(reward.value));
  return reward;
}

void Rewards::GiveSouvenir(const std::string& giver, int id, bool isAnonymous) {
  Trades::Make("souvenir", Json::Record{{"giver", giver}, {"id", id}, {"anonymous", isAnonymous}},
               [](Trades::State state, const std::string& word) {
                 if (state != Trades::State::Done) log::Warning("Souvenir not applied: " + word);
               });
}

std::vector<GiftPanelReward> Rewards::Read(const std::optional<std::vector<Challenge::Item>>& rewards) {
  std::vector<GiftPanelReward> read;
  if (!rewards) return read;
  for (const Challenge::Item& item : *rewards) {
    const auto type = NamesOf(GiftRewardType()).NumberOf(item.item);
    if (type) read.push_back({static_cast<GiftRewardType>(*type), item.item_count.value_or("")});
  }
  return read;
}

std::vector<GiftPanelReward> Rewards::Give(const std::vector<GiftPanelReward>& rewards, const Source& source) {
  std::vector<GiftPanelReward> given;
  for (const GiftPanelReward& reward : rewards) {
    if (Give(reward, source)) given.push_back(WithVip(reward));
  }
  // Runs once for the whole list, after the last grant, and also when nothing was given.
  ShopInfo::instance->SaveShopData();
  return given;
}

std::vector<GiftPanelReward> Rewards::Give(const std::optional<std::vector<Challenge::Item>>& rewards,
                                           const Source& source) {
  return Give(Read(rewards), source);
}

}  // namespace veloria
