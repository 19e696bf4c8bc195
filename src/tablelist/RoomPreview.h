#pragma once

#include "base/Words.h"
#include "engine/Component.h"
#include "maps/OnlineDoor.h"
#include "ui/Panels.h"

namespace veloria {

inline const Words feeIsTooHigh{.fa = "ورودی بیش از بلیت‌های شماست!",
                                .en = "Table fee is more than your tickets!"};

class Text;
class TournamentBadgeHelper;
class Translation;

// Shows a player's table before it is made or joined: its fee, its rules, and the prizes.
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
  Ref<Object> cups;  // the cups that the winner gets; only shown to players whose cups count
  Ref<Text> cup;
  Ref<TournamentBadgeHelper> tournamentBadge;
  Ref<Translation> error;
  Ref<Translation> confirmLabel;

  // The single preview, which makers and guests of tables both use.
  static RoomPreview& Instance();

  // `map` has the settings of this table. `onConfirm` is called if the player agrees and can pay.
  void Open(const OnlineGameModeInfo& map, const std::string& name, const std::string& shownPassword,
            const Words& confirm, std::function<void()> onConfirm);
  // Shows the preview before the player makes the table. `onBack` is called if they close it instead.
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
