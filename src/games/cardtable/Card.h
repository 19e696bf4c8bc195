#pragma once

#include "engine/draw/Image.h"
#include "engine/input/Pointer.h"

namespace veloria {

// A card on a table, of any card game: it glides to where it is sent, turns over, and is played by two taps. What it
// means is told by its index; the rules know the rest.
class Card : public Component, public TapHandler {
 public:
  int index = -1;  // its place in the game's deck; -1 while nobody here may know

  // Where it goes within its parent. A `speed` of 4 takes about a fifth of a second; more makes it heavier.
  Vec2 target;
  float rot = 0;  // degrees, leftward
  Vec2 scale{1, 1};
  float speed = 4;
  bool isSelect = false;  // raised by a first tap

  // How it stands out from others.
  enum class Mark { None, Playable, Veiled, Best, Taken, Dark };

  Ref<Image> image;  // the face
  Ref<Image> backSide;
  Ref<Object> edge;
  Ref<Object> veil;
  std::vector<Ref<Object>> taken;
  Ref<Object> dark;

  // Gives it a new identity and face; its object is then called after the face, "heart-05".
  void Init(int newIndex, const Picture& face);
  void ToggleBackCard(bool showsBack);
  // Also while it still turns there.
  bool ShowsBack() const { return showsBack_; }
  // Turns about its upright axis, until the other side lies on top.
  void TurnOver(bool showsBack);
  // Stands turned by these degrees about that axis, and eases back.
  void Tilt(float degrees);
  // Stands out for a moment: grows a little and shrinks again.
  void Pulse();
  void SetMark(Mark mark);
  Mark GetMark() const { return mark_; }
  // Arrives at once.
  void Arrive();

  // A first tap raises it, a second one plays it, which the rules of the game at the table then judge.
  void ChooseCard();
  void OnTap(const PointerEvent&) override { ChooseCard(); }

  void Update() override;
  static void Describe(Type& type);

 private:
  void Place();

  Mark mark_ = Mark::None;
  Vec2 velocity_;
  float angle_ = 0;
  float flip_ = 0;  // degrees about the upright axis, easing back to 0; beyond 90 the other side is seen
  bool showsBack_ = true;
};

}  // namespace veloria
