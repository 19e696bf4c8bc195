#include "games/shedding/OfflineUnoHelper.h"

#include "games/table/OfflineGames.h"

namespace veloria {

using namespace rules::uno;

VELORIA_COMPONENT(OfflineUnoHelper)

namespace {

const bool isRegistered = OfflineGames::Register(models::MapType::UNO, "tables/uno");

}  // namespace

void OfflineUnoHelper::Awake() {
  SheddingTable::Awake();
  Table().nameSuit = [this](int color) { Choose(ChooseColor{static_cast<rules::uno::Color>(color)}); };
}

}  // namespace veloria
