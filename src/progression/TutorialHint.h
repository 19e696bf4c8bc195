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
  int level = 1;                   // the player's level at which the hint is shown; 0 stands for all levels
  std::string key;                 // the preference that tells that the player has done what the hint asks for
  bool isLast = false;             // whether coming to this screen is all that the hint asks for
  bool isForGuests = false;        // whether the hint is only for players who haven't chosen a name
  std::vector<std::string> event;  // the analytics event that is reported when the hint is shown

  // Told, with the hint's key, when a player does for the first time what a hint asks for.
  static inline Event<const std::string&> followed;
  // Must be called when the player has done what the hints with this key ask for. If `event` isn't empty, the first
  // time is reported to analytics.
  static void Follow(const std::string& key, const std::string& event = {});
  // Whether the hint is to be seen while its screen is open.
  bool IsDue() const;

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
