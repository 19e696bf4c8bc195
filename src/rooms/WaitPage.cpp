#include "rooms/WaitPage.h"

#include "base/Trim.h"
#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "engine/ui/Translation.h"
#include "rooms/OnlineUIHelper.h"
#include "ui/widgets/LongWait.h"

namespace veloria {

VELORIA_COMPONENT(WaitPage)

namespace {

constexpr double roundTime = 2;  // seconds in which the ring on the waiting page fills once
constexpr Color lit = Color::Hex(0xF8CB52), unlit = Color::Hex(0x2F4A7A);

// Splits a text into its first line and the rest.
std::pair<std::string, std::string> Split(std::string_view text) {
  const std::size_t line = std::min(text.find('\n'), text.size());
  return {std::string(Trim(text.substr(0, line))), std::string(Trim(text.substr(line)))};
}

}  // namespace

void WaitPage::Describe(Type& type) { VELORIA_FIELDS(WaitPage, title, text, sign, ring, speed, arrows); }

void WaitPage::Show(const Words& words, Sign shown, bool canHurry) {
  closing_.Stop();
  const auto [titleFa, textFa] = Split(words.fa);
  const auto [titleEn, textEn] = Split(words.en);
  title->Set({.fa = titleFa, .en = titleEn});
  text->Set({.fa = textFa, .en = textEn});
  text->GetObject().SetActive(!canHurry);
  speed->SetActive(canHurry);
  constexpr const char* signs[] = {"icons/globe", "icons/ping-bad", "icons/again"};
  sign->picture = Picture::Named(signs[static_cast<int>(shown)]);
  GetObject().SetActive(true);
}

void WaitPage::CloseAfter(const Words& words, float seconds) {
  Show(words);
  GetObject().Get<LongWait>().Reveal();
  closing_ = StartRoutine([this, seconds]() -> Routine {
    co_await Seconds(seconds);
    Close();
  });
}

void WaitPage::Finish() {
  if (!closing_.IsRunning()) Close();
}

bool WaitPage::StepBack() {
  // Ignores the back key while the page shows its last message, because the player doesn't see yet where they are.
  if (closing_.IsRunning()) return true;
  OnlineUIHelper& online = *OnlineUIHelper::instance;
  if (online.GiveUpWayIn()) return true;
  // While the connection is lost, players who wait for a game or watch one can leave at once. For other players the
  // back key does nothing here, because the question whether they want to leave would open below this page.
  return !online.IsWaitingForGame() && !online.GetOnline().room.IsVisitor();
}

void WaitPage::Update() {
  ring->fillAmount = static_cast<float>(std::fmod(Time::SinceStart() / roundTime, 1.0));
  // How fast the replay of missed moves must run for the first, the second and the third arrow on its button to be lit.
  constexpr std::array from = {0, 3, 7};
  for (std::size_t i = 0; i < arrows.size(); ++i) {
    arrows[i]->color = Time::Scale() >= static_cast<float>(from.at(i)) ? lit : unlit;
  }
}

}  // namespace veloria
