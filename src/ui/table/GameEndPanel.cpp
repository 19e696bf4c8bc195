/*
 * Fills the panel with the prizes of a game and animates them. Show sets the boxes and VIP labels,
 * which don't change any more, and then starts CountUp, which first runs the numbers up through
 * Write and then the level bar through ShowLevel.
 */
#include "ui/table/GameEndPanel.h"

#include "app/GameManager.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Bar.h"
#include "engine/ui/Translation.h"
#include "progression/ExpManager.h"
#include "ui/UIManager.h"

namespace veloria {

VELORIA_COMPONENT(GameEndPanel)

namespace {

constexpr float countSeconds = 0.9f;
constexpr float barSeconds = 0.6f;

}  // namespace

void GameEndPanel::Describe(Type& type) {
  type.Operation("PlayAgain", &GameEndPanel::PlayAgain);
  type.Operation("GoToMenu", &GameEndPanel::GoToMenu);
}

void GameEndPanel::SetTitle(const std::string& fa, const std::string& en) {
  GetObject().Get("title").Get<Translation>().Set(fa, en);
}

void GameEndPanel::Show(const Result& result) {
  for (const auto& [name, prize] : Prizes(result)) {
    Object& box = GetObject().Get(name);
    box.SetActive(prize.isShown);
    Object& vip = box.Get("vip");
    vip.SetActive(prize.vip > 0);
    vip.Get("label").Get<Text>().text = "VIP +" + FormatInteger(prize.vip);
  }
  if (result.paysTickets) {
    Object& box = GetObject().Get("coins");
    box.Get("icon").Get<Image>().picture = Picture::Named("icons/ticket");
    box.Get("caption").Get<Translation>().Set("بلیت", "Tickets");
  }
  // Shows the level as it was before the game, while the numbers are still counting.
  ShowLevel(0);
  StartRoutine(CountUp(result));
}

// Show and Write both go through this list, so they agree on which prize belongs to which box.
std::array<std::pair<const char*, GameEndPanel::Prize>, 4> GameEndPanel::Prizes(const Result& result) {
  return {{{"coins", result.coins}, {"exp", result.exp}, {"cups", result.cups}, {"tickets", result.tickets}}};
}

// Takes a copy of the result, since the routine runs on for many frames after Show has returned.
Routine GameEndPanel::CountUp(Result result) {
  for (float past = 0; past < countSeconds; past += Time::DeltaTime()) {
    Write(result, past / countSeconds);
    co_await NextFrame();
  }
  // The last frame of the loop stays short of the full time, so the exact values are written once
  // more.
  Write(result, 1);
  // The bar includes the VIP points, although the number in the box counts only up to the plain
  // value.
  const int gained = result.exp.value + result.exp.vip;
  for (float past = 0; past < barSeconds; past += Time::DeltaTime()) {
    ShowLevel(static_cast<int>(static_cast<float>(gained) * past / barSeconds));
    co_await NextFrame();
  }
  ShowLevel(gained);
}

// Adds the gain to CurrentExp, which therefore must not contain it yet while the bar runs. The bar
// ends at the present level: with 80 points before, 50 gained and 100 needed, it shows 100 / 100
// and the text announces the next level.
void GameEndPanel::ShowLevel(int gained) {
  const ExpManager& levels = *ExpManager::instance;
  const int before = levels.CurrentExp();
  const int full = levels.CurrentLvl().maxValue;
  const int now = std::min(before + gained, full);
  Object& row = GetObject().Get("level");
  const auto show = [&](const char* name, int value) {
    Bar& bar = row.Get(name).Get<Bar>();
    bar.maximum = static_cast<float>(full);
    bar.Set(static_cast<float>(value));
  };
  show("before", before);
  show("gained", now);
  row.Get("progress").Get<Text>().text = FormatInteger(now) + " / " + FormatInteger(full);
  const int level = GameManager::instance->Level();
  const std::string present = std::to_string(level);
  const std::string next = std::to_string(level + 1);
  row.Get("levelText").Get<Translation>().Set("سطح " + present, "Level " + present);
  Translation& missing = row.Get("missing").Get<Translation>();
  if (now < full) {
    const std::string points = FormatInteger(full - now);
    missing.Set(points + " امتیاز تا سطح " + next, points + " points to level " + next);
  } else {
    missing.Set("به سطح " + next + " رسیدید!", "You reach level " + next + "!");
  }
}

void GameEndPanel::Write(const Result& result, float part) {
  for (const auto& [name, prize] : Prizes(result)) {
    // Rounds down on the way: halfway to 25 shows +12. The end takes the value itself.
    const double value = part < 1 ? std::floor(static_cast<double>(prize.value) * part) : prize.value;
    GetObject().Get(name).Get("number").Get<Text>().text = "+" + FormatNumber(value, 0);
  }
}

void GameEndPanel::GoToMenu() {
  UIManager::instance->GoToMainMenu();
  GameManager::instance->SkipPanel();
}

void GameEndPanel::PlayAgain() {
  UIManager::instance->OpenPanel(UIManager::instance->gameMode);
  GameManager::instance->SkipPanel();
  GameManager::instance->PlayAgain();
}

}  // namespace veloria
