/*
 * Fills the rules window with a text and a button label for the occasion, then fits the window to
 * its content.
 */
#include "social/clans/ClanRulesPage.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Translation.h"
#include "ui/lists/scrolling/FitWindow.h"

namespace veloria {

VELORIA_COMPONENT(ClanRulesPage)

void ClanRulesPage::Describe(Type& type) { VELORIA_FIELDS(ClanRulesPage, panel, scroller, text, submitText); }

void ClanRulesPage::Show(const Words& rules, bool isForJoining) {
  // Only the Persian text decides whether there are rules; if it is empty, both languages get the
  // substitute.
  text->Set(rules.fa.empty() ? Words{.fa = "اکیپ قوانینی ندارد", .en = "The clan doesn't have any rules"} : rules);
  submitText->Set({.fa = isForJoining ? "می‌پذیرم" : "باشه", .en = isForJoining ? "I accept" : "OK"});
  FitWindow(*panel, *scroller);
}

}  // namespace veloria
