#pragma once

#include <functional>
#include <string>

namespace veloria {

class Object;

// The way to players' profiles for other parts of the game, such as the faces at tables and in the chat.
class ProfileDoor {
 public:
  // The profiles; null in a program without them.
  static inline ProfileDoor* instance = nullptr;

  // Shows a player's profile, if wanted the avatars first.
  virtual void Open(const std::string& playerId, bool goToAvatarSection) {}
  // Opens a small menu beside a face in the chat: the profile, or a private answer.
  virtual void OpenOptions(const Object& face, const std::string& playerId, std::function<void()> onPrivateChat) {}

 protected:
  ~ProfileDoor() = default;
};

}  // namespace veloria
