/*
 * Puts the particles below `parent` on one common sorting layer, whatever layer they had before.
 */
#include "app/devtools/FindAllParticles.h"

#include "engine/Describe.h"
#include "engine/draw/Group.h"
#include "engine/draw/Particles.h"

namespace veloria {

VELORIA_COMPONENT(FindAllParticles)

void FindAllParticles::Describe(Type& type) {
  VELORIA_FIELDS(FindAllParticles, parent);
  VELORIA_OPERATIONS(FindAllParticles, Get);
}

void FindAllParticles::Get() {
  for (Particles* particles : parent->AllBelow<Particles>()) {
    Object& object = particles->GetObject();
    // Looked up first, so that a repeated Get changes the layer that is there and doesn't add
    // another.
    SortingLayer* const layer = object.Find<SortingLayer>();
    (layer ? *layer : object.Add<SortingLayer>()).layer = "WaitnigPlayer";
  }
}

}  // namespace veloria
