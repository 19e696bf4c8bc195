/*
 * Lets the online tables of several games play against the server's room logic, without a network
 * or real screens. A Person stands for a player's device: NowFor takes a snapshot of the room from
 * the server, the person's room turns it into steps, Catch runs these, and the table then offers
 * its legal moves. A chosen move is recorded as a call, which the test passes on to the server
 * with Call. Time is moved by hand with Pass and Next, so whole games fit into a test. The last
 * tests add spectators, whose promised prizes are compared with the paid ones.
 */
#include "games/fourstones/online/OnlineFourStones.h"
#include "games/fourstones/rules/ComputerPlayer.h"
#include "games/hokm/online/OnlineHokm.h"
#include "games/hokm/rules/ComputerPlayer.h"
#include "games/ludo/online/OnlineLudo.h"
#include "games/maps/CustomTable.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/OnlineSettings.h"
#include "games/online/core/RejoinRecord.h"
#include "games/online/room/Predictions.h"
#include "games/shedding/online/OnlineShedding.h"
#include "games/shelem/online/OnlineShelem.h"
#include "games/shelem/rules/ComputerPlayer.h"
#include "server/realtime/MakeRoomServices.h"
#include "services/settings/GameSettings.h"
#include "tests/games/online/Fixture.h"
#include "tests/server/TableFixture.h"

namespace veloria {
namespace {

// A player in a test with a real game server. They have everything that the online part of the game has, except its
// screens.
template <typename Table, typename Screen>
struct Person : OnlinePlayer, Screen {
  using Game = std::remove_cvref_t<decltype(std::declval<Table&>().GetGame())>;

  Person(const std::string& name, const std::string& type) : OnlinePlayer(name) {
    // The room owns the table that this makes, and table just points to it. It is null until the
    // room makes one, so it has to be checked before use.
    OnlinePlayer::room.tables = {{type, [this](OnlineRoomManager& manager) {
                                    auto made = std::make_unique<Table>(manager, *this);
                                    table = made.get();
                                    return made;
                                  }}};
  }
  // The table was made with this object as its screen. The Screen base is destroyed before
  // OnlinePlayer and its room, so the room has to let go of the table here, while the screen still
  // exists.
  ~Person() override { OnlinePlayer::room.Dispose(false); }

  void Begin(const typename Screen::Start& start, typename Screen::Turn) override { people = start.players; }
  void ShowNewcomers(const std::vector<models::RoomOnlinePlayer>& players) override { people = players; }
  // Without events the table is drawn as a whole, and that is counted in boards. Otherwise the
  // place of each event's type in the variant is noted as its kind.
  void Show(const Game&, const typename Table::Events& events, typename Screen::Turn) override {
    boards += events.empty();
    for (const auto& event : events) kinds.push_back(event.index());
  }
  void End(const TableResult& ended, typename Screen::Turn) override { result = ended; }
  void Clear() override {}
  // Steps until the queue is empty, and then once more, so that Step runs at least once even when
  // nothing is waiting. A step that kept its turn would hold this loop forever.
  void Catch() {
    while (!OnlinePlayer::room.queue.IsEmpty()) OnlinePlayer::room.Step();
    OnlinePlayer::room.Step();
  }

  Table* table = nullptr;
  std::vector<models::RoomOnlinePlayer> people;
  std::vector<std::size_t> kinds;  // the kinds of the events that the player's table has shown, in their order
  int boards = 0;                  // how often the player's table was drawn completely anew
  std::optional<TableResult> result;
};

struct LudoPerson : Person<OnlineLudo, LudoScreen> {
  using Person::Person;
  void ChangeTurn(int, Turn) override {}
  void OfferAgain(Turn) override {}
  void SetNotPlayCounterRemaining(const std::vector<int>&) override {}
};

class AtServer : public server::TableTest {
 protected:
  AtServer() { Application::Start({.dataFolder = testing::TempDir() + "at-server"}); }

  RoomMoment NowFor(const std::string& person, const std::string& type) const {
    RoomMoment now;
    now.roomId = "room";
    now.roomType = type;
    now.localPlayerId = person;
    now.records = RoomRecords(*room->Snapshot(person).properties);
    return now;
  }

