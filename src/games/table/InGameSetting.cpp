#include "games/table/InGameSetting.h"

#include "engine/ui/Toggle.h"
#include "games/table/OfflineRoomManager.h"
#include "games/table/OfflineStart.h"
#include "player/PresentGame.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(InGameSetting)

void InGameSetting::Describe(Type& type) {
  type.Field("music", &InGameSetting::music);
  type.Field("effects", &InGameSetting::effects);
  type.Field("leaveWarningTitle", &InGameSetting::leaveWarningTitle);
  type.Field("leaveSettledTitle", &InGameSetting::leaveSettledTitle);
  type.Field("leaveWarningTitleCanRejoin", &InGameSetting::leaveWarningTitleCanRejoin);
}

void InGameSetting::OnEnable() {
  music->SetSilently(!AudioManager::IsMusicMuted());
  effects->SetSilently(!AudioManager::AreEffectsMuted());
  const bool canRejoin = OfflineGameHelper::IsSyncingEnabled() && OfflineGameHelper::OfflineLeaveWarningRejoin();
  const bool isSettled = OfflineStart::instance->IsSettled() && !PresentGame::IsOnline();
  leaveSettledTitle->SetActive(isSettled);
  leaveWarningTitleCanRejoin->SetActive(canRejoin && !isSettled);
  leaveWarningTitle->SetActive(!canRejoin && !isSettled);
}

}  // namespace veloria
