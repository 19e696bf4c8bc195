#include "social/profile/Profile.h"

#include "base/Log.h"
#include "base/Numbers.h"
#include "engine/platform/Preferences.h"
#include "player/OwnId.h"
#include "player/economy/Levels.h"

namespace veloria {

namespace {

// Reads the friends in a profile. If a friend is listed twice, the later entry replaces the earlier one.
std::vector<Friend> ReadFriends(const Json& list) {
  std::vector<Friend> friends;
  for (Friend& one : Friend::ReadList(list)) {
    const auto known = std::ranges::find(friends, one.clientId, &Friend::clientId);
    if (known == friends.end()) {
      friends.push_back(std::move(one));
    } else {
      *known = std::move(one);
    }
  }
  return friends;
}

}  // namespace

std::vector<SouvenirClientData> SouvenirClientData::ReadList(const Json& list) {
  std::vector<SouvenirClientData> souvenirs;
  for (const Json& entry : list.Entries()) {
    SouvenirClientData& souvenir =
        souvenirs.emplace_back(SouvenirClientData{.id = entry.GetOr("id", 0),
                                                  .itemId = entry.GetOr("item_id", -1),
                                                  .currentItemNumber = entry.GetOr("num", 0),
                                                  .totalItems = entry.GetOr("total", 0),
                                                  .isAnonymous = entry.GetOr("anonymous", false)});
    const Json* giver = entry.Find("purchased_by");
    if (!giver || !giver->IsRecord() || souvenir.isAnonymous) continue;
    const int level = giver->GetOr("client_level", 0);
    souvenir.giver = {.playerId = giver->GetOr("client_id", std::string()),
                      .name = giver->GetOr("client_name", std::string()),
                      .border = models::PackBorder(level, IntegerOrNone(giver->GetOr("border", std::string()))),
                      .avatar = giver->GetOr("avatar", -1),
                      .level = level,
                      .verificationType = static_cast<models::VerificationType>(giver->GetOr("verification", 0))};
  }
  return souvenirs;
}

int Profile::Border() const {
  return shop && !shop->PurchasedBorders.empty() ? std::max(IntegerOrNone(data.border), -1) : -1;
}

models::RoomOnlinePlayer Profile::Seat() const {
  // If this is the profile of the player who uses this device, their picture and border are taken from the device,
  // because the server may not know the newest changes yet.
  return {.playerId = data.id,
          .name = data.name,
          .border = isOwn           ? WornBorder()
                    : Border() >= 0 ? -Border() - 2
                                    : data.level,
          .avatar = isOwn ? Preferences::GetInt("avatarselected", data.avatarIndex) : data.avatarIndex,
          .level = data.level,
          .verificationType = data.verificationType};
}

Profile Profile::Read(std::string_view reply) {
  const Json json = Json::Parse(reply);
  Profile profile;
  if (auto data = models::FromJson<ClientData>(reply)) profile.data = std::move(*data);
  profile.isOwn = profile.data.id == OwnId();
  // Reads which border, cards and other items the player uses. For the player who uses this device they are taken from
  // the device, because the server may not know the newest changes yet.
  const std::string shop =
      profile.isOwn ? Preferences::GetString("shop_info") : static_cast<const std::string&>(profile.data.shopInfo);
  if (!shop.empty()) log::Guard("shop_info", [&] { profile.shop = ShopInfoData::Read(shop); });
  if (const Json* friends = json.Find("friends"); friends && friends->IsList()) {
    log::Guard("friends", [&] { profile.friends = ReadFriends(*friends); });
  }
  if (const Json* souvenirs = json.Find("souvenirs"); souvenirs && souvenirs->IsList()) {
    log::Guard("souvenirs", [&] { profile.souvenirs = SouvenirClientData::ReadList(*souvenirs); });
  }
  if (const Json* day = json.Find("birthday"); day && day->IsRecord()) {
    profile.birthday = Birthday{day->GetOr("day", 0), day->GetOr("month", 0),
                                static_cast<BirthdayVisibilityType>(day->GetOr("visibility_type", 0))};
  }
  if (const Json* clan = json.Find("clan"); clan && clan->IsRecord()) profile.clan = Clan::Read(*clan);
  return profile;
}

}  // namespace veloria