  // Lets players play a game to its end. `choose` returns the next move for a player's table, and `check` compares that
  // table with the server after each change. From time to time a player restarts their game and comes back; `compare`
  // checks that they see the same table as before.
  template <typename Someone>
  std::vector<std::unique_ptr<Someone>> PlayGame(const std::string& type, const models::RoomMetaData& meta,
                                                 const std::string& names, auto choose, auto check, auto compare,
                                                 bool losesLinks = false) {
    Start(type, meta, names);
    std::vector<std::unique_ptr<Someone>> persons;
    for (const char name : names) {
      Someone& person = *persons.emplace_back(std::make_unique<Someone>(std::string(1, name), type));
      // Each person sees the room as newly made, and so the game from its start. Whoever comes
      // back enters through OnJoinedRoom instead and has to build the table from the server's
      // records.
      person.room.OnCreatedRoom(NowFor(person.id, type));
    }
    // A second device for player b, next to persons[1]. What it asks of the server isn't passed
    // on, so it doesn't disturb the game. The names of the players must therefore include b.
    const auto comesBack = [&] {
      auto back = std::make_unique<Someone>("b", type);
      back->room.OnJoinedRoom(NowFor("b", type));
      back->Catch();
      return back;
    };
    // Ends when the first player has a result. The limit of 30,000 moments is 3000 seconds of the
    // game's time, so a game that gets stuck fails the checks below instead of running on.
    for (int moment = 0; !persons.front()->result && moment < 30'000; ++moment) {
      Pass(0.1);
      for (auto& person : persons) {
        // Taken anew for each person, so those who come later in this loop already see a move that
        // was just made.
        person->room.OnRoomPropertiesUpdate(NowFor(person->id, type));
        person->Catch();
        if (person->table) check(*person);
        // An ASSERT in check leaves check alone, so the failure has to be looked for here to end
        // the game.
        if (HasFatalFailure()) return persons;
        if (!person->table || person->table->LegalMoves().empty()) continue;
        EXPECT_TRUE(person->table->Play(choose(*person->table)));
        // Play just records its request, and the server acts when Call passes it on. The last
        // entry is the move that was just made.
        const auto& [function, arguments] = person->calls.calls.back();
        Call(person->id, function, arguments);
      }
      if (losesLinks && moment == 100) LoseLinks(persons, type);
      // Compares once in 200 moments, which are 20 seconds of the game: at moment 199, 399 and so
      // on.
      if (moment % 200 != 199 || persons.front()->result) continue;
      // Brings player b's table up to date, to compare it with the table that they see after restarting their game.
      persons[1]->room.OnRoomPropertiesUpdate(NowFor("b", type));
      persons[1]->Catch();
      const auto back = comesBack();
      EXPECT_TRUE(back->calls.Has("OnPlayerSynced"));
      compare(*back, *persons[1]);
    }
    for (auto& person : persons) {
      EXPECT_TRUE(person->result);
      // Each player's own list begins with themselves, so seat 0 of a table is its own player.
      EXPECT_EQ(person->people.front().playerId, person->id);
      EXPECT_THAT(person->screens.Take(), testing::Each(testing::Not(testing::HasSubstr("left"))));
    }
    // As if b's device had kept the name of the room, which is the one that NowFor gives. The game
    // is over by now, so b comes back to its result.
    RejoinRecord::roomId.Set("room");
    EXPECT_TRUE(comesBack()->result == persons[1]->result) << "whoever was away at the end";
    return persons;
  }

  // Cuts the connections of all players at once, and restores them after some seconds. The server's game goes on in the
  // meantime.
  void LoseLinks(const auto& persons, const std::string& type) {
    for (auto& person : persons) room->OnLinkLost(person->id);
    Pass(12);
    for (auto& person : persons) {
      // The seats are still kept after twelve seconds, so each return has to succeed. The device
      // is told afterwards, with a snapshot in which the player is back.
      EXPECT_TRUE(room->Return(person->id));
      person->room.OnLocalPlayerStateChanged(NowFor(person->id, type), net::PlayerState::Connected);
    }
  }

  // Lets a friend come to a game of one player with computer players, and play it to its end.
  template <typename Someone>
  void PlayWithLatecomer(const std::string& type, int condition, auto choose) {
    services.areFriends = [](auto&, auto&) { return true; };
    models::RoomMetaData meta{
        .haveVisitor = true, .visitorPlayersCount = 5, .playersCount = 4, .roomCondition = condition};
    meta.haveFirstPlayAi = true;
    Open(type, meta);
    // Built in place and not moved later, because each person's room holds the person's own
    // address.
    std::array<Someone, 2> persons{Someone("a", type), Someone("late", type)};
    auto& [host, late] = persons;
    int paid = 0;
    late.room.onGameStarted = [&](auto&) { ++paid; };
    host.room.OnCreatedRoom(NowFor("a", type));
    // For each person, the number of their calls that the server has already got. Here all calls
    // are passed on in their order, and not just the moves as in PlayGame.
    std::map<std::string, std::size_t> sent;
    for (int moment = 0; !(host.result && late.result) && moment < 30'000; ++moment) {
      Pass(0.1);
      for (Someone& person : persons) {
        if (room->HasSeat(person.id)) person.room.OnRoomPropertiesUpdate(NowFor(person.id, type));
        person.Catch();
        if (person.table && !person.table->LegalMoves().empty()) {
          EXPECT_TRUE(person.table->Play(choose(*person.table)));
        }
        for (std::size_t& next = sent[person.id]; next < person.calls.calls.size(); ++next) {
          Call(person.id, person.calls.calls[next].first, person.calls.calls[next].second);
        }
      }
      // The latecomer joins as soon as the game has started, so they take over a computer player's
      // place while it is going on. Once they have a seat, this part is skipped.
      if (room->HasSeat("late") || Meta().roomState != models::RoomState::Started) continue;
      room->Join("late", "");
      late.room.OnJoinedRoom(NowFor("late", type));
    }
    ASSERT_TRUE(host.result && late.result) << type;
    EXPECT_FALSE(late.result->isVisitor) << type;
    EXPECT_EQ(paid, 1) << type;
    EXPECT_EQ(late.people.front().playerId, "late");
    EXPECT_EQ(std::ranges::count(host.people, "late", &models::RoomOnlinePlayer::playerId), 1) << type;
    for (Someone& person : persons) {
      EXPECT_THAT(person.screens.Take(), testing::Each(testing::Not(testing::HasSubstr("left")))) << type;
    }
  }

