#pragma once

#include <filesystem>
#include <string>

struct ssl_ctx_st;

namespace veloria {

// The other machine at whose services the player plays, if there is one. Everything that is sent there is encrypted,
// even if an address says otherwise.
//
// No authority vouches for a machine in the player's own network. So the game keeps the key that such a host shows at
// the first visit, and from then on talks to nobody else at this address. Any thread may use this class.
class KnownHost {
 public:
  // Sets the host, which the player has named as in https://192.168.1.5:8640/config, and the folder in which the
  // certificates of hosts are kept. Nothing is set if the address leads to this machine or isn't encrypted.
  static void Visit(const std::string& address, const std::filesystem::path& folder);

  static bool IsAt(const std::string& host);
  // Returns a web address, with https:// if it leads to the host. In a browser it then leads through the port from
  // which the page has come.
  static std::string Encrypt(std::string address);

  // Whether this is the host, and is recognised by its key. Otherwise an authority has to vouch for it, as for any
  // other machine outside the player's own network.
  static bool HasKey(const std::string& host);
  // Lets encrypted connections with these settings accept nobody but the owner of the host's key.
  static void Guard(ssl_ctx_st* settings);

  // The file with the host's certificate; empty if an authority vouches for the host, or there was no visit yet.
  static std::string Certificate();

  // What tells this host from all others: the key that is kept for it, or else its name. Empty at home.
  static std::string Identity();

  // Whether somebody with another key has answered at the host's address.
  static bool HasChanged();
  // Whether the host's key can't be written at the first visit, so that this host isn't trusted yet.
  static bool IsDiskFull();
  // Forgets the host's key. The next visit counts as the first one.
  static void Forget();
};

}  // namespace veloria
