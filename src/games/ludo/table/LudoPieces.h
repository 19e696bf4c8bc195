#pragma once

#include <vector>

#include "engine/input/Pointer.h"
#include "engine/ui/Event.h"
#include "games/ludo/rules/Game.h"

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

  Event<int> OnNut;  // raised when the player has chosen the piece that they want to move

  // Lets the player choose which piece to move. `nuts` are the pieces that can move, and `moveAmount` is the number on
  // the die. The squares that these pieces would reach are highlighted.
  void ReadyNutsToPlay(int seat, const std::vector<int>& nuts, int moveAmount);
  void DisableLocalPlayerNutInteract();

  // The state of the game as the player sees it on the board. The game itself may already be further, because
  // animations take time.
  const rules::ludo::Game& Shown() const { return shown_; }
  // Whether any piece has reached the end of its way. From then on, spectators can no longer bet on the winner.
  bool CheckAnyWinNut() const;
  LudoNut& Nut(int seat, int nut) const;
  // The position on the three-dimensional board at which a piece stands. `place` is the number that its square has in
  // the rules.
  Vec3 PlaceOf(int seat, int nut, int place) const;

 protected:
  // Creates the pieces of the player on this seat. Must be called for all seats in their order.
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