  // Makes the players choose the same moves as a computer player.
  auto Cleverly() {
    // Seat 0 is the player's own on their table, so the computer chooses for whoever's table this
    // is.
    return [this](const auto& table) { return AiMove(table.GetGame(), 0, chance); };
  }
  // Makes the players choose any move that the rules allow, at random.
  auto Somehow() {
    return [this](const auto& table) {
      const auto moves = table.LegalMoves();
      return moves[static_cast<std::size_t>(chance.Range(0, static_cast<int>(moves.size())))];
    };
  }
  static void ExpectSameGame(const auto& back, const auto& stayed) {
    EXPECT_EQ(back.table->GetGame(), stayed.table->GetGame())
        << ToString(back.table->GetGame()) << ToString(stayed.table->GetGame());
  }
  static void ExpectAllSawTheSame(const auto& persons) {
    for (auto& person : persons) EXPECT_EQ(person->kinds.size(), persons.front()->kinds.size());
  }
  static const std::string& OnTurn(const auto& person) {
    // The table counts seats from its own player, while the server names players. The list of
    // people has the same order as the seats, so it turns one into the other: turn 0 gives the
    // person's own id.
    return person.people[static_cast<std::size_t>(person.table->GetGame().table.turn)].playerId;
  }
  // Gives the place of team A's numbers on a person's table, where the person's own team stands at
  // 0. For a and c that is 0; for b and d it is 1, since team A are their rivals. So
  // tricks[TeamOf(person)] can be compared with the server's teamASetScore for each of them.
  static std::size_t TeamOf(const auto& person) { return person.id == "a" || person.id == "c" ? 0 : 1; }

