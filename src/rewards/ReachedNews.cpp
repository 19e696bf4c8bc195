#include "rewards/ReachedNews.h"

#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "ui/UIManager.h"
#include "ui/WindowTurn.h"
#include "ui/widgets/UpperEdge.h"

namespace veloria {

namespace {

Routine TellInTurn(std::string page, Words what, std::function<void(Object&)> onShow) {
  // If a purchase has led to this message, the purchase may open a window of its own first. So the message waits for a
  // frame.
  co_await NextFrame();
  co_await Until([] { return WindowTurn::IsNext(WindowTurn::Rank::Rules) && UpperEdge::IsFree(); });
  const WindowTurn turn(WindowTurn::Rank::Result);  // keeps windows with gifts from opening above the message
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
