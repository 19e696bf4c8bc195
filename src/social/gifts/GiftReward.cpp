#include "social/gifts/GiftReward.h"

#include "base/Json.h"
#include "base/Numbers.h"

namespace veloria {

namespace {

using enum GiftRewardType;

// Everything that a gift code can bring, with the smallest valid number for each kind. The player gets the rewards in
// this order.
constexpr std::pair<GiftRewardType, int> kinds[] = {{avatar, 0},
                                                    {back_card, 0},
                                                    {front_card, 0},
                                                    {uno_front_card, 0},
                                                    {fourstones_front_card, 0},
                                                    {shelem_front_card, 0},
                                                    {coin, 1},
                                                    {ticket, 1},
                                                    {lucky, 1},
                                                    {xp, 1},
                                                    {vip, 1},
                                                    {vipm, 1},
                                                    {ticket_donate, 1},
                                                    {sticker_pack, 0},
                                                    {chamber_cup, 0},
                                                    {double_avatar, 0},
                                                    {border, 0},
                                                    {dice, 0},
                                                    {green_verification, 0},
                                                    {diamond, 0},
                                                    {profile_visitor, 0},
                                                    {music, 0},
                                                    {tournament_booster, 0}};

// Reads a text that must consist of two numbers, such as "12-15"; otherwise throws Error. If the text is missing, the
// result is empty.
template <typename Number>
std::string ReadPair(const Json& record, std::string_view key) {
  std::string text = record.GetChecked(key, "");
  if (text.empty()) return text;
  const std::size_t dash = text.find('-');
  if (dash == std::string::npos) throw Error(std::string(key) + " \"" + text + "\" has no \"-\"");
  ParseNumber<Number>(text.substr(0, dash));
  ParseNumber<Number>(text.substr(dash + 1));
  return text;
}

// Reads how much of one kind of reward a gift contains, from the server's answer. Returns an empty text if it is less
// than `least`, which means none.
std::string ReadPart(const Json& record, GiftRewardType type, int least) {
  const std::string key = NameOf(type);
  if (type == double_avatar) return ReadPair<int>(record, key);
  // A tournament booster has two numbers: the hours that it lasts, and the factor by which it multiplies the player's
  // points.
  if (type == tournament_booster) return ReadPair<double>(record, key);
  const int amount = record.GetChecked(key, -1);
  return amount < least ? "" : std::to_string(amount);
}

// Reads which souvenir a gift contains: a number, or a text such as "31_anonymous" if the giver doesn't want to be
// named.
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
  for (const auto& [type, least] : kinds) {
    if (const std::string value = ReadPart(record, type, least); !value.empty()) reward.parts.push_back({type, value});
  }
  reward.chat_pack = record.GetChecked("chat_pack", -1);
  reward.gold_spin = record.GetChecked("gold_spin", -1);
  reward.tournament_point = record.GetChecked("tournament_point", -1);
  if (const Json* given = record.Find("souvenir"); given && !given->IsNull()) reward.souvenir = ReadSouvenir(*given);
  return reward;
}

}  // namespace veloria
