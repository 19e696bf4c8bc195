/*
 * Checks the records that describe an online room: their exact JSON, their comparison and the
 * values worked out from them. Defaults and orders are fixed as whole texts, and teams and results
 * are read back from what was written. Further tests turn symbols and card indexes into values of
 * the game at the table. The last one builds a room from a recipe and the settings of its creator.
 */
#include <gmock/gmock.h>

#include "base/Error.h"
#include "models/room/Ludo.h"
#include "models/room/RoomCreation.h"
#include "models/room/RoomRoundData.h"
#include "models/room/Spectators.h"

namespace veloria::models {
namespace {

TEST(RoomModels, WriteDefaultsInTheirFixedOrder) {
  // Members are written in the order of their table and not by number, so 10 stands between 1 and
  // 2. Putting them in numerical order would break these texts.
  EXPECT_EQ(ToString(RoomOnlinePlayer()),
            R"({"0":"","1":"","10":"","2":0,"3":-1,"12":1,"15":0,"17":0,"18":0,"4":0,"13":false,"5":"None",)"
            R"("6":"None","11":"None","14":null,"16":false,"21":0})");
  EXPECT_EQ(ToString(PlayCard()), R"({"0":"","1":"","3":"","4":255,"5":255,"6":255})");
  EXPECT_EQ(ToString(ShuffledCard()), R"({"0":0,"1":null,"2":0})");
  EXPECT_EQ(ToString(PlayerHandData()), R"({"0":null,"1":[]})");
  EXPECT_EQ(ToString(ShelemData()), R"({"0":"None","1":0,"2":0,"3":0,"4":[],"5":[],"6":null})");
  EXPECT_EQ(ToString(FourStonePlayCard()), R"({"0":"","1":"","2":"","3":255,"4":255})");
  EXPECT_EQ(ToString(SevenDevilsData()), R"({"0":"None","1":[],"2":null,"3":null,"4":[],"5":null})");
  EXPECT_EQ(ToString(RoomPlayerPrediction()), R"({"0":null,"1":0,"2":"None","3":0,"4":null})");
  EXPECT_EQ(ToString(ludo::MoveNut()), R"({"0":"","1":"","3":"","4":-1,"5":-1})");
  EXPECT_EQ(ToString(ludo::RoomDynamicData()),
            R"({"0":0,"1":"","2":0,"3":[],"4":[],"5":null,"6":{"0":0,"1":null,"2":0,"3":false},"7":"","8":{},)"
            R"("9":0,"10":"None"})");
  EXPECT_EQ(ToString(zoruzada::RoomStaticData()),
            R"({"0":"None","1":"None","2":"","3":-1,"4":0,"5":0,"6":0,"7":0,"8":[],"9":"","10":"","11":[]})");
  EXPECT_EQ(ToString(zoruzada::RoomDynamicData()),
            R"({"0":null,"1":null,"2":null,"3":0,"4":0,"5":[],"6":false,"7":0,"8":false,"9":null,"10":[]})");
  // The later numbers are mixed in as well: 34, 20 and 16 come before 6.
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
  // Teams serve as keys by name, and both a filled and an empty team have to come back unchanged.
  const std::string scores =
      R"({"0":[{"0":"p1","1":[0,51]}],"1":[],"2":[],"3":[],"4":{"TeamA":{"0":3,"1":1,"2":[{"1":"Ruby","2":"A","3":1,)"
      R"("4":39}],"3":[],"4":[],"5":false,"6":true},"TeamB":{"0":0,"1":0,"2":[],"3":[],"4":[],"5":false,"6":false}},)"
      R"("5":{"TeamA":62,"TeamB":40},"6":true,"7":false})";
  EXPECT_EQ(ToString(*FromJson<FourStoneData>(scores)), scores);

  const GameHistory history{{{"m1", {GameHistoryType::Lose, GameHistoryType::Win}}}, 1, 1};
  EXPECT_EQ(ToString(history), R"({"modes":[{"game_mode":"m1","history":["Lose","Win"]}],"wins":1,"lose":1})");
  // The same history can be written with names or with numbers, Lose as 0 and Win as 1. Reading
  // accepts both without being told which form it gets, so stored numbers must keep their meaning.
  const std::string stored = ToString(history, Writer::Enums::AsNumbers);
  EXPECT_EQ(stored, R"({"modes":[{"game_mode":"m1","history":[0,1]}],"wins":1,"lose":1})");
  EXPECT_EQ(FromJson<GameHistory>(stored), history);
}

TEST(RoomModels, SymbolsAreReadByTheGameAtTheTable) {
  // The symbol is a plain text, and the method that is called decides what it means. ASaras is a
  // KhalType but no color of Uno, and the wrong question throws instead of giving a default.
  RoomRoundData round{.currentSymbol = "ASaras"};
  EXPECT_EQ(round.GetKhalType(), KhalType::ASaras);
  EXPECT_THROW(round.GetUnoColorType(), Error);
  // A number in the text is accepted too, and 4 is green.
  round.currentSymbol = "4";
  EXPECT_EQ(round.GetUnoColorType(), UnoColorType::Green);
  // Cut to one byte, 260 would become 4 and could pass for a valid value. It has to be refused
  // before it is narrowed.
  round.currentSymbol = "260";
  EXPECT_THROW(round.GetStoneType(), Error);
  EXPECT_THROW(RoomRoundData().GetKhalType(), Error);
}

// Two records of a played card count as equal if the card is the same, even if one was played by the player and the
// other by the computer for them. The game's table compares records to find out what is new.
TEST(RoomModels, MovesAreComparedByWhatTheyDo) {
  // The two records differ in the second and third members, which neither equality nor the hash
  // may take into account.
  const PlayCard card{"p", nullptr, "", 3, 1, 2};
  const PlayCard byServer{"p", "room", "q", 3, 1, 2};
  EXPECT_EQ(card, byServer);
  EXPECT_EQ(card.GetHashCode(), byServer.GetHashCode());
  // Starts from 17 and multiplies by 31 before adding each of three numbers: 17 * 31 * 31 * 31 =
  // 506447, and with 3, 1 and 2 the sum is 509363. Records that are equal need equal hashes, so
  // both have to use the same members.
  EXPECT_EQ(card.GetHashCode(), 506447 + 961 * 3 + 31 * 1 + 2);
  EXPECT_FALSE(card == (PlayCard{"p", nullptr, "", 3, 1, 3}));

  EXPECT_EQ((ludo::MoveNut{"p", "", "q", 1, 20}), (ludo::MoveNut{"p", "room", "q", 1, 20}));
  // Unlike for a played card, the third member counts here: "q" and null make two different moves.
  EXPECT_FALSE((ludo::MoveNut{"p", "", "q", 1, 20}) == (ludo::MoveNut{"p", "", nullptr, 1, 20}));
  // The flag at the end is left out of the comparison.
  EXPECT_EQ((ludo::PlayerNut{1, "p", 20, true}), (ludo::PlayerNut{1, "p", 20, false}));
  EXPECT_EQ(ludo::PlayerNut().GetHashCode(), 506447);
}

TEST(RoomModels, AceOnTheTableCountsOne) {
  // The deck gives the ace the value 14. On the table it becomes 1, while the picture card keeps
  // its 13.
  const std::vector<FourStoneCard> deck = {{StoneType::Icy, FourStoneSpecialCardType::Picture, 13},
                                           {StoneType::Ruby, FourStoneSpecialCardType::A, 14}};
  EXPECT_EQ((FourStonePlayCard{.cardIndex = 0}).ToFourStoneCard(deck).value, 13);
  const FourStoneCard ace = FourStonePlayCard{.cardIndex = 1}.ToFourStoneCard(deck);
  EXPECT_EQ(ToString(ace), R"({"1":"Ruby","2":"A","3":1,"4":1})");
  // The index of a default record is 255, far beyond this deck of two cards, so it must throw and
  // not read past the end.
  EXPECT_THROW(FourStonePlayCard().ToFourStoneCard(deck), Error);
}

TEST(RoomCreation, AddsTheCreatorsSettingsToTheRecipe) {
  // The values are picked to show limits and conversions: 258 doesn't fit into a byte, and the
  // delay is a fraction of a second.
  OnlineGameModeData recipe{.roomType = RoomType::Custom, .roomName = "r", .visitorPlayers = 10, .playersCount = 3};
  recipe.lastPredictRound = 258;
  recipe.categorySubType = MapType::HokmThree;
  recipe.isOpponentBot = true;
  RoomCreator creator{.teamUpCustom = true, .ludoStartDelay = 2.6f, .level = 10, .frontCardSelected = 5};

  RoomMetaData room = GenerateRoomMetaData(recipe, creator);
  EXPECT_EQ(room.playerPositionType, PlayerPositionType::TypeOne);
  // Only the lowest byte of the round remains: 258 - 256 = 2.
  EXPECT_EQ(room.lastPredictRound, 2);
  EXPECT_EQ(room.visitorPlayersCount, 10);
  EXPECT_EQ(room.sevenDevilsShuffleCount, 1);
  EXPECT_EQ(room.shuffleType, 0);
  EXPECT_EQ(room.cardIndex, 14);
  // The float 2.6f lies slightly below 2.6. If the product were formed in double and cut to a
  // whole number, it would be 2599.
  EXPECT_EQ(room.ludoStartDelayInMilliseconds, 2600);
  EXPECT_TRUE(room.haveFirstPlayAi);
  // The recipe asks for a bot as opponent, but that alone isn't enough for this room.
  EXPECT_FALSE(room.isOpponentBot);

  // Recipe and creator are reused, so whatever isn't set again keeps its value from the first
  // room. Several settings change together, and a different result below can't be put down to one
  // of them alone.
  recipe.password = "1234";
  recipe.roomType = RoomType::King;
  recipe.categorySubType = MapType::Duel;
  creator.isOpponentBotMarket = true;
  room = GenerateRoomMetaData(recipe, creator);
  EXPECT_EQ(room.playerPositionType, PlayerPositionType::None);
  // This time the card is the creator's own choice, where the first room had 14 in spite of the
  // same choice.
  EXPECT_EQ(room.cardIndex, 5);
  EXPECT_FALSE(room.haveFirstPlayAi);
  EXPECT_TRUE(room.isOpponentBot);
}

}  // namespace
}  // namespace veloria::models
