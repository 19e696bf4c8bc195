#include "rooms/visitors/VisitorReactions.h"

#include "engine/animation/Animation.h"
#include "engine/draw/Particles.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/visitors/OnlineVisitorUIHelper.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(VisitorReactions)

void VisitorReactions::Describe(Type& type) {
  type.Field("heartAnimation", &VisitorReactions::heartAnimation);
  type.Field("emojiParticles", &VisitorReactions::emojiParticles);
  type.Operation("OnClickHeart", &VisitorReactions::OnClickHeart);
  type.Operation("OnClickVisitorEmoji", &VisitorReactions::OnClickVisitorEmoji);
}

Routine VisitorReactions::Pause() {
  const int milliseconds = OnlineUIHelper::instance->GetOnline().core.settings.visitorReactionDelay;
  co_await Seconds(static_cast<float>(milliseconds) / 1000);
}

void VisitorReactions::OnClickHeart() {
  if (!reactionCoroutine_.IsRunning()) {
    OnlineUIHelper::instance->GetOnline().calls.SendVisitorReaction(ReactionType::Heart);
    reactionCoroutine_ = StartRoutine(Pause());
  }
  Fly(heart);
  for (const Ref<Animation>& button : heartAnimation) button->Play();
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->bubble);
}

void VisitorReactions::OnClickVisitorEmoji(int index) {
  if (!reactionCommentCoroutine_.IsRunning()) {
    OnlineUIHelper::instance->GetOnline().calls.SendVisitorComment(index);
    AudioManager::instance->PlayAudioEffect(AudioManager::instance->emojiVisitors);
    reactionCommentCoroutine_ = StartRoutine(Pause());
  }
  Fly(index);
  GetObject().FindAbove<OnlineVisitorUIHelper>()->OnClickCloseBtns();
}

std::optional<Picture> VisitorReactions::Fly(int face) {
  const std::vector<Picture>& pictures = emojiParticles->pictures;
  if (face < heart || face >= static_cast<int>(pictures.size()) - 1) return {};
  const int number = face + 1;
  emojiParticles->Emit(1);
  emojiParticles->particles.back().picture = number;
  return pictures[static_cast<std::size_t>(number)];
}

}  // namespace veloria
