#pragma once

#include <functional>
#include <string>

namespace veloria {

class Object;

// What faces at tables and in the chat ask of the profiles.
class ProfileDoor {
 public:
  // Null in a program without profiles.
  static inline ProfileDoor* instance = nullptr;

  // Shows a player's profile, if wanted the avatars first.
  virtual void Open(const std::string& playerId, bool goToAvatarSection) {}
  // Opens a small menu beside a face in the chat: the profile, or a private answer.
  virtual void OpenOptions(const Object& face, const std::string& playerId, std::function<void()> onPrivateChat) {}

 protected:
  ~ProfileDoor() = default;
};

}  // namespace veloria
