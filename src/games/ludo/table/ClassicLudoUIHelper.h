#pragma once

#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"
#include "games/ludo/table/LudoPieces.h"
#include "games/rules/Pauses.h"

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
  // When a piece attacks another one, the seconds from the start of its jump until it hits.
  float hitNutMoveDelay = rules::pauses::pieceStrikes;
  // Seconds for which the camera shows the winner before their last piece comes home.
  float endPanelDelay = rules::pauses::homeIsSeen;
  bool playNutCreateSequence = false;  // whether the pieces fly to their starting places one by one when a game begins
  float nutInstantiateMoveDuration = 0.5f;
  float extraDelayBetweenNuts = 1;

  // --- What the board tells ---
  Event<> OnRoll;  // raised when the player taps the die
  // Called when the board needs a sound. The number selects one of several variants of the sound; -1 stands for any of
  // them.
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

  // Shows what has happened in the game, one event after the other, with animations.
  Routine Show(rules::ludo::Events events);

  // --- Turns ---
  // Shows whose turn it is: lights up this player's corner of the board and their pieces. A number below 0 switches all
  // lights off.
  void ActivatePlayer(int seat);
  void SetWinnerCam(int seat);
  // Gives the die to the player whose turn it is, with an animation. The die then gets the look that belongs to this
  // player.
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
  // For each corner of the Ludo board, the component that colours its lamps and pieces.
  std::vector<Ref<PlatformsColorHelper>> platforms_;
};

}  // namespace veloria
