#pragma once

#include <optional>

#include "base/Json.h"
#include "clans/Clan.h"
#include "cosmetics/ShopInfo.h"
#include "online/entry/ClientData.h"
#include "services/backend/SocialTypes.h"
#include "social/friends/Friend.h"

namespace veloria {

// A souvenir that a player owns: one copy of an edition.
struct SouvenirClientData {
  int id = 0;
  int itemId = 0;  // the souvenir's number in the catalogue
  int currentItemNumber = 0;
  int totalItems = 0;
  bool isAnonymous = false;
  std::optional<models::RoomOnlinePlayer> giver;  // who gave it; none when that player didn't want to be named

  static std::vector<SouvenirClientData> ReadList(const Json& list);
};

// All that the back end tells of a player. Some of it was uploaded by the player's device, which may send anything:
// parts that can't be read are left empty.
struct Profile {
  struct Birthday {
    int day = 0;
    int month = 0;
    BirthdayVisibilityType visibility = BirthdayVisibilityType::None;
  };

  ClientData data;
  bool isOwn = false;
  std::optional<ShopInfoData> shop;
  std::vector<Friend> friends;                // each id is listed once
  std::vector<SouvenirClientData> souvenirs;  // the latest souvenirs
  std::optional<Birthday> birthday;
  std::optional<Clan> clan;

  // The number of the legendary border that the player wears; -1 for the border of their level.
  int Border() const;
  // Converts the profile to the form in which seats show players.
  models::RoomOnlinePlayer Seat() const;

  // Reads the back end's answer. Throws Error when it is no profile.
  static Profile Read(std::string_view reply);
};

// A part of a profile's page, which fills itself anew for each player.
class ProfileSection {
 public:
  virtual ~ProfileSection() = default;
  virtual void Fill(const Profile& profile) = 0;
};

}  // namespace veloria
