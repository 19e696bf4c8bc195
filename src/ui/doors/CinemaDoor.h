#pragma once

#include <string>

namespace veloria {

// The interface through which other parts of the game, such as the chat, open the cinema: the pages with films, news
// and running games to watch.
class CinemaDoor {
 public:
  // The object that opens the cinema; null in a program without a cinema.
  static inline CinemaDoor* instance = nullptr;

  virtual bool IsOpen() const { return false; }
  // Shows a film or a piece of news.
  virtual void OpenContent(int contentId) {}
  // Shows the running games at tables of one kind, which the player can watch.
  virtual void OpenTables(const std::string& map) {}

 protected:
  ~CinemaDoor() = default;
};

}  // namespace veloria