  World world;
  Random chance{5};
};

TEST_F(AtServer, PeoplePlayHokmAndItsDuel) {
  using Someone = Person<OnlineHokm, HokmScreen>;
  for (const auto& [type, names] : {std::pair{"FourPlayerStandardRoom", "abcd"}, std::pair{"DuelRoom", "ab"}}) {
    int hands = 0;
    const auto check = [&](Someone& person) {
      // A player whose connection was lost at the end sees the result, but not the last cards, so there is nothing to
      // compare.
      if (person.result) return;
      const models::RoomRoundData round = Round();
      const rules::hokm::Table& table = person.table->GetGame().table;
      ASSERT_EQ(table.tricks[TeamOf(person)], round.teamASetScore);
      // The points are compared while trump is being chosen. The count grows with each look at the
      // table in this phase, so it tells that the comparison was made and not how many hands there
      // were.
      if (table.phase == rules::hokm::Phase::Trump) {
        ASSERT_EQ(table.points[TeamOf(person)], round.teamARoundScore);
        ++hands;
      }
      if (table.phase != rules::hokm::Phase::Remove) ASSERT_EQ(OnTurn(person), round.nextPlayerId);
    };
    const auto persons = PlayGame<Someone>(
        type, {.roomCondition = 2}, names, Cleverly(), check,
        [](auto& back, auto& stayed) { ExpectSameGame(back, stayed); }, true);
    if (HasFailure()) return;
    EXPECT_GE(hands, 1);
    for (auto& person : persons) EXPECT_EQ(person->result->hasWon, person->result->points[0] >= 2);
  }
}

TEST_F(AtServer, FourPeoplePlayShelem) {
  using Someone = Person<OnlineShelem, ShelemScreen>;
  const auto check = [this](Someone& person) {
    const models::RoomRoundData round = Round();
    const rules::shelem::Table& table = person.table->GetGame().table;
    // The server and the player's table can be in different phases for a while, so scores and
    // turns are compared when both are at playing cards.
    if (round.shelemData->gameState != models::ShelemGameState::PlayCards) return;
    if (table.phase != rules::shelem::Phase::PlayCard) return;
    ASSERT_EQ(table.roundScores[TeamOf(person)], round.teamARoundScore);
    ASSERT_EQ(table.totalScores[TeamOf(person)], round.shelemData->teamATotalScore);
    ASSERT_EQ(OnTurn(person), round.nextPlayerId);
  };
  const auto persons =
      PlayGame<Someone>("ShelemStandardRoom", {.roomCondition = 300, .haveYasaInShelem = true}, "abcd", Cleverly(),
                        check, [](auto& back, auto& stayed) { ExpectSameGame(back, stayed); });
  if (HasFailure()) return;
  ExpectAllSawTheSame(persons);
  const models::ShelemData totals = *Round().shelemData;
  // Each player's own team comes first, so a sees team A's total in front and b sees team B's.
  EXPECT_EQ(persons[0]->result->points, (std::array{totals.teamATotalScore, totals.teamBTotalScore}));
  EXPECT_EQ(persons[1]->result->points, (std::array{totals.teamBTotalScore, totals.teamATotalScore}));
  EXPECT_EQ(persons[0]->result->hasWon, persons[2]->result->hasWon);
}

TEST_F(AtServer, AHakemWhoStopsAfterTheFirstCardIsWarnedAsOneWhoNeverBegan) {
  using namespace rules::shelem;
  const std::string type = "ShelemStandardRoom";
  // With 0 the player bids and then does nothing more. With 2 they go on choosing as long as fewer
  // than two cards are in played, and then stop as well.
  for (const std::size_t ownCards : {0u, 2u}) {
    Start(type, {.roomCondition = 300}, "abcd");
    Person<OnlineShelem, ShelemScreen> hakem("a", type);
    hakem.room.OnCreatedRoom(NowFor("a", type));
    // How many cards had been played at each warning that the player was too slow.
    std::vector<std::ptrdiff_t> warnings;
    for (int moment = 0; hakem.room.IsInRoom() && moment < 3000; ++moment) {
      Pass(0.1);
      hakem.room.OnRoomPropertiesUpdate(NowFor("a", type));
      hakem.Catch();
      if (std::ranges::count(hakem.screens.Take(), lastIdleTurn.en)) {
        warnings.push_back(std::ranges::count(Round().playCards, "a", &models::PlayCard::playedAs));
      }
      if (!hakem.table || !hakem.room.IsInRoom()) continue;
      const auto moves = hakem.table->LegalMoves();
      if (moves.empty()) continue;
      const Table& table = hakem.table->GetGame().table;
      const bool bids = table.phase == Phase::Obligation;
      if (!bids && (table.phase != Phase::SelectFourCard || table.played.size() >= ownCards)) continue;
      EXPECT_TRUE(hakem.table->Play(bids ? Move(Obligate{shelemBid}) : moves.front()));
      const auto& [function, arguments] = hakem.calls.calls.back();
      Call("a", function, arguments);
    }
    EXPECT_FALSE(hakem.room.IsInRoom());
    // There is a single warning, at a moment when one card had been played as a, whether or not
    // the player had begun.
    EXPECT_THAT(warnings, testing::ElementsAre(1)) << ownCards;
  }
}

TEST_F(AtServer, TwoAndFourPeoplePlayFourStones) {
  using namespace rules::fourstones;
  using Someone = Person<OnlineFourStones, FourStonesScreen>;
  for (const std::string names : {"ab", "abcd"}) {
    const auto check = [this](Someone& person) {
      if (Meta().roomState != models::RoomState::Started) return;
      const models::RoomRoundData round = Round();
      const Game& game = person.table->GetGame();
      ASSERT_EQ(game.table.round, round.round);
      ASSERT_EQ(game.table.cards.size(), round.fourStoneData->tableCards.size());
      ASSERT_EQ(OnTurn(person), round.nextPlayerId);
    };
    const auto persons = PlayGame<Someone>("FourStoneRoom", {.roomCondition = 2}, names, Cleverly(), check,
                                           [](auto& back, auto& stayed) { ExpectSameGame(back, stayed); });
    if (HasFailure()) return;
    ExpectAllSawTheSame(persons);
    EXPECT_EQ(persons[0]->result->points[0], Round().teamARoundScore);
    EXPECT_EQ(persons[1]->result->points[0], Round().teamBRoundScore);
    const auto count = [&](std::size_t kind) { return std::ranges::count(persons[0]->kinds, kind); };
    // Each set deals four cards to each player, and 48 cards are dealt in a round. With two
    // players that makes 6 sets a round and 12 in the two rounds, with four players 3 and 6.
    const int sets = 2 * 12 / static_cast<int>(names.size());
    EXPECT_EQ(count(rules::fourstones::Event(SetStarted{}).index()), sets);
    EXPECT_EQ(count(rules::fourstones::Event(CardPlayed{}).index()), 2 * 48);
    EXPECT_EQ(count(rules::fourstones::Event(RoundEnded{}).index()), 2);
  }
}

TEST_F(AtServer, WhoIsIdleAtFourStonesGoesAsTheirFifthTurnBegins) {
  Start("FourStoneRoom", {.roomCondition = 2}, "ab");
  const std::string name = Round().nextPlayerId == "a" ? "b" : "a";
  Person<OnlineFourStones, FourStonesScreen> idle(name, "FourStoneRoom");
  idle.room.OnCreatedRoom(NowFor(name, "FourStoneRoom"));
  // This player makes no moves of their own, so each of these cards was played for them by the
  // server.
  const auto played = [&] {
    return std::ranges::count(Round().fourStoneData->playCards, name, &models::FourStonePlayCard::playedAs);
  };
  std::vector<std::ptrdiff_t> warnings;
  for (int moment = 0; idle.room.IsInRoom() && moment < 3000; ++moment) {
    Pass(0.1);
    idle.room.OnRoomPropertiesUpdate(NowFor(name, "FourStoneRoom"));
    idle.Catch();
    if (std::ranges::count(idle.screens.Take(), lastIdleTurn.en)) warnings.push_back(played());
  }
  // The warning comes when two cards have been played for them. Their third and fourth turns pass
  // as well, and as the fifth begins they are out of the room with four cards played.
  EXPECT_THAT(warnings, testing::ElementsAre(2)) << "the player may still play the next turn";
  EXPECT_EQ(played(), 4);
  EXPECT_FALSE(idle.room.IsInRoom());
}

template <typename Game>
class SheddingAtServer : public AtServer {};
using SheddingGames = testing::Types<rules::sevendevils::Game, rules::uno::Game>;
TYPED_TEST_SUITE(SheddingAtServer, SheddingGames);

TYPED_TEST(SheddingAtServer, SixPeoplePlayWholeGames) {
  using Someone = Person<OnlineShedding<TypeParam>, SheddingScreen<TypeParam>>;
  const bool isUno = std::is_same_v<TypeParam, rules::uno::Game>;
  int stuck = 0;
  std::map<std::string, std::size_t> hands;  // how many cards each player had before the present turn
  const auto check = [&](Someone& person) {
    const TypeParam& game = person.table->GetGame();
    const std::size_t size = game.hands[0].size();
    // Kept as it is during the player's own turn, so that the size from before the turn can be
    // compared below.
    if (game.table.turn != 0 || !hands.contains(person.id)) hands[person.id] = size;
    const bool mayDraw = std::ranges::any_of(person.table->LegalMoves(), [](const auto& move) {
      return std::holds_alternative<rules::shedding::TakeCard>(move);
    });
    if (!mayDraw) return;
    if (!game.CheckHand(0)) ++stuck;
    // A player who holds a card that fits may draw once. With 7 cards before the turn and 8 now,
    // drawing must no longer be among the moves, unless there is still no card that fits.
    EXPECT_TRUE(!game.CheckHand(0) || size <= hands[person.id]) << "the player has drawn in this turn";
  };
  for (int game = 0; game < 3; ++game) {
    hands.clear();
    const auto persons =
        this->template PlayGame<Someone>(isUno ? "UNORoom" : "SevenDevilsRoom", {}, "abcdef", this->Somehow(), check,
                                         [](Someone& back, Someone& stayed) {
                                           EXPECT_EQ(back.table->GetGame().hands, stayed.table->GetGame().hands);
                                           EXPECT_EQ(back.table->GetGame().table, stayed.table->GetGame().table);
                                           EXPECT_EQ(back.boards, 1);
                                         });
    if (this->HasFailure()) return;
    // The winner is a seat on the person's own table, which differs from player to player, so it
    // is turned into an id before they are compared.
    const auto winnerOf = [](const Someone& person) {
      return person.people[static_cast<std::size_t>(*person.result->winner)].playerId;
    };
    // The server may report events that happen at the same moment together or one by one. In both cases every player
    // must see each card that was played.
    const auto playedIn = [](const Someone& person) {
      using Event = typename OnlineShedding<TypeParam>::Events::value_type;
      const Event played = rules::shedding::CardPlayed<typename TypeParam::Cards::value_type>{};
      return std::ranges::count(person.kinds, played.index());
    };
    int winners = 0;
    for (auto& person : persons) {
      EXPECT_EQ(person->boards, 0) << "all came as events";
      EXPECT_EQ(playedIn(*person), playedIn(*persons.front()));
      EXPECT_EQ(winnerOf(*person), winnerOf(*persons.front()));
      winners += person->result->hasWon;
    }
    EXPECT_EQ(winners, 1);
  }
  EXPECT_GT(stuck, 0) << "whom no card fits is told";
}

TEST_F(AtServer, ADrawThatIsLostWithTheLinkCanBeRepeated) {
  using Someone = Person<OnlineShedding<rules::sevendevils::Game>, SheddingScreen<rules::sevendevils::Game>>;
  const std::string type = "SevenDevilsRoom";
  PutDecks({});
  // Makes the random choices so that player f begins, and has cards that they can play.
  services.chance.lot = [](int count) { return count - 1; };
  // With six players the lot is 5, which is the place of f in the names. It has to be set before
  // the game starts.
  Start(type, {}, "abcdef");
  Someone person("f", type);
  person.room.OnCreatedRoom(NowFor("f", type));
  Next();
  person.room.OnRoomPropertiesUpdate(NowFor("f", type));
  const rules::sevendevils::Move draw = rules::shedding::TakeCard{};
  const auto mayDraw = [&] {
    person.Catch();
    return std::ranges::count(person.table->LegalMoves(), draw) == 1;
  };
  ASSERT_TRUE(mayDraw());
  // Recorded but not passed on with Call, which is how the draw gets lost. When the link returns,
  // the table has to offer it again.
  ASSERT_TRUE(person.table->Play(draw));
  person.room.OnLocalPlayerStateChanged(NowFor("f", type), net::PlayerState::Connected);
  ASSERT_TRUE(mayDraw());
  ASSERT_TRUE(person.table->Play(draw));
  Call("f", "OnTakeCard", {"f"});
  Next();
  person.room.OnRoomPropertiesUpdate(NowFor("f", type));
  EXPECT_FALSE(mayDraw()) << "once in a turn";
  // A new device knows nothing of the draw but what the server has recorded. It still has moves to
  // offer, but not another draw.
  Someone back("f", type);
  back.room.OnJoinedRoom(NowFor("f", type));
  back.Catch();
  EXPECT_THAT(back.table->LegalMoves(), testing::Not(testing::IsEmpty()));
  EXPECT_THAT(back.table->LegalMoves(), testing::Not(testing::Contains(draw)))
      << "also when the player's game was killed";
}

TEST_F(AtServer, PeoplePlayLudoEachAtTheirOwnCorner) {
  using namespace rules::ludo;
  // Checks that the pieces on a player's board are on the same fields as in the server's records.
  const auto check = [this](LudoPerson& person) {
    const Game& game = person.table->GetGame();
    const auto order = Meta().orderedRoomOnlinePlayers;
    for (const models::ludo::PlayerNut& nut : Now<models::ludo::RoomDynamicData>("room_dynamic_data").playersNuts) {
      // Finds a player's place in a list, which is counted from the person themselves in people
      // and from the server's first player in order.
      const auto seatIn = [&](const auto& players) {
        return static_cast<int>(std::ranges::find(players, nut.ownerId, &models::RoomOnlinePlayer::playerId) -
                                players.begin());
      };
      const int seat = seatIn(person.people);
      const int place = game.table.places[static_cast<std::size_t>(seat)][static_cast<std::size_t>(nut.id)];
      ASSERT_EQ(place < 0, nut.nutPlacePosition < 0);
      if (place < 0) continue;
      const Board board = game.GetBoard();
      // Each table is turned to its own player, so the same piece can have different field
      // numbers. What has to agree is how many steps it has gone from its owner's corner. For b in
      // a game of two, b's own table has them at seat 0 and the server at seat 1.
      ASSERT_EQ(board.CountSteps(game.BoardSeat(seat), place),
                board.CountSteps(game.BoardSeat(seatIn(order)), nut.nutPlacePosition));
    }
  };
  for (const std::string names : {"ab", "abcd", "abcdef"}) {
    // Four players play as two teams of two, so two of them win; otherwise each plays alone and
    // one wins.
    const bool isFriendly = names.size() == 4;
    const auto type = isFriendly ? models::LudoGameType::Friendly : models::LudoGameType::AllPlayerOpponents;
    const auto persons =
        PlayGame<LudoPerson>("ClassicLudoRoom", {.roomCondition = 2, .ludoGameType = type}, names, Somehow(), check,
                             [](LudoPerson& back, LudoPerson& stayed) {
                               EXPECT_EQ(back.table->GetGame().table.places, stayed.table->GetGame().table.places);
                             });
    if (HasFailure()) return;
    int winners = 0;
    for (auto& person : persons) {
      EXPECT_EQ(person->boards, 1) << "all that followed came as an event";
      winners += person->result->hasWon;
      const auto [own, others] = person->result->points;
      EXPECT_EQ(own > others, person->result->hasWon);
      EXPECT_EQ(std::max(own, others), isFriendly ? 2 : 1) << "teams see how many pieces are home";
      if (!isFriendly) EXPECT_EQ(person->result->winner == 0, person->result->hasWon);
    }
    EXPECT_EQ(winners, isFriendly ? 2 : 1);
  }
}

TEST_F(AtServer, AFriendWhoComesLatePlaysAtEachTable) {
  PlayWithLatecomer<Person<OnlineHokm, HokmScreen>>("FourPlayerStandardRoom", 2, Cleverly());
  PlayWithLatecomer<Person<OnlineShelem, ShelemScreen>>("ShelemStandardRoom", 300, Cleverly());
  PlayWithLatecomer<Person<OnlineFourStones, FourStonesScreen>>("FourStoneRoom", 1, Cleverly());
  PlayWithLatecomer<Person<OnlineShedding<rules::uno::Game>, SheddingScreen<rules::uno::Game>>>("UNORoom", 1,
                                                                                                Somehow());
  PlayWithLatecomer<LudoPerson>("ClassicLudoRoom", 1, Somehow());
}

// Tests of spectators' bets on who wins a game. They try every map on which spectators can bet. At tables that players
// make themselves, the fee is the highest one with which spectators can bet.
class GuessesAtServer : public AtServer {
 protected:
  GuessesAtServer() {
    // Reads table.id at the moment of the call, so a test can choose another map after this. What
    // the server passes first is ignored.
    services.termsOf = [this](auto&, int rounds) { return termsOf(table.id, rounds); };
    services.settleGuesses = [this](auto&, auto& won) { prizes = won; };
    GameSettings::Read();
    MapCatalogue::Read();
  }
  ~GuessesAtServer() override { std::filesystem::remove_all(folder); }

