#pragma once

#include <optional>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Animation;
class Particles;

// The hearts and faces that spectators send to the table. They fly up at its side, whoever sends them.
class VisitorReactions : public Component {
 public:
  bool isInZoruZada = false;                   // whether this belongs to a talk room and not to a table
  std::vector<Ref<Animation>> heartAnimation;  // the animations of the hearts that a spectator can tap
  // the row of faces to send, in rooms where no spectators' bar could close it
  Ref<Object> tray;
  Ref<Particles> emojiParticles;  // the effect with the pictures: the heart, then the faces

  // The player sends a heart. If it follows too soon after the last one, only the player sees it.
  void OnClickHeart();
  void OnClickVisitorEmoji(int index);

  // The picture of a face; nothing for a number that this game doesn't know.
  std::optional<Picture> PictureOf(int face) const;
  // Lets a heart or a face fly and returns its picture; nothing for a number that this game doesn't know.
  std::optional<Picture> Fly(int face);

  static void Describe(Type& type);

 private:
  static Routine Pause();

  RoutineHandle reactionCoroutine_;
  RoutineHandle reactionCommentCoroutine_;
};

}  // namespace veloria
