/*
 * Fills the Shelem table's panels for bidding, for the points of the present hand and for the list
 * of played hands. A bid comes in through `SetObligation` and goes on to the function stored in
 * `setObligation`. The countdown is a routine whose handle stays in `waiting_`, so that a new turn
 * or a closed bidding panel can end it. `AddScoreItem` and `ClearScores` share `rounds_`, which
 * has to match the rows in the list.
 */
#include "games/shelem/table/ShelemUiHelper.h"

#include <cmath>

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "games/rules/Pauses.h"
#include "games/table/Player.h"
#include "games/table/TableView.h"
#include "ui/lists/scrolling/ScrollRectUtil.h"
#include "ui/seats/BasePlayer.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

using namespace rules::shelem;

VELORIA_COMPONENT(ShelemUiHelper)

namespace {

constexpr Color obligateColor = Color::Hex(0x1B2350);
constexpr Color passColor = Color::Hex(0x7D6636);
constexpr Color shelemColor = Color::Hex(0xA94F0A);
constexpr Color ownColor = Color::Hex(0x8FF3E6);
constexpr Color otherColor = Color::Hex(0xFFB3B8);

}  // namespace

void ShelemUiHelper::Describe(Type& type) {
  VELORIA_FIELDS(ShelemUiHelper, obligationPanel, obligationItems, timer, timerText, currentScoreAText,
                 currentScoreBText, obligateScoreAText, obligateScoreBText, endRoundPanel, endRoundPlayers,
                 scoreItemScroller, scoreItemGrid, totalScoreAText, totalScoreBText, varianceText);
  VELORIA_OPERATIONS(ShelemUiHelper, SetObligation, OnClickResultPanel);
}

// --- The bidding ---

void ShelemUiHelper::SetAvailableObligate(int highest) {
  // After a bid of 120, the buttons 100 to 120 are disabled and 125 to 160 enabled. The loop ends
  // before 165, so it never disables the highest bid.
  for (int value = 100; value <= 160; value += 5) {
    obligationItems->Get(std::to_string(value)).Get<Button>().interactable = value > highest;
  }
  obligationPanel->SetActive(true);
}

void ShelemUiHelper::HideObligationPanel() {
  obligationPanel->SetActive(false);
  // A stopped routine doesn't reach its own last line, which hides the timer, so the timer is
  // hidden here too.
  waiting_.Stop();
  timer->GetObject().Parent()->SetActive(false);
}

void ShelemUiHelper::StartTimer(float seconds) {
  // Without this, the countdown of the previous turn would go on writing to the same picture and
  // text.
  waiting_.Stop();
  timer->GetObject().Parent()->SetActive(true);
  waiting_ = StartRoutine(ObligateUIWaitFunction(seconds));
}

Routine ShelemUiHelper::ObligateUIWaitFunction(float seconds) {
  // With 2.5 of 10 seconds left, the picture is filled to 0.25 and the text says 3. Rounding up
  // keeps the text from showing 0 while time is left. If `seconds` is 0, the loop is skipped, and
  // nothing is divided by it.
  for (float left = seconds; left > 0; left -= Time::DeltaTime()) {
    timer->fillAmount = left / seconds;
    timerText->text = std::to_string(static_cast<int>(std::ceil(left)));
    co_await NextFrame();
  }
  // The server still takes a bid for a moment, because the player's last one may be on its way.
  timer->GetObject().Parent()->SetActive(false);
}

void ShelemUiHelper::SetObligation(int value) {
  // Calling an empty `std::function` would throw, so a bid is dropped as long as no function is
  // set.
  if (setObligation) setObligation(value);
}

void ShelemUiHelper::ShowCurrentObligate(BasePlayer& player, int value, bool playAudio) const {
  using Type = BasePlayer::ObligateType;
  const Type type = value == 0 ? Type::Pass : value == shelemBid ? Type::Shelem : Type::Obligate;
  player.ChooseObligate(type, value,
                        type == Type::Pass     ? passColor
                        : type == Type::Shelem ? shelemColor
                                               : obligateColor,
                        playAudio);
}

// --- The hand ---

void ShelemUiHelper::SetCurrentRoundScore(int scoreA, int scoreB) {
  currentScoreAText->text = std::to_string(scoreA);
  currentScoreBText->text = std::to_string(scoreB);
}