  void Play() {
    constexpr int mostDraws = 20;
    // Nobody may guess where everybody sees early who will win.
    const int offer = table.mapType == models::MapType::Mench ? table.predictionAmount : table.lastPredictRound;
    const bool brings = table.pay > 0 && offer > 0;
    PlayGame();
    // A game that brings nobody a prize counts as a draw and is played again, up to 20 games in
    // all. Where no bets are possible, a single game has to leave the prizes empty.
    for (int draws = 1; brings && prizes.empty() && draws < mostDraws; ++draws) PlayGame();
    EXPECT_EQ(prizes.empty(), !brings) << table.id;
    for (const auto& [player, tickets] : prizes) EXPECT_EQ(tickets, shown.at(player)) << table.id << ", " << player;
  }

  // Plays a game. In each round in which spectators can bet, new spectators come: one for each team or player, who bets
  // on that team or player.
  void PlayGame() {
    while (!IsQuiet()) Next();  // plays on until the previous game has ended completely
    Start(kinds.at(table.mapType),
          {.roomFee = table.pay,
           .haveVisitor = true,
           .visitorPlayersCount = 200,
           .roomCondition = table.winCondition,
           .lastPredictRound = table.lastPredictRound,
           .predictionFactor = table.predictionFactor,
           .predictAmount = table.predictionAmount,
           .ludoGameType = table.ludoGameType},
          std::string("abcdef").substr(0, static_cast<std::size_t>(table.playersCount)));
    const models::RoomMetaData meta = Meta();
    // No devices take part in this game, so with all links lost the server has to play it to its
    // end.
    for (const auto& player : meta.orderedRoomOnlinePlayers) room->OnLinkLost(player.playerId);
    // Cleared after the previous game has ended completely, so that none of its prizes come in
    // later.
    shown.clear();
    prizes.clear();
    // Starts at -1, so that round 0 counts as well. A round is marked as asked when bets were
    // really possible, so a moment at which they weren't is followed by another try half a second
    // later.
    for (int asked = -1; Meta().roomState != models::RoomState::Ended; Pass(0.5)) {
      const int round = table.mapType == models::MapType::Mench ? 0 : Round().round;
      if (round > asked && Guess(round)) asked = round;
    }
  }

