/*
 * Lets a clan's creator divide a season's prize and send the result to the server.
 * `ClanSeasonBank::shares` is the working copy: the list shows copies of its entries, joined with
 * the members by client id. Choosing a row hands a copy to the editor, which writes it back only
 * on saving and then has the bank redraw. The whole prize must be given out, and the player must
 * confirm, before `ClanPurse::Share` is called.
 */
#include "social/clans/ClanSeasonBank.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Toggle.h"
#include "player/clans/ClanPurse.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClansManager.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ClanSeasonBankMemberObj)
VELORIA_COMPONENT(ClanSeasonBankList)
VELORIA_COMPONENT(ClanSeasonBank)
VELORIA_COMPONENT(ClanShareEditor)

// --- A member ---

void ClanSeasonBankMemberObj::Describe(Type& type) {
  VELORIA_FIELDS(ClanSeasonBankMemberObj, donate, clanScore, coinText, ticketText);
  VELORIA_OPERATIONS(ClanSeasonBankMemberObj, Select);
}

void ClanSeasonBankMemberObj::SetData(const Row& row) {
  // Rows are pooled, so one object can show different members in turn; `Select` passes on the id
  // set last.
  id_ = row.share.clientId;
  GetObject().Get<BasePlayer>().PlayerSetup(row.member.Seat(), {});
  donate->text = UIManager::SetNut(row.member.data.donate);
  clanScore->text = UIManager::SetNut(row.member.data.score);
  coinText->text = UIManager::SetNut(row.share.coin);
  ticketText->text = UIManager::SetNut(row.share.ticket);
}

void ClanSeasonBankMemberObj::Select() { ClanSeasonBank::instance->SelectClanSeasonBankMember(id_); }

// --- The bank ---

void ClanSeasonBank::Describe(Type& type) {
  VELORIA_FIELDS(ClanSeasonBank, members, remainedCoinText, remainedTicketText);
  VELORIA_OPERATIONS(ClanSeasonBank, SubmitAllRewards);
}

// Updates the list of the clan's members while the window for sharing the prize is open, because members may leave the
// clan.
void ClanSeasonBank::Awake() {
  Clans::changed.Add(*this, [this] {
    if (GetObject().IsActive()) OnEnable();
  });
}

// Shows how the clan's prize is divided among its members. What the player has entered earlier stays, unless the prize
// or the members have changed.
void ClanSeasonBank::OnEnable() {
  const ClanSeasonRewards* reward = ClanSeason::OwnReward();
  if (!reward) return;
  // Compares the ids in any order: shares for A, B, C still fit members C, A, B, but no longer fit
  // A and C after B has left.
  const bool isForAll = std::ranges::is_permutation(shares.shares, Clans::Own().membersData, {},
                                                    &SeasonShares::Share::clientId, &MemberData::clientId);
  // A rebuild drops everything entered so far, so it happens only for a new season, another prize
  // or other members.
  if (season_ != ClanSeason::endDate || !shares.AreOf(*reward) || !isForAll) {
    shares = SeasonShares(*reward, Clans::Own().membersData);
    season_ = ClanSeason::endDate;
  }
  ShowClanSeasonBank();
}

void ClanSeasonBank::ShowClanSeasonBank() {
  std::vector<ClanSeasonBankMemberObj::Row> rows;
  for (const ClansMember& member : MembersOf(Clans::Own())) {
    const auto share = std::ranges::find(shares.shares, member.data.clientId, &SeasonShares::Share::clientId);
    // Rows follow the order of `MembersOf`; a member without a share is left out.
    if (share != shares.shares.end()) rows.push_back({member, *share});
  }
  members->LoadData(std::move(rows), Reload::InPlace);
  remainedCoinText->text = UIManager::SetNut(shares.RemainCoin());
  remainedTicketText->text = UIManager::SetNut(shares.RemainTicket());
}

void ClanSeasonBank::SelectClanSeasonBankMember(const std::string& id) {
  for (const ClanSeasonBankMemberObj::Row& shown : members->GetData()) {
    if (shown.share.clientId != id) continue;
    // The member's row in the list is copied, because the panel that opens here may rebuild this list.
    const ClanSeasonBankMemberObj::Row row = shown;
    Panels::Page<ClanShareEditor>("clans/share").Open(row.member, row.share);
    return ClansManager::instance->OpenPage("share");
  }
}

void ClanSeasonBank::SubmitAllRewards() {
  if (!shares.IsWhole()) {
    return Tell({.fa = "لطفاً تمامی جوایز را پخش کنید", .en = "Please distribute all rewards"});
  }
  PopupManager::Ask(areYouSure, [this] { GenerateClanSeasonRewards(); });
}

