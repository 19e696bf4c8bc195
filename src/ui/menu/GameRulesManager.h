#pragma once

#include "ui/Panels.h"

namespace veloria {

class ScrollRect;
class Translation;

// Shows the terms for using the game. When they have changed, the player must accept them before they can play on.
class GameRulesManager : public Component, public BackListener {
 public:
  static inline Ref<GameRulesManager> instance;

  // Loads the terms for using the game and shows them. In editions for foreign app stores they aren't shown, and count
  // as accepted.
  void ShowRules();
  // Called at the start. If the terms for using the game have changed, the player must accept them. New players aren't
  // asked.
  void CheckRules();
  // Whether the terms for using the game are shown, or are still being loaded.
  bool IsOpen() const { return isOpen_; }

  // Ignores the back key, because the player can't play on before they have accepted the terms.
  void OnBack() override {}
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
  Ref<Object> check_;       // the check mark that shows that the player accepts the terms
  Ref<Object> checkPanel_;  // the check box with which the player accepts the terms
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
