#pragma once

#include <optional>

#include "base/Json.h"
#include "games/online/entry/ClientData.h"
#include "player/clans/Clan.h"
#include "player/cosmetics/ShopInfo.h"
#include "services/backend/SocialTypes.h"
#include "social/friends/Friend.h"

namespace veloria {

// A souvenir that a player owns. There is only a limited number of each souvenir, and every piece has its own number.
struct SouvenirClientData {
  int id = 0;
  int itemId = 0;  // tells which kind of souvenir this is; there are several numbered pieces of each kind
  int currentItemNumber = 0;
  int totalItems = 0;
  bool isAnonymous = false;
  // The player who has given the souvenir; missing if they don't want to be named.
  std::optional<models::RoomOnlinePlayer> giver;

  static std::vector<SouvenirClientData> ReadList(const Json& list);
};

// A player's profile as the server sends it. Some of the data were uploaded by the player's device, which may send
// anything: parts that can't be read are left empty.
struct Profile {
  struct Birthday {
    int day = 0;
    int month = 0;
    BirthdayVisibilityType visibility = BirthdayVisibilityType::None;
  };

  ClientData data;
  bool isOwn = false;
  std::optional<ShopInfoData> shop;
  std::vector<Friend> friends;                // the friends of the player whose profile this is, each listed once
  std::vector<SouvenirClientData> souvenirs;  // the souvenirs that the player of this profile received most recently
  std::optional<Birthday> birthday;
  std::optional<Clan> clan;

  // The number of the legendary border that the player wears; -1 for the border of their level.
  int Border() const;
  // Converts the profile to the type with which the game shows a player's picture and name.
  models::RoomOnlinePlayer Seat() const;

  // Reads the server's answer. Throws Error if it isn't a profile.
  static Profile Read(std::string_view reply);
};

// A part of the page with a player's profile, for example the list of friends. `Fill` shows the data of another player.
class ProfileSection {
 public:
  virtual ~ProfileSection() = default;
  virtual void Fill(const Profile& profile) = 0;
};

}  // namespace veloria
