/*
 * Shares a row's width among its visible counters. Each frame it joins their labels into one
 * string and stops if this matches the string of the last calculation. Otherwise it measures what
 * each label needs, hands out the room and lays out the row at once.
 */
#include "menu/CounterRow.h"

#include "engine/draw/Text.h"
#include "engine/ui/Layout.h"

namespace veloria {

VELORIA_COMPONENT(CounterRow)

void CounterRow::LateUpdate() {
  constexpr float least = 130;  // of a counter
  constexpr float readable = 20;
  constexpr std::size_t many = 4;
  std::vector<Object*> counters = GetObject().Children();
  std::erase_if(counters, [](const Object* counter) { return !counter->IsActive(); });
  std::string present;
  for (const Object* counter : counters) present += counter->Get("label").Get<Text>().text + "|";
  if (std::exchange(shown_, present) == present) return;

  Row& row = GetObject().Get<Row>();
  const bool areMany = counters.size() >= many;
  row.gap = areMany ? 12 : 16;
  float room = GetObject().Size().x - row.gap * static_cast<float>(counters.size() - 1);
  // What each needs beyond the least, the greediest first.
  std::vector<std::pair<float, Object*>> needs;
  float sum = 0;
  for (Object* counter : counters) {
    Text& label = counter->Get("label").Get<Text>();
    label.fontSize = areMany ? 24 : 26;
    const float beside = counter->Size().x - label.GetObject().Size().x;
    // The preferred width belongs to the current font size, so it is scaled to the readable one:
    // 130 at size 26 becomes 100, plus what stands beside the label.
    const float wish = label.PreferredWidth() * readable / label.fontSize + beside;
    needs.emplace_back(std::max(wish - least, 0.0f), counter);
    sum += needs.back().first;
  }
  // The order matters. With room for 90 and needs of 60, 0 and 0, the greediest gets 60 and the
  // others 15 each; the smallest first would take 30, 30 and 60, more than there is.
  std::ranges::sort(needs, std::greater(), [](const auto& need) { return need.first; });
  room -= least * static_cast<float>(needs.size());
  const float part = sum > room ? room / sum : 1;
  // Whoever needs less than an equal share of what is left gets that.
  auto left = static_cast<float>(needs.size());
  for (const auto& [need, counter] : needs) {
    const float more = std::max(need * part, room / left--);
    counter->SetSize({least + more, counter->Size().y});
    room -= more;
  }
  LayoutNow(GetObject());
}

}  // namespace veloria
