/*
 * Checks on four offers that the Ludo type decides which player counts can be chosen, and that
 * type and count together decide the win conditions.
 */
#include "rooms/tablelist/TableOptions.h"

namespace veloria {
namespace {

using testing::ElementsAre;

TEST(TableOptions, AChoiceNarrowsThoseAfterIt) {
  OnlineGameModeInfo map;
  const auto offer = [&](LudoGameType type, int players, int pieces, int maxFee) {
    map.customOnlineGameModeInfos.push_back(
        {.rounds = pieces, .maxFee = maxFee, .playersCount = players, .ludoGameType = type});
  };
  offer(LudoGameType::Friendly, 4, 8, 50);
  offer(LudoGameType::AllPlayerOpponents, 2, 1, 100);
  offer(LudoGameType::AllPlayerOpponents, 2, 4, 200);
  offer(LudoGameType::AllPlayerOpponents, 6, 2, 300);

  TableOptions options(map);
  EXPECT_THAT(options.LudoTypes(), ElementsAre(LudoGameType::Friendly, LudoGameType::AllPlayerOpponents));
  EXPECT_EQ(options.Chosen().ludoGameType, LudoGameType::AllPlayerOpponents);
  EXPECT_THAT(options.PlayerCounts(), ElementsAre(2, 6));
  // Only the offers for two players count here, because 2 is the chosen count so far; hence 1 and
  // 4, but not 2.
  EXPECT_THAT(options.WinConditions(), ElementsAre(1, 4));
  options.ChooseWinCondition(4);
  EXPECT_EQ(options.Preset().maxFee, 200);
  // No offer for six players has 4 rounds, so the win condition changes to the only one there, 2.
  options.ChoosePlayersCount(6);
  EXPECT_EQ(options.Chosen().rounds, 2);
  options.ChooseLudoType(LudoGameType::Friendly);
  EXPECT_THAT(options.PlayerCounts(), ElementsAre(4));
  EXPECT_EQ(options.Preset().maxFee, 50);
}

}  // namespace
}  // namespace veloria
