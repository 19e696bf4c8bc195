#include "social/gifts/GiftReward.h"

#include "base/Json.h"
#include "base/Numbers.h"

namespace veloria {

namespace {

// "12-15": two numbers in one text.
template <typename Number>
std::string ReadPair(const Json& record, std::string_view key) {
  std::string text = record.Get(key, "");
  if (text.empty()) return text;
  const std::size_t dash = text.find('-');
  if (dash == std::string::npos) throw Error(std::string(key) + " \"" + text + "\" has no \"-\"");
  ParseNumber<Number>(text.substr(0, dash));
  ParseNumber<Number>(text.substr(dash + 1));
  return text;
}

// A number, or a text such as "31_anonymous".
GiftReward::Souvenir ReadSouvenir(const Json& value) {
  if (!value.IsText()) return {value.As<int>(), false};
  const std::string text = value.As<std::string>();
  const std::size_t line = text.find('_');
  return {ParseNumber<int>(text.substr(0, line)), line != std::string::npos && text.substr(line + 1) == "anonymous"};
}

}  // namespace

GiftReward GiftReward::Read(const Json& record) {
  record.Members();
  GiftReward reward;
  const std::pair<const char*, int GiftReward::*> numbers[] = {
      {"coin", &GiftReward::coin},
      {"ticket", &GiftReward::ticket},
      {"ticket_donate", &GiftReward::ticket_donate},
      {"vip", &GiftReward::vip},
      {"vipm", &GiftReward::vipm},
      {"lucky", &GiftReward::lucky},
      {"xp", &GiftReward::xp},
      {"avatar", &GiftReward::avatar},
      {"back_card", &GiftReward::back_card},
      {"front_card", &GiftReward::front_card},
      {"uno_front_card", &GiftReward::uno_front_card},
      {"fourstones_front_card", &GiftReward::fourstones_front_card},
      {"shelem_front_card", &GiftReward::shelem_front_card},
      {"sticker_pack", &GiftReward::sticker_pack},
      {"chat_pack", &GiftReward::chat_pack},
      {"chamber_cup", &GiftReward::chamber_cup},
      {"border", &GiftReward::border},
      {"gold_spin", &GiftReward::gold_spin},
      {"dice", &GiftReward::dice},
      {"profile_visitor", &GiftReward::profile_visitor},
      {"green_verification", &GiftReward::green_verification},
      {"tournament_point", &GiftReward::tournament_point},
      {"music", &GiftReward::music},
      {"diamond", &GiftReward::diamond}};
  for (const auto& [key, member] : numbers) reward.*member = record.Get(key, reward.*member);
  if (const Json* souvenir = record.Find("souvenir"); souvenir && !souvenir->IsNull()) {
    reward.souvenir = ReadSouvenir(*souvenir);
  }
  reward.double_avatar = ReadPair<int>(record, "double_avatar");
  reward.tournament_booster = ReadPair<double>(record, "tournament_booster");
  return reward;
}

std::vector<GiftPanelReward> GiftReward::Parts() const {
  using Type = GiftRewardType;
  std::vector<GiftPanelReward> parts;
  const auto add = [&](Type type, int value, int least) {
    if (value >= least) parts.push_back({type, std::to_string(value)});
  };
  const auto addText = [&](Type type, const std::string& value) {
    if (!value.empty()) parts.push_back({type, value});
  };
  add(Type::avatar, avatar, 0);
  add(Type::back_card, back_card, 0);
  add(Type::front_card, front_card, 0);
  add(Type::uno_front_card, uno_front_card, 0);
  add(Type::fourstones_front_card, fourstones_front_card, 0);
  add(Type::shelem_front_card, shelem_front_card, 0);
  add(Type::coin, coin, 1);
  add(Type::ticket, ticket, 1);
  add(Type::lucky, lucky, 1);
  add(Type::xp, xp, 1);
  add(Type::vip, vip, 1);
  add(Type::vipm, vipm, 1);
  add(Type::ticket_donate, ticket_donate, 1);
  add(Type::sticker_pack, sticker_pack, 0);
  add(Type::chamber_cup, chamber_cup, 0);
  addText(Type::double_avatar, double_avatar);
  add(Type::border, border, 0);
  add(Type::dice, dice, 0);
  add(Type::green_verification, green_verification, 0);
  add(Type::diamond, diamond, 0);
  add(Type::profile_visitor, profile_visitor, 0);
  add(Type::music, music, 0);
  addText(Type::tournament_booster, tournament_booster);
  return parts;
}

}  // namespace veloria
