#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class Translation;

// A button in the form for a new table, with one of the values from which the player can choose, such as "3 rounds".
class CustomWinConditionItem : public Component {
 public:
  Ref<Object> selected;
  Ref<Translation> label;
  Ref<Translation> selectedLabel;

  // The value that the player chooses for their new table with this button, such as the number of rounds.
  int condition = 0;
  std::function<void(int condition)> select;

  void Init(const Words& name);
  void SelectItem() { select(condition); }

  static void Describe(Type& type);
};

// A row of buttons in the form for a new table, from which the player chooses one value, such as the number of rounds.
class ConditionChoice : public Component {
 public:
  Ref<Translation> title;
  Ref<Object> items;

  std::function<void(int condition)> select;

  struct Value {
    int condition;
    Words name;
  };
  // Shows a button for each of these values. If there are fewer than `least` values, the whole row is hidden.
  void Show(const std::vector<Value>& values, int selected, std::size_t least = 2);

  static void Describe(Type& type);
};

}  // namespace veloria
