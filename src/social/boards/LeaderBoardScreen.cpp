/*
 * Draws the ranking that LeaderBoard holds, together with the achievements of one selected player.
 * Awake subscribes to the events of LeaderBoard, which must therefore exist by then; shown leads
 * to Draw, while ticked refreshes just the time. A tap on an entry goes through GetProfile to
 * Select, which stores the rank and draws again, so that the entries can compare themselves with
 * it.
 */
#include "social/boards/LeaderBoardScreen.h"

#include "base/FindBy.h"
#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/text/RemainingTime.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "player/tournament/TournamentManager.h"
#include "social/boards/LeaderBoard.h"
#include "social/profile/ProfileHonours.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {

VELORIA_COMPONENT(UILeaderBoardItem)
VELORIA_COMPONENT(BoardList)
VELORIA_COMPONENT(LeaderBoardScreen)

namespace {

// Whether the best players in this ranking win the green badge, which marks verified players, for some days.
bool PaysInBadges(const std::string& board) { return board == "donate" || board == "souvenir_buyers"; }

// Rankings without an icon of their own, such as daily and weekly, get the cup.
const char* IconOf(const std::string& board) {
  static const std::map<std::string_view, const char*> icons = {
      {"donate", "icons/ticket-donate"}, {"prediction", "icons/star"},
      {"level", "icons/experience"},     {"visitor", "icons/visitors"},
      {"cups", "icons/medal"},           {"richest", "icons/ticket"},
      {"souvenir_buyers", "icons/gift"}, {"souvenir_city_like", "icons/city"}};
  const auto found = icons.find(board);
  return found == icons.end() ? "icons/cup" : found->second;
}

}  // namespace

// --- One player ---

void UILeaderBoardItem::Describe(Type& type) {
  VELORIA_FIELDS(UILeaderBoardItem, rank, score, scoreIcon);
  // SetData tests selected and rewardObject before using them; reward and rewardIcon are needed as
  // soon as rewardObject is set.
  VELORIA_OPTIONAL_FIELDS(UILeaderBoardItem, reward, rewardIcon, rewardObject, selected);
  VELORIA_OPERATIONS(UILeaderBoardItem, GetProfile);
}

void UILeaderBoardItem::SetData(const BoardItem& item) {
  rank_ = item.rank;
  const std::string& board = LeaderBoard::instance->currentBoard;
  const BoardPlayer& player = item.player;
  GetObject().Get<BasePlayer>().PlayerSetup(player.Seat(), {.vip = player.vip, .vipm = player.vipm});
  // Ranks count from 0, so the player with rank 0 is shown as 1.
  rank->text = std::to_string(item.rank + 1);
  score->text = board == "level" ? std::to_string(item.score) : FormatInteger(item.score);
  scoreIcon->picture = Picture::Named(IconOf(board));
  if (selected) selected->SetActive(LeaderBoardScreen::instance->Selected() == item.rank);
  if (!rewardObject) return;
  const bool inBadges = PaysInBadges(board);
  // Where badges are won, ticketReward is the number shown beside the badge. Elsewhere tickets go
  // before coins: 3 tickets and 5000 coins show 3 tickets, 0 tickets and 5000 coins show the
  // coins, and 0 of both hides the reward.
  const bool inTickets = inBadges || item.ticketReward > 0;
  const int amount = inTickets ? item.ticketReward : item.coinReward;
  rewardObject->SetActive(amount > 0);
  reward->text = inBadges ? std::to_string(amount) : FormatInteger(amount);
  rewardIcon->picture = Picture::Named(inBadges ? "icons/badge-green" : inTickets ? "icons/ticket" : "icons/coin");
}

void UILeaderBoardItem::GetProfile() { LeaderBoardScreen::instance->Select(rank_); }

// --- The screen ---

void LeaderBoardScreen::Describe(Type& type) {
  VELORIA_FIELDS(LeaderBoardScreen, podium, rows, userLeaderBoardItem, tabs, comingSoonPanel, comingSoonLabel, loading,
                 loadingLabel, timer, timerLbl, achievements, pointer, frame, noAchievements, noContent);
}

void LeaderBoardScreen::Awake() {
  for (const Ref<UILeaderBoardItem>& seat : podium) seat->GetObject().SetActive(false);
  userLeaderBoardItem->GetObject().SetActive(false);
  LeaderBoard& boards = *LeaderBoard::instance;
  boards.shown.Add(*this, [this] {
    selected_ = 0;
    // Needed for a stored ranking, too: it is shown without Wait::Over, although the notice of an
    // abandoned wait may still be visible.
    loading->SetActive(false);
    Draw();
  });
  const auto showTournament = [this] { tabs->Get("tournament").SetActive(TournamentManager::isTournamentRunning); };
  TournamentManager::changed.Add(*this, showTournament);
  showTournament();
  boards.ticked.Add(*this, [this] { ShowTime(); });
  boards.waiting.Add(*this, [this](LeaderBoard::Wait wait) {
    const bool isOffline = wait == LeaderBoard::Wait::Offline;
    loading->SetActive(wait != LeaderBoard::Wait::Over);
    loadingLabel->Set({.fa = isOffline ? "اینترنت را بررسی کنید" : "در حال ارتباط ...",
                       .en = isOffline ? "Check your internet" : "Connecting ..."});
  });
}

