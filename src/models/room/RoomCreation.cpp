/*
 * Builds the first record of a new room from two sources: the recipe, which describes the wanted
 * room, and the creator's own settings. Card and Ludo tables get a RoomMetaData, for which two
 * local helpers choose the card design and the partner rule; talk rooms get a RoomStaticData from
 * the recipe alone. Nothing here changes the inputs or sends anything, so the recipe must be
 * complete, including its number of spectators, before either function is called.
 */
#include "models/room/RoomCreation.h"

namespace veloria::models {

namespace {

// Chooses the design of the cards at a new table. In most games it is the design that the creator of the table has
// chosen for their cards.
std::int32_t CardIndexOf(MapType game, const RoomCreator& creator) {
  constexpr std::int32_t threePlayerSkin = 14;
  switch (game) {
    case MapType::Hokm:
    case MapType::Duel:
    case MapType::SevenDevils:
      return creator.frontCardSelected;
    case MapType::HokmThree:
      return threePlayerSkin;
    case MapType::Shelem:
      return creator.shelemCardSelected;
    case MapType::FourBarg:
      return creator.fourStonesCardSelected;
    case MapType::UNO:
      return creator.unoCardSelected;
    default:
      // Other games get the record's own default, -1, the same value as in a RoomMetaData that
      // nobody has filled.
      return RoomMetaData().cardIndex;
  }
}

PlayerPositionType PositionsOf(RoomType room, const RoomCreator& creator) {
  // Each setting counts for its own type of room only: with teamUp on and teamUpCustom off, a King
  // room gets TypeOne but a Custom room gets None.
  const bool teamUp = (room == RoomType::Custom && creator.teamUpCustom) || (room == RoomType::King && creator.teamUp);
  return teamUp ? PlayerPositionType::TypeOne : PlayerPositionType::None;
}

}  // namespace

RoomMetaData GenerateRoomMetaData(const OnlineGameModeData& recipe, const RoomCreator& creator) {
  // Fields that are not assigned below keep the defaults of the struct; roomState, for example,
  // stays None.
  RoomMetaData room;
  room.roomType = recipe.roomType;
  room.roomName = recipe.roomName;
  room.roomPassword = recipe.password;
  room.roomFee = recipe.fee;
  room.roomCondition = recipe.condition;
  room.playersCount = recipe.playersCount;
  room.visitorPlayersCount = recipe.visitorPlayers;
  room.haveVisitor = recipe.haveVisitor;
  room.haveVisitorVoice = recipe.haveVisitorVoice;
  room.startRoomManually = recipe.startRoomManually;
  room.playerPositionType = PositionsOf(recipe.roomType, creator);

  // The last round in which spectators may predict the winner. Its number is sent as one byte.
  room.lastPredictRound = static_cast<std::uint8_t>(recipe.lastPredictRound);
  room.predictionFactor = recipe.predictionFactor;
  room.predictAmount = recipe.predictionAmount;

  room.haveAi = recipe.haveAi;
  room.aiSystemId = recipe.aiSystemId;
  // A password rules out a beginners' table whatever the creator's level. The limit itself is
  // included: with onlineMaxLevelAi at 10, level 10 still qualifies and level 11 does not.
  room.haveFirstPlayAi = recipe.password.empty() && creator.level <= creator.onlineMaxLevelAi;
  room.isOpponentBot = recipe.isOpponentBot && creator.isOpponentBotMarket;
  room.generatedBots = creator.generatedBots;

  room.includeChances = recipe.includeChances;
  room.isGameHistoryShuffleEnabled = recipe.isGameHistoryShuffleEnabled;
  room.shuffleMinCap = recipe.minCap;
  room.shuffleMaxCap = recipe.maxCap;
  room.shuffleType = recipe.shuffleType;
  room.shuffleBestValue = recipe.shuffleBestValue;
  room.simulateShuffleRatio = recipe.simulateShuffleRatio;
  // A 0 in the recipe means that no count was given, so the record keeps its default of 1.
  if (recipe.sevenDevilsShuffleCount != 0) room.sevenDevilsShuffleCount = recipe.sevenDevilsShuffleCount;

  room.ludoGameType = recipe.ludoGameType;
  room.abnormalDicePercent = recipe.abnormalDicePercent;
  room.notPlayCounter = recipe.notPlayCounter;
  room.moveNutDelayInMilliseconds = creator.moveNutDelay;
  // The setting is in seconds and the record in milliseconds, so 4 becomes 4000. Rounding keeps a
  // fraction from being cut off: 1.2346 gives 1235. The delay for moving a piece, above, is in
  // milliseconds already.
  room.ludoStartDelayInMilliseconds = static_cast<std::int32_t>(std::lrint(creator.ludoStartDelay * 1000));

  room.haveYasaInShelem = recipe.haveYasaInShelem;
  room.haveScoreDifferenceInShelem = recipe.haveScoreDifferenceInShelem;
  room.haveSarasAndNaras = recipe.haveSarasAndNaras;

  room.cardIndex = CardIndexOf(recipe.categorySubType, creator);
  room.backCardIndex = creator.backCardSelected;
  room.isDevelopment = creator.isDevelopment;
  return room;
}

zoruzada::RoomStaticData GenerateRoomStaticData(const OnlineGameModeData& recipe) {
  // Designated initializers must stand in the order in which RoomStaticData declares its fields,
  // or this does not compile.
  return {.roomType = recipe.roomType,
          .roomName = recipe.roomName,
          .roomFee = recipe.fee,
          .playersCount = recipe.playersCount,
          .speakersCount = recipe.speakersCount,
          .listenerCount = recipe.listenerCount,
          .lifeTimeInMinutes = recipe.lifeTimeInMinutes,
          .donationSteps = recipe.donationSteps,
          .roomPassword = recipe.password,
          .roomBio = recipe.roomBio,
          .extraTimeSteps = recipe.extraTimeSteps};
}

}  // namespace veloria::models
