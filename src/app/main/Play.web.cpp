/*
 * Holds the game in a static object, because it must outlive this function, which returns while
 * the page plays on.
 */
#include <cstdio>

#include "app/main/Play.h"

namespace veloria {

int Play(const Game::Options& options, const std::string&) {
  try {
    static Game game(options);
    game.Run();
  } catch (const std::exception& error) {
    std::fprintf(stderr, "Veloria can't start: %s\n", error.what());
    return 1;
  }
  return 0;
}

}  // namespace veloria
