#include "games/table/cards/TurnPlace.h"

#include "engine/Describe.h"
#include "engine/animation/Animation.h"
#include "engine/ui/Translation.h"
#include "games/table/cards/Card.h"
#include "games/table/cards/CardTableView.h"

namespace veloria {

VELORIA_COMPONENT(TurnPlace)

void TurnPlace::Describe(Type& type) { VELORIA_FIELDS(TurnPlace, label, place); }

void TurnPlace::OnEnable() {
  // The player may have raised a card before their turn, and then the first frame already says how to play it.
  Update();
  Show();
}

void TurnPlace::Update() {
  const CardTableView* table = GetObject().FindAbove<CardTableView>();
  place->SetActive(!table || !table->tableNews->GetObject().IsActive());
  const auto isReady = [](const Card* card) { return card->isSelect && card->GetMark() != Card::Mark::Veiled; };
  const bool isRaised = table && std::ranges::any_of(table->Hand().Cards(), isReady);
  if (std::exchange(isRaised_, isRaised) != isRaised) Show();
}

void TurnPlace::Show() {
  if (isRaised_) {
    label->Set({.fa = "دوباره\nبزنید", .en = "Tap\nagain"});
  } else if (leadsTrump) {
    label->Set({.fa = "با حکم شروع کنید", .en = "Lead your trump"});
  } else {
    label->Set({.fa = "نوبت\nشما", .en = "Your\nturn"});
  }
}

}  // namespace veloria
