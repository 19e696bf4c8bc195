#pragma once

#include <optional>
#include <string>

#include "base/Words.h"
#include "server/core/Core.h"

namespace veloria::server::players {

// Creates the database tables of players, their tokens and their bans, if they don't exist yet.
void Prepare(Core& core);

bool HasPlayer(Core& core, const std::string& device);
// Returns the player to whom a device belongs; for a new device, a new player is created.
std::string OfDevice(Core& core, const std::string& device);
// The player to whom a token belongs. Refuses unknown and expired tokens, and banned players.
std::string OfToken(Core& core, const std::string& token);
// Makes a new token for a player. Those of earlier sign-ins are valid until they expire.
std::string NewToken(Core& core, const std::string& player);

// Makes a token by which the servers of rooms, chat and voice recognise a player. It isn't stored, since it contains
// the player's id and the time when it expires. It becomes invalid when the player changes to another device.
std::string NewLinkToken(Core& core, const std::string& player);
// Finds the player to whom a token belongs, which may come from a sign-in or from `NewLinkToken`. Refuses unknown and
// expired tokens, and banned players.
std::string OfLinkToken(Core& core, const std::string& token);

bool Exists(Core& core, const std::string& player);
// Refuses a player id that belongs to no account.
void RequirePlayer(Core& core, const std::string& player);

// Reads a player's row from the database; refuses the request when there is none.
Json Row(Core& core, const std::string& player);

// Whether the player's game is set to English, according to their last saved record.
bool ReadsEnglish(Core& core, const std::string& player);
// Chooses the Persian or the English text, whichever the player reads.
std::string TextFor(Core& core, const std::string& player, const Words& words);

// Moves the device of the player `from` to the account of the player `to`. The games of both have to sign in anew.
void MoveDevice(Core& core, const std::string& from, const std::string& to);
// The account that the player's device had before the present one, and whose saved record it may still hold; empty when
// there was none.
std::string LostBefore(Core& core, const std::string& player);

// A ban by a moderator. It forbids a player everything ("ban", "full_ban"), playing online ("online_ban"), or parts of
// the chat ("mute_chat", "disable_chat", "mute_full"). The game learns of the ban when it goes online.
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
bool HasBan(Core& core, const std::string& player, const std::string& type);
// Whether the player is forbidden to write anything that others read.
bool IsSilenced(Core& core, const std::string& player);
void RefuseSilenced(Core& core, const std::string& player);
// Whether a ban closes the player's account now.
bool IsBanned(Core& core, const std::string& player);
// Adds to the text that a banned player reads how long the ban lasts, and where they can ask about it.
Ban Explain(const Core& core, Ban ban);
// Refuses the request, with the ban's reasons, while the player's account is closed.
void RefuseBanned(Core& core, const std::string& player);

// Whether a player is a moderator: the configuration names all moderators in "chat_admins".
bool IsModerator(const Core& core, const std::string& player);
void RequireModerator(const Core& core, const std::string& player);

// The folder with the files that a player has uploaded.
std::filesystem::path FolderOf(const Core& core, const std::string& player);

// Deletes a player's account with everything that is stored for it.
void Delete(Core& core, const std::string& player);

}  // namespace veloria::server::players
