#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// A hint on a screen, usually for players of one level. It is shown until they have done what it asks for.
class TutorialHint : public Component {
 public:
  Ref<Object> hint;
  int level = 1;    // the player's level at which the hint is shown; 0 stands for all levels
  std::string key;  // the preference that stores whether the player has done what the hint asks for
  // Whether this is the last hint of the tutorial, which counts as done as soon as it is shown.
  bool isLast = false;
  bool isForGuests = false;        // whether the hint is only for players who haven't chosen a name
  std::vector<std::string> event;  // the analytics event that is reported when the hint is shown

  // Raised when the player does for the first time what a hint asks for; tells the hint's key.
  static inline Event<const std::string&> done;
  // Stores that the player has done what the hints with this key ask for. If `event` isn't empty, the first time is
  // reported to analytics.
  static void MarkDone(const std::string& key, const std::string& event = {});
  // Whether the player should see this hint now.
  bool IsDue() const;

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
