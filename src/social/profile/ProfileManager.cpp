/*
 * Opens profiles for the rest of the game, either directly or through the ProfileDoor object that
 * forwards requests here. CheckProfile refuses cases where nothing can be shown, picks the page,
 * puts it into its loading state and asks the server. The answer is then read and passed to the
 * page's Init, or leads to its ShowError.
 */
#include "social/profile/ProfileManager.h"

#include "base/Log.h"
#include "chat/ChatObject.h"
#include "engine/Describe.h"
#include "player/OwnId.h"
#include "player/RegisteredNumber.h"
#include "services/backend/Social.h"
#include "social/profile/ProfileHelper.h"
#include "social/profile/ProfileOptionHelper.h"
#include "ui/UIManager.h"
#include "ui/doors/ProfileDoor.h"
#include "ui/doors/TableDoor.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ProfileManager)

namespace {

class ProfileDoorKeeper final : public ProfileDoor {
 public:
  // The object below is created when the program starts, and makes itself the instance through
  // which callers reach this code.
  ProfileDoorKeeper() { instance = this; }
  void Open(const std::string& playerId, bool goToAvatarSection) override {
    // The door exists from the start of the program, but the manager may not, so a request without
    // a manager does nothing.
    if (ProfileManager::instance) ProfileManager::instance->CheckProfile(playerId, goToAvatarSection);
  }
  void OpenOptions(const Object& face, const std::string& playerId, std::function<void()> onPrivateChat) override {
    ProfileOptionHelper::SetPanel(face, playerId, std::move(onPrivateChat));
  }
} profileDoor;

}  // namespace

void ProfileManager::Describe(Type& type) {
  VELORIA_FIELDS(ProfileManager, ownResults);
  VELORIA_OPERATIONS(ProfileManager, OpenOwn, OpenOwnAvatars, OpenOwnCity);
}

void ProfileManager::OpenOwn() {
  if (!OwnId().empty()) return CheckProfile(OwnId());
  UIManager::instance->OpenPopup(ownResults);
}

// Without an account the id is empty, and CheckProfile then shows a message, whereas OpenOwn shows
// the player's own results.
void ProfileManager::OpenOwnAvatars() { CheckProfile(OwnId(), true); }

void ProfileManager::OpenOwnCity() {
  constexpr bool goToAvatarSection = false, goToCitySection = true;
  CheckProfile(OwnId(), goToAvatarSection, goToCitySection);
}

void ProfileManager::CheckProfile(const std::string& playerId, bool goToAvatarSection, bool goToCitySection) {
  if (TableDoor::IsAwaited()) {
    return Tell({.fa = "امکان نمایش پروفایل در صفحهٔ جستجوی بازی وجود ندارد",
                 .en = "You can't see profiles during matchmaking"});
  }
  AudioManager::instance->PlayButtonClick();
  if (playerId.empty()) {
    return Tell({.fa = "اطلاعاتی برای نمایش وجود ندارد", .en = "Nothing to show yet"});
  }
  const bool isOwn = playerId == OwnId();
  const Ref<ProfileHelper> page = Panels::Page<ProfileHelper>(isOwn ? "main/profile-own" : "main/profile-card");
  // Must come before the request, because it stores the id with which the callbacks compare
  // theirs. If A is opened and then B on the same page, A's answer finds B's id and is dropped.
  page->ShowLoading(playerId);
  Social::GetProfile(
      playerId,
      [=](const Post::Respond& reply) {
        // Ignores the server's answer if the player has opened another profile meanwhile.
        if (!page || page->clientId != playerId) return;
        // Data that can't be read ends up at the same error message as a failed request.
        const bool isReadable = log::Guard("Profile", [&] {
          const Profile profile = Profile::Read(reply.data);
          const std::string& number = profile.data.number;
          // The server's number is taken over only from the player's own profile, and only if it
          // is neither empty nor the word "None".
          if (profile.isOwn && !number.empty() && number != "None") RegisteredNumber::SetRegisterNumber(number);
          page->Init(profile, goToAvatarSection, goToCitySection);
        });
        if (!isReadable) page->ShowError();
      },
      [=](const Post::Respond& error) {
        // The answer 404 means that the account is gone; other errors show the message with the
        // button to try again.
        if (page && page->clientId == playerId) page->ShowError(error.response_type == "404");
      });
}

}  // namespace veloria
