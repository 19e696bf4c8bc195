#pragma once

#include "engine/Component.h"

namespace veloria {

class ScrollRect;
class Translation;

// Shows the rules of the game. When they have changed, the player must accept them before going on.
class GameRulesManager : public Component {
 public:
  static inline Ref<GameRulesManager> instance;

  // Shows the rules of the game. If they don't need the player's consent, they aren't shown and count as accepted.
  void ShowRules();
  // Called at the start. Asks for consent if the version of the rules has changed. New players aren't asked.
  void CheckRules();
  // Whether the rules are shown, or are still being loaded.
  bool IsOpen() const { return isOpen_; }

  void Awake() override { instance = this; }
  void Update() override;
  static void Describe(Type& type);

 private:
  void Open();
  void MoveToTop();
  void MoveToBottom() { goesToBottom_ = true; }
  void Check();
  void AcceptRules();
  void Accept();

  Ref<Object> panel_;
  Ref<Object> check_;       // the tick that shows that the player accepts the rules
  Ref<Object> checkPanel_;  // the box that the player ticks to accept the rules
  Ref<Translation> ruleTxt_;
  Ref<ScrollRect> scroller_;
  Ref<Object> bottomScrollerBtn_;
  float speed_ = 5;
  bool isOpen_ = false;
  bool hasGameRule_ = false;
  bool isOnTop_ = false;
  bool goesToBottom_ = false;
};

}  // namespace veloria
