#include "app/GameManager.h"

#include "app/StartSteps.h"

namespace veloria {

VELORIA_COMPONENT(GameManager)

void GameManager::Describe(Type& type) {
  MapCatalogue::Describe(type);
  LuckyCards::Describe(type);
  OfflineStart::Describe(type);
  HokmTable::Describe(type);
}

void GameManager::Awake() {
  instance = this;
  ReadConfiguration();
}

void GameManager::Start() { StartSteps::Run(); }

}  // namespace veloria
