#pragma once

namespace veloria {

// How a game ended and what it brought, as part of UIManager. The player's answer sets GameManager::skipPanel.
class GameEndPanels {
 public:
  void WinGame(int reward, int fee, int cupValue, int expValue, bool onlineMode, bool isDraw, bool isTicketFee,
               int piggyTicketAmount);
  void LoseGame(int cupValue, int expValue);
};

}  // namespace veloria
