#pragma once

#include <optional>
#include <string>

#include "base/Words.h"
#include "server/Core.h"

namespace veloria::server::players {

// Creates the table of players and of their tokens when the store is new.
void Prepare(Core& core);

// The player of a device, who joins now when the device is new.
std::string OfDevice(Core& core, const std::string& device);
// The player whom a token belongs to. Refuses unknown and expired tokens and banned players.
std::string OfToken(Core& core, const std::string& token);
// A new token for a player, who keeps those of earlier sign-ins until they expire.
std::string NewToken(Core& core, const std::string& player);

// A token by which the servers of rooms, chat and voice know a player again. It tells by itself whose it is and how
// long it holds, so nothing is kept of it; it ends when the player goes on with another device.
std::string NewLinkToken(Core& core, const std::string& player);
// The player of such a token, or of one of a sign-in. Refuses as `OfToken` does.
std::string OfLinkToken(Core& core, const std::string& token);

bool Exists(Core& core, const std::string& player);
// Refuses an id that belongs to nobody.
void RequirePlayer(Core& core, const std::string& player);

// A player's row, or a refusal when there is none.
Json Row(Core& core, const std::string& player);

// Whether his game speaks English, as it was saved last.
bool ReadsEnglish(Core& core, const std::string& player);
// The one of both texts that he reads.
std::string TextFor(Core& core, const std::string& player, const Words& words);

// Gives the device of one player to another. The games of both have to sign in anew.
void MoveDevice(Core& core, const std::string& from, const std::string& to);
// The account that the player's device had before it lost that one, in such a move or for good; empty when there was
// none.
std::string LostBefore(Core& core, const std::string& player);

// What a moderator may forbid: everything ("ban", "full_ban"), playing online ("online_ban"), or parts of the chat
// ("mute_chat", "disable_chat", "mute_full"), which the game is told of when it goes online.
struct Ban {
  std::string type;
  Words reason;
  std::int64_t until = 0;  // seconds since 1970
};
// Each type holds until its own end, beside the others. One that has ended already lifts them all.
void SetBan(Core& core, const std::string& player, const Ban& ban);
// The gravest of what is forbidden to the player now, until the last ban of that kind ends; nothing when all is well.
std::optional<Ban> BanOf(Core& core, const std::string& player);
// Whether this is forbidden to him now, perhaps among others.
bool IsUnder(Core& core, const std::string& player, const std::string& type);
// Whether he may write nothing that others read.
bool IsSilenced(Core& core, const std::string& player);
void RefuseSilenced(Core& core, const std::string& player);
// Whether the account is closed.
bool IsBanned(Core& core, const std::string& player);
// The same with reasons that also tell how long it lasts, and of a ban where one can ask about it.
Ban Explain(const Core& core, Ban ban);
// Refuses with the ban's reasons while the account is closed.
void RefuseBanned(Core& core, const std::string& player);

// Whether the configuration names the player among its "chat_admins".
bool IsModerator(const Core& core, const std::string& player);
void RequireModerator(const Core& core, const std::string& player);

// Where the files of a player lie.
std::filesystem::path FolderOf(const Core& core, const std::string& player);

// Removes all that is kept of a player.
void Delete(Core& core, const std::string& player);

}  // namespace veloria::server::players
