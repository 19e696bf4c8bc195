/*
 * Shows or hides a lock by comparing the player's level with its own. A single follower of
 * `ExpManager` passes each new level on to the locks through a shared event.
 */
#include "games/progression/LevelLock.h"

#include "base/AtStart.h"
#include "engine/Describe.h"
#include "engine/ui/Event.h"
#include "games/progression/ExpManager.h"
#include "player/economy/Economy.h"

namespace veloria {

VELORIA_COMPONENT(LevelLock)

namespace {

Event<> levelReached;

VELORIA_AT_START {
  ExpManager::Register({.show = []() -> Routine {
    levelReached.Invoke();
    co_return;
  }});
}

}  // namespace

void LevelLock::Describe(Type& type) { VELORIA_FIELDS(LevelLock, level, lock); }

void LevelLock::Awake() {
  levelReached.Add(*this, [this] { OnEnable(); });
}

// At exactly `level` the lock is already open.
bool LevelLock::IsClosed() const { return Economy::Level() < level; }

void LevelLock::OnEnable() { lock->SetActive(IsClosed()); }

}  // namespace veloria
