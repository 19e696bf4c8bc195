#pragma once

#include <string>

namespace veloria {

// What phones do in another way than desktops, or alone. A browser gives it to the game only while the player touches
// the page.
class Phone {
 public:
  static void Vibrate();
  // Opens the phone's own dialog for sending a text to somebody. Gives false if there is none.
  static bool Share(const std::string& text);
  // Copies a text for other programs. Desktops have the same clipboard for all.
  static void Copy(const std::string& text);
  // Opens an address of the web or a mailbox, beside the game. Gives false if nothing opens it.
  static bool Open(const std::string& address);
};

}  // namespace veloria
