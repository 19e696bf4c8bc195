#pragma once

#include <string>

namespace veloria {

// The way to the cinema for other parts of the game, such as the chat's links and the lists of tables.
class CinemaDoor {
 public:
  // The cinema; null in a program without one.
  static inline CinemaDoor* instance = nullptr;

  virtual bool IsOpen() const { return false; }
  // Shows a film or a piece of news.
  virtual void OpenContent(int contentId) {}
  // Shows the running tables of a map.
  virtual void OpenTables(const std::string& map) {}

 protected:
  ~CinemaDoor() = default;
};

}  // namespace veloria
