#pragma once

namespace veloria {

// What only adorns a place, such as drifting dust or a swinging lantern, costs computing time with each frame that
// shows a change. So all of it moves in every second or third frame alone, and comes to rest some seconds after the
// player has last touched the game. `Particles` and `Animation` do this if their field `lives` is set; other code asks
// here.
class DecorationPace {
 public:
  // Lets everything live for some seconds more. `Input` calls this at each touch, and ornaments do when they appear.
  static void Wake();
  static bool IsAtRest();
  // By how many seconds ornaments move on in this frame; 0 in every second frame. Calm ones, which move slowly, only do
  // so in every third frame.
  static float Step(bool isCalm = false);
};

}  // namespace veloria
