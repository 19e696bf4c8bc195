#include "rooms/lobby/ZoruZadaRules.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "games/table/InGameSetting.h"
#include "services/backend/Social.h"
#include "ui/UIManager.h"
#include "ui/lists/scrolling/FitWindow.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(ZoruZadaRules)

namespace {

constexpr const char* seenKey = "daro_rize_rules";

}  // namespace

void ZoruZadaRules::Describe(Type& type) {
  VELORIA_FIELDS(ZoruZadaRules, panel, scroller, rules, tick, check, accept, bottomScrollerBtn);
  VELORIA_OPERATIONS(ZoruZadaRules, Check, Accept, MoveToBottom);
}

void ZoruZadaRules::Show(std::function<void()> onDone) {
  if (Preferences::GetInt(seenKey) >= 1) return onDone();
  Fetch([onDone](ZoruZadaRules& window, const std::string& text) {
    // Lets the player enter the room if its rules couldn't be loaded, because there is nothing to accept.
    text.empty() ? onDone() : window.Open(text, onDone);
  });
}

void ZoruZadaRules::Read() {
  Fetch([wasTalk = InGameSetting::isTalk](ZoruZadaRules& window, const std::string& text) {
    // Doesn't show the rules if the player has entered or left a talk room since they asked for them.
    if (wasTalk != InGameSetting::isTalk) return;
    text.empty() ? TellOfFailure() : window.Open(text, {});
  });
}

void ZoruZadaRules::Fetch(std::function<void(ZoruZadaRules&, const std::string& text)> onDone) {
  static Ref<ZoruZadaRules> window;
  if (!window) window = BuildPart("main/talk-rules", UIManager::instance->GetObject()).Get<ZoruZadaRules>();
  // In a talk room, doesn't cover the screen while the rules are loaded, so that the player can always switch off their
  // microphone.
  const bool covers = !InGameSetting::isTalk;
  if (covers) UIManager::instance->ShowLoading(true);
  Social::GetZoruZadaRules(
      [onDone, covers](const Post::Respond& reply) {
        if (covers) UIManager::instance->ShowLoading(false);
        if (window) onDone(*window, reply.data);
      },
      [onDone, covers](const Post::Respond&) {
        if (covers) UIManager::instance->ShowLoading(false);
        if (window) onDone(*window, "");
      });
}

void ZoruZadaRules::Open(const std::string& text, std::function<void()> onDone) {
  rules->SetBoth(text);
  onDone_ = std::move(onDone);
  tick->SetActive(onDone_ != nullptr);
  check->SetActive(false);
  accept->interactable = !onDone_;
  if (!GetObject().IsActive()) UIManager::instance->OpenPopup(GetObject());
  FitWindow(*panel, *scroller);
  glidesDown_ = false;
}

void ZoruZadaRules::Check() {
  check->SetActive(!check->IsActive());
  accept->interactable = check->IsActive();
}

void ZoruZadaRules::Accept() {
  if (check->IsActive()) Preferences::SetInt(seenKey, 1);
  UIManager::instance->ClosePopup(GetObject());
  if (const auto onDone = std::exchange(onDone_, nullptr)) onDone();
}

void ZoruZadaRules::MoveToBottom() { glidesDown_ = true; }

void ZoruZadaRules::Update() {
  const float height = scroller->NormalizedPosition().y;
  bottomScrollerBtn->SetActive(scroller->Range().y > 0 && height > 0.1f);
  if (!glidesDown_) return;
  constexpr float speed = 10, end = 0.001f;
  glidesDown_ = height > end;
  scroller->SetVerticalNormalizedPosition(glidesDown_ ? height * (1 - Clamp01(Time::DeltaTime() * speed)) : 0);
}

}  // namespace veloria
