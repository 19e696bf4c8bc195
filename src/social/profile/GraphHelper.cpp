/*
 * Draws a bar chart of games, wins and losses by map. AddMatchData makes a record from one map's
 * numbers; GenerateGraph sorts the records, derives one scale from the largest and creates an
 * entry for each, which sizes its bars by that scale. To show a bar's number, an entry finds the
 * chart above it and uses the hover panel that the entries share.
 */
#include "social/profile/GraphHelper.h"

#include "base/Enum.h"
#include "base/Numbers.h"
#include "base/Replace.h"
#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Box.h"
#include "engine/draw/Text.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneFiles.h"
#include "engine/ui/Translation.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(GraphEntry)
VELORIA_COMPONENT(GraphHelper)

// --- One map ---

void GraphEntry::Describe(Type& type) {
  VELORIA_FIELDS(GraphEntry, bars, mapName);
  VELORIA_OPERATIONS(GraphEntry, Tell);
}

void GraphEntry::InitEntry(const MatchRecord& record, int top) {
  record_ = record;
  Words& name = record_.name;
  // The cast matters because toupper is undefined for negative values, which a plain char can
  // hold.
  if (!name.en.empty()) name.en[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name.en[0])));
  mapName->Set(name);
  // Measured only once, since the bars are resized below and a second call would read a changed
  // height.
  if (fullHeight_ == 0) fullHeight_ = bars.front()->Size().y;
  const int counts[] = {record.games, record.wins, record.loses};
  for (std::size_t i = 0; i < bars.size(); ++i) {
    // Even a count of 0 keeps a hundredth of the height. With a height of 200 and a top of 110, a
    // count of 55 gives 2 + 198 * 0.5 = 101.
    const float least = fullHeight_ / 100;
    const float part = std::clamp(static_cast<float>(counts[i]) / static_cast<float>(top), 0.f, 1.f);
    bars[i]->SetSize({bars[i]->Size().x, least + (fullHeight_ - least) * part});
  }
}

// `bar` is 0, 1 or 2, in the same order as the counts in InitEntry. A bar whose count is 0 shows
// nothing.
void GraphEntry::Tell(int bar) {
  static const Words names[] = {{.fa = "تعداد بازی‌ها", .en = "Games"},
                                {.fa = "تعداد بردها", .en = "Wins"},
                                {.fa = "تعداد باخت‌ها", .en = "Losses"}};
  const int counts[] = {record_.games, record_.wins, record_.loses};
  const std::string count = FormatInteger(counts[bar]);
  if (counts[bar] == 0) return;
  const auto line = [&](const std::string& map, const std::string& name) {
    // A free table's name contains a line break, which becomes a space so that the count stands on
    // the second line.
    return ReplaceAll(map, "\n", " ") + "\n" + name + ": " + count;
  };
  GetObject().FindAbove<GraphHelper>()->ShowHover(
      *bars.at(static_cast<std::size_t>(bar)),
      {.fa = line(record_.name.fa, names[bar].fa), .en = line(record_.name.en, names[bar].en)});
}

// --- The chart ---

void GraphHelper::Describe(Type& type) {
  VELORIA_FIELDS(GraphHelper, countIndications, graphParent, hoverPanel, hoverText, maxHoverDuration);
}

MatchRecord GraphHelper::AddMatchData(const Words& mapName, int wins, int loses, bool isCustom,
                                      models::MapType mapType) {
  using models::MapType;
  MatchRecord record{mapName, wins + loses, wins, loses};
  if (!isCustom) return record;
  const std::string type = mapType == MapType::HokmThree ? "Stone House" : NameOf(mapType);
  record.name.en = "Free Table\n(" + type + ")";
  const std::pair<MapType, const char*> games[] = {{MapType::Hokm, "حکم"},
                                                   {MapType::HokmThree, "سنگ سرا"},
                                                   {MapType::FourBarg, "چهار سنگ"},
                                                   {MapType::Mench, "منچ"}};
  for (const auto& [game, name] : games) {
    if (game == mapType) record.name.fa += "\n(" + std::string(name) + ")";
  }
  return record;
}

void GraphHelper::GenerateGraph(std::vector<MatchRecord> games) {
  DisableHover();
  graphParent->DestroyChildren();
  std::ranges::stable_sort(games, std::greater(), &MatchRecord::games);
  const int most = games.empty() ? 100 : games.front().games;
  // Leaves room above the longest bar: 100 games give 110, with marks at 0, 55 and 110. Below 10
  // games the division yields 0, and that bar fills the height.
  const int top = most + most / 10;
  const int marks[] = {0, top / 2, top};
  for (std::size_t i = 0; i < countIndications.size(); ++i) countIndications[i]->text = FormatInteger(marks[i]);
  for (const MatchRecord& record : games) {
    Instantiate("main/graph-entry", graphParent.Get()).Get<GraphEntry>().InitEntry(record, top);
  }
}

void GraphHelper::ShowHover(Object& bar, const Words& words) {
  // Stops the earlier timer, which would otherwise hide the new text too soon.
  DisableHover();
  PlaySound(AudioManager::instance->buttonClickDown);
  hoverText->Set(words);
  hoverPanel->Get<Box>().fill = bar.Get<Box>().fill;
  hoverPanel->SetActive(true);
  constexpr float margin = 12;
  // The farthest the panel may move from the middle: a view of 400 and a panel of 200 give 88, so
  // a bar at 150 puts the panel at 88.
  const float side = (World::Get().view.x - hoverPanel->WorldRect().width) / 2 - margin;
  hoverPanel->SetPosition({std::clamp(bar.Position().x, -side, side), hoverPanel->Position().y, 0});
  hover_ = StartRoutine([this]() -> Routine {
    co_await Seconds(static_cast<float>(maxHoverDuration));
    hoverPanel->SetActive(false);
  });
}

void GraphHelper::DisableHover() {
  hover_.Stop();
  hoverPanel->SetActive(false);
}

void GraphHelper::Update() {
  if (hoverPanel->IsActive() && Input::Get().WasPointerPressed()) DisableHover();
}

}  // namespace veloria
