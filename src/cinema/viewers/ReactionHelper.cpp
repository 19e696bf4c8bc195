#include "cinema/viewers/ReactionHelper.h"

#include "cinema/CinemaReactionUtil.h"
#include "engine/Describe.h"
#include "games/progression/Deeds.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(ReactionHelper)

void ReactionHelper::Describe(Type& type) { VELORIA_OPERATIONS(ReactionHelper, OnClickLike, OnClickDislike); }

void ReactionHelper::Init(int contentId, std::function<void(bool)> onReactionDone) {
  contentId_ = contentId;
  onReactionDone_ = std::move(onReactionDone);
  UIManager::instance->ShowOver(GetObject());
}

// Called when the player taps "like" after a film. The question disappears at once, even if the server hasn't answered
// yet.
void ReactionHelper::OnClickLike() {
  UIManager::instance->ClosePanel(GetObject());
  const auto tell = std::exchange(onReactionDone_, {});
  if (!tell) return;
  CinemaReactionUtil::Act(
      "like", contentId_,
      [tell](const Post::Respond&) {
        tell(true);
        Deeds::Count("cinema_video_like");
      },
      [tell](const Post::Respond&) { tell(false); });
}

void ReactionHelper::OnClickDislike() {
  UIManager::instance->ClosePanel(GetObject());
  if (const auto tell = std::exchange(onReactionDone_, {})) tell(false);
}

}  // namespace veloria
