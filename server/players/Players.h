#pragma once

#include <optional>
#include <string>

#include "base/Words.h"
#include "server/Core.h"

namespace veloria::server::players {

// Creates the tables of players and of their tokens when the store is new.
void Prepare(Core& core);

// The player who belongs to a device; a new device gets a new player.
std::string OfDevice(Core& core, const std::string& device);
// The player to whom a token belongs. Refuses unknown and expired tokens, and banned players.
std::string OfToken(Core& core, const std::string& token);
// Makes a new token for a player. Those of earlier sign-ins are valid until they expire.
std::string NewToken(Core& core, const std::string& player);

// Makes a token by which the servers of rooms, chat and voice recognise a player. The token itself says whose it is and
// how long it is valid, so nothing is stored; it ends when the player goes on with another device.
std::string NewLinkToken(Core& core, const std::string& player);
// Finds the player to whom a token for the real-time servers, or one from a sign-in, belongs. Refuses in the same cases
// as `OfToken`.
std::string OfLinkToken(Core& core, const std::string& token);

bool Exists(Core& core, const std::string& player);
// Refuses a player id that belongs to no account.
void RequirePlayer(Core& core, const std::string& player);

// The database row of a player; refuses when there is none.
Json Row(Core& core, const std::string& player);

// Whether the player's game is set to English, according to their last saved record.
bool ReadsEnglish(Core& core, const std::string& player);
// Chooses the Persian or the English text, whichever the player reads.
std::string TextFor(Core& core, const std::string& player, const Words& words);

// Moves the device of the player `from` to the account of the player `to`. The games of both have to sign in anew.
void MoveDevice(Core& core, const std::string& from, const std::string& to);
// The account that the player's device had before, if that account has moved to another device or was deleted; empty
// when there was none.
std::string LostBefore(Core& core, const std::string& player);

// What a moderator may forbid: everything ("ban", "full_ban"), playing online ("online_ban"), or parts of the chat
// ("mute_chat", "disable_chat", "mute_full"). The game is told of the latter when it goes online.
struct Ban {
  std::string type;
  Words reason;
  std::int64_t until = 0;  // when the ban ends, in seconds since 1970
};
// Bans a player. Bans of different types run side by side, each until its own end. Setting a ban whose end has already
// passed lifts all bans.
void SetBan(Core& core, const std::string& player, const Ban& ban);
// The gravest ban that a player has now, with the time at which the last ban of that kind ends; nothing for a player
// without bans.
std::optional<Ban> BanOf(Core& core, const std::string& player);
// Whether the player has a ban of this type now, perhaps besides others.
bool IsUnder(Core& core, const std::string& player, const std::string& type);
// Whether the player is forbidden to write anything that others read.
bool IsSilenced(Core& core, const std::string& player);
void RefuseSilenced(Core& core, const std::string& player);
// Whether a ban closes the player's account now.
bool IsBanned(Core& core, const std::string& player);
// Adds to the reasons of a ban how long it lasts, and where the player can ask about it.
Ban Explain(const Core& core, Ban ban);
// Refuses the request, with the ban's reasons, while the player's account is closed.
void RefuseBanned(Core& core, const std::string& player);

// Whether the configuration names the player among its "chat_admins".
bool IsModerator(const Core& core, const std::string& player);
void RequireModerator(const Core& core, const std::string& player);

// The folder with the files that a player has uploaded.
std::filesystem::path FolderOf(const Core& core, const std::string& player);

// Deletes a player's account with everything that is stored for it.
void Delete(Core& core, const std::string& player);

}  // namespace veloria::server::players