  // Makes a spectator bet on who wins the game. Gives false if no bets are possible at this moment.
  bool Guess(int round) {
    RoomMoment now = NowFor("somebody", kinds.at(table.mapType));
    auto properties = room->GetProperties();
    properties["category_type"] = std::to_string(static_cast<int>(table.mapType));
    now.records = RoomRecords(properties);
    const RoomView view(now);
    const Predictions predictions(view);
    if (predictions.Ask() != Predictions::Answer::Open) return false;
    const int fee = predictions.Fee(core.configuration.Setting("visitor_predict_factor").As<int>());
    const auto guess = [&](const std::string& side, models::TeamType team, const char* call, const net::Value& value) {
      // The round is part of the name, so spectators of different rounds don't share an entry in
      // shown.
      const std::string player = std::to_string(round) + " on " + side;
      shown[player] = predictions.Reward(team, table, fee);
      EXPECT_GE(shown[player], fee) << table.id << ", " << player;
      Enter(player);
      Call(player, call, {player, value});
    };
    if (predictions.IsOnPlayers()) {
      for (const auto& player : view.meta.orderedRoomOnlinePlayers) {
        guess(player.playerId, models::TeamType::None, "OnPredictByWinnerId", std::string(player.playerId));
      }
    } else {
      for (const auto team : {models::TeamType::TeamA, models::TeamType::TeamB}) {
        guess(NameOf(team), team, "OnPredict", static_cast<int>(team));
      }
    }
    return true;
  }

