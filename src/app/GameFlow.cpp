/*
 * Passes a map's picture and light colour to the background objects of the UIManager.
 */
#include "app/GameFlow.h"

#include "engine/draw/Box.h"
#include "engine/draw/Image.h"
#include "ui/UIManager.h"

namespace veloria {

void GameFlow::SetMapBackground(Picture mapSprite, Color mapColor) {
  UIManager& ui = *UIManager::instance;
  // Must come before the move below, after which mapSprite can't be relied on.
  ui.bg->SetActive(static_cast<bool>(mapSprite));
  ui.bgPattern->picture = std::move(mapSprite);
  ui.bgLight->color = mapColor;
}

}  // namespace veloria
