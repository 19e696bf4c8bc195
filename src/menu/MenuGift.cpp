#include "menu/MenuGift.h"

#include "engine/Describe.h"
#include "engine/draw/Group.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(MenuGift)

void MenuGift::Describe(Type& type) { VELORIA_FIELDS(MenuGift, badge_, ready_, closed_); }

void MenuGift::ShowReady(const std::string& fa, const std::string& en) { Show(true, fa, en); }
void MenuGift::ShowClosed(const std::string& fa, const std::string& en) { Show(false, fa, en); }

void MenuGift::ShowLevel(int level) {
  const std::string number = std::to_string(level);
  ShowClosed("سطح " + number, "Level " + number);
}

void MenuGift::Show(bool isReady, const std::string& fa, const std::string& en) {
  GetObject().SetActive(true);
  Opacity& look = GetObject().Get<Opacity>();
  look.value = isReady ? 1 : 0.55f;
  look.takesTouches = isReady;
  badge_->SetActive(isReady);
  ready_->SetActive(isReady);
  closed_->SetActive(!isReady);
  (isReady ? ready_ : closed_)->Get("label").Get<Translation>().Set(fa, en);
}

}  // namespace veloria
