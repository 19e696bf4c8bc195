#include "engine/input/ScreenKeyboard.h"

#include <SDL2/SDL.h>

#include <utility>

namespace veloria {

namespace {

bool isOpen = false;

}  // namespace

void ScreenKeyboard::Open(const SDL_Rect& field) {
  SDL_SetTextInputRect(&field);
  // Starting anew would forget an accent whose letter is yet to come.
  if (!std::exchange(isOpen, true)) SDL_StartTextInput();
}

void ScreenKeyboard::Close() {
  isOpen = false;
  SDL_StopTextInput();
}

}  // namespace veloria
