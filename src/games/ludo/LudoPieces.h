#pragma once

#include <vector>

#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"
#include "rules/ludo/Game.h"

namespace veloria {

class LudoNut;
class PlatformsColorHelper;
class PooledParticleManager;
class SpaceView;

// The pieces on a Ludo board, as part of ClassicLudoUIHelper: which piece stands where, which may move, and which one
// the player has tapped.
class LudoPieces {
 public:
  int corners = 4;  // how many corners the board has: 4 or 6
  Ref<SpaceView> view;
  Ref<Object> pieces;
  Ref<PooledParticleManager> effects;

  Event<int> OnNut;  // the player has chosen a piece that may move

  // Lets the player choose among the pieces that may move this many squares; their destinations are highlighted too.
  void ReadyNutsToPlay(int seat, const std::vector<int>& nuts, int moveAmount);
  void DisableLocalPlayerNutInteract();

  // The state of the game that the board shows now; the real game may already be a little further.
  const rules::ludo::Game& Shown() const { return shown_; }
  // Whether any piece has come home. Spectators can only bet as long as none has.
  bool CheckAnyWinNut() const;
  LudoNut& Nut(int seat, int nut) const;
  // The point on the board's surface at which a piece stands on this square; the rules number the squares.
  Vec3 PlaceOf(int seat, int nut, int place) const;

 protected:
  // Creates the pieces of the next seat.
  void AddNuts(int seat, const PlatformsColorHelper& platform);
  void ClearNuts();
  // The piece that stands on this square, other than `except`; null if there is none.
  LudoNut* FindNut(int place, const LudoNut* except) const;

  rules::ludo::Game shown_;
  std::vector<std::vector<Ref<LudoNut>>> nuts_;

 private:
  // Finds the piece of this seat that the player has selected by a tap.
  void Choose(int seat, const PointerEvent& event);
};

}  // namespace veloria
