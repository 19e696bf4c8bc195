/*
 * Defines the enums for request values and turns some of them into texts. Except for
 * `BlockClientAction`, which has a two-way choice, a `TextOf` overload uses the value's number as
 * an index into its own list. So each list must keep the order and length of its enum: a value
 * added without a text would read past the end of the list.
 */
#pragma once

#include "models/backend/SouvenirPriceType.h"
#include "models/room/Types.h"

namespace veloria {

// Values that requests can contain. They are sent as numbers, or as the texts that `TextOf` gives.

enum class VipType { None, Plus, Normal };
using models::VerificationType;
enum class BirthdayVisibilityType { None, Visible, Invisible };
enum class DonationType { None, Ticket, Coin };

enum class NotifType { game, invite, normal, online, gift, auction, alarm };
enum class BlockClientAction { Block, Unblock };
enum class DonateGiftCardType { None, Birthday, Profile, SouvenirCity };
enum class GlobalChatType { None, Public, Level, Private };
enum class ChallengeProgressAction { Start, SetStep, Finish, Chance, GetWinners };
enum class LootBoxType { None, Wooden, Iron, Golden };

inline const char* TextOf(NotifType type) {
  constexpr const char* texts[] = {"game", "invite", "normal", "online", "gift", "auction", "alarm"};
  return texts[static_cast<int>(type)];
}
inline const char* TextOf(BlockClientAction action) { return action == BlockClientAction::Block ? "block" : "unblock"; }
// The texts are in lower case: `SouvenirCity` has the number 3 and gives "souvenircity".
inline const char* TextOf(DonateGiftCardType type) {
  constexpr const char* texts[] = {"none", "birthday", "profile", "souvenircity"};
  return texts[static_cast<int>(type)];
}
// A text can differ from the value's name: `Level` gives "tiers".
inline const char* TextOf(GlobalChatType type) {
  constexpr const char* texts[] = {"", "public", "tiers", ""};
  return texts[static_cast<int>(type)];
}
inline const char* TextOf(ChallengeProgressAction action) {
  constexpr const char* texts[] = {"Start", "SetStep", "Finish", "Chance", "GetWinners"};
  return texts[static_cast<int>(action)];
}
inline const char* TextOf(LootBoxType type) {
  constexpr const char* texts[] = {"none", "wooden", "iron", "golden"};
  return texts[static_cast<int>(type)];
}

}  // namespace veloria
