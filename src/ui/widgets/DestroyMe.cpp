#include "ui/widgets/DestroyMe.h"

namespace veloria {

VELORIA_COMPONENT(DestroyMe)

void DestroyMe::Describe(Type& type) { type.Field("timeForDead", &DestroyMe::timeForDead); }

void DestroyMe::Start() {
  StartRoutine([this]() -> Routine {
    co_await Seconds(timeForDead);
    GetObject().Destroy();
  });
}

}  // namespace veloria
