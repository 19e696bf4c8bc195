#pragma once

#include "engine/World.h"
#include "games/cardtable/HokmTableView.h"
#include "lobby/OfflineMaps.h"
#include "ui/PanelHub.h"
#include "ui/menu/MenuCounters.h"
#include "ui/menu/MenuWidgets.h"
#include "ui/menu/ProfilePanel.h"
#include "ui/popups/Toast.h"
#include "ui/table/GameEndPanels.h"
#include "ui/table/RewardPanels.h"
#include "ui/table/TableHud.h"

namespace veloria {

// The hub of the main scene's interface: panels, counters, toasts and the table's widgets, joined from one base class
// for each subject. Add yours here by name only; its members live in its own header.
class UIManager final : public Component,
                        public PanelHub,
                        public Toast,
                        public MenuCounters,
                        public ProfilePanel,
                        public MenuWidgets,
                        public OfflineMaps,
                        public TableHud,
                        public GameEndPanels,
                        public RewardPanels,
                        public HokmTableView {
 public:
  static inline Ref<UIManager> instance;

  void Awake() override;
  void Update() override;
  void ExitApp() { World::Get().Quit(); }
  // Fills the menu in before its first frame.
  void Init();
  static void Describe(Type& type);
};

}  // namespace veloria
