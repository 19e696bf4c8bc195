/*
 * Keeps the counts and the list of marks in statics that all marks share. A count that is set
 * before its mark is first shown isn't lost, because Show reads it from the map.
 */
#include "ui/widgets/NewsMark.h"

#include "engine/Describe.h"
#include "engine/World.h"
#include "engine/draw/Text.h"

namespace veloria {

VELORIA_COMPONENT(NewsMark)

namespace {

std::map<std::string, int>& News() {
  static std::map<std::string, int> news;
  return news;
}

std::vector<Ref<NewsMark>>& Marks() {
  static std::vector<Ref<NewsMark>> marks;
  return marks;
}

}  // namespace

void NewsMark::Describe(Type& type) {
  VELORIA_FIELDS(NewsMark, of, badge);
  VELORIA_OPTIONAL_FIELDS(NewsMark, label);
}

void NewsMark::Set(const std::string& subject, int count) {
  News()[subject] = count;
  // Empty references must go before the loop below dereferences them.
  std::erase_if(Marks(), [](const Ref<NewsMark>& mark) { return !mark; });
  for (const Ref<NewsMark>& mark : Marks()) mark->Show();
}

void NewsMark::Show() {
  // Set calls Show only for marks that are already in the list, so the list doesn't grow while
  // Set's loop runs over it.
  if (std::ranges::find(Marks(), Ref<NewsMark>(this)) == Marks().end()) Marks().emplace_back(this);
  const int count = News()[of];
  badge->SetActive(count > 0);
  if (label) label->text = count > 99 ? "99+" : std::to_string(count);
}

}  // namespace veloria
