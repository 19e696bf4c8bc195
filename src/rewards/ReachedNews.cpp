#include "rewards/ReachedNews.h"

#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "rewards/GiftPanelUIHelper.h"
#include "ui/UIManager.h"

namespace veloria {

namespace {

Ref<Animation> presentNews;

Routine TellInTurn(std::string page, Words what, std::function<void(Object&)> onShow) {
  co_await NextFrame();  // the purchase that reached it may be about to show what it brought
  const Ref<Animation> news = Panels::Page<Animation>(page, "gifts");
  co_await While([news] { return GiftPanelUIHelper::IsOpen() || (presentNews != news && IsReachedNewsShown()); });
  presentNews = news;
  news->GetObject().Get("what").Get<Translation>().Set(what);
  news->PlayFrom("", 0);
  onShow(news->GetObject());
}

}  // namespace

void TellOfReached(const std::string& page, const Words& what, std::function<void(Object& news)> onShow) {
  UIManager::instance->StartRoutine(TellInTurn(page, what, std::move(onShow)));
}

bool IsReachedNewsShown() { return presentNews && presentNews->IsPlaying(); }

}  // namespace veloria
