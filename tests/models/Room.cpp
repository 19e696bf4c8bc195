#include <gmock/gmock.h>

#include "base/Error.h"
#include "models/room/RoomMetaData.h"
#include "models/room/RoomRoundData.h"

namespace veloria::models {
namespace {

TEST(RoomModels, WriteDefaultsInTheirFixedOrder) {
  EXPECT_EQ(ToString(RoomOnlinePlayer()),
            R"({"0":"","1":"","10":"","2":0,"3":-1,"12":1,"15":0,"17":0,"18":0,"4":0,"13":false,"5":"None",)"
            R"("6":"None","11":"None","14":null,"16":false,"21":0})");
  EXPECT_EQ(ToString(PlayCard()), R"({"0":"","1":"","3":"","4":255,"5":255,"6":255})");
  EXPECT_EQ(ToString(ShuffledCard()), R"({"0":0,"1":null,"2":0})");
  EXPECT_EQ(ToString(PlayerHandData()), R"({"0":null,"1":[]})");
  EXPECT_EQ(ToString(ShelemData()), R"({"0":"None","1":0,"2":0,"3":0,"4":[],"5":[],"6":null})");
  EXPECT_EQ(ToString(FourStonePlayCard()), R"({"0":"","1":"","2":"","3":255,"4":255})");
  EXPECT_EQ(ToString(SevenDevilsData()), R"({"0":"None","1":[],"2":null,"3":null,"4":[],"5":null})");
  EXPECT_EQ(ToString(RoomMetaData()),
            R"({"0":"None","1":"None","2":"","3":-1,"4":false,"5":false,"34":false,"20":false,"16":false,"6":0,)"
            R"("30":0,"7":0,"12":0,"23":1,"8":"None","9":[],"10":[],"11":[],"17":[],"13":"","14":[],"15":0,"18":-1,)"
            R"("19":-1,"21":false,"22":false,"24":false,"27":-1,"25":-1,"26":-1,"28":-1,"29":-1,"31":-1,"32":-1,)"
            R"("33":3,"35":500,"36":3000,"37":-1,"38":"None","39":false,"40":false,"47":false})");
  EXPECT_EQ(ToString(RoomRoundData()),
            R"({"0":0,"1":"","2":0,"3":0,"4":0,"5":0,"6":0,"7":"","8":[],"9":[],"10":[],"11":"","12":false,)"
            R"("13":false,"14":0,"15":null,"16":null,"17":null,)"
            R"("18":{"0":"None","1":0,"2":0,"3":0,"4":[],"5":[],"6":null}})");
}

TEST(RoomModels, KeepTeamsAndResultsByName) {
  const std::string scores =
      R"({"0":[{"0":"p1","1":[0,51]}],"1":[],"2":[],"3":[],"4":{"TeamA":{"0":3,"1":1,"2":[{"1":"Ruby","2":"A","3":1,)"
      R"("4":39}],"3":[],"4":[],"5":false,"6":true},"TeamB":{"0":0,"1":0,"2":[],"3":[],"4":[],"5":false,"6":false}},)"
      R"("5":{"TeamA":62,"TeamB":40},"6":true,"7":false})";
  EXPECT_EQ(ToString(*FromJson<FourStoneData>(scores)), scores);

  const GameHistory history{{{"m1", {GameHistoryType::Lose, GameHistoryType::Win}}}, 1, 1};
  EXPECT_EQ(ToString(history), R"({"modes":[{"game_mode":"m1","history":["Lose","Win"]}],"wins":1,"lose":1})");
  const std::string stored = ToString(history, Writer::Enums::AsNumbers);
  EXPECT_EQ(stored, R"({"modes":[{"game_mode":"m1","history":[0,1]}],"wins":1,"lose":1})");
  EXPECT_EQ(FromJson<GameHistory>(stored), history);
}

TEST(RoomModels, SymbolsAreReadByTheGameAtTheTable) {
  RoomRoundData round{.currentSymbol = "ASaras"};
  EXPECT_EQ(round.GetKhalType(), KhalType::ASaras);
  EXPECT_THROW(round.GetUnoColorType(), Error);
  round.currentSymbol = "4";
  EXPECT_EQ(round.GetUnoColorType(), UnoColorType::Green);
  round.currentSymbol = "260";
  EXPECT_THROW(round.GetStoneType(), Error);
  EXPECT_THROW(RoomRoundData().GetKhalType(), Error);
}

TEST(RoomModels, PlayCardIsTheSameWhoeverPlayedIt) {
  EXPECT_EQ((PlayCard{"p", nullptr, "", 3, 1, 2}), (PlayCard{"p", "room", "q", 3, 1, 2}));
  EXPECT_FALSE((PlayCard{"p", nullptr, "", 3, 1, 2}) == (PlayCard{"p", nullptr, "", 3, 1, 3}));
}

TEST(RoomModels, AceOnTheTableCountsOne) {
  const std::vector<FourStoneCard> deck = {{StoneType::Icy, FourStoneSpecialCardType::Picture, 13},
                                           {StoneType::Ruby, FourStoneSpecialCardType::A, 14}};
  EXPECT_EQ((FourStonePlayCard{.cardIndex = 0}).ToFourStoneCard(deck).value, 13);
  const FourStoneCard ace = FourStonePlayCard{.cardIndex = 1}.ToFourStoneCard(deck);
  EXPECT_EQ(ToString(ace), R"({"1":"Ruby","2":"A","3":1,"4":1})");
  EXPECT_THROW(FourStonePlayCard().ToFourStoneCard(deck), Error);
}

}  // namespace
}  // namespace veloria::models
