#include "challenges/ChallengeNews.h"

#include "engine/animation/Animation.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeNews)

std::string EnglishPart(const std::string& text) { return text.substr(0, text.find('_')); }
std::string PersianPart(const std::string& text) { return text.substr(text.rfind('_') + 1); }

void ChallengeNews::Describe(Type& type) { type.Field("what", &ChallengeNews::what); }

void ChallengeNews::Show(const std::string& description) {
  if (!instance) {
    Object& gifts = UIManager::instance->GetObject().Get("gifts");
    instance = BuildPart("main/challenge-news", gifts).Get<ChallengeNews>();
  }
  instance->what->Set(PersianPart(description), EnglishPart(description));
  instance->GetObject().SetActive(true);
  instance->StopAllRoutines();
  instance->StartRoutine(instance->ShowChallengeCompleteNotif());
}

Routine ChallengeNews::ShowChallengeCompleteNotif() {
  Animation& animation = GetObject().Get<Animation>();
  animation.Play();
  AudioManager::instance->PlayAudioEffect(AudioManager::instance->collect);
  co_await While([&animation] { return animation.IsPlaying(); });
  GetObject().SetActive(false);
}

}  // namespace veloria
