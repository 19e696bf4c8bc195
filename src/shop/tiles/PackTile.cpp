/*
 * Shows a pack on a tile of the shop and gives the tiles of a row a common layout. `Show` sets
 * what all kinds of packs have in common, and `Init` for tickets adds its own parts afterwards.
 * `Align` reads which parts are visible, so it has to run after the tiles of the row have been
 * filled.
 */
#include "shop/tiles/PackTile.h"

#include "base/Numbers.h"
#include "engine/Describe.h"
#include "engine/draw/Image.h"
#include "engine/draw/Text.h"
#include "engine/ui/Translation.h"
#include "shop/ShopManager.h"
#include "ui/widgets/KeyPrice.h"
#include "ui/widgets/TournamentBadgeHelper.h"

namespace veloria {

VELORIA_COMPONENT(PackTile)

namespace {

// Kinds other than the two sorts of tickets get the badge for coins.
TournamentBadgeType BadgeOf(ItemType kind) {
  if (kind == ItemType::Ticket) return TournamentBadgeType::ShopTicket;
  return kind == ItemType::DonateTicket ? TournamentBadgeType::ShopDonateTicket : TournamentBadgeType::ShopCoin;
}

}  // namespace

void PackTile::Describe(Type& type) {
  VELORIA_FIELDS(PackTile, caption, fullName, besideSale, picture, amount, realTicket, verificationObject,
                 verificationText, discountIcon, discountText, pointsPlace, points, key);
  VELORIA_OPERATIONS(PackTile, Buy);
}

void PackTile::Show(const ShopPack& pack, ItemType kind, int count) {
  id_ = pack.id;
  GetObject().name = pack.id;
  kind_ = kind;
  fullName->Set(pack.name);
  caption->SetActive(!pack.name.fa.empty());
  picture->picture = pack.picture;
  amount->text = FormatInteger(count);
  // The parts that only tickets use are hidden first, in case the tile showed a ticket pack
  // before. `Init` must therefore call `Show` before it turns them on.
  realTicket->GetObject().SetActive(false);
  verificationObject->SetActive(false);
  discountIcon->SetActive(pack.discount > 0);
  besideSale->SetActive(pack.discount > 0);
  discountText->text = std::to_string(pack.discount) + "%";
  points->Init(BadgeOf(kind), pack.tournamentPoint);
  key->Show(pack.price, !pack.isTicketPrice);
  // Hides packs that the configuration doesn't offer for sale.
  GetObject().SetActive(pack.price > 0);
}

void PackTile::Init(const TicketInfo& pack) {
  Show(pack, ItemType::Ticket, pack.ticket);
  realTicket->GetObject().SetActive(pack.realTicket > 0);
  realTicket->text = FormatInteger(pack.realTicket);
  verificationObject->SetActive(pack.greenVerification > 0);
  const std::string days = std::to_string(pack.greenVerification);
  verificationText->Set({.fa = days + " روز", .en = days + (pack.greenVerification == 1 ? " day" : " days")});
}

void PackTile::Align(std::span<PackTile* const> row) {
  // Both answers are needed before the loop, which changes the captions that they depend on.
  const bool isNamed = std::ranges::any_of(row, [](const PackTile* tile) { return tile->caption->IsActive(); });
  const bool hasPoints =
      std::ranges::any_of(row, [](const PackTile* tile) { return tile->points->GetObject().IsActive(); });
  // A row with a heading and points is 272 + 26 + 34 = 332 high, and one with neither is 272.
  const float height = 272.0f + (isNamed ? 26 : 0) + (hasPoints ? 34 : 0);
  for (PackTile* tile : row) {
    tile->GetObject().SetSize({tile->GetObject().Size().x, height});
    // One named pack turns on the heading of all tiles, so that their contents stay level. `Show`
    // resets it from the pack's name the next time.
    tile->caption->SetActive(isNamed);
    tile->pointsPlace->SetActive(hasPoints);
    // On a tile with a heading the picture of the pack reaches further down. There the label with the tournament points
    // gets another place, so that it doesn't cover the picture.
    tile->pointsPlace->SetSiblingIndex(isNamed ? 1 : 0);
  }
}

}  // namespace veloria
