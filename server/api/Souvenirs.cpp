#include "server/players/Souvenirs.h"

#include "server/api/Features.h"

namespace veloria::server {

namespace {

// The game asks for the souvenir that a gift has brought, and names who sent the gift: only one whose gift the player
// really got.
Reply ApplySouvenir(const Call& call) {
  const std::string sender = call.Field("client_id");
  const Json letter = call.core.database.First(
      "SELECT 1 FROM inbox JOIN players ON players.id = inbox.link"
      " WHERE player = ? AND link = ? AND type IN ('souvenir_gift', 'souvenircity_gift')",
      {call.player, sender});
  players::GiveSouvenir(call.core, call.player,
                        {.item = call.fields["item_id"].As<int>(),
                         .giver = letter.IsNull() ? "" : sender,
                         .isAnonymous = call.Number("anonymous") == 1});
  return {"ok"};
}

Reply GetSouvenirs(const Call& call) {
  const std::string owner = call.http.Query("client_id");
  const int page = std::atoi(call.http.Query("page").c_str());
  return {players::Souvenirs(call.core, owner.empty() ? call.player : owner, call.player, page).Write()};
}

}  // namespace

void AddSouvenirs(Api& api, Core& core) {
  players::PrepareSouvenirs(core);
  api.Add({{"apply_souvenor/", Method::Post, Access::Player, ApplySouvenir},
           {"get_client_souvenirs/", Method::Get, Access::Player, GetSouvenirs}});
}

}  // namespace veloria::server
