#include "social/friends/TimeForFriends.h"

#include "engine/platform/Preferences.h"
#include "games/online/core/PresentRoom.h"
#include "social/friends/FriendsManager.h"
#include "social/friends/TableInvitation.h"
#include "ui/doors/TableDoor.h"

namespace veloria {

namespace {

// How many tables in a row have waited for friends whom the player didn't call.
constexpr const char* quietTablesKey = "tables_without_call";
constexpr int mostQuietTables = 2;

bool IsFree(const Friend& one) { return one.IsAccepted() && one.resident != "true" && one.presence == "online"; }

}  // namespace

void TimeForFriends::Begin() {
  if (Preferences::GetInt(quietTablesKey) >= mostQuietTables || !TableInvitation::IsPossible()) return;
  // The list of friends may be as old as the start of the game, so it is loaded again.
  FriendsManager::instance->Refetch([table = PresentRoom::id] {
    if (PresentRoom::id != table || std::ranges::none_of(FriendsManager::instance->friendsData, IsFree)) return;
    Preferences::SetInt(quietTablesKey, Preferences::GetInt(quietTablesKey) + 1);
    TableDoor::instance->ChooseFriends(true);
  });
}

void TimeForFriends::NoteCompany() { Preferences::SetInt(quietTablesKey, 0); }

}  // namespace veloria
