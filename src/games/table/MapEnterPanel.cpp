#include "games/table/MapEnterPanel.h"

#include "engine/animation/Tween.h"
#include "engine/draw/Image.h"

namespace veloria {

VELORIA_COMPONENT(MapEnterPanel)

void MapEnterPanel::Describe(Type& type) {
  type.Field("mapImage", &MapEnterPanel::mapImage);
  type.Field("tweenScale", &MapEnterPanel::tweenScale);
}

void MapEnterPanel::EnterAnimation(const MapInfo& map) {
  mapImage->picture = map.image;
  tweenScale->Restart();
}

}  // namespace veloria
