#include "server/api/Accounts.h"

#include <sstream>

#include "base/LastingFault.h"
#include "server/api/Features.h"
#include "server/auctions/Auctions.h"
#include "server/clans/Clans.h"
#include "server/clans/Membership.h"
#include "server/clans/Seasons.h"
#include "server/core/Connected.h"
#include "server/players/Exposed.h"
#include "server/players/Invitations.h"
#include "server/players/Players.h"

namespace veloria::server {

namespace {

// Deletes a player's account with everything that belongs to it, such as bids and requests to clans. If the player has
// led a clan that still has a prize to share out, its new leader is told of that.
void EndAccount(Core& core, const std::string& player) {
  clans::SettleDue(core);
  const clans::Member member = clans::Of(core, player);
  clans::Withdraw(core, player);
  auctions::Withdraw(core, player);
  players::Delete(core, player);
  if (member.isCreator) clans::TellOfPrizes(core, member.clan);
}

// What players read of an account before they decide about it, as JSON.
std::string Describe(Core& core, const std::string& account) {
  const Json row = players::Row(core, account);
  const std::string record = row["record"].As<std::string>();
  const Json saved = record.empty() ? Json(Json::Record()) : Json::Parse(record);
  const Json shown = players::PublicProfileOf(core, row);
  constexpr int coinsAtFirst = 500;
  return Json(Json::Record{{"name", players::Text(shown, "name")},
                           {"level", players::Number(shown, "boarder", 1)},
                           {"coins", players::Number(saved, "coin", coinsAtFirst)}})
      .Write();
}

// --- A link to an account ---

// What proves that a link to an account comes from its device. It no longer does once the account has moved.
std::string SealOfLink(const Call& call, const std::string& account, const std::string& until) {
  const std::string device = players::Row(call.core, account)["device"].Write();
  return call.core.secrets.Fingerprint("link to " + account + ' ' + until + ' ' + device).substr(0, 32);
}

// Answers with the code for a link that takes the player's account along to another browser or device.
Reply MakeLink(const Call& call) {
  constexpr std::int64_t validFor = 600;  // in seconds
  const std::string until = std::to_string(call.core.Now() + validFor);
  return {call.player + "-" + until + "-" + SealOfLink(call, call.player, until)};
}

// The account to which the code of a link leads; empty if the code isn't valid, or leads to the player's own account.
std::string AccountOfLink(const Call& call, const std::string& text) {
  std::istringstream code(text);
  std::string account, until, seal;
  std::getline(std::getline(std::getline(code, account, '-'), until, '-'), seal);
  const bool isRight = players::Exists(call.core, account) && account != call.player &&
                       seal == SealOfLink(call, account, until) && std::stoll(until) >= call.core.Now();
  return isRight ? account : "";
}

// Tells which account a link would bring, before the player decides. Older games can only read its name.
Reply TellOfLink(const Call& call) {
  const std::string account = AccountOfLink(call, call.Field("code"));
  if (account.empty()) throw Refusal(404, "wrong code");
  return {call.Field("reads") == "all" ? Describe(call.core, account) : players::ShownName(call.core, account)};
}

Reply UseLink(const Call& call) {
  const std::string account = AccountOfLink(call, call.Field("code"));
  if (account.empty()) return {"wrong code"};
  MoveAccount(call, account);
  return {"ok"};
}

// --- The account that a device has left ---

// Finds the account that the player can have back on this device. Of several it is the one that was left first, so that
// all can be reached one after the other.
std::string LeftAccount(const Call& call) {
  const Json left = call.core.database.First(
      "SELECT left_accounts.player FROM left_accounts JOIN players ON left_accounts.device = players.device"
      " WHERE players.id = ? AND until > ? ORDER BY until, left_accounts.rowid LIMIT 1",
      {call.player, call.core.Now()});
  if (left.IsNull()) throw Refusal(404, "not_found");
  return left["player"].As<std::string>();
}

Reply TellOfLeft(const Call& call) { return {Describe(call.core, LeftAccount(call))}; }

Reply TakeBack(const Call& call) {
  MoveAccount(call, LeftAccount(call));
  return {"ok"};
}

Reply Delete(const Call& call) {
  EndAccount(call.core, call.player);
  return {"ok"};
}

}  // namespace

void MoveAccount(const Call& call, const std::string& account) {
  // Refuses to move a banned account to this device. Otherwise a banned player could leave the ban on a borrowed
  // device, and start anew on their own. Only the owner of the account is told of the ban.
  if (players::IsBanned(call.core, account)) throw Refusal(409, "account_banned");
  if (account == call.player) return;
  constexpr std::int64_t week = 7 * 24 * 3600;
  call.core.database.Query("DELETE FROM left_accounts WHERE player = ?", {account});
  call.core.database.Query(
      "INSERT INTO left_accounts (player, device, until) SELECT id, device, ? FROM players WHERE id = ?",
      {call.core.Now() + week, call.player});
  players::MoveDevice(call.core, call.player, account);
  players::MoveLinks(call.core, call.player, account);
  call.core.connected->SignOut(call.player);
}

void EndLeftAccounts(Core& core) {
  const Json::List due = core.database.Query(
      "DELETE FROM left_accounts WHERE until <= ? RETURNING player,"
      " (SELECT number IS NULL FROM players WHERE id = left_accounts.player) AS is_lost",
      {core.Now()});
  for (const Json& left : due) {
    // Whoever has registered a phone number can always sign in again.
    if (left["is_lost"] != Json(1)) continue;
    const auto end = [&] { EndAccount(core, left["player"].As<std::string>()); };
    // Somebody else signs in meanwhile, whom a fault with this account mustn't keep out.
    log::Guard("A left account stays", [&] { core.database.NestedTransaction(end); }, log::WriteLastingFault);
  }
}

void AddAccounts(Api& api, Core& core) {
  core.database.Query(
      "CREATE TABLE IF NOT EXISTS left_accounts (player TEXT PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,"
      " device TEXT, until INTEGER NOT NULL)");
  api.Add({{"account_link/", Method::Post, Access::Player, MakeLink},
           {"account_link_owner/", Method::Post, Access::Player, TellOfLink},
           {"account_link/", Method::Put, Access::Player, UseLink},
           {"account_link/", Method::Get, Access::Player, TellOfLeft},
           {"account_link/", Method::Delete, Access::Player, TakeBack},
           {"delete_account/", Method::Delete, Access::Player, Delete}});
}

}  // namespace veloria::server
