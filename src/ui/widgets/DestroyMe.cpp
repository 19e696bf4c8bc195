#include "ui/widgets/DestroyMe.h"

#include "engine/Describe.h"

namespace veloria {

VELORIA_COMPONENT(DestroyMe)

void DestroyMe::Describe(Type& type) { VELORIA_FIELDS(DestroyMe, timeForDead); }

void DestroyMe::Start() {
  StartRoutine([this]() -> Routine {
    co_await Seconds(timeForDead);
    GetObject().Destroy();
  });
}

}  // namespace veloria
