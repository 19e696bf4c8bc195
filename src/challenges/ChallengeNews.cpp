#include "challenges/ChallengeNews.h"

#include "base/Words.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "rewards/GiftPanelUIHelper.h"
#include "ui/UIManager.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

void TellOfStep(const std::string& description) {
  UIManager::instance->StartRoutine([](Words what) -> Routine {
    co_await NextFrame();  // the purchase that reached it may be about to show what it brought
    co_await While(GiftPanelUIHelper::IsOpen);
    Animation& news = Panels::Page<Animation>("main/challenge-news", "gifts");
    news.GetObject().Get("what").Get<Translation>().Set(what);
    news.PlayFrom("", 0);
    PlaySound(AudioManager::instance->collect);
  }(Words::Split(description)));
}

}  // namespace veloria
