#pragma once

#include "engine/Component.h"
#include "engine/ui/Event.h"

namespace veloria {

class CityTileController;

// The town on its island: which souvenirs stand there, which of them is chosen, and which one hangs on the finger. It
// knows no server and no screen; both listen to what happens here.
class CityWorld : public Component {
 public:
  static constexpr int awakeOrder = -10;  // before the screen
  static inline Ref<CityWorld> Instance;

  bool isVisitor = false;        // he only looks
  Ref<Object> tilePrefabParent;  // its children are the souvenirs that stand here

  Ref<CityTileController> currentSelectedTile;
  Ref<CityTileController> heldTile;            // pressed, and moved with the finger
  Ref<CityTileController> currentDraggedItem;  // the same, once the finger has moved

  Event<> selectionChanged;  // or the chosen one begins to move
  Event<int> looked;         // a visitor wants to know more of this souvenir
  Event<> edited;            // the owner changed something
  Event<int> removed;        // this souvenir waits for a place again

  // A new souvenir, which has no place yet.
  CityTileController& Create(int souvenirId);
  // What a tap does: its owner chooses a souvenir, others look at it.
  void Choose(CityTileController& tile);
  void CloseSelection();

  // Where the finger is on the ground.
  Vec2 PointerPlace() const;
  bool IsPointerOverInterface() const;

  void Awake() override { Instance = this; }
  void Update() override;
  void OnDisable() override { CloseSelection(); }
  static void Describe(Type& type);
};

}  // namespace veloria
