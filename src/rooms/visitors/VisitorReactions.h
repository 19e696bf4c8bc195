#pragma once

#include <optional>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Animation;
class Particles;

// The hearts and smileys that spectators send to everybody at the table. Each one flies up at the side of the table.
class VisitorReactions : public Component {
 public:
  // Whether the hearts and smileys are sent in a talk room, and not at a table.
  bool isInZoruZada = false;
  std::vector<Ref<Animation>> heartAnimation;  // the animations of the buttons with which a spectator sends a heart
  // In talk rooms: the row of smileys from which the player chooses. Elsewhere the spectators' bar holds them.
  Ref<Object> tray;
  // The particle effect that makes hearts and smileys fly; its first picture is the heart.
  Ref<Particles> emojiParticles;

  // Called when the player taps the heart. If they have sent another heart just before, the other people don't see this
  // one.
  void OnClickHeart();
  void OnClickVisitorEmoji(int index);

  // The picture of the smiley with this number. Returns nothing for a number that this version of the game doesn't
  // know.
  std::optional<Picture> PictureOf(int face) const;
  // Makes a heart or a smiley fly up, and returns its picture. Returns nothing for a number that this version of the
  // game doesn't know.
  std::optional<Picture> Fly(int face);

  static void Describe(Type& type);

 private:
  static Routine Pause();

  RoutineHandle reactionCoroutine_;
  RoutineHandle reactionCommentCoroutine_;
};

}  // namespace veloria
