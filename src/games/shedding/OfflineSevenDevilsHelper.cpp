#include "games/shedding/OfflineSevenDevilsHelper.h"

#include "games/table/OfflineGames.h"

namespace veloria {

using namespace rules::sevendevils;

VELORIA_COMPONENT(OfflineSevenDevilsHelper)

namespace {

const bool isRegistered = OfflineGames::Register(models::MapType::SevenDevils, "tables/devils");

}  // namespace

void OfflineSevenDevilsHelper::Awake() {
  SheddingTable::Awake();
  Table().nameSuit = [this](int suit) { Choose(ChooseHokm{static_cast<rules::Suit>(suit)}); };
  Table().choosePlayer = [this](int seat) { Choose(ChoosePlayer{seat}); };
}

}  // namespace veloria
