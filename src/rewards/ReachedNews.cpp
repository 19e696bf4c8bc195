#include "rewards/ReachedNews.h"

#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/widgets/UpperEdge.h"

namespace veloria {

namespace {

Routine TellInTurn(std::string page, Words what, std::function<void(Object&)> onShow) {
  // Waits for a frame before the message about an achievement or a challenge opens. If a purchase has led to it, the
  // purchase may first open a window of its own.
  co_await NextFrame();
  co_await Until([] { return WindowTurn::IsNext(WindowTurn::Rank::Rules) && UpperEdge::IsFree(); });
  // Keeps windows with gifts from opening above the message about an achievement or a challenge.
  const WindowTurn turn(WindowTurn::Rank::Result);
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
