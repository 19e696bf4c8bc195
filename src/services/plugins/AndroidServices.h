#pragma once

#include <string>

namespace veloria {

// The game's pages in the store it came from, and sharing. Channels without pages open nothing.
class AndroidServices {
 public:
  static void OpenVotePage();
  // The same, for a player who wants to rate the game; he isn't asked again.
  static void RateUs();
  static void OpenProductPage();
  static void OpenDeveloperPage();
  // An empty message stands for the one in the settings.
  static void Share(const std::string& message);
};

}  // namespace veloria
