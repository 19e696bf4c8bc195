#include "server/auctions/Auctions.h"

#include <algorithm>

#include "server/configuration/Limits.h"
#include "server/core/Refusal.h"
#include "server/players/Exposed.h"
#include "server/players/Gifts.h"
#include "server/push/Inbox.h"
#include "server/push/Push.h"

namespace veloria::server::auctions {

namespace {

constexpr std::int64_t day = 24 * 3600;
constexpr std::int64_t week = 7 * day;
constexpr std::int64_t firstMonday = 4 * day;

// How long the winner of an auction can pay, counted from the letter that tells them.
constexpr std::int64_t timeToPay = 4 * week;

const char* const highestBid = "SELECT * FROM auction_bids WHERE auction = ? ORDER BY bid DESC LIMIT 1";

// The reward for the gift code that the winner of an auction gets in a letter.
Json RewardOf(const Json& avatar) { return Json::Record{{"avatar", avatar}}; }

void Settle(Core& core) {
  for (const Json& over : core.database.Query(
           "UPDATE auctions SET settled_at = ?1 WHERE settled_at IS NULL AND ends_at <= ?1 RETURNING id, avatar",
           {core.Now()})) {
    const Json winner = core.database.First(highestBid, {over["id"]});
    if (winner.IsNull()) continue;
    const std::string player = winner["player"].As<std::string>();
    const std::string price = winner["bid"].As<std::string>();
    const players::Gift avatar{.version = "auction", .reward = RewardOf(over["avatar"]), .receiver = player};
    const Words offer{
        .fa =
            "از این آواتار فقط یکی هست. تا چهار هفته می‌توانید آن را با " +
            price + " بلیت بگیرید.",
        .en = "There is only one of this avatar. You can have it for " + price + " tickets within four weeks."};
    push::Deliver(core, player,
                  {.type = "auction_gift",
                   .title = {.fa = "برندهٔ مزایده شدید!", .en = "You have won the auction!"},
                   .text = offer,
                   .link = price,
                   .gift = players::CreateGift(core, avatar),
                   .icon = over["avatar"].As<std::string>()});
  }
}

std::int64_t BeginOfWeek(const Core& core) { return (core.Now() - firstMonday) / week * week + firstMonday; }

// Whether the saved record of a player has this avatar.
bool Owns(const Json& record, const Json& avatar) {
  const std::string text = record.As<std::string>();
  if (text.empty()) return false;
  const Json saved = Json::Parse(text);
  return std::ranges::count(players::Numbers(saved.Find("shop_info"), "AB").Entries(), avatar) > 0;
}

// Whether the avatar of this auction has an owner, so that it can't be auctioned again. It has one while the winner may
// still pay, if the winner's saved record contains the avatar, or if the winner has given its gift code to a friend.
bool HasOwner(Core& core, const Json& auction) {
  const bool isWon = !auction["player"].IsNull();
  if (isWon && auction["settled_at"].As<std::int64_t>() + timeToPay > core.Now()) return true;
  const Json given = core.database.First(
      "SELECT 1 FROM gifts WHERE version = 'auction' AND reward = ? AND receiver IS NOT ?"
      " AND receiver NOT IN (SELECT player FROM residents)",
      {RewardOf(auction["avatar"]), auction["player"]});
  return !given.IsNull() || (isWon && Owns(auction["record"], auction["avatar"]));
}

// Returns the avatar that is auctioned this week. For a new week that is, of all avatars without an owner, the one
// whose last auction was the longest ago. Avatars that residents have won are free again, since these players never
// wear them. Null when no avatar is left, and on Sundays.
Json AvatarOfWeek(Core& core) {
  const std::int64_t begin = BeginOfWeek(core);
  const Json known = core.database.First("SELECT * FROM auctions WHERE begins_at = ?", {begin});
  if (!known.IsNull()) return known["ends_at"].As<std::int64_t>() > core.Now() ? known["avatar"] : Json();
  if (core.Now() >= begin + week - day) return {};
  Json longest;
  std::int64_t longestBegin = begin;
  for (const int avatar : core.configuration.UniqueAvatars()) {
    const Json last = core.database.First(
        "SELECT auctions.*, player, record FROM auctions LEFT JOIN auction_bids ON auction = auctions.id"
        " AND bid = (SELECT MAX(bid) FROM auction_bids WHERE auction = auctions.id)"
        " AND player NOT IN (SELECT player FROM residents) LEFT JOIN players ON players.id = player"
        " WHERE avatar = ? ORDER BY begins_at DESC LIMIT 1",
        {avatar});
    const std::int64_t lastBegin = last.IsNull() ? 0 : last["begins_at"].As<std::int64_t>();
    if (lastBegin >= longestBegin || (!last.IsNull() && HasOwner(core, last))) continue;
    longest = avatar;
    longestBegin = lastBegin;
  }
  return longest;
}

// Takes an avatar away from the inbox of an earlier winner who never paid for it.
void TakeOfferBack(Core& core, const Json& avatar) {
  const Json reward = RewardOf(avatar);
  core.database.Query(
      "DELETE FROM inbox WHERE (player, gift) IN"
      " (SELECT receiver, code FROM gifts WHERE version = 'auction' AND reward = ?)",
      {reward});
  core.database.Query("DELETE FROM gifts WHERE version = 'auction' AND reward = ?", {reward});
}

// The auction of this week, which begins with the first request for it.
Json Present(Core& core) {
  Settle(core);
  const Json avatar = AvatarOfWeek(core);
  if (avatar.IsNull()) return {};
  const std::int64_t begin = BeginOfWeek(core);
  const Json::List begun =
      core.database.Query("INSERT OR IGNORE INTO auctions (begins_at, ends_at, avatar) VALUES (?, ?, ?) RETURNING id",
                          {begin, begin + week - day, avatar});
  if (!begun.empty()) TakeOfferBack(core, avatar);
  return core.database.First("SELECT * FROM auctions WHERE begins_at = ?", {begin});
}

int BaseBid(const Core& core) { return core.configuration.Setting("avatar_auction_base_bid").As<int>(); }

void Tell(Core& core, const Json& bidder, const Words& news) {
  push::Send(core, bidder.As<std::string>(), {.fa = "مزایده", .en = "Auction"}, news,
             Json::Record{{"type", "auction"}});
}

}  // namespace

void Prepare(Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS auctions (id INTEGER PRIMARY KEY, begins_at INTEGER NOT NULL UNIQUE, ends_at INTEGER"
      " NOT NULL, avatar INTEGER NOT NULL, settled_at INTEGER)");
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS auction_bids (auction INTEGER NOT NULL REFERENCES auctions (id) ON DELETE CASCADE,"
      " player TEXT NOT NULL REFERENCES players (id) ON DELETE CASCADE, name TEXT NOT NULL, bid INTEGER NOT NULL,"
      " PRIMARY KEY (auction, bid))");
  core.database.Query("CREATE INDEX IF NOT EXISTS auction_bids_of_player ON auction_bids (player)");
  core.database.Query("CREATE INDEX IF NOT EXISTS gifts_of_auctions ON gifts (reward) WHERE version = 'auction'");
}

void SettleDue(Core& core) {
  Settle(core);
  const Json avatar = AvatarOfWeek(core);
  core.configuration.Set("avatar_auction_id", avatar.IsNull() ? "" : avatar.As<std::string>());
}

Json Describe(Core& core) {
  const Json auction = Present(core);
  if (auction.IsNull()) return {};
  const std::string id = auction["avatar"].As<std::string>();
  Json bids = Json::List();
  for (const Json& bid :
       core.database.Query("SELECT * FROM (SELECT * FROM auction_bids WHERE auction = ? ORDER BY bid DESC LIMIT ?)"
                           " ORDER BY bid",
                           {auction["id"], limits::bids})) {
    bids.Add(Json::Record{{"client_id", bid["player"]},
                          {"auction_id", id},
                          {"bid", bid["bid"].As<std::string>()},
                          {"data", ""},
                          {"client_name", bid["name"]}});
  }
  const std::size_t count = bids.Size();
  return Json::Record{{"start", configuration::MomentText(auction["begins_at"].As<std::int64_t>())},
                      {"end", configuration::MomentText(auction["ends_at"].As<std::int64_t>())},
                      {"state", "active"},
                      {"name", "avatar"},
                      {"last_bid", count == 0 ? Json("0") : Json(bids[count - 1]["bid"])},
                      {"auction_id", id},
                      {"base_bid", std::to_string(BaseBid(core))},
                      {"server_time", configuration::DateText(core.Now())},
                      {"action_data", count == 0 ? "No Data" : bids.Write()}};
}

bool Bid(Core& core, const std::string& player, int bid, int seconds, const std::string& avatar) {
  constexpr int longestExtension = 60;
  constexpr std::int64_t lastMinutes = 600;
  const Json auction = Present(core);
  if (auction.IsNull() || bid < BaseBid(core)) return false;
  if (!avatar.empty() && avatar != auction["avatar"].As<std::string>()) return false;
  const Json last = core.database.First(highestBid, {auction["id"]});
  if (!last.IsNull() && bid <= last["bid"].As<int>()) return false;
  const int most = core.configuration.Setting("max_total_ticket").As<int>();
  // Refuses a bid that is far above the bids of all other players, since nobody could pay it. The player's own earlier
  // bids don't count, so that they can't raise them step by step.
  const int highestRaise = core.configuration.Setting("avatar_auction_highest_raise").As<int>();
  const Json others =
      core.database.First("SELECT coalesce(max(bid), ?) AS highest FROM auction_bids WHERE auction = ? AND player != ?",
                          {BaseBid(core), auction["id"], player});
  if (bid > most || bid - others["highest"].As<int>() > highestRaise) throw Refusal(400, "invalid_input");
  const std::string name = players::ShownName(core, player);
  core.database.Query("INSERT INTO auction_bids (auction, player, name, bid) VALUES (?, ?, ?, ?)",
                      {auction["id"], player, name, bid});
  if (auction["ends_at"].As<std::int64_t>() - core.Now() <= lastMinutes) {
    core.database.Query("UPDATE auctions SET ends_at = ends_at + ? WHERE id = ?",
                        {std::clamp(seconds, 0, longestExtension), auction["id"]});
  }
  if (!last.IsNull() && last["player"] != Json(player)) {
    Tell(core, last["player"], {.fa = name + " بیشتر از شما پیشنهاد داد", .en = name + " has bid more than you"});
  }
  return true;
}

void Withdraw(Core& core, const std::string& player) {
  Settle(core);
  const Json auction = core.database.First("SELECT id FROM auctions WHERE settled_at IS NULL");
  if (auction.IsNull() || core.database.First(highestBid, {auction["id"]}).GetChecked("player", "") != player) return;
  core.database.Query("DELETE FROM auction_bids WHERE auction = ? AND player = ?", {auction["id"], player});
  const Json leader = core.database.First(highestBid, {auction["id"]});
  if (leader.IsNull()) return;
  const std::string bid = leader["bid"].As<std::string>();
  Tell(core, leader["player"],
       {.fa = "پیشنهاد شما (" + bid + " بلیت) دوباره بالاترین است",
        .en = "Your bid of " + bid + " tickets is the highest again"});
}

}  // namespace veloria::server::auctions
