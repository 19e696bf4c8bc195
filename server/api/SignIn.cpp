#include "base/Log.h"
#include "base/WebAddress.h"
#include "server/api/Accounts.h"
#include "server/api/Features.h"
#include "server/leaderboards/Scores.h"
#include "server/players/Exposed.h"
#include "server/players/Invitations.h"
#include "server/players/Players.h"
#include "server/players/Privileges.h"
#include "server/residents/Residents.h"

namespace veloria::server {

namespace {

// Signs a device in. The same device always gets the same player, together with the record that was saved last.
Reply Register(const Call& call) {
  const std::string device = call.Field("device_id");
  if (device.empty()) throw Refusal(400, "invalid_input");
  if (!call.http.from.empty() && !players::HasPlayer(call.core, device)) {
    call.Require(limits::newPlayers, HomeOf(call.http.from));
  }
  const std::string player = players::OfDevice(call.core, device);
  players::RefuseBanned(call.core, player);
  // Besides a secret token, the player gets a public name for links to them, which gives no rights. If the player's
  // account moves to another device, they keep this name, and the next player of the old device gets a new one.
  const auto nameOf = [&](const std::string& what) {
    return "d" + call.core.secrets.Fingerprint("name of " + what).substr(0, 16);
  };
  std::string linkName = nameOf(device);
  const std::string owner = players::OfLink(call.core, linkName);
  if (!owner.empty() && owner != player) linkName = nameOf(device + '\n' + player);
  players::NameInLinks(call.core, linkName, player);
  return {players::Row(call.core, player)["record"].As<std::string>(), linkName, players::NewToken(call.core, player)};
}

// Calculates how many free spins of the wheel the player has left: one a day; their own record tells when the last one
// was.
std::string SpinsLeft(const Core& core, const Json& player) {
  const std::string record = player["record"].As<std::string>();
  const Json saved = record.empty() ? Json() : Json::Parse(record);
  const Json* lastSpin = saved.Find("last_spin_time");
  const std::string today = configuration::DateText(core.Now()).substr(0, 10);
  return lastSpin && lastSpin->IsText() && lastSpin->As<std::string>().starts_with(today) ? "0" : "1";
}

// Tells the game when this week's piggy bank begins and ends. Players collect tickets in it, which they can then buy.
void AddPiggyBankPeriod(const Core& core, Json& data) {
  constexpr std::int64_t week = 7 * 24 * 3600;
  const std::int64_t end = leaderboards::PeriodOf("weekly", core.Now()).end;
  data.Set("piggy_bank_start_date", configuration::DateText(end - week));
  data.Set("piggy_bank_end_date", configuration::DateText(end));
}

// Chooses a new player's first avatar: the free avatars take turns, so that new players don't all look alike.
int FirstFace(Core& core, const std::string& player) {
  constexpr int faces[] = {43, 0, 1, 2, 3, 4, 5};
  const Json account = core.database.First("SELECT rowid AS place FROM players WHERE id = ?", {player});
  return faces[(account["place"].As<std::size_t>() + std::size(faces) - 1) % std::size(faces)];
}

Reply Login(const Call& call) {
  residents::Greet(call.core, call.player);
  EndLeftAccounts(call.core);
  const Json row = players::Row(call.core, call.player);
  const bool isNews =
      !call.core.presence.IsHere(call.player) && call.CountAction(limits::arrivals) &&
      call.core.allowances.CountAction(limits::arrivalsFromThere, HomeOf(call.http.from), call.core.Now());
  if (isNews) {
    const bool isNew = row["record"] == Json("");
    log::Info("Arrived: " + (isNew ? "somebody new" : players::ShownName(call.core, call.player)));
  }
  const players::Expiring<players::VipTier> vip = players::VipOf(call.core, call.player);
  Json data = Json::Record{{"gem", 0},
                           {"invited", row["invited"]},
                           {"invite_code", row["invite_code"]},
                           {"client_id", call.player},
                           {"spin", SpinsLeft(call.core, row)},
                           {"vip", std::to_string(vip.kind == players::VipTier::Plus ? vip.days : 0)},
                           {"register_date", configuration::DateText(row["registered_at"].As<std::int64_t>())}};
  AddPiggyBankPeriod(call.core, data);
  if (!row["number"].IsNull()) data.Set("phone_number", row["number"]);
  if (row["record"] == Json("")) data.Set("avatar", FirstFace(call.core, call.player));
  // Tells the game which account its device had before the present one, if any. A game that still holds the saved
  // record of that account then starts with an empty one; otherwise its coins and items would exist twice.
  if (const std::string lost = players::LostBefore(call.core, call.player); !lost.empty()) {
    data.Set("lost_client_id", lost);
  }
  // Sends the field "remote_data" empty: the game would copy any values in it over the player's saved record, which the
  // server never changes by itself.
  data.Set("remote_data", Json::Record());
  return {data.Write()};
}

Reply GetSpin(const Call& call) { return {SpinsLeft(call.core, players::Row(call.core, call.player))}; }

}  // namespace

void AddSignIn(Api& api, Core& core) {
  players::Prepare(core);
  api.Add({{"register/", Method::Post, Access::Product, Register},
           {"login/", Method::Put, Access::Player, Login},
           {"spin/", Method::Get, Access::Player, GetSpin}});
}

}  // namespace veloria::server
