/*
 * Lists the fields that derived graphics such as `Image` share.
 */
#include "engine/draw/Graphic.h"

#include "engine/Describe.h"

namespace veloria {

void Graphic::Describe(Type& type) { VELORIA_FIELDS(Graphic, color, takesTouches); }

}  // namespace veloria
