#pragma once

#include "engine/Component.h"
#include "maps/IntentGameInfo.h"

namespace veloria {

class RemoteImage;
class Translation;

// A card among the online maps that advertises another game.
class IntentGameMode : public Component {
 public:
  IntentGameInfo info;

  Ref<Translation> title;
  Ref<Translation> description;
  Ref<RemoteImage> icon;

  void Init(const IntentGameInfo& game);
  // Opens the other game, or the page where it can be downloaded.
  void OnClickGoToIntent();
  static void Describe(Type& type);
};

}  // namespace veloria
