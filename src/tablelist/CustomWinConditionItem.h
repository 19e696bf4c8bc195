#pragma once

#include "base/Words.h"
#include "engine/Component.h"

namespace veloria {

class Translation;

// One of a few values from which the maker of a table can choose.
class CustomWinConditionItem : public Component {
 public:
  Ref<Object> selected;
  Ref<Translation> label;
  Ref<Translation> selectedLabel;

  int condition = 0;  // the value that this item stands for, such as a number of rounds
  std::function<void(int condition)> select;

  void Init(const Words& name);
  void SelectItem() { select(condition); }

  static void Describe(Type& type);
};

// All values of one kind, side by side below their title.
class ConditionChoice : public Component {
 public:
  Ref<Translation> title;
  Ref<Object> items;

  std::function<void(int condition)> select;

  struct Value {
    int condition;
    Words name;
  };
  // Shows the values from which the player can choose. If there are fewer than `least`, the whole choice is hidden.
  void Show(const std::vector<Value>& values, int selected, std::size_t least = 2);

  static void Describe(Type& type);
};

}  // namespace veloria
