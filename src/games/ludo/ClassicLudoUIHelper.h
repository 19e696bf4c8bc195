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

// What can be heard of a board.
enum class LudoSound { Roll, Six, NoMove, Step, Home, Hit, End, Happy };

// A Ludo board as it is seen: the wooden thing itself, the pieces, the die, lights and camera. It shows what the rules
// tell of a game, wherever that is played, and tells what the player touches. He has seat 0 and the near left corner;
// the others follow round the board.
class ClassicLudoUIHelper : public Component, public LudoPieces {
 public:
  float hopDuration = 0.15f;
  float hitNutMoveDelay = 0.25f;       // an attack's run-up
  float endPanelDelay = 2;             // how long the winner is admired before his last piece comes home
  bool playNutCreateSequence = false;  // new pieces fly to their yards one by one
  float nutInstantiateMoveDuration = 0.5f;
  float extraDelayBetweenNuts = 1;

  // --- What happens on it ---
  Event<> OnRoll;                    // the die was tapped
  Callback<LudoSound, int> OnSound;  // the number says which one of several; -1: any
  Ref<DiceBoardHelper> dice;
  Ref<LudoCameraManager> cameraManager;

  void InitializeLudoBoard(const VisualData& look);

  // Sets a game up as it stands.
  void FillNuts(const rules::ludo::Game& game);
  // The same for a new game, whose pieces may have to fly in first.
  Routine CreateNuts(rules::ludo::Game game);
  // Takes everything off the board.
  void Reset();

  // Shows what happened, in its order, each thing with its time.
  Routine Show(rules::ludo::Events events);

  // --- Turns ---
  // Lights a seat's corner and its pieces; nobody's below 0.
  void ActivatePlayer(int seat);
  void SetWinnerCam(int seat);
  // The die changes hands, and takes the look of the next one's.
  Routine PassDice(int seat, int diceId);
  // The same at once.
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
  // The last piece that a seat or its team needs is on its way into the safe house.
  bool IsWinning(const rules::ludo::NutMoved& move) const;
  void Sound(LudoSound sound, int index = -1) const { OnSound.Call(sound, index); }

  Ref<Model> face_;
  Ref<Model> plinth_;
  Ref<Object> lamps_;
  std::vector<Ref<PlatformsColorHelper>> platforms_;  // by corner
};

}  // namespace veloria
