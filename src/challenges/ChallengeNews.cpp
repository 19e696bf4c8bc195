#include "challenges/ChallengeNews.h"

#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "ui/Panels.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ChallengeNews)

std::string EnglishPart(const std::string& text) { return text.substr(0, text.find('_')); }
std::string PersianPart(const std::string& text) { return text.substr(text.rfind('_') + 1); }

void ChallengeNews::Describe(Type& type) { type.Field("what", &ChallengeNews::what); }

void ChallengeNews::Show(const std::string& description) {
  ChallengeNews& news = Panels::Page<ChallengeNews>("main/challenge-news", "gifts");
  news.what->Set({.fa = PersianPart(description), .en = EnglishPart(description)});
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
