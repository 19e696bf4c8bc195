/*
 * Plays card games and Ludo at a table without a network. A test opens or starts a room, acts for
 * its players through Call or the room's own methods, and lets time go by with Pass; then it reads
 * the outcome from the room's properties with Meta, Round and Now. Functions in services can be
 * replaced, to choose what the room is told from outside or to note what it reports. The second
 * half is about spectators: who gets in, who may guess or give, and when a game is played on for
 * them.
 */
#include "models/room/Ludo.h"
#include "models/room/Spectators.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::OnlinePlayerState;
using models::OnlinePlayerType;
using models::RoomState;

namespace {

TEST_F(TableTest, ARoomIsMadeAsItsCreatorWishedOrNotAtAll) {
  const auto open = [this](const models::RoomMetaData& meta) {
    OpenWith("DuelRoom", "room_meta_data", models::Serialize(meta));
  };
  // A description of a room with computer players, each with a long list of earlier results. The server should leave
  // these lists out when it sends the room to the players.
  models::GameHistory results;
  results.modes.resize(60, {"Hokm7", std::vector(8, models::GameHistoryType::Lose)});
  models::RoomMetaData meta{.roomName = "Ours", .roomPassword = "rose"};
  // 60 maps with 8 results for each of 20 computer players make 9,600 results, and the room must
  // still open.
  meta.generatedBots.resize(20, {.gameHistory = results});
  open(meta);
  EXPECT_EQ(Meta().roomName, "Ours");
  EXPECT_EQ(Refusal("b"), RoomRefusal::RoomPasswordMismatch);

  // The server refuses a description of a room that is very long, or short only because it is compressed.
  EXPECT_THROW(open({.roomName = std::string(100'000, 'x')}), RoomRefusal);
  // Some 66,000 empty objects, which shrink to very little when compressed. Only a limit on the
  // unpacked length can stop them.
  std::string empty = "{}";
  while (empty.size() < 200'000) empty += ",{}";
  const std::string full = models::Compress("{\"11\":[" + empty + "]}");
  EXPECT_THROW(OpenWith("DuelRoom", "room_meta_data", full), RoomRefusal);
  EXPECT_THROW(OpenWith("ZoruZadaRoom", "room_static_data", "?"), RoomRefusal);
}

TEST_F(TableTest, WhatNobodyCouldPlayOrPayIsBroughtIntoRange) {
  models::RoomMetaData meta{
      .playersCount = 4, .roomCondition = 2, .predictionFactor = -1'000'000'000, .abnormalDicePercent = 100};
  meta.haveFirstPlayAi = true;
  // With the creator these three fill the four seats. The two with the same id have to be told
  // apart, or the table would lack a player and never start.
  for (const char* const id : {"bot_101", "x", "x"}) meta.generatedBots.push_back({.playerId = std::string(id)});
  Open("ClassicLudoRoom", meta);
  // Values out of range don't refuse the room but move to the nearest limit: 100 percent becomes
  // 90, and the negative factor 0.
  EXPECT_EQ(Meta().abnormalDicePercent, 90);
  EXPECT_EQ(Meta().predictionFactor, 0);
  Pass(10);
  EXPECT_EQ(Meta().roomState, RoomState::Started) << "each computer player is somebody else";
}

TEST_F(TableTest, WhoMayNotWriteNamesNoTableEither) {
  // Opens a room under a name and returns the name it really got, with the number of properties
  // set on its creator. One property there means that the creator is told about the change.
  const auto open = [this](const char* name) {
    Open("DuelRoom", {.roomName = std::string(name), .playersCount = 2});
    const net::RoomSnapshot now = room->Snapshot("a");
    return std::pair(std::string(Meta().roomName), now.players->at("a").properties->size());
  };
  services.attest = [](auto& player, auto& profile) { profile.name = "Ali " + player; };
  services.censored = [](auto& text) { return text == "Rude" ? "____" : text; };
  EXPECT_EQ(open("Ours"), std::pair(std::string("Ours"), std::size_t{0}));
  EXPECT_EQ(open("Rude"), std::pair(std::string("____"), std::size_t{0}));
  // Whoever may not write gets a table with their own attested name instead. An empty name, or
  // that very name, isn't a text of their own, so nothing is replaced and nothing told.
  services.signs = [](auto&, auto&) { return false; };
  EXPECT_EQ(open("Fools"), std::pair(std::string("Ali a"), std::size_t{1})) << "the player is told";
  for (const char* const harmless : {"", "Ali a"}) {
    EXPECT_EQ(open(harmless), std::pair(std::string(harmless), std::size_t{0}));
  }
  // The table keeps the name of its creator when a second player comes in.
  Enter("b");
  EXPECT_EQ(Meta().roomName, "Ali a");
}

TEST_F(TableTest, NonsenseChangesNothing) {
  constexpr const char* calls[] = {
      "OnPlayerJoinData", "OnPlayerStartRoom",  "OnPlayerSynced",      "OnPlayerRemoveFromWaitPanel",
      "OnPredict",        "OnDonate",           "OnPredictByWinnerId", "OnChooseHokm",
      "OnPlayCard",       "OnChooseRemoveCard", "OnPlayerRemoveCard",  "OnChooseCard",
      "OnPlayerObligate", "OnBonusCard",        "OnPassCard",          "OnChooseColor",
      "OnCheckCards",     "OnEnterNut",         "OnMoveNut",           "OnNothing"};
  // Covers missing arguments, a wrong type, a negative number, one beyond 32 bits, empty objects,
  // cards out of range and JSON that breaks off. With 20 calls, these 9 lists make 180 attempts at
  // each table.
  const net::Value::List arguments[] = {{},
                                        {1},
                                        {"a", -7},
                                        {"a", std::int64_t{1} << 40},
                                        {"a", "{}"},
                                        {"{}", "{}"},
                                        {"a", R"({"1":-3,"4":300})"},
                                        {R"({"4":255,"3":255,"1":-9})", 0},
                                        {R"({"4":)", "b"}};
  for (const auto& [type, people] : {std::pair("FourPlayerStandardRoom", "abcd"),
                                     {"DuelRoom", "ab"},
                                     {"ShelemStandardRoom", "abcd"},
                                     {"SevenDevilsRoom", "abcdef"},
                                     {"UNORoom", "abcdef"},
                                     {"FourStoneRoom", "ab"},
                                     {"ClassicLudoRoom", "ab"}}) {
    Start(type, {.roomCondition = 3}, people);
    Pass(3);
    const Properties before = room->GetProperties();
    // The player on turn makes the calls, since theirs have the best chance of being accepted. A
    // Ludo table has no round data and names that player on its board.
    const std::string onTurn = before.contains("room_round_data")
                                   ? Round().nextPlayerId
                                   : Now<models::ludo::RoomDynamicData>("room_dynamic_data").nextPlayerId;
    for (const char* call : calls) {
      for (const auto& list : arguments) Call(onTurn, call, list);
    }
    // Half a second lets a delayed effect show, but is too short for the table to move on by
    // itself, which would also change the properties compared below.
    Pass(0.5);
    // These properties belong to the server. Even the player on turn is refused when they try to
    // set them.
    for (const char* property : {"game_mode", "room_round_data", "room_dynamic_data"}) {
      EXPECT_THROW(room->SetProperties(onTurn, {{property, "?"}}), RoomRefusal);
    }
    EXPECT_TRUE(room->GetProperties() == before) << type;
  }
}

TEST_F(TableTest, ALinkThatIsLostForAMomentCostsNobodyTheirMove) {
  Start("ClassicLudoRoom", {.roomCondition = 1}, "ab");
  const auto board = [this] { return Now<models::ludo::RoomDynamicData>("room_dynamic_data"); };
  const std::string player = board().nextPlayerId;
  const auto isRolled = [&] { return board().dice->rollCounter > 0; };
  Pass(3);
  // An absence of 4.5 seconds still leaves the dice alone, while one of 5.5 seconds below has them
  // rolled for the player. Both absences here end in time, so neither may cost the move.
  for (const double seconds : {0.3, 4.5}) {
    room->OnLinkLost(player);
    Pass(seconds);
    EXPECT_FALSE(isRolled());
    room->Return(player);
  }
  Pass(0.3);
  EXPECT_FALSE(isRolled()) << "the player's time goes on";
  room->OnLinkLost(player);
  Pass(5.5);
  EXPECT_TRUE(isRolled()) << "the others don't wait for ever";
}

TEST_F(TableTest, TheCreatorDoesntGetRidOfWhoLosesTheirLink) {
  // Set before Start, so that the room is made with it. However short a time the creator wishes,
  // the seat is still kept after 55 seconds and is free after 65.
  playersTtl = 1;
  Start("DuelRoom", {}, "ab");
  // During a game the creator can neither close nor hide the room.
  for (const auto setting : {net::RoomActions::SetIsOpen, net::RoomActions::SetIsVisible}) {
    EXPECT_THROW(room->ChangeSetting("a", {.action = setting}), RoomRefusal);
  }
  room->OnLinkLost("b");
  Pass(55);
  EXPECT_TRUE(room->HasSeat("b"));
  Pass(10);
  EXPECT_FALSE(room->HasSeat("b"));
}

TEST_F(TableTest, AGameEndsBeforeAnybodyHasReadItsResult) {
  for (const auto& [type, people] : {std::pair("FourPlayerStandardRoom", "abcd"),
                                     {"FourPlayerStandardRoom", "abc"},
                                     {"DuelRoom", "ab"},
                                     {"ShelemStandardRoom", "abcd"},
                                     {"ClassicLudoRoom", "ab"},
                                     {"ClassicLudoRoom", "abcd"}}) {
    // For a table of two, people[2] is the zero that ends the text, so the game type is None; a
    // longer text gives Friendly.
    Event event = StartAlone(type,
                             {.roomCondition = 1,
                              .abnormalDicePercent = 40,
                              .ludoGameType = people[2] ? models::LudoGameType::Friendly : models::LudoGameType::None},
                             people);
    // What the players can see of the game: the cards played and the places of the nuts. It reads
    // event by reference, so it follows the loop below.
    const auto played = [&event] {
      const auto board = event.Get<models::ludo::RoomDynamicData>("room_dynamic_data");
      return std::pair(event.Round().value_or(models::RoomRoundData()).playCards.size(),
                       board.value_or(models::ludo::RoomDynamicData()).playersNuts);
    };
    auto last = played();
    Clock::time_point lastAt = event.at;
    while (!IsEnd(event)) {
      event = Next();
      // An event with neither round nor board would look like an empty table, and so like a move.
      // It is passed over, and lastAt keeps the time of the last real change.
      if ((event.Round() || event.records.contains("room_dynamic_data")) && !(played() == last)) {
        last = played();
        lastAt = event.at;
      }
    }
    // The end has to be sent less than two seconds after the last visible move, however long
    // players then look at the result.
    EXPECT_LT(std::chrono::duration<double>(event.at - lastAt).count(), 2) << type;
  }
}

TEST_F(TableTest, ADuelTellsWhoHasDesertedIt) {
  // Stays empty until the room reports the end of the duel. An empty text, in contrast, means that
  // it was reported and nobody had left.
  std::optional<std::string> deserters;
  services.endDuel = [&](auto&, const Duellists& players) {
    deserters.emplace();
    for (const Duellist& player : players) *deserters += player.hasLeft ? player.id : "";
  };
  const auto play = [&] {
    while (Meta().roomState != RoomState::Ended) Pass(1);
    // Hands the result over and clears it, so the second duel can't pass with the answer of the
    // first.
    return std::exchange(deserters, std::nullopt);
  };
  Start("DuelRoom", {.roomCondition = 1}, "ab");
  // Only b has left. The link of a is merely lost, which doesn't count as deserting.
  room->OnLinkLost("a");
  room->Leave("b", false);
  EXPECT_EQ(play(), "b") << "the other may still come back";
  Open("DuelRoom", {.playersCount = 2, .roomCondition = 1, .haveFirstPlayAi = true});
  EXPECT_EQ(play(), "") << "a computer player has no seat, but hasn't left one";
}

TEST_F(TableTest, ADuelWaitsForTheClansAndItsEndForTheDiskButNotForEver) {
  // The duel may not start before this promise is kept, so ten seconds later the room is still
  // preparing. A promise gives out its future only once: asking a second time would throw.
  std::promise<std::array<bool, 2>> claims;
  services.beginDuel = [&](auto&, auto&, auto&) { return claims.get_future(); };
  // The promises have to stay alive here. A promise that is destroyed makes its future ready with
  // an error, and then the room would no longer be waiting.
  std::vector<std::promise<void>> never;
  services.keepNow = [&](auto&) { return never.emplace_back().get_future(); };
  Open("DuelRoom", {.playersCount = 2, .roomCondition = 1});
  Enter("b");
  Pass(10);
  EXPECT_EQ(Meta().roomState, RoomState::Preparing);
  // The answers follow the order of the players: the first may claim cups, the second may not.
  claims.set_value({true, false});
  Pass(0.1);
  EXPECT_EQ(Meta().roomState, RoomState::Started);
  EXPECT_TRUE(Meta().orderedRoomOnlinePlayers[0].canClaimDuelCups);
  // Comes to its end only if the room stops waiting for keepNow after a while, as none of those
  // futures is ever ready.
  EXPECT_FALSE(Meta().orderedRoomOnlinePlayers[1].canClaimDuelCups);
  while (Meta().roomState != RoomState::Ended) Pass(1);
}

TEST_F(TableTest, WhoStaysAfterTheGameIsSentAwayInTheEnd) {
  Start("DuelRoom", {.roomCondition = 1}, "ab");
  while (Meta().roomState != RoomState::Ended) Pass(1);
  EXPECT_EQ(room->PlayerCount(), 2);
  room->OnLinkLost("b");
  // 500 and 101 seconds make 601, just over the 600 for which seats are kept after the end. That b
  // came back in between doesn't give the table more time.
  Pass(500);
  EXPECT_TRUE(room->Return("b")) << "who is away may come for the result as long";
  Pass(101);
  EXPECT_EQ(room->PlayerCount(), 0);

  Start("DuelRoom", {.roomCondition = 1}, "ab");
  // With both players away the computer finishes the game, and the room waits far longer than 600
  // seconds. Once b is back, their own 600 seconds begin: after 599 they are still seated, and
  // after 601 they aren't.
  room->OnLinkLost("a");
  room->OnLinkLost("b");
  while (Meta().roomState != RoomState::Ended) Pass(1);
  Pass(3000);
  EXPECT_TRUE(room->Tick()) << "both have yet to hear what the computer has won for them";
  EXPECT_TRUE(room->Return("b"));
  Pass(599);
  EXPECT_TRUE(room->HasSeat("b")) << "the player reads it";
  Pass(2);
  EXPECT_THAT(room->Seated(), testing::ElementsAre("a"));
  // Leaving with true, unlike with false, keeps the seat, so the 600 seconds don't take it from
  // her although she had come back.
  room->Return("a");
  room->Leave("a", true);
  Pass(601);
  EXPECT_TRUE(room->HasSeat("a")) << "her game was in the lobby, and hasn't asked for the result";
}

TEST_F(TableTest, ARoomThatAllHaveLeftIsGivenUpHoweverLongItWasMeantToStay) {
  // The room is opened with a wish to stay for 1,000,000, but it is given up ten minutes after its
  // last player left. Tick returns false when that time has come.
  OpenWith("DefaultRoom", "", "", 1'000'000);
  room->Leave("a", false);
  SharedTime::MoveOn(std::chrono::minutes(9));
  EXPECT_TRUE(room->Tick());
  SharedTime::MoveOn(std::chrono::minutes(1));
  EXPECT_FALSE(room->Tick());
}

// --- Spectators ---

using SpectatorsTest = TableTest;

TEST_F(SpectatorsTest, ARightGuessIsRewardedAsPromised) {
  std::map<std::string, int> prizes;
  services.settleGuesses = [&](auto&, auto& won) { prizes = won; };
  // The room asks for a fee of 5000, a factor of 1000 and guesses until round 9, far beyond these
  // terms. The prize of 60 expected at the end follows from the terms and not from the wishes.
  services.termsOf = [](const std::string& map, int rounds) {
    return map == "Own" && rounds == 3 ? MapTerms{.factor = 10, .lastRound = 1, .leastFee = 25, .mostFee = 50}
                                       : MapTerms();
  };
  Start("FourPlayerStandardRoom",
        {.roomFee = 5000,
         .haveVisitor = true,
         .visitorPlayersCount = 2,
         .roomCondition = 3,
         .lastPredictRound = 9,
         .predictionFactor = 1000},
        "abcd");
  Enter("x");
  Enter("y");
  EXPECT_EQ(Refusal("z"), RoomRefusal::RoomIsNotOpen) << "the table is there, only full";
  const auto guess = [&](const std::string& player, models::TeamType team) {
    Call(player, "OnPredict", {player, static_cast<int>(team)});
  };
  guess("x", models::TeamType::TeamA);  // spectator x can't guess the winner yet, because no trump was chosen
  while (Round().currentSymbol == "WaitingForHokm") Pass(0.1);
  // A player's guess doesn't count, and neither does a spectator's second one. That leaves two:
  // team A from x and team B from y.
  guess("a", models::TeamType::TeamA);
  guess("x", models::TeamType::TeamA);
  guess("x", models::TeamType::TeamB);
  guess("y", models::TeamType::TeamB);
  EXPECT_EQ(Now<models::RoomPlayerPredictionData>("room_players_prediction_data").roomPlayerPredictions.size(), 2u);
  // Only a gift of 5 is on offer. The player's gift and the million from y are dropped, so one
  // donation is left.
  services.isOffered = [](int amount) { return amount == 5; };
  Call("a", "OnDonate", {"a", 5});
  for (const int amount : {5, 1'000'000}) Call("y", "OnDonate", {"y", amount});
  const auto donations = Now<models::RoomPlayerDonationData>("room_players_donation_data").roomPlayerDonations;
  ASSERT_EQ(donations.size(), 1u);
  EXPECT_EQ(donations[0].playerName, "y");
  // With the links of the four players lost, the game plays on without them to its end.
  for (const char* player : {"a", "b", "c", "d"}) room->OnLinkLost(player);
  while (Meta().roomState != RoomState::Ended) Pass(1);
  const std::string winner = Round().teamARoundScore > Round().teamBRoundScore ? "x" : "y";
  EXPECT_EQ(prizes, (std::map<std::string, int>{{winner, 60}}));
}

TEST_F(SpectatorsTest, OnlyAGuessThatOutlivesTheServicesIsToldToCount) {
  std::vector<std::promise<void>> written;
  // Each guess gets a promise of its own, in the order in which they are made. A guess is shown
  // only once its promise is kept, so the count goes from 0 to 1 to 2 as the test keeps them.
  services.keepNow = [&](auto&) { return written.emplace_back().get_future(); };
  services.termsOf = [](auto&, int) { return MapTerms{.tickets = 5}; };
  Start("ClassicLudoRoom", {.haveVisitor = true, .visitorPlayersCount = 2, .roomCondition = 4, .predictAmount = 5},
        "ab");
  const auto told = [this] {
    return Now<models::RoomPlayerPredictionData>("room_players_prediction_data").roomPlayerPredictions.size();
  };
  for (const char* const player : {"x", "y"}) {
    Enter(player);
    Call(player, "OnPredictByWinnerId", {player, "a"});
  }
  Pass(1);
  EXPECT_EQ(told(), 0u);
  written.at(0).set_value();
  Pass(0.1);
  EXPECT_EQ(told(), 1u);
  written.at(1).set_value();
  Pass(0.1);
  EXPECT_EQ(told(), 2u);
}

TEST_F(SpectatorsTest, GuessesAndGiftsDontWaitForWhatTheTableHasYetToShow) {
  services.termsOf = [](auto&, int) { return MapTerms{.tickets = 5}; };
  StartAlone("ClassicLudoRoom", {.roomCondition = 4, .predictAmount = 5}, "ab");
  room->Leave("eye", false);
  // In each round x comes in, gives, guesses and leaves again. The gifts add up, one more a round,
  // while the guess stays a single one however often x returns. Both must show at once, without
  // time passing after the call.
  for (std::size_t count = 1; count <= 50; ++count) {
    Pass(0.3);
    room->NoteInvitation("a", "x", true);
    Enter("x");
    Call("x", "OnDonate", {"x", 5});
    ASSERT_EQ(Now<models::RoomPlayerDonationData>("room_players_donation_data").roomPlayerDonations.size(), count);
    Call("x", "OnPredictByWinnerId", {"x", "a"});
    ASSERT_EQ(Now<models::RoomPlayerPredictionData>("room_players_prediction_data").roomPlayerPredictions.size(), 1u);
    room->Leave("x", false);
  }
}

TEST_F(SpectatorsTest, WhoeverGaveUpTheirSeatMayWatchButNotGuess) {
  services.termsOf = [](auto&, int) { return MapTerms{.tickets = 5}; };
  Start("ClassicLudoRoom", {.haveVisitor = true, .visitorPlayersCount = 1, .roomCondition = 1, .predictAmount = 5},
        "ab");
  // The list keeps b in second place. After coming back, the entry there has to say visitor, and
  // synced as well.
  const auto isWatching = [this] {
    const auto b = Now<models::RoomPlayersData>("room_players_data").onlinePlayers.at(1);
    return b.playerType == OnlinePlayerType::Visitor && b.playerState == OnlinePlayerState::Synced;
  };
  room->Leave("b", false);
  EXPECT_FALSE(isWatching());
  room->Join("b", "");
  EXPECT_TRUE(isWatching());
  // Whoever has played at this table may not guess its winner, even as a spectator, so the list
  // stays empty.
  Call("b", "OnPredictByWinnerId", {"b", "a"});
  EXPECT_TRUE(Now<models::RoomPlayerPredictionData>("room_players_prediction_data").roomPlayerPredictions.empty());
  Pass(11);
  room->OnLinkLost("b");
  room->Return("b");
  EXPECT_TRUE(isWatching()) << "a lost link doesn't bring their seat back";
  // Now neither player is at the game, yet it goes on to its end, and b may watch until then.
  room->OnLinkLost("a");
  while (Meta().roomState != RoomState::Ended) Pass(1);
  EXPECT_TRUE(room->HasSeat("b"));
}

TEST_F(SpectatorsTest, FriendsOfThePlayersFindAPlaceHoweverManyStrangersCome) {
  services.areFriends = [](auto& player, auto& other) { return player == "a" && other.starts_with("friend"); };
  // In the first round guests leave at once, and in the second they stay. The limits are the same,
  // so the room counts those it has let in and not only those present: otherwise strangers who
  // come and go would never reach 20.
  for (const bool stay : {false, true}) {
    Start("DuelRoom", {.haveVisitor = true, .visitorPlayersCount = 10}, "ab");
    const auto admit = [&](const std::string& name) {
      int count = 0;
      for (int i = 0; i < 50; ++i) {
        const std::string player = name + std::to_string(i);
        // Refusal tries to enter and gives 0 for whoever was let in. The others have no place to
        // give back.
        if (Refusal(player) != 0) continue;
        ++count;
        if (!stay) room->Leave(player, false);
      }
      return count;
    };
    EXPECT_LE(admit("stranger"), 20);
    EXPECT_EQ(admit("friend"), 20);
  }
}

TEST_F(SpectatorsTest, NobodyFillsATableUntilItsGameStops) {
  Start("DuelRoom", {.haveVisitor = true, .visitorPlayersCount = 100}, "ab");
  for (int i = 0; i < 300; ++i) {
    // In every second round the name is made very long. Random ids hardly compress, so whatever
    // the room keeps of them really takes up space.
    std::string name = NewRandomId().substr(0, 30);
    for (int k = 0; i % 2 == 0 && k < 50; ++k) name += NewRandomId();
    room->NoteInvitation("a", "x", true);
    room->Join("x", "");
    Call("x", "OnPlayerJoinData", {models::ToString(models::RoomOnlinePlayer{.name = name})});
    Call("x", "OnDonate", {"x", 1});
    room->Leave("x", false);
  }
  // 300 visits with changing names and gifts may add only little. Were the long names kept, the
  // room would soon be beyond this size.
  EXPECT_LT(room->Size(), 30'000u);
  for (int i = 0; i < 100; ++i) {
    const std::string watcher = "watcher " + std::to_string(i);
    room->NoteInvitation("a", watcher, true);
    Enter(watcher);
  }
  // The two players and the 100 invited spectators: the earlier visits have used up none of the
  // places.
  EXPECT_EQ(room->PlayerCount(), 102);
  while (Meta().roomState != RoomState::Ended) Pass(1);
}

TEST_F(SpectatorsTest, OnlyPlayersTellSomebodyThatTheyAreSlowAndOnlyWhileTheyAre) {
  using enum models::RoomNotifyType;
  Start("FourPlayerStandardRoom", {.haveVisitor = true, .visitorPlayersCount = 1, .roomCondition = 7}, "abcd");
  Enter("x");
  // The one who has to choose the trump, and another player who waits for it.
  const std::string late = Round().nextPlayerId, other = late == "b" ? "c" : "b";
  const auto isWaitedFor = [&] { return Round().currentSymbol == "WaitingForHokm"; };
  while (!isWaitedFor()) Pass(0.1);
  EXPECT_FALSE(IsHeard(other, ReportPlayer)) << "the player has hardly seen their cards";
  while (isWaitedFor() && !IsHeard(other, ReportPlayer)) Pass(0.1);
  ASSERT_TRUE(isWaitedFor());
  EXPECT_FALSE(IsHeard(late, ReportPlayer)) << "nobody waits for the others";
  EXPECT_FALSE(IsHeard("x", ReportPlayer)) << "it would send the players away";
  EXPECT_FALSE(IsHeard(other, DisableHokmUI)) << "it would keep the other from their trump";
  EXPECT_FALSE(IsHeard(other, ReportPlayer, std::string(20'000, ' '))) << "a few bytes that take long to read";
}

TEST_F(SpectatorsTest, AGameThatOthersWaitForIsPlayedToItsEnd) {
  int prizes = 0, duels = 0;
  services.settleGuesses = [&](auto&, auto& won) { prizes += static_cast<int>(won.size()); };
  services.termsOf = [](auto&, int) { return MapTerms{.factor = 10, .lastRound = 1, .mostFee = 50}; };
  services.endDuel = [&](auto&, auto&) { ++duels; };
  // Counts for how many seconds the server keeps a room after everybody has left it.
  const auto leave = [&](const char* type, const std::string& people, bool isGuessed) {
    Start(type,
          {.roomFee = 50,
           .haveVisitor = true,
           .visitorPlayersCount = 2,
           .roomCondition = 4,  // needs at least two hands
           .lastPredictRound = 1,
           .predictionFactor = 10},
          people);
    while (Round().currentSymbol == "WaitingForHokm") Pass(0.1);
    for (const auto& [spectator, team] : {std::pair("x", models::TeamType::TeamA), {"y", models::TeamType::TeamB}}) {
      Enter(spectator);
      if (isGuessed) Call(spectator, "OnPredict", {spectator, static_cast<int>(team)});
    }
    for (const std::string& player : room->Seated()) room->Leave(player, false);
    int seconds = 0;
    // Tick returns false once the room is given up. The limit of 5000 ends the loop if that never
    // happens, so a smaller result means that the room closed by itself.
    for (; room->Tick() && seconds < 5000; ++seconds) Pass(1);
    return seconds;
  };
  // Without guesses the room is gone within 11 seconds of the last player leaving. With them it
  // has to last until the game is decided, and of the two opposite guesses exactly one wins.
  EXPECT_LE(leave("FourPlayerStandardRoom", "abcd", false), 11);
  EXPECT_GT(leave("FourPlayerStandardRoom", "abcd", true), 60);
  EXPECT_EQ(prizes, 1);
  EXPECT_LE(leave("DuelRoom", "ab", false), 11);
  EXPECT_EQ(duels, 0);
  // Now one of the two may claim cups, so the abandoned duel is played to its end and reported
  // once. Before, there was nothing to win and it was dropped without a report.
  services.beginDuel = [](auto&, auto&, auto&) { return Known(std::array{true, false}); };
  EXPECT_LT(leave("DuelRoom", "ab", false), 5000);
  EXPECT_EQ(duels, 1);
}

}  // namespace
