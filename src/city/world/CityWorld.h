#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class CityTileController;

// The town on its island: which souvenirs stand there, which one is chosen, and which one is being dragged. It knows
// neither server nor screen; both listen to the events here.
class CityWorld : public Component {
 public:
  static constexpr int awakeOrder = -10;  // earlier than the screen
  static inline Ref<CityWorld> Instance;

  bool isVisitor = false;        // whether the player only looks at the town
  Ref<Object> tilePrefabParent;  // its children are the souvenirs that stand here

  Ref<CityTileController> currentSelectedTile;
  Ref<CityTileController> heldTile;            // the souvenir that is pressed, and moves with the finger
  Ref<CityTileController> currentDraggedItem;  // the souvenir that is being dragged; empty until the finger moves

  Event<> selectionChanged;  // another souvenir is chosen, or the chosen one begins to move
  Event<int> looked;         // told when a visitor taps a souvenir, to read about it
  Event<> edited;            // the owner has changed something
  Event<int> removed;        // told when a souvenir was taken out of the city, and waits for a place again

  // Makes a souvenir, which has no place yet.
  CityTileController& Create(int souvenirId);
  // Handles a tap: the owner chooses a souvenir, visitors look at it.
  void Choose(CityTileController& tile);
  void CloseSelection();

  // The point of the town's ground that lies below the finger.
  Vec2 PointerPlace() const;
  bool IsPointerOverInterface() const;

  void Awake() override { Instance = this; }
  void Update() override;
  void OnDisable() override { CloseSelection(); }
  static void Describe(Type& type);
};

}  // namespace veloria