void LeaderBoardScreen::Update() {
  Object& view = tabs->FindAbove<ScrollRect>()->GetObject();
  view.SetSize({std::min(World::Get().view.x, tabs->Size().x), view.Size().y});
}

void LeaderBoardScreen::ShowClosed(int level) {
  const std::string needed = std::to_string(level + 1);
  if (level == -1) {
    comingSoonLabel->Set({.fa = "در دست تعمیر", .en = "Maintenance"});
  } else {
    comingSoonLabel->Set({.fa = "نیاز به سطح " + needed, .en = "Requires level " + needed});
  }
  comingSoonPanel->SetActive(true);
}

void LeaderBoardScreen::Select(int rank) {
  selected_ = rank;
  Draw();
}

void LeaderBoardScreen::ShowTab() {
  const std::string& board = LeaderBoard::instance->currentBoard;
  ScrollRect& view = *tabs->FindAbove<ScrollRect>();
  const float range = view.Range().x;
  for (Object* tab : tabs->Children()) {
    if (Object* mark = tab->Find("on")) mark->SetActive(tab->name == board);
    // Without a positive range there is nothing to scroll or to divide by, and shownTab_ stays
    // unchanged, so the next Draw tries again. Once it is set, redrawing the same ranking leaves
    // the player's own scrolling alone.
    if (tab->name != board || shownTab_ == board || range <= 0) continue;
    // The tab's distance from the middle of the view is added as a share of the range: with a
    // range of 400, a position of 0.25 and a tab 100 to the right, the new position is 0.5.
    const float way = tab->WorldRect().Center().x - view.GetObject().WorldRect().Center().x;
    view.SetHorizontalNormalizedPosition(Clamp01(view.NormalizedPosition().x + way / range));
    shownTab_ = board;
  }
}

void LeaderBoardScreen::Draw() {
  const LeaderBoard& boards = *LeaderBoard::instance;
  const Board& board = boards.Current();
  ShowTab();
  noContent->SetActive(board.items.empty());
  for (std::size_t i = 0; i < podium.size(); ++i) {
    const bool isTaken = i < board.items.size();
    podium[i]->GetObject().SetActive(isTaken);
    if (isTaken) podium[i]->SetData(board.items[i]);
  }
  // With 2 entries and 3 seats this is 2, so the list below gets an empty range instead of one
  // that starts past the end.
  const std::size_t first = std::min(podium.size(), board.items.size());
  // The exchange returns the former name and stores the new one, so the list starts from the top
  // for another ranking, but is reloaded in place after a tap on a player.
  const bool isOther = std::exchange(listed_, boards.currentBoard) != boards.currentBoard;
  rows->LoadData({board.items.begin() + static_cast<std::ptrdiff_t>(first), board.items.end()},
                 isOther ? Reload::FromStart : Reload::InPlace);

  userLeaderBoardItem->GetObject().SetActive(true);
  userLeaderBoardItem->SetData(board.Own(boards.currentBoard));
  ShowTime();
  ShowProfile();
}

void LeaderBoardScreen::ShowTime() {
  constexpr int late = 60;
  const int seconds = LeaderBoard::instance->Current().seconds;
  timer->SetActive(seconds > 0);
  timerLbl->text = GetTimeInString(seconds);
  timerLbl->color = seconds < late ? Color::Hex(0xFF9AA0) : Color::Hex(0xFFE9A8);
}

void LeaderBoardScreen::ShowProfile() {
  const Board& board = LeaderBoard::instance->Current();
  const BoardItem* item = FindBy(board.items, &BoardItem::rank, selected_);
  // The player whose achievements are shown. Anybody who isn't in the list can only be the player who uses this device.
  const BoardPlayer& player = item ? item->player : board.own;
  const bool showsCups = LeaderBoard::instance->currentBoard == "cups";
  const std::vector<int>& won = showsCups ? player.cups : player.achievements;
  if (showsCups) {
    ProfileHonours::ShowCups(*achievements, won);
  } else {
    ProfileHonours::ShowAchievements(*achievements, won);
  }
  // With an empty list and nothing won, the frame is hidden, and so is the notice about missing
  // achievements, which depends on the frame and is therefore set after it.
  frame->SetActive(!won.empty() || !board.items.empty());
  noAchievements->SetActive(won.empty() && frame->IsActive());
  // The rank serves as an index into podium, which relies on the first entries being sorted by
  // rank from 0. A negative rank would become a huge number and fail the comparison below.
  const auto seat = static_cast<std::size_t>(selected_);
  pointer->SetActive(item && seat < podium.size());
  if (pointer->IsActive()) pointer->SetPosition({podium[seat]->GetObject().Position().x, pointer->Position().y, 0});
}

}  // namespace veloria
