#include "server/players/Profile.h"

#include "server/api/Features.h"
#include "server/clans/Clans.h"
#include "server/players/Birthdays.h"
#include "server/players/Players.h"
#include "server/players/Visits.h"
#include "server/residents/Translation.h"

namespace veloria::server {

namespace {

// Whether the saved record that a device uploads belongs to another account, or to none. This happens when the device
// has just signed in to this account, and still holds what was played there before.
bool IsForeign(const Call& call, const Json& record) {
  const std::string owner = record.GetOr("client_id", std::string());
  if (!owner.empty()) return owner != call.player;
  const std::string saved = players::Row(call.core, call.player)["record"].As<std::string>();
  return !saved.empty() && Json::Parse(saved).Has("client_id");
}

// Describes a player to the one who asks; `uploaded` is what has just been saved.
Json Profile(const Call& call, const std::string& player, Json uploaded = {}) {
  Json profile = players::Profile(call.core, player, call.player, std::move(uploaded));
  const std::string clan = clans::Of(call.core, player).clan;
  profile.Set("clan", clan.empty() ? Json() : clans::Describe(call.core, clan));
  return profile;
}

// Keeps the player's whole record and the part of it that others may see; answers with the profile as it is now.
Reply SetProfile(const Call& call) {
  const Json& record = call.records["data"];
  const Json& exposed = call.records["exposed_data"];
  Json uploaded;
  // An empty record isn't saved: a device on which nothing was played yet must not wipe what the player has saved from
  // another one.
  if (record.Size() > 0) {
    if (IsForeign(call, record)) throw Refusal(409, "other_account");
    uploaded = players::SaveProfile(call.core, call.player, record, exposed);
  }
  return {Profile(call, call.player, std::move(uploaded)).Write()};
}

Reply GetProfile(const Call& call) {
  const std::string wanted = call.http.Query("client_id");
  const std::string player = wanted.empty() ? call.player : wanted;
  players::RequirePlayer(call.core, player);
  if (player != call.player) players::NoteVisit(call.core, player, call.player);
  return {residents::Translate(call.core, call.player, Profile(call, player)).Write()};
}

Reply SetBirthday(const Call& call) {
  const auto visibility = static_cast<players::BirthdayVisibility>(call.Number("visibility_type"));
  if (visibility != players::BirthdayVisibility::Visible && visibility != players::BirthdayVisibility::Invisible) {
    throw Refusal(400, "invalid_input");
  }
  players::SetBirthday(call.core, call.player, call.fields["day"].As<int>(), call.fields["month"].As<int>(),
                       visibility);
  return {"ok"};
}

}  // namespace

void AddProfiles(Api& api, Core& core) {
  players::PrepareVisits(core);
  players::PrepareBirthdays(core);
  api.Add({{"profile/", Method::Put, Access::Player, SetProfile, {"data", "exposed_data"}},
           {"profile/", Method::Get, Access::Player, GetProfile},
           {"set_birthday/", Method::Put, Access::Player, SetBirthday}});
}

}  // namespace veloria::server
