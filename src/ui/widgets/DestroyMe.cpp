/*
 * Starts a countdown in each OnEnable and destroys the object at its end, or already in OnDisable
 * unless `comesBack` is set.
 */
#include "ui/widgets/DestroyMe.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(DestroyMe)

void DestroyMe::Describe(Type& type) {
  VELORIA_FIELDS(DestroyMe, timeForDead);
  VELORIA_OPTIONAL_FIELDS(DestroyMe, comesBack);
}

void DestroyMe::OnEnable() {
  StartRoutine([this]() -> Routine {
    co_await Seconds(timeForDead);
    GetObject().Destroy();
  });
}

void DestroyMe::OnDisable() {
  if (!comesBack) GetObject().Destroy();
}

}  // namespace veloria
