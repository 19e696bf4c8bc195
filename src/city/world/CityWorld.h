#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class CityTileController;

// The souvenirs that stand in the open city, and which of them is selected or being dragged. This class knows neither
// the server nor the screen; both listen to its events.
class CityWorld : public Component {
 public:
  // `Awake` of this component is called before that of the components of the city's screen.
  static constexpr int awakeOrder = -10;
  static inline Ref<CityWorld> instance;

  bool isVisitor = false;        // whether the player is a visitor, who can't change the city
  Ref<Object> tilePrefabParent;  // the parent of the souvenirs that stand in the city

  Ref<CityTileController> currentSelectedTile;
  Ref<CityTileController> heldTile;            // the selected souvenir while a finger presses it; follows the finger
  Ref<CityTileController> currentDraggedItem;  // the souvenir that is being dragged; empty until the finger moves

  Event<> selectionChanged;  // raised when a souvenir is selected or deselected, and when a drag of it begins
  Event<int> looked;         // raised when a visitor taps a souvenir to read about it
  Event<> edited;            // raised when the owner has changed something in the city
  Event<int> removed;        // raised when a souvenir was taken out of the city and is free to be placed again

  // Creates a souvenir, which doesn't stand on any cells yet.
  CityTileController& Create(int souvenirId);
  // Handles a tap on a souvenir: the owner selects it, and visitors read about it.
  void Choose(CityTileController& tile);
  void CloseSelection();

  // The point on the city's ground that lies below the finger.
  Vec2 PointerPlace() const;
  bool IsPointerOverInterface() const;

  void Update() override;
  void OnDisable() override { CloseSelection(); }
  static void Describe(Type& type);
};

}  // namespace veloria
