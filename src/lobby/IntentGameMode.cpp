/*
 * Fills the card of an advertised game and handles the tap on it. Init copies the game's data and
 * puts its link on the icon, and a tap reports the game's category before the icon follows that
 * link, so Init must run before the card can be tapped.
 */
#include "lobby/IntentGameMode.h"

#include "analytics/AppMetricaManager.h"
#include "analytics/GameAnalyticsUtil.h"
#include "engine/Describe.h"
#include "engine/platform/Application.h"
#include "engine/ui/Translation.h"
#include "pictures/RemoteImage.h"

namespace veloria {

VELORIA_COMPONENT(IntentGameMode)

void IntentGameMode::Describe(Type& type) {
  VELORIA_FIELDS(IntentGameMode, title, description, icon);
  type.Operation("OnClickGoToIntent", &IntentGameMode::OnClickGoToIntent);
}

void IntentGameMode::Init(const IntentGameInfo& game) {
  info = game;
  title->Set(info.title);
  description->Set(info.description);
  icon->Show(info.imageUrl);
  icon->link = info.intentDownloadLink;  // this platform can't find other applications by name
}

void IntentGameMode::OnClickGoToIntent() {
  const std::string category = NameOf(info.categoryType);
  GameAnalyticsUtil::NewDesignEvent("OnClickGoToIntent_" + category);
  // The category is a separate value here, while the design event above carries it within its
  // name.
  AppMetricaManager::ReportEvent("OnClickGoToIntent", std::string(Application::StoreChannel()), category);
  icon->GotoLink();
}

}  // namespace veloria
