#pragma once

#include "engine/draw/Image.h"
#include "engine/input/Pointer.h"

namespace veloria {

// A card on a table, of any card game: it moves to where it is sent, turns over, and is played by two taps. The card
// only has an index; the rules of the game know which card that is.
class Card : public Component, public TapHandler {
 public:
  int index = -1;  // the card's index in the game's deck; -1 while this device may not know which card it is

  // The position to which the card moves, relative to its parent object. With a `speed` of 4 the card takes about a
  // fifth of a second. Higher values make the card slower, not faster.
  Vec2 target;
  float rot = 0;  // the angle to which the card turns, in degrees, counterclockwise
  Vec2 scale{1, 1};
  float speed = 4;
  bool isSelect = false;  // whether a first tap has raised the card

  // The ways in which a card can be highlighted among others.
  enum class Mark { None, Playable, Veiled, Best, Taken, Dark };

  Ref<Image> image;  // the picture on the card's face
  Ref<Image> backSide;
  Ref<Object> edge;
  Ref<Object> veil;
  std::vector<Ref<Object>> taken;
  Ref<Object> dark;

  // Gives the card a new index and picture; its object is then named after the picture, such as "heart-05".
  void Init(int newIndex, const Picture& face);
  void ToggleBackCard(bool showsBack);
  // Whether the card is face down. Also true while it is being turned face down.
  bool ShowsBack() const { return showsBack_; }
  // Turns the card over with an animation, until the wanted side is visible.
  void TurnOver(bool showsBack);
  // Turns the card about its upright axis by these degrees at once; then it turns back smoothly.
  void Tilt(float degrees);
  // Lets the card stand out for a moment: it grows a little and shrinks again.
  void Pulse();
  void SetMark(Mark mark);
  Mark GetMark() const { return mark_; }
  // Ends the card's movement: it is at its target position at once.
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
  // The angle by which the card is turned about its upright axis, in degrees. It returns to 0 by itself. Above 90
  // degrees the other side of the card is visible.
  float flip_ = 0;
  bool showsBack_ = true;
};

}  // namespace veloria
