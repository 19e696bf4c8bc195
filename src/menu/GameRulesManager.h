#pragma once

#include "engine/Component.h"

namespace veloria {

class ScrollRect;
class Translation;

// Shows the rules of the game, and has them accepted before a player goes on whenever they have changed.
class GameRulesManager : public Component {
 public:
  static inline Ref<GameRulesManager> instance;

  // Where they need no consent they count as accepted, unseen.
  void ShowRules();
  // At the start: asks for consent when the version has changed. Newcomers are left alone.
  void CheckRules();
  // Also while they are on their way.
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
  Ref<Object> check_;       // the tick
  Ref<Object> checkPanel_;  // the box to tick, while the rules are not accepted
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
