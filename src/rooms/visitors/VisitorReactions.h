#pragma once

#include <optional>

#include "engine/Component.h"
#include "engine/draw/Picture.h"

namespace veloria {

class Animation;
class Particles;

// Hearts and faces that spectators send to the table. They fly up at its side, whoever sends them.
class VisitorReactions : public Component {
 public:
  bool isInZoruZada = false;                   // a room to talk in, not a table
  std::vector<Ref<Animation>> heartAnimation;  // of the hearts that can be tapped
  Ref<Object> tray;                            // of the faces, where no bar closes it
  Ref<Particles> emojiParticles;               // has the pictures: the heart, then the faces

  // The player's own. What comes too soon after the last one is seen here only.
  void OnClickHeart();
  void OnClickVisitorEmoji(int index);

  // Nothing for what nobody knows.
  std::optional<Picture> PictureOf(int face) const;
  // Lets the heart or a face fly. Returns its picture; nothing for what nobody knows.
  std::optional<Picture> Fly(int face);

  static void Describe(Type& type);

 private:
  static Routine Pause();

  RoutineHandle reactionCoroutine_;
  RoutineHandle reactionCommentCoroutine_;
};

}  // namespace veloria
