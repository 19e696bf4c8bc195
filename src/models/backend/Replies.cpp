/*
 * Ties the records of the server's replies to the keys under which their fields stand in the
 * messages. Each `members` table pairs a key with a pointer to a field, so a field can be renamed
 * without touching the message, while a changed key would no longer match what the server sends.
 * Apart from these tables, there is only the conversion of a block's date, which is stored as text
 * and turned into a DateTime on request.
 */
#include "models/backend/Replies.h"

#include "models/json/Converters.h"
#include "models/json/Members.h"

namespace veloria::models {

// Because the date is kept as text and parsed at each call, an odd date doesn't stop the rest of
// the record from being read.
DateTime BlockedClientData::CreatedAt() const {
  const std::string& raw = createdAtRaw;
  // The length is tested first, so that the indexes and the substrings below stay inside the text.
  // Whether the other characters are digits is left to DateTime::Parse.
  if (raw.size() == 10 && raw[2] == '/' && raw[5] == '/') {
    // Puts the year first: "03/25/2021" becomes "2021-03-25".
    const std::string day = raw.substr(6) + '-' + raw.substr(0, 2) + '-' + raw.substr(3, 2);
    // A text of the right shape that Parse rejects falls through to the present time.
    if (const std::optional<DateTime> midnight = DateTime::Parse(day + "T00:00:00")) return *midnight;
  }
  // This result moves with the clock, so two calls for the same record can differ.
  return DateTime::Now();
}

// The keys are bare numerals whose meaning depends on the record: "0" is `playersCount` here, but
// `categoriesCounter` in CounterResponse.
const Members CounterCacheItemData::members = MembersOf<CounterCacheItemData>({
    {"0", &CounterCacheItemData::playersCount},
    {"1", &CounterCacheItemData::roomCounter},
    {"2", &CounterCacheItemData::gameMode},
});

const Members CounterResponse::members = MembersOf<CounterResponse>({
    {"0", &CounterResponse::categoriesCounter},
    {"1", &CounterResponse::gameModesCounter},
    {"2", &CounterResponse::allPlayers},
    {"3", &CounterResponse::allRooms},
    {"4", &CounterResponse::chatSubscribers},
});

// "client_id" is the player who blocks and "blocked_client_id" the one who is blocked. Exchanging
// them would turn the block around.
const Members BlockedClientData::members = MembersOf<BlockedClientData>({
    {"client_id", &BlockedClientData::blockedBy},
    {"blocked_client_id", &BlockedClientData::blockedClientId},
    {"options", &BlockedClientData::options},
    {"created_at", &BlockedClientData::createdAtRaw},
});

const Members BlockedClients::members = MembersOf<BlockedClients>({
    {"blocked_clients", &BlockedClients::blockedClientData},
});

const Members CheckBlockResponse::members = MembersOf<CheckBlockResponse>({
    {"is_blocked", &CheckBlockResponse::isBlocked},
});

const Members ProfanityCheckResponse::members = MembersOf<ProfanityCheckResponse>({
    {"is_profanity", &ProfanityCheckResponse::isProfanity},
});

const Members ProfileVisitSubscribe::members = MembersOf<ProfileVisitSubscribe>({
    {"duration", &ProfileVisitSubscribe::duration},
});

// Some keys differ from their fields in spelling or case, such as "boarder" and
// "VERIFICATION_TYPE", and must stay exactly so.
const Members ClientExposedData::members = MembersOf<ClientExposedData>({
    {"client_id", &ClientExposedData::clientId},
    {"name", &ClientExposedData::clientName},
    {"avatar", &ClientExposedData::avatarIndex, alsoAsText<std::int32_t>},
    {"boarder", &ClientExposedData::borderLevelIndex, alsoAsText<std::int32_t>},
    {"legendary_boarder", &ClientExposedData::legendaryBorderIndex, alsoAsText<std::int32_t>},
    {"VERIFICATION_TYPE", &ClientExposedData::verificationType, alsoAsText<VerificationType>},
});

const Members BirthdayResponse::members = MembersOf<BirthdayResponse>({
    {"birthdays", &BirthdayResponse::clientExposedData},
});

const Members ReferralDataItem::members = MembersOf<ReferralDataItem>({
    {"status", &ReferralDataItem::status},
    {"description_en", &ReferralDataItem::descriptionEn},
    {"description_fa", &ReferralDataItem::descriptionFa},
    {"item_id", &ReferralDataItem::itemID},
    {"item_count", &ReferralDataItem::itemCount},
    {"gift_id", &ReferralDataItem::giftID},
});

const Members ReferralData::members = MembersOf<ReferralData>({
    {"items", &ReferralData::referralDataItems},
});

const Members TournamentBoosterResponse::members = MembersOf<TournamentBoosterResponse>({
    {"remaining_hours", &TournamentBoosterResponse::remainingHours},
    {"multiplier", &TournamentBoosterResponse::multiplier},
});

const Members ClientTournamentBooster::members = MembersOf<ClientTournamentBooster>({
    {"duration", &ClientTournamentBooster::duration},
    {"multiplier", &ClientTournamentBooster::multiplier},
    {"buy_time", &ClientTournamentBooster::buyTime},
});

const Members AddDiamondResponse::members = MembersOf<AddDiamondResponse>({
    {"resource", &AddDiamondResponse::resourceName},
    {"value", &AddDiamondResponse::value},
    {"total_diamonds", &AddDiamondResponse::totalValue},
});

}  // namespace veloria::models
