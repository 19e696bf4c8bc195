#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "games/ludo/LudoPieces.h"

namespace veloria {

class DiceBoardHelper;
class LudoCameraManager;
class Model;
class PlatformsColorHelper;
struct VisualData;

// The sounds of a Ludo board.
enum class LudoSound { Roll, Six, NoMove, Step, Home, Hit, End, Happy };

// A Ludo board with its pieces, die, lights and camera. It shows the events of a game, offline or online, and reports
// what the player taps. The player has seat 0 and the near left corner; the others follow round the board.
class ClassicLudoUIHelper : public Component, public LudoPieces {
 public:
  float hopDuration = 0.15f;
  float hitNutMoveDelay = 0.25f;  // seconds between the start of an attack and the hit
  // Seconds for which the camera shows the winner before their last piece comes home.
  float endPanelDelay = 2;
  bool playNutCreateSequence = false;  // whether new pieces fly to their yards one by one
  float nutInstantiateMoveDuration = 0.5f;
  float extraDelayBetweenNuts = 1;

  // --- What the board tells ---
  Event<> OnRoll;  // the player has tapped the die
  // A sound should be played; the number selects one of several variants, -1 any of them.
  Callback<LudoSound, int> OnSound;
  Ref<DiceBoardHelper> dice;
  Ref<LudoCameraManager> cameraManager;

  void InitializeLudoBoard(const VisualData& look);

  // Sets the pieces up as they stand in this game.
  void FillNuts(const rules::ludo::Game& game);
  // Sets the pieces up for a new game; they may have to fly in first.
  Routine CreateNuts(rules::ludo::Game game);
  // Takes all pieces off the board.
  void Reset();

  // Shows these events one after the other with their animations.
  Routine Show(rules::ludo::Events events);

  // --- Turns ---
  // Lights up the corner and the pieces of this seat; a number below 0 lights up none.
  void ActivatePlayer(int seat);
  void SetWinnerCam(int seat);
  // Hands the die to a seat; it takes the look of that seat's die.
  Routine PassDice(int seat, int diceId);
  // Gives the die to a seat at once, without an animation.
  void SetActiveDiceData(int seat, int diceId);

  void Awake() override;
  static void Describe(Type& type);

 private:
  PlatformsColorHelper& Platform(int seat) const;
  void PutLamps();

  Routine Roll(int value, bool canMove);
  Routine Walk(rules::ludo::NutMoved move);
  Routine Hop(Ref<LudoNut> hopping, int place, bool isLast);
  Routine SendHome(rules::ludo::NutKicked kick);
  // Whether a move wins the game, since it brings home the last piece that a player or team needs.
  bool IsWinning(const rules::ludo::NutMoved& move) const;
  void Sound(LudoSound sound, int index = -1) const { OnSound.Call(sound, index); }

  Ref<Model> face_;
  Ref<Model> plinth_;
  Ref<Object> lamps_;
  std::vector<Ref<PlatformsColorHelper>> platforms_;  // the colours of each corner of the board
};

}  // namespace veloria
