#pragma once

#include <string>

namespace veloria {

// Opens the game's pages in its store, and shares texts. If the store has no such page, nothing opens.
class AndroidServices {
 public:
  // Whether the game has a page in the store on which players can rate it.
  static bool HasVotePage();
  static void OpenVotePage();
  // Opens the page for rating the game, and remembers that the player needn't be asked again.
  static void RateUs();
  static void OpenProductPage();
  static void OpenDeveloperPage();
  // Lets the player share a text with others. An empty message stands for the text in the settings.
  static void Share(const std::string& message);
};

}  // namespace veloria
