#include "social/profile/ProfileManager.h"

#include "base/Log.h"
#include "chat/ChatObject.h"
#include "player/OwnId.h"
#include "player/PresentGame.h"
#include "player/RegisteredNumber.h"
#include "seats/BasePlayer.h"
#include "services/backend/Social.h"
#include "social/profile/ProfileHelper.h"
#include "social/profile/ProfileOptionHelper.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileManager)

void ProfileManager::Describe(Type& type) {
  type.Field("ownResults", &ProfileManager::ownResults);
  type.Operation("OpenOwn", &ProfileManager::OpenOwn);
  type.Operation("OpenOwnAvatars", &ProfileManager::OpenOwnAvatars);
  type.Operation("OpenOwnCity", &ProfileManager::OpenOwnCity);
}

void ProfileManager::Awake() {
  Instance = this;
  BasePlayer::showProfile = [](const std::string& playerId, bool goToAvatarSection) {
    if (Instance) Instance->CheckProfile(playerId, goToAvatarSection, false);
  };
  ChatObject::showOptions = ProfileOptionHelper::SetPanel;
}

void ProfileManager::OpenOwn() {
  if (!OwnId().empty()) return ShowOwn(false, false);
  UIManager::instance->OpenPopup(ownResults);
}

void ProfileManager::ShowOwn(bool goToAvatarSection, bool goToCitySection) {
  CheckProfile(OwnId(), goToAvatarSection, goToCitySection);
}

void ProfileManager::CheckProfile(const std::string& playerId, bool goToAvatarSection, bool goToCitySection) {
  if (PresentGame::IsAwaited()) {
    return Tell({.fa = "امکان نمایش پروفایل در صفحهٔ جستجوی بازی وجود ندارد",
                 .en = "You can't see profiles during matchmaking"});
  }
  AudioManager::instance->PlayButtonClick();
  if (playerId.empty()) {
    return Tell({.fa = "اطلاعاتی برای نمایش وجود ندارد", .en = "There is no info to show"});
  }
  const bool isOwn = playerId == OwnId();
  const Ref<ProfileHelper> page = Panels::Page<ProfileHelper>(isOwn ? "main/profile-own" : "main/profile-card");
  page->ShowLoading(playerId);
  Social::GetProfile(
      playerId,
      [=](const Post::Respond& reply) {
        // Somebody else's profile may be open by now.
        if (!page || page->clientId != playerId) return;
        const bool isReadable = log::Guard("Profile", [&] {
          const Profile profile = Profile::Read(reply.data);
          const std::string& number = profile.data.number;
          if (profile.isOwn && !number.empty() && number != "None") RegisteredNumber::SetRegisterNumber(number);
          page->Init(profile, goToAvatarSection, goToCitySection);
        });
        if (!isReadable) page->ShowError();
      },
      [=](const Post::Respond& error) {
        if (page && page->clientId == playerId) page->ShowError(error.response_type == "404");
      });
}

}  // namespace veloria
