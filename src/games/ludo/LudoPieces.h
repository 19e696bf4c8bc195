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

// The pieces on a Ludo board, as part of ClassicLudoUIHelper: who stands where, which may move, and which one the
// player means.
class LudoPieces {
 public:
  int corners = 4;  // of the board, or 6
  Ref<SpaceView> view;
  Ref<Object> pieces;
  Ref<PooledParticleManager> effects;

  Event<int> OnNut;  // a piece that may move was chosen

  // Lets the player choose among pieces that may move so far; their destinations shine too.
  void ReadyNutsToPlay(int seat, const std::vector<int>& nuts, int moveAmount);
  void DisableLocalPlayerNutInteract();

  // The game as the board shows it; it stays a little behind the real one.
  const rules::ludo::Game& Shown() const { return shown_; }
  // Whether any piece is home. Until then spectators may bet.
  bool CheckAnyWinNut() const;
  LudoNut& Nut(int seat, int nut) const;
  // Where a piece stands when it is on this place.
  Vec3 PlaceOf(int seat, int nut, int place) const;

 protected:
  // The next seat's pieces.
  void AddNuts(int seat, const PlatformsColorHelper& platform);
  void ClearNuts();
  // Who stands there, but for this one.
  LudoNut* FindNut(int place, const LudoNut* except) const;

  rules::ludo::Game shown_;
  std::vector<std::vector<Ref<LudoNut>>> nuts_;

 private:
  // Among this seat's pieces.
  void Choose(int seat, const PointerEvent& event);
};

}  // namespace veloria
