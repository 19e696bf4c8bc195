#include "engine/draw/Box.h"

namespace veloria {

VELORIA_COMPONENT(Box)
VELORIA_COMPONENT(BeadRing)

void Box::Draw(Painter&) {}

void Box::Describe(Type& type) {
  Graphic::Describe(type);
  type.Field("fill", &Box::fill);
  type.Field("radius", &Box::radius);
  type.Field("inset", &Box::inset);
  type.Field("borderWidth", &Box::borderWidth);
  type.Field("border", &Box::border);
  type.Field("dash", &Box::dash);
  type.Field("lip", &Box::lip);
  type.Field("lipColor", &Box::lipColor);
  type.Field("gloss", &Box::gloss);
  type.Field("shadow", &Box::shadow);
  type.Field("glow", &Box::glow);
}

void BeadRing::Draw(Painter&) {}

void BeadRing::Describe(Type& type) {
  Graphic::Describe(type);
  type.Field("count", &BeadRing::count);
  type.Field("beadSize", &BeadRing::beadSize);
  type.Field("fillAmount", &BeadRing::fillAmount);
  type.Field("unlit", &BeadRing::unlit);
}

}  // namespace veloria
