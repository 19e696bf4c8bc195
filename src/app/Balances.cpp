/*
 * Reads each balance from the Preferences at every call and keeps no copy, while changes go
 * through PlayerData::Save under the same key. Values are neither checked nor limited here.
 */
#include "app/Balances.h"

#include "app/player/PlayerData.h"
#include "engine/platform/Preferences.h"

namespace veloria {

// The second argument counts until something is stored: a new player starts with 500 coins.
int Balances::Coin() const { return Preferences::GetInt("coin", 500); }
void Balances::SetCoin(int value) { PlayerData::Save("coin", value); }
// Tickets are stored as "gem"; under another key, balances already stored would no longer be
// found.
int Balances::Ticket() const { return Preferences::GetInt("gem", 50); }
void Balances::SetTicket(int value) { PlayerData::Save("gem", value); }
int Balances::TicketDonate() const { return Preferences::GetInt("ticket_donate"); }
void Balances::SetTicketDonate(int value) { PlayerData::Save("ticket_donate", value); }
int Balances::TicketBlock() const { return Preferences::GetInt("ticket_blocked"); }
void Balances::SetTicketBlock(int value) { PlayerData::Save("ticket_blocked", value); }
int Balances::Lucky() const { return Preferences::GetInt("lucky", 5); }
void Balances::SetLucky(int value) { PlayerData::Save("lucky", value); }
int Balances::Level() const { return Preferences::GetInt("level", 1); }
void Balances::SetLevel(int value) { PlayerData::Save("level", value); }

}  // namespace veloria
