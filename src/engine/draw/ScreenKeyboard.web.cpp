/*
 * Gives SDL the field's place before text input starts, and later stops it.
 */
#include "engine/draw/ScreenKeyboard.h"

#include <SDL2/SDL.h>

namespace veloria {

void ScreenKeyboard::Open(const SDL_Rect& field) {
  SDL_SetTextInputRect(&field);
  SDL_StartTextInput();
}

void ScreenKeyboard::Close() { SDL_StopTextInput(); }

}  // namespace veloria
