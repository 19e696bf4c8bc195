#include "ui/menu/CounterRow.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "engine/ui/Layout.h"

namespace veloria {

VELORIA_COMPONENT(CounterRow)

namespace {

Object& CounterOf(const Text& label) { return *label.GetObject().Parent(); }

}  // namespace

void CounterRow::Describe(Type& type) { VELORIA_FIELDS(CounterRow, labels); }

void CounterRow::LateUpdate() {
  const bool isSame = std::ranges::equal(labels, shown_, [](const Ref<Text>& label, const std::string& shown) {
    return CounterOf(*label).IsActive() ? label->text == shown : shown.empty();
  });
  if (!isSame) Share();
}

void CounterRow::Share() {
  constexpr float least = 130;  // the smallest width of a counter in the menu
  constexpr float readable = 20;
  constexpr std::size_t many = 4;
  std::vector<Text*> seen;
  shown_.clear();
  for (const Ref<Text>& label : labels) {
    const bool isSeen = CounterOf(*label).IsActive();
    if (isSeen) seen.push_back(label.Get());
    shown_.push_back(isSeen ? label->text : "");
  }
  const bool areMany = seen.size() >= many;
  auto left = static_cast<float>(seen.size());
  Row& row = GetObject().Get<Row>();
  row.gap = areMany ? 12 : 16;
  // First each counter gets the smallest possible width. Then the rest of the row is divided among all counters; those
  // with long numbers get more of it.
  float room = GetObject().Size().x - row.gap * (left - 1) - least * left;
  std::vector<std::pair<float, Object*>> needs;
  float sum = 0;
  for (Text* label : seen) {
    label->fontSize = areMany ? 24 : 26;
    Object& counter = CounterOf(*label);
    const float beside = counter.Size().x - label->GetObject().Size().x;
    const float wish = label->PreferredWidth() * readable / label->fontSize + beside;
    needs.emplace_back(std::max(wish - least, 0.0f), &counter);
    sum += needs.back().first;
  }
  std::ranges::sort(needs, std::greater(), [](const auto& need) { return need.first; });
  const float part = sum > room ? room / sum : 1;
  for (const auto& [need, counter] : needs) {
    // Widens this counter by its share of the space that is left in the row, but at least by as much as if that space
    // were divided equally.
    const float more = std::max(need * part, room / left--);
    counter->SetSize({least + more, counter->Size().y});
    room -= more;
  }
  LayoutNow(GetObject());
}

}  // namespace veloria
