/*
 * Turns the server's answer about a ranking into a Board. Player data are read leniently, with a
 * default for each missing field, while the outer structure of the answer must be valid.
 * Board::Read joins the rows with the reward lists by their position, and Board::Own later
 * combines the local player's score and place with the looks known on the device.
 */
#include "social/boards/Board.h"

#include <algorithm>

#include "base/Json.h"
#include "engine/platform/Preferences.h"
#include "player/OwnId.h"
#include "player/cosmetics/ShopInfo.h"
#include "player/economy/Economy.h"
#include "player/economy/VipManager.h"
#include "services/settings/GameSettings.h"

namespace veloria {

namespace {

// Reads a list of whole numbers, which the server may also send as a text.
std::vector<int> Numbers(const Json* value) {
  // The text "[3,1]" and the list [3,1] both give 3 and 1. A missing or null value gives an empty
  // list, and so does a single unreadable entry: the others are dropped with it, since the numbers
  // have meaning by their position.
  std::vector<int> numbers;
  if (!value || value->IsNull()) return numbers;
  try {
    const Json list = value->IsText() ? Json::Parse(value->As<std::string>()) : *value;
    for (const Json& entry : list.Entries()) numbers.push_back(entry.As<int>());
  } catch (const Error&) {
    return {};
  }
  return numbers;
}

int At(const std::vector<int>& numbers, std::size_t index) { return index < numbers.size() ? numbers[index] : 0; }

}  // namespace

BoardPlayer BoardPlayer::Read(const Json& data) {
  BoardPlayer player;
  if (!data.IsRecord()) return player;
  player.clientId = data.GetOr("client_id", std::string());
  player.name = data.GetOr("name", std::string());
  player.avatar = data.GetOr("avatar", -1);
  player.border = data.GetOr("boarder", -1);
  player.legendaryBorder = data.GetOr("legendary_boarder", -1);
  player.isKing = data.GetOr("is_king", false);
  player.vip = data.GetOr("VIP", 0) == 1;
  player.vipm = data.GetOr("VIPm", 0) == 1;
  // Keeps the number within 0 to 3 before the cast: 7 becomes 3 and -1 becomes 0.
  player.verification = static_cast<models::VerificationType>(std::clamp(data.GetOr("VERIFICATION_TYPE", 0), 0, 3));
  const Json* achievements = data.Find("achievements");
  // The achievements come either directly as a list or inside a record of their own.
  player.achievements =
      Numbers(achievements && achievements->IsRecord() ? achievements->Find("Achievements") : achievements);
  player.cups = Numbers(data.Find("chamber_cups"));
  // Puts the last cup first: 1, 4 becomes 4, 1.
  std::ranges::reverse(player.cups);
  return player;
}

models::RoomOnlinePlayer BoardPlayer::Seat() const {
  // A king wears no packed frame but -1. For others, an unknown level of -1 counts as 0 here,
  // while the level below stays -1.
  const int worn = isKing ? -1 : models::PackBorder(std::max(border, 0), legendaryBorder);
  return {.playerId = clientId,
          .name = name,
          .border = worn,
          .avatar = avatar,
          .level = border,
          .verificationType = verification};
}

BoardItem Board::Own(const std::string& name) const {
  const auto score = ownScores.find(name);
  // Starts from the server's copy, so cups and achievements are kept. A ranking without a score
  // for this player gives 0.
  BoardItem item{.player = own, .score = score == ownScores.end() ? 0 : score->second, .rank = pos};
  item.player.clientId = OwnId();
  item.player.avatar = Preferences::GetInt("avatarselected", 43);
  item.player.border = Economy::Level();
  item.player.legendaryBorder = ShopInfo::BorderShopPackSelectIndex();
  item.player.isKing = GameSettings::Is_King();
  item.player.vip = VipManager::VIP();
  item.player.vipm = VipManager::VIPm();
  return item;
}

Board Board::Read(std::string_view reply) {
  const Json json = Json::Parse(reply);
  Board board;
  const std::vector<int> coins = Numbers(json.Find("reward_list"));
  const std::vector<int> tickets = Numbers(json.Find("gem_reward_list"));
  const Json::List& rows = json["board"].Entries();
  // The coin rewards limit the list: 50 rows with 10 rewards give 10 items. A shorter ticket list
  // only means 0 tickets for the remaining places.
  for (std::size_t i = 0; i < std::min(rows.size(), coins.size()); ++i) {
    board.items.push_back({.player = BoardPlayer::Read(rows[i]["data"]),
                           .score = rows[i].GetOr("score", 0),
                           .rank = static_cast<int>(i),
                           .coinReward = coins[i],
                           .ticketReward = At(tickets, i)});
  }
  const Json& own = json["client"];
  board.own = BoardPlayer::Read(own["data"]);
  for (const Json& score : own["scores"].Entries()) {
    // If a name occurs twice, its first score stays.
    for (const auto& [name, value] : score.Members()) board.ownScores.try_emplace(name, value.As<int>());
  }
  board.pos = json.GetOr("pos", 0);
  board.seconds = json.GetOr("expire", 0);
  // Adds up all uncollected rewards: 100 and 50 coins give 150.
  for (const Json& reward : json["client_rewards"].Entries()) {
    board.pendingCoins += reward.GetOr("reward", 0);
    board.pendingTickets += reward.GetOr("tickets", 0);
  }
  return board;
}

}  // namespace veloria
