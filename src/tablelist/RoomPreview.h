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

// A table of somebody's own before it is made or joined: what it costs, how it is played, and what the winner gets.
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
  Ref<Object> cups;  // for players whose cups count
  Ref<Text> cup;
  Ref<TournamentBadgeHelper> tournamentBadge;
  Ref<Translation> error;
  Ref<Translation> confirmLabel;

  // The one that makers and guests see.
  static RoomPreview& Instance();

  // `map` is the map as it is played at this table; `onConfirm` is called when the player can pay and agrees.
  void Open(const OnlineGameModeInfo& map, const std::string& name, const std::string& shownPassword,
            const Words& confirm, std::function<void()> onConfirm);
  // Before the player makes the table himself. `onBack` is called when he closes it instead.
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
