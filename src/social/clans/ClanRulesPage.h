#pragma once

#include "engine/Component.h"

namespace veloria {

class ScrollRect;
class Translation;
struct Words;

// Shows rules to read: those for all clans, or those that the leader of one clan has written. A player who wants to
// join a clan accepts its rules here.
class ClanRulesPage : public Component {
 public:
  Ref<Object> panel;
  Ref<ScrollRect> scroller;
  Ref<Translation> text;
  Ref<Translation> submitText;

  void Show(const Words& rules, bool isForJoining);
  static void Describe(Type& type);
};

}  // namespace veloria
