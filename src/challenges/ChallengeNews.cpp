#include "challenges/ChallengeNews.h"

#include "base/Words.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "ui/Panels.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeNews)

void ChallengeNews::Describe(Type& type) { type.Field("what", &ChallengeNews::what); }

void ChallengeNews::Show(const std::string& description) {
  ChallengeNews& news = Panels::Page<ChallengeNews>("main/challenge-news", "gifts");
  news.what->Set(Words::Split(description));
  news.GetObject().SetActive(true);
  news.StopAllRoutines();
  news.StartRoutine(news.ShowChallengeCompleteNotif());
}

Routine ChallengeNews::ShowChallengeCompleteNotif() {
  Animation& animation = GetObject().Get<Animation>();
  animation.Play();
  PlaySound(AudioManager::instance->collect);
  co_await While([&animation] { return animation.IsPlaying(); });
  GetObject().SetActive(false);
}

}  // namespace veloria
