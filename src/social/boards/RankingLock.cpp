/*
 * Locks a button for the rankings by two settings and the player's level, and tells the player why
 * it is locked. The setting lb_active has to be 1, and the level mustn't be -1; without a
 * configured lb_active, the button stays locked.
 */
#include "social/boards/RankingLock.h"

#include "engine/Describe.h"
#include "engine/draw/Text.h"
#include "player/economy/Economy.h"
#include "services/settings/GameSettings.h"
#include "social/boards/LeaderBoard.h"
#include "ui/UIManager.h"
#include "ui/popups/Tell.h"

namespace veloria {

VELORIA_COMPONENT(RankingLock)

namespace {

bool AreRankingsBuilt() { return GameSettings::Setting("lb_active", 0) == 1; }
// Whether any players can open the rankings. The app configuration closes them for everybody by the level -1.
bool AreRankingsThere() { return AreRankingsBuilt() && LeaderBoard::LeaderboardLevel() != -1; }

}  // namespace

void RankingLock::Describe(Type& type) {
  LevelLock::Describe(type);
  VELORIA_OPERATIONS(RankingLock, SayWhy);
}

// The first test is needed for the level -1, because comparing the player's level with it wouldn't
// close the button.
bool RankingLock::IsClosed() const { return !AreRankingsThere() || Economy::Level() < LeaderBoard::LeaderboardLevel(); }

void RankingLock::OnEnable() {
  LevelLock::OnEnable();
  Object& opening = lock->Get("tag/levelNeed");
  opening.SetActive(AreRankingsThere());
  opening.Get<Text>().text = std::to_string(LeaderBoard::LeaderboardLevel());
}

void RankingLock::SayWhy() {
  // Asked first, because AreRankingsThere is false in this case too and would lead to the
  // maintenance message.
  if (!AreRankingsBuilt()) return UIManager::instance->ComingSoon();
  if (!AreRankingsThere()) return Tell({.fa = "در دست تعمیر", .en = "Maintenance"});
  const std::string opening = std::to_string(LeaderBoard::LeaderboardLevel());
  Tell({.fa = "جدول برترین‌ها در سطح " + opening + " باز می‌شود",
        .en = "The rankings open at level " + opening});
}

}  // namespace veloria