void ClanSeasonBank::GenerateClanSeasonRewards() {
  // The window may be gone when the reply comes, hence the `Ref`; a settled result is still stored
  // in the clan's data then.
  const auto tell = [self = Ref<ClanSeasonBank>(this)](Trades::State state, const std::string& word) {
    if (state == Trades::State::Open) {
      return Tell({.fa = "ارتباط ضعیف است. جوایز به‌زودی ارسال می‌شود.",
                   .en = "The connection is weak. The rewards will be sent soon."});
    }
    // If the server has refused to share the prize, another function tells the player, so no message is needed here.
    if (state == Trades::State::Refused && word != "nothing to share") return;
    // A refusal with "nothing to share" gets this far as well: the prize went out earlier, so it
    // ends like a success, but with the second message.
    const bool isShared = word == "gift ok";
    Tell(isShared ? Words{.fa = "جوایز ارسال شد", .en = "Rewards have been sent to players"}
                  : Words{.fa = "جوایز قبلاً ارسال شده است", .en = "Rewards have already been sent to players"});
    // Set before the event, so that listeners see it. This window is still open at that point, so
    // its own handler from `Awake` can run too.
    Clans::data.myClanData.seasonRewardReceived = true;
    Clans::changed.Invoke();
    if (self) UIManager::instance->ClosePanel(self->GetObject());
  };
  ClanPurse::Share(shares.Write(), WhileLoading(tell));
}

// --- The editor ---

void ClanShareEditor::Describe(Type& type) {
  VELORIA_FIELDS(ClanShareEditor, rewardCoinText, rewardTicketText, remainedRewardPanelCoinText,
                 remainedRewardPanelTicketText, steps);
  VELORIA_OPERATIONS(ClanShareEditor, IncreaseCoinReward, DecreaseCoinReward, IncreaseTicketReward,
                     DecreaseTicketReward, SetRewardX, SetReward);
}

void ClanShareEditor::Open(const ClansMember& member, const SeasonShares::Share& share) {
  GetObject().Get<BasePlayer>().PlayerSetup(member.Seat(), {});
  share_ = share;
  remainCoin_ = ClanSeasonBank::instance->shares.RemainCoin();
  remainTicket_ = ClanSeasonBank::instance->shares.RemainTicket();
  // The step chosen last time is kept; this call only makes the toggles show it.
  SetRewardX(step_);
  Redraw();
}

void ClanShareEditor::Redraw() {
  rewardCoinText->text = UIManager::SetNut(share_.coin);
  rewardTicketText->text = UIManager::SetNut(share_.ticket);
  remainedRewardPanelCoinText->text = UIManager::SetNut(remainCoin_);
  remainedRewardPanelTicketText->text = UIManager::SetNut(remainTicket_);
}

namespace {

// Moves up to one step from the remainder to the share, and their sum stays the same. With 250
// left and a step of 1000, all 250 move; with nothing left, none do. `step` must not be negative.
void Give(int& remain, int& share, int step) {
  const int moved = std::clamp(remain, 0, step);
  remain -= moved;
  share += moved;
}

// The reverse of `Give`, limited by what the member has: a share of 250 and a step of 1000 give
// back 250, so a share that starts at zero or more never turns negative.
void TakeBack(int& remain, int& share, int step) {
  const int moved = std::min(share, step);
  remain += moved;
  share -= moved;
}

}  // namespace

void ClanShareEditor::IncreaseCoinReward() {
  Give(remainCoin_, share_.coin, step_);
  PlaySound(AudioManager::instance->buttonClickUp);
  Redraw();
}

void ClanShareEditor::DecreaseCoinReward() {
  TakeBack(remainCoin_, share_.coin, step_);
  PlaySound(AudioManager::instance->buttonClickDown);
  Redraw();
}

void ClanShareEditor::IncreaseTicketReward() {
  Give(remainTicket_, share_.ticket, step_);
  PlaySound(AudioManager::instance->buttonClickUp);
  Redraw();
}

void ClanShareEditor::DecreaseTicketReward() {
  TakeBack(remainTicket_, share_.ticket, step_);
  PlaySound(AudioManager::instance->buttonClickDown);
  Redraw();
}

void ClanShareEditor::SetRewardX(int val) {
  // In the order of the toggles in `steps`, which may therefore hold at most three. Another value
  // would still become the step, but no toggle would be on.
  constexpr int known[] = {100, 1000, 10000};
  step_ = val;
  for (std::size_t i = 0; i < steps.size(); ++i) steps[i]->SetSilently(known[i] == val);
}

void ClanShareEditor::SetReward() {
  ClanSeasonBank& bank = *ClanSeasonBank::instance;
  // Searched by id again, because the bank may have rebuilt its shares while the panel was open.
  // If the member is gone, the entry is dropped.
  const auto share = std::ranges::find(bank.shares.shares, share_.clientId, &SeasonShares::Share::clientId);
  if (share != bank.shares.shares.end()) *share = share_;
  UIManager::instance->ClosePanel(GetObject());
  bank.ShowClanSeasonBank();
}

}  // namespace veloria
