#include "games/table/InGameSetting.h"

#include "engine/ui/Toggle.h"
#include "games/table/OfflineRoomManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(InGameSetting)

void InGameSetting::Describe(Type& type) {
  type.Field("music", &InGameSetting::music);
  type.Field("effects", &InGameSetting::effects);
  type.Field("leaveWarningTitle", &InGameSetting::leaveWarningTitle);
  type.Field("leaveWarningTitleCanRejoin", &InGameSetting::leaveWarningTitleCanRejoin);
}

void InGameSetting::OnEnable() {
  music->SetSilently(!AudioManager::IsMusicMuted());
  effects->SetSilently(!AudioManager::AreEffectsMuted());
  const bool canRejoin = OfflineGameHelper::IsSyncingEnabled() && OfflineGameHelper::OfflineLeaveWarningRejoin();
  leaveWarningTitleCanRejoin->SetActive(canRejoin);
  leaveWarningTitle->SetActive(!canRejoin);
}

}  // namespace veloria
