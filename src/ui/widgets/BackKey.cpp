/*
 * Turns the back key into a direct call of the tap event of `presses`.
 */
#include "ui/widgets/BackKey.h"

#include "engine/Describe.h"
#include "engine/ui/Button.h"

namespace veloria {

VELORIA_COMPONENT(BackKey)

void BackKey::Describe(Type& type) { VELORIA_FIELDS(BackKey, presses); }

void BackKey::OnBack() { presses->tap.Invoke(); }

}  // namespace veloria
