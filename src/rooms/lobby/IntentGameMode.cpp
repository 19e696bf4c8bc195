#include "rooms/lobby/IntentGameMode.h"

#include "engine/Describe.h"
#include "engine/platform/Application.h"
#include "engine/ui/Translation.h"
#include "services/analytics/AppMetricaManager.h"
#include "services/analytics/GameAnalyticsUtil.h"
#include "ui/pictures/RemoteImage.h"

namespace veloria {

VELORIA_COMPONENT(IntentGameMode)

void IntentGameMode::Describe(Type& type) {
  VELORIA_FIELDS(IntentGameMode, title, description, icon);
  VELORIA_OPERATIONS(IntentGameMode, OnClickGoToIntent);
}

void IntentGameMode::Init(const IntentGameInfo& game) {
  info = game;
  title->Set(info.title);
  description->Set(info.description);
  icon->Show(info.imageUrl);
  // The card that advertises another game opens that game's download page, because this platform can't tell whether the
  // other game is installed.
  icon->link = info.intentDownloadLink;
}

void IntentGameMode::OnClickGoToIntent() {
  const std::string category = NameOf(info.categoryType);
  GameAnalyticsUtil::NewDesignEvent("OnClickGoToIntent_" + category);
  AppMetricaManager::ReportEvent("OnClickGoToIntent", std::string(Application::StoreChannel()), category);
  icon->GotoLink();
}

}  // namespace veloria
