#pragma once

#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

// A word of guidance on a screen, mostly for players of one level, until they have done what it leads to.
class TutorialHint : public Component {
 public:
  Ref<Object> hint;
  int level = 1;                   // 0: of every level
  std::string key;                 // remembers that it was followed
  bool isLast = false;             // being here is what it leads to
  bool isForGuests = false;        // only for players who haven't given themselves a name
  std::vector<std::string> event;  // what is reported when it is shown

  // Told with its key when a player does for the first time what a hint leads to.
  static inline Event<const std::string&> followed;
  // The player has done what the hints with this key lead to; the first time that is reported, if it has a name.
  static void Follow(const std::string& key, const std::string& event = {});
  // Whether it is seen as soon as its screen is.
  bool IsDue() const;

  void Awake() override;
  void OnEnable() override;
  static void Describe(Type& type);
};

}  // namespace veloria
