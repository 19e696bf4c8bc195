#include "server/api/Features.h"
#include "server/api/ReferralPage.h"
#include "server/http/WebPage.h"
#include "server/players/Invitations.h"

namespace veloria::server {

namespace {

Reply GetLadder(const Call& call) {
  return {Json(Json::Record{{"items", players::InvitationRewards(call.core, call.player)}}).Write()};
}

Reply CountFriend(const Call& call) {
  players::CountFriend(call.core, call.player, call.Field("ref_id"));
  return {"ok"};
}

}  // namespace

HttpResponse ReferralPage(Core& core, const std::string& path, const HttpRequest& request,
                          const std::string& services) {
  if (path != "check") return {.status = 404};
  const bool isPersian = request.Query("lang") != "en";
  const std::string id = request.Query("ref_id");
  bool isKnown = false;
  core.database.Reading([&] { isKnown = !players::OfLink(core, id).empty(); });

  std::string text;
  if (!isKnown) {
    text = isPersian ? "<p>این دعوت‌نامه پیدا نشد.</p>" : "<p>There is no such invitation.</p>";
  } else {
    // The command names the friend's services: the guest's own ones don't know the friend, and there the invitation
    // would be spent for good.
    const std::string elsewhere = services.starts_with("127.") ? "" : "--services " + services + " ";
    // The player's id needs no escaping in the invitation link, since ids hold only letters and digits.
    const std::string invitation = "referral_id=" + id;
    text =
        std::string(isPersian ? "<p>یک دوست شما را به ولوریا دعوت کرده است.</p>"
                              : "<p>A friend invites you to Veloria.</p>") +
        "<h2><a href=\"/play/#" + invitation + "\">" + (isPersian ? "همین‌جا بازی کنید" : "Play here") +
        "</a></h2>" +
        (isPersian
             ? "<p>اگر ولوریا را روی رایانه‌تان دارید، آن را با این فرمان باز کنید:</p>"
             : "<p>If you have Veloria on your computer, start it with this command:</p>") +
        "<p dir=\"ltr\"><code>veloria " + elsewhere + "--link 'veloria:?" + invitation + "'</code></p>";
  }
  return WebPage(isPersian, text, isKnown ? 200 : 404);
}

void AddReferral(Api& api, Core& core) {
  players::PrepareInvitations(core);
  api.Add({{"get_referral_data/", Method::Get, Access::Player, GetLadder},
           {"create_referral_gift/", Method::Post, Access::Player, CountFriend}});
}

}  // namespace veloria::server
