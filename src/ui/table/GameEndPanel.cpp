#include "ui/table/GameEndPanel.h"

#include "app/GameManager.h"
#include "base/Numbers.h"
#include "engine/World.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(GameEndPanel)

namespace {

constexpr float countSeconds = 0.9f;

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
  StartRoutine(CountUp(result));
}

std::array<std::pair<const char*, GameEndPanel::Prize>, 4> GameEndPanel::Prizes(const Result& result) {
  return {{{"coins", result.coins}, {"exp", result.exp}, {"cups", result.cups}, {"tickets", result.tickets}}};
}

Routine GameEndPanel::CountUp(Result result) {
  for (float past = 0; past < countSeconds; past += Time::DeltaTime()) {
    Write(result, past / countSeconds);
    co_await NextFrame();
  }
  Write(result, 1);
}

void GameEndPanel::Write(const Result& result, float part) {
  for (const auto& [name, prize] : Prizes(result)) {
    const double value = part < 1 ? std::floor(static_cast<double>(prize.value) * part) : prize.value;
    GetObject().Get(name).Get("number").Get<Text>().text = "+" + FormatNumber(value, 0);
  }
}

void GameEndPanel::GoToMenu() { AudioManager::instance->PlayButtonClick(); }
void GameEndPanel::PlayAgain() { AudioManager::instance->PlayButtonClick(); }

}  // namespace veloria
