/*
 * Fills a row of option buttons from a list of values. ConditionChoice::Show gives each button its
 * value, label and the row's callback, which the button's SelectItem then calls with that value.
 */
#include "rooms/tablelist/CustomWinConditionItem.h"

#include "base/Words.h"
#include "engine/Describe.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"

namespace veloria {

VELORIA_COMPONENT(CustomWinConditionItem)
VELORIA_COMPONENT(ConditionChoice)

void CustomWinConditionItem::Describe(Type& type) {
  VELORIA_FIELDS(CustomWinConditionItem, selected, label, selectedLabel);
  VELORIA_OPERATIONS(CustomWinConditionItem, SelectItem);
}

void CustomWinConditionItem::Init(const Words& name) {
  label->Set(name);
  selectedLabel->Set(name);
}

void ConditionChoice::Describe(Type& type) { VELORIA_FIELDS(ConditionChoice, title, items); }

void ConditionChoice::Show(const std::vector<Value>& values, int selected, std::size_t least) {
  GetObject().SetActive(values.size() >= least);
  while (items->ChildCount() < values.size()) Instantiate("tablelist/option", &*items);
  const std::vector<Object*> buttons = items->Children();
  for (std::size_t i = 0; i < buttons.size(); ++i) {
    // Buttons are reused and never removed: when 2 values follow 4, the last two buttons are only
    // hidden.
    buttons[i]->SetActive(i < values.size());
    if (i >= values.size()) continue;
    auto& item = buttons[i]->Get<CustomWinConditionItem>();
    item.condition = values[i].condition;
    // This is a copy, so a callback set on the row later reaches the buttons only at the next
    // Show.
    item.select = select;
    item.Init(values[i].name);
    item.selected->SetActive(item.condition == selected);
    item.label->GetObject().SetActive(item.condition != selected);
  }
}

}  // namespace veloria
