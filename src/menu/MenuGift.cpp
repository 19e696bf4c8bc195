/*
 * Switches a gift's tile between two faces, ready and closed. Each reason for being closed is
 * turned into words in both languages and ends in `Show`, which sets all parts anew, so the result
 * doesn't depend on what the tile showed before.
 */
#include "menu/MenuGift.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/draw/Group.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(MenuGift)

void MenuGift::Describe(Type& type) { VELORIA_FIELDS(MenuGift, badge_, ready_, closed_); }

void MenuGift::ShowReady(const Words& words) { Show(true, words); }
void MenuGift::ShowClosed(const Words& words) { Show(false, words); }

void MenuGift::ShowTaken() { ShowClosed({.fa = "فردا", .en = "Tomorrow"}); }

void MenuGift::ShowOffline() { ShowClosed({.fa = "آفلاین", .en = "Offline"}); }

void MenuGift::ShowLevel(int level) {
  const std::string number = std::to_string(level);
  ShowClosed({.fa = "سطح " + number, .en = "Level " + number});
}

// Also brings back a tile that was hidden as a whole. Just one of the two faces is left active,
// and only its label gets the words.
void MenuGift::Show(bool isReady, const Words& words) {
  GetObject().SetActive(true);
  Opacity& look = GetObject().Get<Opacity>();
  look.value = isReady ? 1 : 0.55f;
  look.takesTouches = isReady;
  badge_->SetActive(isReady);
  ready_->SetActive(isReady);
  closed_->SetActive(!isReady);
  (isReady ? ready_ : closed_)->Get("label").Get<Translation>().Set(words);
}

}  // namespace veloria
