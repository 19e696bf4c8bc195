#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class Translation;

// Rules to be read: those of all clans, or of one. Who wants to join accepts them here.
class ClanRulesPage : public Component {
 public:
  Ref<Translation> text;
  Ref<Translation> submitText;

  void Show(const std::string& rules, bool isForJoining);
  static void Describe(Type& type);
};

}  // namespace veloria