void ShelemUiHelper::ShowObligateScore(std::optional<bool> isOurs, int value) {
  // An empty `isOurs` equals neither true nor false, so both texts are hidden during the bidding.
  obligateScoreAText->GetObject().SetActive(isOurs == true);
  obligateScoreBText->GetObject().SetActive(isOurs == false);
  obligateScoreAText->text = obligateScoreBText->text = " / " + std::to_string(value);
}

// --- The list of hands ---

void ShelemUiHelper::SetPlayers(const TableView& table) {
  for (const int seat : table.Seats()) {
    const Player& player = table.Seat(seat);
    // `index` counts from 0 but the places from 1, so index 0 fills "player01".
    endRoundPlayers->Get("player0" + std::to_string(player.index + 1)).Get<BasePlayer>().ShowLike(*player.basePlayer);
  }
}

void ShelemUiHelper::SetTotalScore(int scoreA, int scoreB) {
  totalScoreAText->text = std::to_string(scoreA);
  totalScoreBText->text = std::to_string(scoreB);
  const std::string variance = std::to_string(std::abs(scoreA - scoreB));
  varianceText->Set({.fa = "اختلاف امتیاز: " + variance, .en = "Difference: " + variance});
}

void ShelemUiHelper::AddScoreItem(const HandEnded& hand, int ownTeam) {
  // Both arrays in `hand` are indexed by team. If `ownTeam` is 1, column A gets `taken[1]` and
  // column B `taken[0]`.
  const std::size_t own = static_cast<std::size_t>(ownTeam);
  const int result = hand.results[static_cast<std::size_t>(hand.team)];
  Object& row = Instantiate("tables/shelem-score", scoreItemGrid.Get());
  const auto write = [&](const char* name, const std::string& text) -> Text& {
    Text& label = row.Get(name).Get<Text>();
    label.text = text;
    return label;
  };
  write("round", std::to_string(++rounds_));
  write("scoreA", std::to_string(hand.taken[own]));
  write("scoreB", std::to_string(hand.taken[1 - own]));
  write(hand.team == ownTeam ? "bidA" : "bidB", " / " + std::to_string(hand.bid)).GetObject().SetActive(true);
  // The result belongs to the team that made the bid, so its colour tells whose it is, and a
  // negative one marks the bid as missed.
  write("result", std::to_string(result)).color = hand.team == ownTeam ? ownColor : otherColor;
  if (result < 0) row.Get("missed").SetActive(true);
}

void ShelemUiHelper::ClearScores() {
  scoreItemGrid->DestroyChildren();
  // The next row is numbered 1 again, because `AddScoreItem` increases the number before writing
  // it.
  rounds_ = 0;
  SetTotalScore(0, 0);
}

Routine ShelemUiHelper::ShowEndRound() {
  if (!endRoundPanel->IsActive()) OnClickResultPanel();
  co_await SecondsOr(rules::pauses::shelemScoresAreSeen, [this] { return !endRoundPanel->IsActive(); });
  // `OnClickResultPanel` toggles the panel. If the player has already closed it, another call
  // would open it again.
  if (endRoundPanel->IsActive()) OnClickResultPanel();
}

void ShelemUiHelper::OnClickResultPanel() {
  AudioManager& audio = *AudioManager::instance;
  const bool opens = !endRoundPanel->IsActive();
  endRoundPanel->SetActive(opens);
  audio.PlayBackAudioEffect(opens ? audio.buttonClickDown : audio.back);
  if (opens) StartRoutine(StartEndPanelScroll());
}

Routine ShelemUiHelper::StartEndPanelScroll() {
  // The rows of the list get their positions only at the end of the frame, so scrolling has to wait for the next one.
  co_await NextFrame();
  scoreItemScroller->SetVerticalNormalizedPosition(1);
  // Without anything to scroll, the routine ends before it asks for the last row.
  if (scoreItemScroller->Range().y <= 0) co_return;
  Object& last = *scoreItemGrid->Children().back();
  co_await ScrollRectUtil::FocusOnItemCoroutine(scoreItemScroller, last, 2);
}

}  // namespace veloria
