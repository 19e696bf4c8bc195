#include "social/clans/ClanRulesPage.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(ClanRulesPage)

void ClanRulesPage::Describe(Type& type) { VELORIA_FIELDS(ClanRulesPage, panel, text, submitText); }

void ClanRulesPage::Show(const std::string& rules, bool isForJoining) {
  if (rules.empty()) {
    text->Set({.fa = "اکیپ قوانینی ندارد", .en = "Clan Doesn't Have Any Rules"});
  } else {
    text->Set(Words::Same(rules));
  }
  submitText->Set({.fa = isForJoining ? "می‌پذیرم" : "باشه", .en = isForJoining ? "I accept" : "OK"});
  FitWindow();
}

void ClanRulesPage::ShowOfAll(const std::string& rules) {
  Show(rules, false);
  if (!rules.empty()) text->SetBoth(rules);
  FitWindow();
}

void ClanRulesPage::FitWindow() {
  constexpr float lowest = 120, highest = 600;
  auto& rules = *GetObject().FindBelow<ScrollRect>();
  LayoutNow(rules.GetObject());
  const float missing = std::clamp(rules.content->Size().y, lowest, highest) - rules.GetObject().Size().y;
  panel->SetSize(panel->Size() + Vec2{0, missing});
  rules.SetVerticalNormalizedPosition(1);
}

}  // namespace veloria
