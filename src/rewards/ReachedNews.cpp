#include "rewards/ReachedNews.h"

#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/widgets/UpperEdge.h"

namespace veloria {

namespace {

Routine TellInTurn(std::string page, Words what, std::function<void(Object&)> onShow) {
  co_await NextFrame();  // gives a purchase that has led to this news the time to open its own window first
  co_await Until([] { return WindowTurn::IsNext(WindowTurn::Rank::Rules) && UpperEdge::IsFree(); });
  const WindowTurn turn(WindowTurn::Rank::Result);  // prevents a gift from opening above the news
  const Ref<Animation> news = Panels::Page<Animation>(page, "gifts");
  news->GetObject().Get("what").Get<Translation>().Set(what);
  news->PlayFrom("", 0);
  onShow(news->GetObject());
  co_await While([news] { return news->IsPlaying(); });
}

}  // namespace

void TellOfReached(const std::string& page, const Words& what, std::function<void(Object& news)> onShow) {
  UIManager::instance->StartRoutine(TellInTurn(page, what, std::move(onShow)));
}

}  // namespace veloria
