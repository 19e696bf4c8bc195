/*
 * Picks the hint on the free place: a raised playable card comes first, then leading the trump,
 * then the plain turn. Update looks at the hand each time but writes the label only when the
 * answer changes. leadsTrump is read only at such a write, so set it before enabling the object.
 */
#include "games/cardtable/TurnPlace.h"

#include "engine/ui/Translation.h"
#include "games/cardtable/Card.h"
#include "games/cardtable/CardTableView.h"

namespace veloria {

VELORIA_COMPONENT(TurnPlace)

void TurnPlace::Describe(Type& type) { type.Field("label", &TurnPlace::label); }

void TurnPlace::OnEnable() {
  isRaised_ = false;
  Show();
}

void TurnPlace::Update() {
  const CardTableView* table = GetObject().FindAbove<CardTableView>();
  const auto isReady = [](const Card* card) { return card->isSelect && card->GetMark() != Card::Mark::Veiled; };
  const bool isRaised = table && std::ranges::any_of(table->Hand().Cards(), isReady);
  if (std::exchange(isRaised_, isRaised) != isRaised) Show();
}

void TurnPlace::Show() {
  if (isRaised_) {
    label->Set("دوباره\nبزنید", "Tap\nagain");
  } else if (leadsTrump) {
    label->Set("با حکم شروع کنید", "Lead your trump");
  } else {
    label->Set("نوبت\nشما", "Your\nturn");
  }
}

}  // namespace veloria
