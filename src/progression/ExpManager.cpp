#include "progression/ExpManager.h"

#include "app/GameManager.h"
#include "app/player/PlayerData.h"
#include "base/Json.h"
#include "base/Numbers.h"
#include "engine/draw/Text.h"
#include "engine/platform/Application.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/ui/Bar.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ExpManager)

void ExpManager::Describe(Type& type) {
  type.Field("progressBar", &ExpManager::progressBar);
  type.Field("progressText", &ExpManager::progressText);
}

void ExpManager::Awake() {
  instance = this;
  const Json table = Json::Parse(ReadFile(Application::AssetsFolder() + "/levels.json").value_or("{}"));
  levels_.emplace_back();
  for (const Json& group : table["groups"].Entries()) {
    const Picture border = Picture::Named(group["border"].As<std::string>());
    for (int level = static_cast<int>(levels_.size()); level <= group["until"].As<int>(); ++level) {
      const int maxValue = group["base"].As<int>() + group["each"].As<int>() * level;
      levels_.push_back({level + 1, maxValue, border != levels_.back().avatarBorder, false, border});
    }
  }
  levels_.back().lastLvl = true;
}

const ExpManager::Experince& ExpManager::CurrentLvl() const {
  const int level = std::clamp(GameManager::instance->Level(), 1, static_cast<int>(levels_.size()) - 1);
  return levels_[static_cast<std::size_t>(level)];
}

void ExpManager::IncreaseExp(int value) {
  const Experince& level = CurrentLvl();
  const bool isFull = currentExp_ + value >= level.maxValue;
  if (isFull && !level.lastLvl) {
    GameManager::instance->SetLevel(level.index);
    UIManager::instance->SetLevel();
    AudioManager::instance->PlayAudioEffectPanel(AudioManager::instance->lvlUp);
  }
  PlayerData::Save("currentexp", !isFull ? currentExp_ + value : level.lastLvl ? level.maxValue : 0);
  XpManagerInit();
}

void ExpManager::XpManagerInit() {
  currentExp_ = Preferences::GetInt("currentexp");
  const Experince& level = CurrentLvl();
  UIManager::instance->SetAvatarBorder(level.avatarBorder, level.index - 1);
  progressBar->maximum = static_cast<float>(level.maxValue);
  progressBar->Set(static_cast<float>(currentExp_));
  progressText->text = FormatInteger(currentExp_) + " / " + FormatInteger(level.maxValue);
}

}  // namespace veloria
