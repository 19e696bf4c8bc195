#include "engine/draw/Graphic.h"

namespace veloria {

void Graphic::Describe(Type& type) {
  type.Field("color", &Graphic::color);
  type.Field("takesTouches", &Graphic::takesTouches);
}

}  // namespace veloria
