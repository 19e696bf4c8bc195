#pragma once

#include "engine/Component.h"
#include "games/maps/IntentGameInfo.h"

namespace veloria {

class RemoteImage;
class Translation;

// An advert for another game, shown as a card in the list of online maps.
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
