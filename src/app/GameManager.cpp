#include "app/GameManager.h"

#include "app/StartSteps.h"

namespace veloria {

VELORIA_COMPONENT(GameManager)

void GameManager::Describe(Type&) {}

void GameManager::Awake() {
  instance = this;
  ReadConfiguration();
}

void GameManager::Start() { StartSteps::Run(); }

}  // namespace veloria
