#pragma once

#include <functional>
#include <string>

namespace veloria {

class Object;

// The interface through which other parts of the game, such as tables and the chat, open players' profiles.
class ProfileDoor {
 public:
  // The object that opens profiles; null in a program without them.
  static inline ProfileDoor* instance = nullptr;

  // Shows a player's profile. If `goToAvatarSection` is true, the page begins with the avatars.
  virtual void Open(const std::string& playerId, bool goToAvatarSection) {}
  // Opens a small menu beside a player's picture in the chat. It offers to open the profile, or to write a private
  // answer.
  virtual void OpenOptions(const Object& face, const std::string& playerId, std::function<void()> onPrivateChat) {}

 protected:
  ~ProfileDoor() = default;
};

}  // namespace veloria
