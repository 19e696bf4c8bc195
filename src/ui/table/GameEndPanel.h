#pragma once

#include <array>
#include <string>
#include <utility>

#include "engine/Component.h"

namespace veloria {

// The result of a game: who played, the score, and what it has brought. Numbers count up when it opens.
class GameEndPanel : public Component {
 public:
  struct Prize {
    int value = 0;
    int vip = 0;  // what VIP adds to it
    bool isShown = true;
  };
  struct Result {
    Prize coins;
    Prize exp;
    Prize cups;
    Prize tickets;             // for the piggy bank
    bool paysTickets = false;  // instead of coins
  };

  void Show(const Result& result);
  void SetTitle(const std::string& fa, const std::string& en);

  void PlayAgain();
  void GoToMenu();
  static void Describe(Type& type);

 private:
  // With the names of their boxes.
  static std::array<std::pair<const char*, Prize>, 4> Prizes(const Result& result);
  Routine CountUp(Result result);
  // The bar of the level, with the gained part behind what was there before.
  void ShowLevel(int gained);
  void Write(const Result& result, float part);
};

}  // namespace veloria
