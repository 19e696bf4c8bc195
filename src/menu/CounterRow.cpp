#include "menu/CounterRow.h"

#include "engine/draw/Text.h"
#include "engine/ui/Layout.h"

namespace veloria {

VELORIA_COMPONENT(CounterRow)

void CounterRow::LateUpdate() {
  constexpr float least = 130;  // of a counter
  constexpr std::size_t many = 4;
  std::vector<Object*> counters = GetObject().Children();
  std::erase_if(counters, [](const Object* counter) { return !counter->IsActive(); });
  std::string present;
  for (const Object* counter : counters) present += counter->Get("label").Get<Text>().text + "|";
  if (std::exchange(shown_, present) == present) return;

  Row& row = GetObject().Get<Row>();
  row.gap = counters.size() < many ? 16 : 12;
  float room = GetObject().Size().x - row.gap * static_cast<float>(counters.size() - 1);
  // What each needs, the greediest first: whoever needs no more than an equal share gets just that.
  std::vector<std::pair<float, Object*>> needs;
  for (Object* counter : counters) {
    const Text& label = counter->Get("label").Get<Text>();
    const float beside = counter->Size().x - label.GetObject().Size().x;
    needs.emplace_back(std::max(label.PreferredWidth() * label.smallestSize / label.fontSize + beside, least), counter);
  }
  std::ranges::sort(needs, std::greater(), [](const auto& need) { return need.first; });
  for (std::size_t i = 0; i < needs.size(); ++i) {
    const auto others = static_cast<float>(needs.size() - i - 1);
    const float own = std::clamp(needs[i].first, room / (others + 1), room - others * least);
    needs[i].second->SetSize({own, needs[i].second->Size().y});
    room -= own;
  }
  LayoutNow(GetObject());
}

}  // namespace veloria