  const std::map<models::MapType, const char*> kinds{{models::MapType::Hokm, "FourPlayerStandardRoom"},
                                                     {models::MapType::HokmThree, "FourPlayerStandardRoom"},
                                                     {models::MapType::Shelem, "ShelemStandardRoom"},
                                                     {models::MapType::FourBarg, "FourStoneRoom"},
                                                     {models::MapType::Mench, "ClassicLudoRoom"}};
  // The core is made with this folder, and termsOf with the core, so these three have to be
  // declared in this order.
  const std::string folder = testing::TempDir() + "guesses-" + std::to_string(getpid());
  server::Core core{folder, configuration::Folder(), std::chrono::seconds(0)};
  std::function<server::MapTerms(const std::string&, int)> termsOf = server::MakeRoomServices(core, {}).termsOf;
  OnlineGameModeInfo table;
  // For each spectator: the prize that they were promised for a right bet, and the prize that they got.
  std::map<std::string, int> shown, prizes;
};

TEST_F(GuessesAtServer, ARightOneBringsWhatItShowedAndNoLessThanItTook) {
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    // A copy, so that the settings of a preset don't change the catalogue that is being gone
    // through.
    table = *map;
    if (!table.haveVisitor || !kinds.contains(table.mapType)) continue;
    // A custom map isn't played as it stands, but with each of its presets.
    if (!map->isCustom) Play();
    for (const CustomOnlineGameModeInfo& preset : map->customOnlineGameModeInfos) {
      SetCurrentRoomInfo(table, {.fee = 50,
                                 .rounds = preset.rounds,
                                 .playersCount = preset.playersCount,
                                 .ludoGameType = preset.ludoGameType});
      Play();
    }
  }
}

TEST_F(GuessesAtServer, NobodyPlaysMoreRoundsThanTheMapHasUnlessTheTablesOwnerChoosesThem) {
  const struct {
    const char* room;
    const char* map;
    // Here wished is the roomCondition that is asked for, played is what the server makes of it,
    // and factor is what is left of the 40 asked for. At Moussaieff 255 becomes 3, while OwnShelem
    // keeps its 1165.
    int wished, played, factor;
  } cases[] = {{"FourStoneRoom", "Moussaieff", 255, 3, 40},
               {"ShelemStandardRoom", "KarunRiver", 2'000'000'000, 300, 2},
               {"ShelemStandardRoom", "OwnShelem", 1165, 1165, 2},
               // The server has no prizes for predictions in a game of Hokm that needs 9 points to win, so spectators
               // can't predict who wins it.
               {"FourPlayerStandardRoom", "OwnHokm", 9, 9, 0}};
  for (const auto& [type, map, wished, played, factor] : cases) {
    table.id = map;
    Open(type, {.playersCount = 4, .roomCondition = wished, .lastPredictRound = 1, .predictionFactor = 40});
    EXPECT_EQ(Meta().roomCondition, played) << map;
    EXPECT_EQ(Meta().predictionFactor, factor) << map;
    EXPECT_EQ(Meta().lastPredictRound, factor > 0) << map;
  }
}

TEST_F(GuessesAtServer, FriendsWhoAgreeOnTheWinnerCantLetOthersBetMuch) {
  for (const auto& [map, fee, isOpen] :
       {std::tuple("OwnHokm", 50, true), {"OwnHokm", 51, false}, {"Elbrus", 200, true}}) {
    table.id = map;
    Open("FourPlayerStandardRoom",
         {.roomFee = fee, .playersCount = 4, .roomCondition = 7, .lastPredictRound = 1, .predictAmount = 1});
    // At OwnHokm a fee of 50 still allows bets and 51 doesn't, while Elbrus allows them at 200.
    // Where they aren't allowed, both settings that offer them have to be 0.
    EXPECT_EQ(Meta().lastPredictRound > 0, isOpen) << map << " for " << fee;
    EXPECT_EQ(Meta().predictAmount > 0, isOpen) << map << " for " << fee;
  }
}

TEST_F(GuessesAtServer, NobodyMeetsMoreRivalsThanTheMapHas) {
  table.id = "OldTrafford";
  // Asks for six players who each play alone, and gets four who play in teams, as the map has it.
  Open("ClassicLudoRoom", {.playersCount = 6, .ludoGameType = models::LudoGameType::AllPlayerOpponents});
  EXPECT_EQ(Meta().playersCount, 4);
  EXPECT_EQ(Meta().ludoGameType, models::LudoGameType::Friendly);
}

}  // namespace
}  // namespace veloria
