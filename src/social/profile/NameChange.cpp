/*
 * Puts the new name in place on the device first and lets the server confirm, correct or refuse it
 * afterwards. The name, the ticket price and the count of name changes are all updated before the
 * upload starts, so the failure handler has to undo each of them.
 */
#include "social/profile/NameChange.h"

#include "base/Json.h"
#include "base/Log.h"
#include "engine/platform/Preferences.h"
#include "games/progression/TutorialHint.h"
#include "models/room/Players.h"
#include "player/PlayerData.h"
#include "player/economy/Economy.h"
#include "player/economy/ProfileUpload.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "social/profile/ProfileEditing.h"
#include "ui/UIManager.h"
#include "ui/menu/ProfilePanel.h"
#include "ui/popups/Tell.h"

namespace veloria {

bool NameChange::IsFirst() {
  return models::IsGivenName(Preferences::GetString("name")) && ProfileEditing::NameCost() == 0;
}

void NameChange::Make(const std::string& wanted, std::function<void(const std::string& name)> take,
                      std::function<void()> onStored) {
  // The old name and the price are read before anything changes, because the failure handler gives
  // back exactly these values.
  const std::string before = Preferences::GetString("name");
  const int cost = ProfileEditing::NameCost();
  const std::string sink = "SetName_" + before;
  const auto use = [take = std::move(take)](const std::string& name) {
    PlayerData::Save("name", name);
    ProfilePanel::instance->SetProfileData();
    take(name);
  };
  const Preferences::Hold hold;
  use(wanted);
  if (cost > 0) {
    Economy::DecreaseTicket(cost, sink);
    GameAnalyticsUtil::NewResourceEvent(FlowType::Sink, GameAnalyticsCurrencyType::Ticket, static_cast<float>(cost),
                                        "ChangeName", "ChangeName");
  }
  Economy::SetNameChange(Economy::NameChange() + 1);
  ProfileUpload::SaveOnline(
      WhileLoading([=](const Post::Respond& reply) {
        std::string stored = wanted;
        // The server may store a corrected name. If its answer has no readable `client_name`,
        // `stored` stays equal to `wanted`.
        log::Guard("SetName", [&] { stored = Json::Parse(reply.data).GetChecked("client_name", wanted); });
        use(stored);
        if (stored == wanted) {
          Tell({.fa = "نام شما با موفقیت تغییر یافت!", .en = "Name changed successfully!"});
        } else {
          Tell({.fa = "نام شما با کمی اصلاح ثبت شد!", .en = "Name changed successfully, with corrections!"});
        }
        onStored();
        ProfileUpload::SaveOnline();
      }),
      WhileLoading([=](const Post::Respond&) {
        const Preferences::Hold hold;
        use(before);
        // The refund uses the same sink text as the charge, built from the old name. A free change
        // skips both.
        if (cost > 0) Economy::ReturnTickets(cost, sink);
        Economy::SetNameChange(Economy::NameChange() - 1);
        TellOfFailure();
      }));
  // This doesn't wait for the answer, and a refused name doesn't undo it.
  TutorialHint::MarkDone("toturialname", "Set_Name");
}

}  // namespace veloria
