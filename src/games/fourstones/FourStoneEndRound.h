#pragma once

#include "engine/Component.h"
#include "rules/fourstones/Game.h"

namespace veloria {

// The result of a round: what each side has won, and what it counts.
class FourStoneEndRound : public Component {
 public:
  Ref<Object> ours;
  Ref<Object> theirs;

  // Shows it for some seconds, or until the player taps it away.
  Routine Show(rules::fourstones::Won own, rules::fourstones::Won other);
  void Close() { GetObject().SetActive(false); }

  static void Describe(Type& type);

 private:
  static void InitEndRound(Object& half, rules::fourstones::Won won);
};

}  // namespace veloria
