#pragma once

#include "engine/Component.h"
#include "maps/IntentGameInfo.h"

namespace veloria {

class RemoteImage;
class Translation;

// A card among the online maps that tells of a game outside of this one.
class IntentGameMode : public Component {
 public:
  IntentGameInfo info;

  Ref<Translation> title;
  Ref<Translation> description;
  Ref<RemoteImage> icon;

  void Init(const IntentGameInfo& game);
  // To that game, or to where it can be had.
  void OnClickGoToIntent();
  static void Describe(Type& type);
};

}  // namespace veloria
