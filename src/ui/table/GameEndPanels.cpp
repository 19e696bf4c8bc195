/*
 * Opens the panel for a won or lost game and gives it the prizes together with what VIP adds. A
 * draw uses the panel of a win under another title.
 */
#include "ui/table/GameEndPanels.h"

#include "app/GameManager.h"
#include "shop/VipManager.h"
#include "ui/UIManager.h"
#include "ui/table/GameEndPanel.h"

namespace veloria {

namespace {

GameEndPanel& Open(Panel::Place place) {
  UIManager& ui = *UIManager::instance;
  const Ref<Object>& panel = ui.panels.at(place);
  panel->SetActive(true);
  ui.activePanel = panel;
  return panel->Get<GameEndPanel>();
}

// What VIP adds, by one of the manager's rules.
int Bonus(int (VipManager::*rule)(int) const, int value) {
  // Without a VipManager the bonus is 0, which also hides the VIP label of the box.
  return VipManager::instance ? (*VipManager::instance.*rule)(value) : 0;
}

}  // namespace

void GameEndPanels::WinGame(int reward, int fee, int cupValue, int expValue, bool onlineMode, bool isDraw,
                            bool isTicketFee, int piggyTicketAmount) {
  GameEndPanel& panel = Open(Panel::Win);
  if (isDraw) {
    panel.SetTitle("مساوی شد", "It's a draw");
  } else {
    panel.SetTitle("پیروز شدید!", "You won!");
  }
  // Online games bring no VIP coins. Otherwise the bonus follows from the reward, or from the fee
  // if the reward is 0.
  const int vipCoins = onlineMode ? 0 : Bonus(&VipManager::GetVipCoin, reward == 0 ? fee : reward);
  panel.Show({.coins = {reward, vipCoins},
              .exp = {expValue, Bonus(&VipManager::GetVipXp, expValue)},
              .cups = {cupValue, Bonus(&VipManager::GetVipCup, cupValue), cupValue > 0},
              .tickets = {piggyTicketAmount, 0, piggyTicketAmount > 0},
              .paysTickets = onlineMode && isTicketFee});
}

void GameEndPanels::LoseGame(int, int expValue) {
  // Experience is the only prize shown after a loss, so an online loss without any opens no panel.
  if (GameManager::instance->IsOnline() && expValue == 0) return;
  Open(Panel::Lose)
      .Show({.coins = {0, 0, false},
             .exp = {expValue, Bonus(&VipManager::GetVipXp, expValue)},
             .cups = {0, 0, false},
             .tickets = {0, 0, false}});
}

}  // namespace veloria
