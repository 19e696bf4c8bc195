#pragma once

#include <string>

namespace veloria {

// What others ask of the cinema: the chat's links and the lists of tables lead there.
class CinemaDoor {
 public:
  // Null in a program without a cinema.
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
