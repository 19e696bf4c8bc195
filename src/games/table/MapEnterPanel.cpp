/*
 * Puts the chosen map's picture on the panel, then restarts the scaling animation, so that the
 * same panel serves every entry.
 */
#include "games/table/MapEnterPanel.h"

#include "engine/Describe.h"
#include "engine/animation/Tween.h"
#include "engine/draw/Image.h"

namespace veloria {

VELORIA_COMPONENT(MapEnterPanel)

void MapEnterPanel::Describe(Type& type) { VELORIA_FIELDS(MapEnterPanel, mapImage, tweenScale); }

void MapEnterPanel::EnterAnimation(const MapInfo& map) {
  mapImage->picture = map.image;
  tweenScale->Restart();
}

}  // namespace veloria
