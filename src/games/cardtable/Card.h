#pragma once

#include "engine/draw/Image.h"
#include "engine/input/Pointer.h"

namespace veloria {

// A card on a table, of any card game: it glides to where it is sent, turns over, and is played by two taps. Which card
// it is, is told by its index; the rules know what that card means.
class Card : public Component, public TapHandler {
 public:
  int index = -1;  // the card's place in the game's deck; -1 while nobody here may know it

  // Where the card glides to, within its parent. A `speed` of 4 takes about a fifth of a second; a higher one makes the
  // card seem heavier.
  Vec2 target;
  float rot = 0;  // the turn that the card eases to, in degrees, leftward
  Vec2 scale{1, 1};
  float speed = 4;
  bool isSelect = false;  // whether a first tap has raised the card

  // The ways in which a card can be marked among others.
  enum class Mark { None, Playable, Veiled, Best, Taken, Dark };

  Ref<Image> image;  // the picture on the card's face
  Ref<Image> backSide;
  Ref<Object> edge;
  Ref<Object> veil;
  std::vector<Ref<Object>> taken;
  Ref<Object> dark;

  // Gives the card a new identity and face; its object is then called after the face, such as "heart-05".
  void Init(int newIndex, const Picture& face);
  void ToggleBackCard(bool showsBack);
  // Whether the card shows its back, or is turning to it.
  bool ShowsBack() const { return showsBack_; }
  // Turns the card about its upright axis, until the wanted side lies on top.
  void TurnOver(bool showsBack);
  // Turns the card about its upright axis by these degrees at once; from there it eases back.
  void Tilt(float degrees);
  // Lets the card stand out for a moment: it grows a little and shrinks again.
  void Pulse();
  void SetMark(Mark mark);
  Mark GetMark() const { return mark_; }
  // Ends the card's glide: the card lies at its target at once.
  void Arrive();

  // Called when the player taps the card: a first tap raises it, a second one plays it. The rules of the game decide
  // whether it may be played.
  void ChooseCard();
  void OnTap(const PointerEvent&) override { ChooseCard(); }

  void Update() override;
  static void Describe(Type& type);

 private:
  void Place();

  Mark mark_ = Mark::None;
  Vec2 velocity_;
  float angle_ = 0;
  // The card's turn about its upright axis in degrees, easing back to 0; beyond 90 the other side is seen.
  float flip_ = 0;
  bool showsBack_ = true;
};

}  // namespace veloria
