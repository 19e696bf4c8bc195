#pragma once

#include "engine/Component.h"

namespace veloria {

class InputField;

// The line in the waiting room that asks newcomers for their name, since friends who have come by a link don't know
// each other by the names that the game gives. Whoever came when a game had begun sees it before the next one.
class WaitingName : public Component {
 public:
  Ref<InputField> nameField;

  // Shows the line to a player without a name of their own who has met friends.
  void Show();
  // Called after each change of the field: tells there that names have English letters.
  void CheckLetters(const std::string& name);
  void Save();

  static void Describe(Type& type);
};

}  // namespace veloria
