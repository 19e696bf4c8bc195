#pragma once

#include <string>

#include "engine/Component.h"

namespace veloria {

class ScrollRect;
class Translation;

// Rules to be read: those of all clans, or what the leader of one has written. A player who wants to join accepts them
// here.
class ClanRulesPage : public Component {
 public:
  Ref<Object> panel;
  Ref<ScrollRect> scroller;
  Ref<Translation> text;
  Ref<Translation> submitText;

  void Show(const std::string& rules, bool isForJoining);
  // Those of the services, in both languages.
  void ShowOfAll(const std::string& rules);
  static void Describe(Type& type);
};

}  // namespace veloria
