/*
 * Sends a spectator's hearts and smileys to the room and makes them fly up on their own screen. A
 * known picture flies at every tap, but the tap is sent only if the pause after the last sent one
 * is over. Hearts and smileys have separate pauses, so a heart doesn't hold back a smiley.
 */
#include "rooms/visitors/VisitorReactions.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/draw/Particles.h"
#include "rooms/OnlineUIHelper.h"
#include "rooms/visitors/OnlineVisitorUIHelper.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(VisitorReactions)

void VisitorReactions::Describe(Type& type) {
  VELORIA_FIELDS(VisitorReactions, isInZoruZada, heartAnimation, emojiParticles);
  VELORIA_OPTIONAL_FIELDS(VisitorReactions, tray);
  VELORIA_OPERATIONS(VisitorReactions, OnClickHeart, OnClickVisitorEmoji);
}

Routine VisitorReactions::Pause() {
  const int milliseconds = OnlineUIHelper::instance->GetOnline().core.settings.visitorReactionDelay;
  // Dividing as a float keeps fractions of a second: 1500 milliseconds make 1.5 seconds, not 1.
  co_await Seconds(static_cast<float>(milliseconds) / 1000);
}

void VisitorReactions::OnClickHeart() {
  if (!reactionCoroutine_.IsRunning()) {
    RoomCalls& calls = OnlineUIHelper::instance->GetOnline().calls;
    isInZoruZada ? calls.SendZoruZadaReaction(ReactionType::Heart) : calls.SendVisitorReaction(ReactionType::Heart);
    reactionCoroutine_ = StartRoutine(Pause());
  }
  Fly(Remark::heart);
  for (const Ref<Animation>& button : heartAnimation) button->Play();
  PlaySound(AudioManager::instance->bubble);
}

void VisitorReactions::OnClickVisitorEmoji(int index) {
  if (!reactionCommentCoroutine_.IsRunning()) {
    RoomCalls& calls = OnlineUIHelper::instance->GetOnline().calls;
    isInZoruZada ? calls.SendZoruZadaComment(index) : calls.SendVisitorComment(index);
    PlaySound(AudioManager::instance->emojiVisitors);
    reactionCommentCoroutine_ = StartRoutine(Pause());
  }
  Fly(index);
  if (tray) tray->SetActive(false);
  if (auto* const bar = GetObject().FindAbove<OnlineVisitorUIHelper>()) bar->OnClickCloseBtns();
}

std::optional<Picture> VisitorReactions::PictureOf(int face) const {
  const std::vector<Picture>& pictures = emojiParticles->pictures;
  // Pictures are stored one place after their number: of 9 pictures, number 7 is the last and 8
  // gives nothing. The size becomes an int before 1 is subtracted, so an empty list gives -1 and
  // doesn't wrap round.
  if (face < Remark::heart || face >= static_cast<int>(pictures.size()) - 1) return {};
  return pictures[static_cast<std::size_t>(face + 1)];
}

std::optional<Picture> VisitorReactions::Fly(int face) {
  const std::optional<Picture> picture = PictureOf(face);
  if (!picture) return {};
  emojiParticles->Emit(1);
  emojiParticles->particles.back().picture = face + 1;
  return picture;
}

}  // namespace veloria
