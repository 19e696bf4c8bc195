#pragma once

#include <functional>

#include "base/Words.h"
#include "engine/Component.h"
#include "games/maps/OnlineDoor.h"
#include "ui/Panels.h"

namespace veloria {

inline const Words feeIsTooHigh{.fa = "ورودی بیش از بلیت‌های شماست!",
                                .en = "Table fee is more than your tickets!"};

class Text;
class TournamentBadgeHelper;
class Translation;

// Shows the entry fee, the rules and the prizes of a table that a player has made. Players see this before they make
// the table or join it.
class RoomPreview : public Component, public BackListener {
 public:
  Ref<Translation> title;
  Ref<Text> fee;
  Ref<Translation> winConditionTitle;
  Ref<Text> winCondition;
  Ref<Object> passwordRow;
  Ref<Text> password;
  Ref<Text> reward;
  Ref<Text> xp;
  Ref<Object> cups;  // in the preview of a table: how many cups the winner gets; hidden for players who can't win any
  Ref<Text> cup;
  Ref<TournamentBadgeHelper> tournamentBadge;
  Ref<Translation> error;
  Ref<Translation> confirmLabel;

  // The window with the preview of a table. There is only one, which is used for making a table as well as for joining
  // one.
  static RoomPreview& Page();

  // Shows the preview of a table. `map` contains the table's settings, such as the entry fee. `onConfirm` is called
  // when the player confirms and can pay the entry fee.
  void Open(const OnlineGameModeInfo& map, const std::string& name, const std::string& shownPassword,
            const Words& confirm, std::function<void()> onConfirm);
  // Shows the table that the player is about to make. `onBack` is called if they go back instead of confirming.
  void OpenOwn(OnlineGameModeInfo map, const OwnRoom& room, std::function<void()> onBack = {});
  void Confirm();
  void ShowRefusal(const Words& why);
  void OnBack() override;

  static void Describe(Type& type);

 private:
  int fee_ = 0;
  std::function<void()> onConfirm_;
  std::function<void()> onBack_;
};

}  // namespace veloria
