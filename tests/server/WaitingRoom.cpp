/*
 * Plays out the wait at a game table second by second and checks who gets a seat, who is refused,
 * whom the table calls and when the game begins. A typical test opens a table at which player a
 * sits first, lets friends, strangers, residents or computer players come and go, moves time on
 * with Pass and then compares People() or the room state. What lies outside the table, such as
 * clans, friendships and calls, is played by functions that a test puts into services. The
 * companions in services outlast a single table, so a test can finish one game, open the next
 * table and see who is still awaited there. For that it first moves the old table out of room,
 * since the helpers work on whatever table room holds.
 */
#include "server/games/waiting/WaitingRoom.h"
#include "server/rooms/Keeper.h"
#include "tests/server/TableFixture.h"

using namespace veloria;
using namespace veloria::server;
using models::OnlinePlayerState;
using models::OnlinePlayerType;
using models::RoomState;

namespace {

// Turns the two durations into plain numbers of seconds, so that tests can calculate with them, as
// in Pass(patience - invitation). Bounds that lie a second or less around such a number are
// deliberate: they catch a table that gives up too early as well as one that waits too long.
class WaitingRoomTest : public TableTest {
 protected:
  // For how many seconds a table keeps a seat for an invited friend, and for how many seconds at most it waits for all
  // friends.
  static constexpr int invitation = invitationStands.count();
  static constexpr int patience = Seats::longestPatience.count();

  // Lists the players in the room, each by one letter. "*" stands for a computer player, and for a player who has left.
  std::string People() const {
    // The players come in the order of the table's list, which the tests rely on: "a*b" means that
    // b came after the computer player. An id of several letters is appended whole and without a
    // separator, so "abMinaAli" is a, b, Mina and Ali. Residents show up by id as well; the star
    // is for the plain computer players. Somebody whose link is lost can also become a star while
    // their seat is still kept.
    std::string people;
    for (const auto& player : Now<models::RoomPlayersData>("room_players_data").onlinePlayers) {
      const bool isPlayed = player.playerType != OnlinePlayerType::Bot && player.playerState != OnlinePlayerState::Left;
      people += isPlayed ? player.playerId : "*";
    }
    return people;
  }
};

// --- Who fills the table ---

TEST_F(WaitingRoomTest, PersonsTakeThePlacesOfComputerPlayers) {
  // The first computer player sits down between 4.5 and 5.5 seconds after the table was opened.
  // Other tests build on this: if a is still alone after 6 seconds or more, something makes the
  // table wait.
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
  Pass(4.5);
  EXPECT_EQ(People(), "a");
  Pass(1);
  EXPECT_EQ(People(), "a*");

  // This table is begun by hand, so it stays in the waiting state with all four places taken, and
  // b has to push out one of the three computer players.
  Open("FourPlayerStandardRoom",
       {.startRoomManually = true, .playersCount = 4, .roomCondition = 7, .haveFirstPlayAi = true});
  while (People() != "a***") Pass(0.1);
  // Reads away the messages about the computer players. Otherwise the two calls of Next() below
  // would return those instead of what b's coming causes.
  Pass(1);
  while (!IsQuiet()) Next();
  Enter("b");
  // The change is told in two steps: first a computer player goes, which leaves three, and then b
  // is added as the fourth. That is why b stands last in "a**b" and not in the place of the one
  // who went.
  EXPECT_EQ(Next().Players()->onlinePlayers.size(), 3u);
  EXPECT_EQ(Next().Players()->onlinePlayers.size(), 4u);
  EXPECT_EQ(People(), "a**b");
}

TEST_F(WaitingRoomTest, ResidentsWhoAreFreeFillInUntilSomebodyComes) {
  std::string free;
  // Hands out the residents in free one after the other and takes each one off the list, so nobody
  // is offered twice. An empty list means that no resident is free, and the table has to make do
  // with plain computer players.
  services.findCompany = [&](auto&) {
    if (free.empty()) return std::optional<Newcomer>();
    const std::string next = free.substr(0, 1);
    free.erase(0, 1);
    return std::optional(Newcomer{{.playerId = next}, {}});
  };
  const auto open = [&](const char* residents, models::RoomMetaData meta) {
    // Must be set before the table opens, because the table asks findCompany on its own while time
    // passes.
    free = residents;
    meta.haveAi = true;
    meta.roomCondition = 1;
    Open(meta.playersCount == 2 ? "DuelRoom" : "FourPlayerStandardRoom", meta);
  };
  // Two residents for three free seats: M and N come first, and a plain computer player takes the
  // last seat.
  open("MN", {.playersCount = 4});
  Pass(9.5);
  EXPECT_EQ(People(), "aMN*") << "nobody else is free, and the table fills as fast as without them";

  // Stops while one seat is still open and O is still free. Then b takes that seat, and the call
  // for c needs one more. Of the two residents N has to go, because b has called M in the meantime
  // and nobody has called N.
  open("MNO", {.playersCount = 4});
  while (People() != "aMN") Pass(0.1);
  EXPECT_TRUE(room->HasCompany("N"));
  Enter("b");
  EXPECT_TRUE(room->InviteResident("b", {.playerId = std::string("M")}, true)) << "she sits here already";
  room->NoteInvitation("a", "c", true);
  Pass(2);
  EXPECT_EQ(People(), "aMb") << "a seat is kept for c";
  EXPECT_FALSE(room->HasCompany("N"));
  Enter("c");
  while (Meta().roomState != RoomState::Started) Pass(0.1);
  const auto seats = Meta().orderedRoomOnlinePlayers;
  // Seats 0 and 2 belong to partners, as do 1 and 3. Player a called c, and b called M, so seats 0
  // and 2 hold one of these two pairs. The set sorts capital letters before small ones, hence M
  // before b.
  EXPECT_THAT((std::set<std::string>{seats[0].playerId, seats[2].playerId}),
              testing::AnyOf(testing::ElementsAre("a", "c"), testing::ElementsAre("M", "b")));

  // Three tables that residents don't join by themselves, though M, N and O are free: a duel, a
  // table begun by hand and one with a password. The first to come must be a star and not M.
  for (const models::RoomMetaData& meta : {models::RoomMetaData{.playersCount = 2},
                                           {.startRoomManually = true, .playersCount = 4},
                                           {.playersCount = 4, .roomPassword = std::string("0070")}}) {
    open("MNO", meta);
    while (People() == "a") Pass(0.1);
    EXPECT_EQ(People(), "a*");
  }
}

TEST_F(WaitingRoomTest, AResidentWhoIsCalledSoonSitsWithWhoeverCalledHer) {
  // The last argument says whether the resident accepts. The result tells whether the table takes
  // the call; it doesn't mean that she sits there already, for she comes some seconds later.
  const auto call = [this](const char* host, const char* resident) {
    return room->InviteResident(host, {.playerId = std::string(resident)}, true);
  };
  const auto openFor = [&](bool isManual) {
    Open("FourPlayerStandardRoom",
         {.haveAi = true, .startRoomManually = isManual, .playersCount = 4, .roomCondition = 1});
    Enter("b");
  };
  openFor(false);
  EXPECT_TRUE(call("b", "Mina"));
  EXPECT_TRUE(call("b", "Ali"));
  // Called residents take their time: nobody is there after 2.9 seconds, and both are after 5.9,
  // in the order in which they were called.
  Pass(2.9);
  EXPECT_EQ(People(), "ab");
  Pass(3);
  EXPECT_EQ(People(), "abMinaAli");
  EXPECT_FALSE(call("a", "Sara")) << "it is full";
  while (Meta().roomState != RoomState::Started) Pass(0.1);
  const auto seats = Meta().orderedRoomOnlinePlayers;
  // Player b has called both, and Mina was the first, so she becomes b's partner. That leaves Ali
  // for a.
  EXPECT_THAT((std::set<std::string>{seats[0].playerId, seats[2].playerId}),
              testing::AnyOf(std::set<std::string>{"b", "Mina"}, std::set<std::string>{"a", "Ali"}));
  room->Leave("a", false);
  EXPECT_TRUE(room->HasCompany("Mina")) << "b plays with her";
  while (Meta().roomState != RoomState::Ended) Pass(1);
  EXPECT_FALSE(room->HasCompany("Mina"));
  EXPECT_EQ(People(), "*bMinaAli") << "she has played to the end";

  // Two calls for the same resident are kept apart. When a leaves, a's call ends, but b's still
  // brings her.
  openFor(false);
  EXPECT_TRUE(call("a", "Mina"));
  EXPECT_TRUE(call("b", "Mina"));
  room->Leave("a", false);
  Pass(4.5);
  EXPECT_EQ(People(), "bMina") << "she comes to whoever else has called her";

  // At a table begun by hand the computer players come first. Mina then takes the place of one of
  // them and c that of the other, and both are added at the end of the list.
  openFor(true);
  while (People() != "ab**") Pass(0.1);
  EXPECT_TRUE(call("a", "Mina"));
  Pass(6);
  EXPECT_EQ(People(), "ab*Mina");
  Enter("c");
  Pass(1);
  EXPECT_EQ(People(), "abMinac") << "who comes later sits behind her";
  room->Leave("c", false);
  // After a has sent Mina out, b can't call her back, but a can. That second call depends on a
  // alone, so it ends when a leaves, even though b is still at the table.
  Call("a", "OnPlayerRemoveFromWaitPanel", {"a", "Mina"});
  EXPECT_FALSE(call("b", "Mina"));
  EXPECT_TRUE(call("a", "Mina"));
  room->Leave("a", false);
  EXPECT_FALSE(room->HasCompany("Mina")) << "whom she would have come for is gone";
  Pass(6);
  EXPECT_THAT(People(), testing::Not(testing::HasSubstr("Mina")));

  openFor(true);
  while (People() != "ab**") Pass(0.1);
  // Mina is called and the game is started at once, before the seconds have passed that she
  // usually needs. The start must bring her in rather than lose her.
  EXPECT_TRUE(call("b", "Mina"));
  Call("a", "OnPlayerStartRoom", {"a"});
  while (Meta().roomState != RoomState::Started) Pass(0.1);
  EXPECT_EQ(People(), "ab*Mina") << "whoever begins at once plays with her";

  Open("FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 7});
  EXPECT_FALSE(call("a", "Mina")) << "it takes no computer players";
  Open("DuelRoom", {.haveAi = true, .playersCount = 2, .roomCondition = 7});
  EXPECT_FALSE(call("a", "Mina")) << "her clan would pay for it";
}

TEST_F(WaitingRoomTest, AResidentOfTheClanComesToWhoeverWaitsForItsMembers) {
  // From here on the map counts as one for clans. The clan has the members a, b and c, and the
  // player "stranger" belongs to none.
  services.termsOf = [](auto&, int) { return MapTerms{.isSearched = true, .isForClan = true}; };
  services.clanOf = [](auto& player) {
    return player == "stranger" ? std::vector<std::string>() : std::vector<std::string>{"a", "b", "c"};
  };
  bool isFree = false;
  // Offers M as long as isFree is set, and checks that the table asks for somebody of the clan.
  services.findCompany = [&](const Vacancy& seat) {
    EXPECT_TRUE(seat.isForClan);
    return isFree ? std::optional(Newcomer{{.playerId = std::string("M")}, {}}) : std::nullopt;
  };
  // Counts whole seconds until the table leaves the waiting state. It gives up at 100, so a table
  // that never begins fails the bounds below instead of running for ever.
  const auto secondsUntilStart = [&] {
    int seconds = 0;
    for (; Meta().roomState == RoomState::Waiting && seconds < 100; ++seconds) Pass(1);
    return seconds;
  };
  const models::RoomMetaData meta{.playersCount = 2, .roomCondition = 1};
  Open("DuelRoom", meta);
  while (!IsQuiet()) Next();
  // With no member and no resident free, the table stays as it is and sends nothing. The stranger
  // is refused although a seat is free, and IsFullFor has to agree with that refusal.
  Pass(50);
  EXPECT_TRUE(IsQuiet()) << "nothing has changed";
  EXPECT_EQ(Refusal("stranger"), RoomRefusal::RoomIsNotOpen);
  EXPECT_TRUE(room->IsFullFor("stranger")) << "a search would lead here again and again";
  EXPECT_FALSE(room->IsFullFor("b"));
  Enter("b");
  EXPECT_LT(secondsUntilStart(), 2);
  EXPECT_EQ(People(), "ab") << "a person who comes before gets the seat";

  isFree = true;
  Open("DuelRoom", meta);
  // While the table waits, this list names those who are awaited, not those who sit. It is empty
  // at first and names M a second later, long before she takes the seat.
  EXPECT_EQ(Meta().orderedRoomOnlinePlayers.size(), 0u);
  Pass(1);
  EXPECT_TRUE(IsResident(Meta().orderedRoomOnlinePlayers.at(0))) << "the waiting room says that M comes";
  // With the second that has already passed, M sits down and the game begins after about 20
  // seconds. The waits of 22 seconds further down are chosen to lie just beyond this.
  EXPECT_NEAR(secondsUntilStart(), 19, 2);
  EXPECT_EQ(People(), "aM");

  Open("DuelRoom", meta);
  int waited = 0;
  for (; Meta().roomState == RoomState::Waiting && waited < 100; ++waited) {
    // Lets b come in the seconds 10, 37, 64 and 91, if the table still takes b, and lose the link
    // at once. A wait that began anew with each visit would go past the limit of 45.
    if (waited % 27 == 10 && Refusal("b") == 0) {
      Introduce("b");
      room->OnLinkLost("b");
    }
    Pass(1);
  }
  EXPECT_LE(waited, 45) << "b's link never holds";

  // M is already announced when a calls N. A resident who was called by name goes before the one
  // the table has found by itself.
  Open("DuelRoom", meta);
  Pass(1);
  EXPECT_TRUE(room->InviteResident("a", {.playerId = std::string("N")}, true));
  Pass(1);
  EXPECT_EQ(Meta().orderedRoomOnlinePlayers.at(0).playerId, "N") << "she comes in place of M";

  Open("DuelRoom", meta);
  Enter("b");
  while (Meta().roomState != RoomState::Ended) Pass(1);
  // The finished game is kept alive with b still in it, while a leaves it for the next table.
  // There M would have come after about 20 seconds, but b from the last game is awaited longer.
  const std::unique_ptr<Room> watched = std::exchange(room, nullptr);
  watched->Leave("a", false);
  Open("DuelRoom", meta);
  Pass(22);
  EXPECT_EQ(People(), "a") << "b still looks at the result";
  Enter("c");
  EXPECT_EQ(People(), "ac") << "another member needn't wait alone";
  room->Leave("c", false);
  room->InviteResident("a", {.playerId = std::string("N")}, true);
  Pass(5);
  EXPECT_EQ(People(), "aN") << "nor need a wait for b";
  // Forgets who has played with whom. Otherwise b would be awaited because of the last game, and
  // the next part couldn't show what the invitation alone does.
  services.companions = std::make_shared<Companions>();

  Open("DuelRoom", meta);
  // The invitation holds the seat for b beyond the 20 seconds after which M would come. As soon as
  // b declines, N can be called, and the game begins in less than 6 seconds.
  room->NoteInvitation("a", "b", true);
  Pass(22);
  EXPECT_EQ(People(), "a") << "b may still come";
  room->NoteInvitation("a", "b", false);
  EXPECT_TRUE(room->InviteResident("a", {.playerId = std::string("N")}, true));
  EXPECT_LT(secondsUntilStart(), 6);
  EXPECT_EQ(People(), "aN");
  while (Meta().roomState != RoomState::Ended) Pass(1);
  // Now a and N have finished a game together. Nobody calls N to the new table, yet it begins in
  // less than 4 seconds instead of about 20, because she comes along.
  const std::unique_ptr<Room> former = std::exchange(room, nullptr);
  former->Leave("a", false);
  Open("DuelRoom", meta);
  room->NoteInvitation("a", "", true);  // the game tells the clan of each such table
  EXPECT_LT(secondsUntilStart(), 4) << "they play on";
}

// --- Invited friends ---

TEST_F(WaitingRoomTest, ComputerPlayersWaitForInvitedFriends) {
  // Opens a table, has a invite the player and stops half a second before the invitation runs out.
  // Up to then no computer player may sit down.
  const auto openFor = [&](const std::string& player) {
    Open("FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 7, .haveFirstPlayAi = true});
    room->NoteInvitation("a", player, true);
    Pass(invitation - 0.5);
    EXPECT_EQ(People(), "a");
  };
  openFor("b");
  // That makes invitation + 0.6 seconds. The first computer player comes right after the
  // invitation has run out, without a further pause.
  Pass(1.1);
  EXPECT_EQ(People(), "a*");

  openFor("b");
  // Both a and b have called c. When c declines a's call, b's still stands, so nobody fills in. An
  // answer ends one invitation and not the wait for that player.
  room->NoteInvitation("a", "c", true);
  Enter("b");
  room->NoteInvitation("b", "c", true);
  room->NoteInvitation("a", "c", false);
  Pass(3);
  EXPECT_EQ(People(), "ab") << "c may still come to b";
  room->NoteInvitation("b", "c", false);
  // After the last open invitation has been declined, the table leaves about 15 seconds for
  // another idea: nobody has come after 14.5, and one has after 15.5.
  Pass(14.5);
  EXPECT_EQ(People(), "ab") << "they may invite somebody else, or leave";
  Pass(1);
  EXPECT_EQ(People(), "ab*");
}

TEST_F(WaitingRoomTest, ComputerPlayersWaitForWhoeverReadsTheChat) {
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
  Enter("b");
  room->NoteInvitation("a", "", true);
  // The second call comes a second before the first one runs out, so there is an open call all the
  // time. The two pauses add up to patience - 1, when nobody has filled in yet. At patience + 0.1
  // somebody has, since a new call doesn't lengthen the wait beyond patience.
  Pass(invitation - 1);
  room->NoteInvitation("a", "", true);
  Pass(patience - invitation);
  EXPECT_EQ(People(), "ab");
  Pass(1.1);
  EXPECT_EQ(People(), "ab*") << "b has waited long enough";
  EXPECT_EQ(Refusal("guest"), RoomRefusal::RoomIsNotOpen);
}

TEST_F(WaitingRoomTest, ResidentsLeaveAPlaceToInvitedFriends) {
  std::string declined;
  // Writes down which residents are sent away and to whom they were coming.
  services.decline = [&](auto& resident, auto& host, bool) { declined += resident + " to " + host; };
  const auto call = [this](const char* resident) {
    return room->InviteResident("a", {.playerId = std::string(resident)}, true);
  };
  const auto open = [this] { Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7}); };
  open();
  // Of four seats one is a's and one is kept for the friend, so two residents are accepted and the
  // third is refused. When the friend declines, the seat is free again for Sara.
  room->NoteInvitation("a", "friend", true);
  EXPECT_TRUE(call("Mina"));
  EXPECT_TRUE(call("Ali"));
  EXPECT_FALSE(call("Sara"));
  Pass(6);
  EXPECT_EQ(People(), "aMinaAli");
  room->NoteInvitation("a", "friend", false);
  EXPECT_TRUE(call("Sara")) << "the player doesn't come";

  open();
  // Now the residents are called first and have taken all three places. A call in the chat sends
  // none of them away, but one to a certain friend does, and it is Sara, who was called last, who
  // has to go.
  for (const char* const resident : {"Mina", "Ali", "Sara"}) EXPECT_TRUE(call(resident));
  room->NoteInvitation("a", "", true);
  EXPECT_EQ(declined, "") << "nobody may read the chat";
  room->NoteInvitation("a", "friend", true);
  EXPECT_EQ(declined, "Sara to a");
  Enter("friend");
  Pass(6);
  EXPECT_EQ(People(), "afriendMinaAli");

  Open("FourPlayerStandardRoom", {.haveAi = true, .startRoomManually = true, .playersCount = 4, .roomCondition = 7});
  Enter("b");
  Enter("friend");
  // The creator has sent the friend out, so b's invitation keeps no seat. The numbers show it: a,
  // b, Mina and Ali make four. With a seat kept for the friend, the call for Ali would be refused.
  Call("a", "OnPlayerRemoveFromWaitPanel", {"a", "friend"});
  Pass(2);
  room->NoteInvitation("b", "friend", true);
  EXPECT_TRUE(call("Mina"));
  EXPECT_TRUE(call("Ali")) << "the player may not come back";
}

TEST_F(WaitingRoomTest, WhoeverWasCalledAndCameIsThereWhenTheGameBegins) {
  // Two computer players already sit at a's table. Player a invites the friends b and c, and M, a computer player who
  // accepts invitations. They come in every possible order.
  std::string order = "Mbc";
  // The letters begin in sorted order, with the capital first, so next_permutation goes through
  // all six orders before it reports that it has started over. With three pauses each, that makes
  // 18 tables.
  do {
    for (const double pause : {0.0, 1.0, 5.0}) {
      Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
      while (People() != "a**") Pass(0.1);
      for (const char one : order) {
        if (one == 'M') {
          EXPECT_TRUE(room->InviteResident("a", {.playerId = std::string("M")}, true));
        } else {
          room->NoteInvitation("a", std::string(1, one), true);
        }
      }
      for (const char one : order) {
        // The pause is also made for M, who comes by herself. With 0, 1 and 5 seconds between the
        // arrivals, the friends come before her, about the same time and after her.
        Pass(pause);
        if (one != 'M') Enter(std::string(1, one));
      }
      while (Meta().roomState != RoomState::Started) Pass(0.1);
      // Compares the single letters in any order. A star would mean that a computer player has
      // kept a seat from one of the four.
      EXPECT_THAT(People(), testing::UnorderedElementsAre('a', 'b', 'c', 'M')) << order << ' ' << pause;
    }
  } while (std::ranges::next_permutation(order).found);
}

TEST_F(WaitingRoomTest, AFriendIsAwaitedUntilTheGameBegins) {
  for (const bool isOwn : {false, true}) {
    models::RoomMetaData meta{.startRoomManually = isOwn, .playersCount = 4, .roomCondition = 7};
    meta.haveFirstPlayAi = meta.haveVisitor = true;
    meta.visitorPlayersCount = 9;
    Open("FourPlayerStandardRoom", meta);
    room->NoteInvitation("a", "b", true);
    // A table begun by hand waits until a starts it, so the invitation can be checked after ten
    // minutes. The other table begins by itself, and is therefore asked after 20 seconds, while it
    // is still waiting.
    Pass(isOwn ? 600 : 20);
    EXPECT_TRUE(room->Awaits("b"));
    if (isOwn) Call("a", "OnPlayerStartRoom", {"a"});
    while (Meta().roomState != RoomState::Started) Pass(0.1);
    EXPECT_TRUE(room->Awaits("b")) << "in the first round the player still finds a seat";
  }
}

TEST_F(WaitingRoomTest, ATableDoesntWaitLongForAFriendWhoDoesntCome) {
  for (const bool declines : {true, false}) {
    Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
    while (People() != "a**") Pass(0.1);
    room->NoteInvitation("a", "b", true);
    room->NoteInvitation("a", "c", true);
    Enter("b");
    Pass(3);
    // Friend b has taken the place of one computer player, and the other one still sits there. The
    // fourth seat is empty, as it is kept for c.
    EXPECT_EQ(People(), "a*b");
    if (declines) room->NoteInvitation("a", "c", false);
    // Counted from b's arrival, the game has begun after 20 seconds if c declines and after 27 if
    // c doesn't answer at all.
    Pass(declines ? 17 : 24);
    EXPECT_NE(Meta().roomState, RoomState::Waiting);
  }
}

TEST_F(WaitingRoomTest, NobodyKeepsOthersFromPlaying) {
  const models::RoomMetaData open{.haveAi = true, .playersCount = 4, .roomCondition = 7};
  // Invites a new invented player one second before the last invitation runs out, so that some
  // invitation is open at any time.
  const auto inviteGhost = [this](int second) {
    if (second % (invitation - 1) == 0) room->NoteInvitation("troll", "ghost " + std::to_string(second), true);
  };
  // Takes a seat in the seconds 0, 4, 8 and so on, and gives it up two seconds later. Refusal is
  // also the attempt to sit down: after a 0 only Introduce is left to do.
  const auto comeAndGo = [this](int second) {
    if (second % 4 == 0 && Refusal("troll") == 0) Introduce("troll");
    if (second % 4 == 2 && room->HasSeat("troll")) room->Leave("troll", false);
  };
  const auto loseLink = [&](int second) {
    inviteGhost(second);
    if (second == 30) room->OnLinkLost("troll");
  };
  // Calls a resident who doesn't accept, every second and with a new name every ten seconds, so
  // that the same refusal isn't simply repeated.
  const auto callBusyResidents = [this](int second) {
    room->InviteResident("troll", {.playerId = "busy " + std::to_string(second / 10)}, false);
  };
  // Sits down without saying who they are, each second under another name.
  const auto enterSilently = [this](int second) { Refusal("silent " + std::to_string(second)); };
  // The number beside each deed is the most seconds that the table may stay in the waiting state
  // while somebody does this.
  const std::pair<std::function<void(int)>, int> deeds[] = {
      {inviteGhost, 45}, {comeAndGo, 15}, {loseLink, 45}, {callBusyResidents, 45}, {enterSilently, 25}};
  for (const auto& [annoy, longest] : deeds) {
    Open("FourPlayerStandardRoom", open);
    Enter("troll");
    int seconds = 0;
    for (; Meta().roomState == RoomState::Waiting && seconds < 100; ++seconds) {
      annoy(seconds);
      Pass(1);
      // A table that still waits at this point is full for newcomers, whatever has delayed it.
      // Otherwise each new face could be a reason to wait on.
      if (seconds == patience) EXPECT_EQ(Refusal("newcomer"), RoomRefusal::RoomIsNotOpen);
    }
    EXPECT_GT(seconds, 10);
    EXPECT_LE(seconds, longest);
  }
  Open("FourPlayerStandardRoom", open);
  for (int second = 0; second < 15; ++second) {
    // The first refusal gives a some time to ask somebody else, about 15 seconds as after a
    // declined invitation. If each of these 15 refusals gave that time anew, a would still be
    // alone after 16 seconds.
    EXPECT_FALSE(room->InviteResident("a", {.playerId = std::string("busy")}, false));
    Pass(1);
  }
  Pass(1);
  EXPECT_EQ(People(), "a*") << "the second refusal is no news";

  // Player a has invited friends. While one of them may still come, the game doesn't begin, and a seat is kept for
  // them.
  Open("FourPlayerStandardRoom", open);
  room->NoteInvitation("a", "late", true);
  // The second invitation is made just before the first runs out, and the friend asks for a seat
  // just before the second does. From then on the seat is theirs, even though they need 9 more
  // seconds to say who they are. Somebody who stays silent for 10.5 seconds loses it, as a later
  // test shows.
  Pass(invitation - 1);
  room->NoteInvitation("a", "friend", true);
  Pass(invitation - 1);
  EXPECT_EQ(People(), "a");
  EXPECT_EQ(Refusal("friend"), 0);
  Pass(9);
  Introduce("friend");
  EXPECT_THAT(People(), testing::HasSubstr("friend")) << "a slow link costs them no seat";
}

TEST_F(WaitingRoomTest, ATableBeginsWhenItIsDueHoweverManyComeAndGo) {
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
  int seconds = 0, visits = 0;
  for (; Meta().roomState == RoomState::Waiting && seconds < 100; ++seconds) {
    for (int tenth = 0; tenth < 10; ++tenth) {
      // Three players take and leave their seats by turns every tenth of a second. Unhindered,
      // that would be 15 visits a second, and the limit of 40 would be passed within three
      // seconds. So the table has to stop letting them in.
      for (const std::string troll : {"x", "y", "z"}) {
        if (room->HasSeat(troll)) {
          room->Leave(troll, false);
        } else if (Refusal(troll) == 0) {
          Introduce(troll);
          ++visits;
        }
      }
      Pass(0.1);
    }
  }
  EXPECT_LE(seconds, 45);
  EXPECT_LT(visits, 40);
  std::string last;
  // Reads to the last message with a list of players. With so much coming and going the messages
  // in between don't matter, but the last one must show the table with a in front.
  while (!IsQuiet()) {
    if (const auto players = Next().Players()) last = players->onlinePlayers.front().playerId;
  }
  EXPECT_EQ(last, "a") << "the players have seen the newest state";
}

TEST_F(WaitingRoomTest, NobodyFillsInWhileAFriendIsChosen) {
  const auto choose = [this](bool isChoosing) { Call("a", "OnChooseFriends", {"a", isChoosing}); };
  // Each entry says what a does three seconds after opening the list of friends, and about how
  // many seconds later the first computer player comes. The first two entries have the same
  // number, because closing and opening the list again wins no time.
  const std::tuple<const char*, std::function<void()>, double> deeds[] = {
      {"chooses for ever", [] {}, 12},
      {"closes the list and opens it again", [&] { choose(false), choose(true); }, 12},
      {"has chosen", [&] { choose(false); }, 1},
      {"goes away, and b stays", [&] { room->Leave("a", false); }, 5}};
  for (const auto& [what, act, seconds] : deeds) {
    Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
    Enter("b");
    Pass(1);
    choose(true);
    Pass(3);
    act();
    // Looks one second before the expected moment and one second after it. For "has chosen" that
    // means at once and two seconds later.
    Pass(seconds - 1);
    EXPECT_THAT(People(), testing::Not(testing::HasSubstr("*"))) << "a " << what;
    Pass(2);
    EXPECT_THAT(People(), testing::HasSubstr("*")) << "a " << what;
    // Opening the list a second time doesn't hold the table: within 12 seconds the game begins.
    choose(true);
    Pass(12);
    EXPECT_NE(Meta().roomState, RoomState::Waiting) << "a table waits for this only once";
  }

  // Here the table is full of computer players, and the game is about to begin, when a opens the
  // list. That alone holds it for the next seconds, and the invitation then makes one of the three
  // give up the seat.
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
  while (People() != "a***") Pass(0.1);
  Pass(0.2);
  choose(true);
  Pass(4);
  room->NoteInvitation("a", "friend", true);
  choose(false);
  Pass(4);
  EXPECT_EQ(People(), "a**") << "whoever opens the list as the last seat is taken still gets their friend a seat";
}

TEST_F(WaitingRoomTest, WhoeverComesAMomentTooLateWatches) {
  // Somebody who is looking for a table to play at is refused once the seats are gone, while a
  // friend who comes directly is let in to watch.
  services.isSeeking = [](auto& player) { return player == "seeker"; };
  Open("DuelRoom", {.haveVisitor = true, .visitorPlayersCount = 9, .playersCount = 2, .roomCondition = 7});
  // Two players fill the duel, and the table is already preparing the game. It has not started
  // yet, but the friend becomes a visitor and not a third player.
  Enter("b");
  while (Meta().roomState != RoomState::Preparing) Pass(0.1);
  EXPECT_FALSE(room->Awaits("friend")) << "a call would come too late";
  EXPECT_EQ(Refusal("seeker"), RoomRefusal::RoomIsNotOpen);
  Enter("friend");
  Pass(3);
  EXPECT_EQ(Meta().roomState, RoomState::Started);
  EXPECT_EQ(Now<models::RoomPlayersData>("room_players_data").onlinePlayers.back().playerType,
            OnlinePlayerType::Visitor);
}

TEST_F(WaitingRoomTest, TheWaitingRoomNamesWhoeverIsAwaited) {
  services.attest = [](auto& player, auto& profile) { profile.name = "Miss " + player; };
  std::string elsewhere;
  services.roomOf = [&](auto& player) { return std::string(elsewhere == player ? "other" : ""); };
  // Lets a second pass, so that the table can take notice of what has just happened, and then
  // joins the names of those it lists. While a table waits, these are the awaited players.
  const auto named = [this] {
    Pass(1);
    std::string names;
    for (const auto& player : Meta().orderedRoomOnlinePlayers) names += player.name + ",";
    return names;
  };
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 1});
  Enter("x");
  EXPECT_EQ(named(), "");
  // Three are invited, but a and x leave two seats, so the first two are named. As soon as b
  // declines, d moves up.
  for (const char* const player : {"b", "c", "d"}) room->NoteInvitation("a", player, true);
  EXPECT_EQ(named(), "Miss b,Miss c,") << "there are two free seats";
  // Outside the table the names stay hidden: what a stranger is told about it has an empty list.
  const std::string listed = room->Summary("stranger").properties->at("room_meta_data");
  EXPECT_TRUE(models::Deserialize<models::RoomMetaData>(listed)->orderedRoomOnlinePlayers.empty());
  room->NoteInvitation("a", "b", false);
  EXPECT_EQ(named(), "Miss c,Miss d,");
  // Player c now sits at another table, and the name disappears although a's invitation hasn't
  // been declined. The later call from x brings it back.
  elsewhere = "c";
  EXPECT_EQ(named(), "Miss d,");
  room->NoteInvitation("x", "c", true);
  EXPECT_EQ(named(), "Miss c,Miss d,") << "they were invited away from the other table";
  // Only a had invited d, so d is dropped together with a. Player c stays, thanks to x's call.
  room->Leave("a", false);
  EXPECT_EQ(named(), "Miss c,") << "whoever has invited d is gone";
  Enter("c");
  EXPECT_EQ(named(), "");
  while (Meta().roomState != RoomState::Ended) Pass(1);
  // Once the game has been played, the same list holds the four seats instead of the awaited
  // names.
  EXPECT_EQ(Meta().orderedRoomOnlinePlayers.size(), 4u);
}

// --- Friends of the last game ---

TEST_F(WaitingRoomTest, TheNextTableWaitsForAFriendWhoStillLooksAtTheResult) {
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  Open("FourPlayerStandardRoom", meta);
  room->NoteInvitation("a", "b", true);
  for (const char* const player : {"x", "b"}) Enter(player);
  while (Meta().roomState != RoomState::Ended) Pass(1);
  // Two friends have finished a game. One of them comes to the next table first, and the seat of the other one is kept
  // there, even if strangers come earlier.
  for (const auto& [first, second] : {std::pair("a", "b"), {"b", "a"}}) {
    const std::unique_ptr<Room> former = std::exchange(room, nullptr);
    // Open has no argument for the host. OpenWith lets the friend who comes first sit down first,
    // in the second round b instead of a.
    OpenWith("FourPlayerStandardRoom", "room_meta_data", models::Serialize(meta), 10, first);
    Pass(10);
    Enter("x");
    Enter("y");
    // The host, x and y take three seats, and the fourth is kept for the friend who still looks at
    // the result. So z is refused and Places is 0 although nobody sits there yet.
    EXPECT_EQ(Refusal("z"), RoomRefusal::RoomIsNotOpen);
    EXPECT_EQ(room->Places(), 0u);
    Pass(10);
    former->Leave(second, false);
    Pass(3);
    // Leaving the last game doesn't end the wait, because the friend is probably on the way. Three
    // seconds later the seat is still kept.
    EXPECT_TRUE(room->KeepsPlaceFor(second));
    Enter(second);
    while (Meta().roomState != RoomState::Ended) Pass(1);
    const auto seats = Meta().orderedRoomOnlinePlayers;
    // Keeping the seat isn't enough: the two friends must also be partners, with the one who came
    // first in seat 0.
    EXPECT_THAT((std::vector{seats[0].playerId, seats[2].playerId}), testing::ElementsAre(first, second));
  }
  // Player a waits at the next table, which keeps a seat for friend b. If b leaves the last game's room without coming,
  // the seat is given to others.
  const std::unique_ptr<Room> former = std::exchange(room, nullptr);
  Open("FourPlayerStandardRoom", meta);
  former->Leave("b", false);
  // Once b has left the last game, the seat is kept for about 14 seconds more: a is alone after
  // 13.5 and has company after 14.5.
  Pass(13.5);
  EXPECT_EQ(People(), "a");
  Pass(1);
  EXPECT_THAT(People(), testing::StartsWith("a*"));
}

TEST_F(WaitingRoomTest, AFriendFromTheLastGameIsAwaitedWhileTheyMayStillCome) {
  using namespace std::chrono_literals;
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  std::unique_ptr<Room> former, other;
  services.areFriends = [](auto&, auto&) { return true; };
  std::string called;
  services.callFriend = [&](auto& host, auto& friendId, auto&, auto&) { called += host + " calls " + friendId; };
  // Each entry says what b does while a waits at the next table, and how many seconds after that
  // the first computer player sits down. So the number is the time that the table still gives b.
  const std::tuple<const char*, std::function<void()>, double> deeds[] = {
      {"has a new level to look at", [&] { former->Leave("b", false); }, 14},
      {"is removed long after the link was lost",
       [&] {
         // The time counts from the loss of the link and not from the removal: 5 seconds have
         // passed, 9 are left, and together they are the 14 of the entry above.
         former->OnLinkLost("b");
         Pass(5);
         former->Leave("b", false);
       },
       9},
      {"says no",
       [&] {
         room->NoteInvitation("a", "b", true);
         room->NoteInvitation("a", "b", false);
       },
       15},
      {"says no to the table's own call, and sits down elsewhere",
       [&] {
         // This answers the call that the table itself has made in a's name. As b also sits down
         // elsewhere, a gets 5 seconds and not 15.
         room->NoteInvitation("a", "b", false);
         services.companions->Arrive("b");
       },
       5},
      {"looks for another game",
       [&] {
         former->Leave("b", false);
         services.companions->EnterLobby("b");
       },
       30},
      {"was invited again and closes the result",
       [&] {
         Pass(1);
         room->NoteInvitation("a", "b", true);
         former->Leave("b", false);
       },
       25},
      {"goes to another table",
       [&] {
         former->Leave("b", false);
         // Puts a's table aside, since Open and Enter work on room. After the second swap room is
         // a's table again, and other keeps b's table alive while the time is measured.
         std::swap(room, other);
         Open("FourPlayerStandardRoom", meta);
         Enter("b");
         std::swap(room, other);
       },
       15},
      {"sits down elsewhere and leaves again",
       [&] {
         former->Leave("b", false);
         std::swap(room, other);
         Open("FourPlayerStandardRoom", meta);
         Enter("b");
         room->Leave("b", false);
         std::swap(room, other);
       },
       2},
      {"calls somebody from another table",
       [&] {
         former->Leave("b", false);
         services.companions->Arrive("b");
         Pass(10);
         services.companions->NoteCall("b");
       },
       15},
      {"begins another game",
       [&] {
         former->Leave("b", false);
         services.companions->Arrive("b");
         // With a new game begun, b can't come any more, so the wait ends at once.
         services.companions->BeginGame("b");
       },
       0}};
  for (const auto& [what, act, seconds] : deeds) {
    Open("FourPlayerStandardRoom", meta);
    room->NoteInvitation("a", "b", true);
    Enter("b");
    while (Meta().roomState != RoomState::Ended) Pass(1);
    former = std::exchange(room, nullptr);
    Open("FourPlayerStandardRoom", meta);
    called.clear();
    // A player with nobody to wait for would have a computer player beside them after 5.5 seconds.
    // That a is still alone shows that b is awaited, and the table has called b once by itself.
    Pass(6);
    EXPECT_EQ(People(), "a") << "b looks at the result";
    EXPECT_EQ(called, "a calls b");
    act();
    // For the entry with 0 seconds the pause must not become negative. There the table is checked
    // at once and again a second later.
    Pass(std::max(seconds - 0.5, 0.0));
    EXPECT_EQ(People(), "a") << "b " << what;
    Pass(1);
    EXPECT_EQ(People(), "a*") << "b " << what;
  }
}

TEST_F(WaitingRoomTest, OnlyWhoeverWantsAllCallsThemToAnotherGame) {
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  services.areFriends = [](auto&, auto&) { return true; };
  std::string called;
  services.callFriend = [&](auto&, auto& friendId, auto&, auto&) { called += friendId + "."; };
  for (const bool wantsAll : {false, true}) {
    map = "Own";
    Open("FourPlayerStandardRoom", meta);
    for (const char* const player : {"b", "c", "d"}) Enter(player);
    while (Meta().roomState != RoomState::Ended) Pass(1);
    // One friend looks at the result, one has been in the menu for long, and one waits for the next round.
    room->Leave("c", false);
    Pass(40);
    room->Leave("d", false);
    services.companions->Arrive("d");
    const std::unique_ptr<Room> former = std::exchange(room, nullptr);
    map = "Other";
    // Has to come before Open and name the map of the next table, because the wish to bring
    // everybody belongs to that map.
    if (wantsAll) services.companions->BringAll("a", map);
    called.clear();
    Open("FourPlayerStandardRoom", meta);
    Pass(1);
    EXPECT_EQ(called, wantsAll ? "b.c.d." : "");
    Pass(7);
    EXPECT_EQ(People() == "a", wantsAll) << "others only fill in if no friend is awaited";
    if (!wantsAll) continue;
    for (const char* const player : {"b", "c", "d"}) Enter(player);
    while (Meta().roomState != RoomState::Started) Pass(0.1);
    EXPECT_EQ(People().size(), 4u);
  }
}

TEST_F(WaitingRoomTest, NobodyFillsWhatIsKeptOfATableWithMapsThatDontExist) {
  const auto yes = [](auto&, auto&) { return true; };
  const auto no = [](auto&, auto&) { return false; };
  services.companions->FinishGame({{.id = "a"}, {.id = "b"}}, "Own", false, yes, no);
  // The numbers from 0 to 4999 have 18,890 digits in all, so keeping every name would already go
  // past the limit below. The single name of 100,000 letters shows that the length is limited and
  // not just the number of names.
  for (int i = 0; i < 5000; ++i) services.companions->BringAll("a", std::to_string(i));
  services.companions->BringAll("a", std::string(100'000, 'x'));
  Keeper keeper;
  services.companions->Keep(keeper, {"a", "b"});
  EXPECT_LT(keeper.Take().size(), 10'000u);
}

TEST_F(WaitingRoomTest, AFriendWhoIsCalledFromTheMenuHasTimeToCome) {
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  services.areFriends = [](auto&, auto&) { return true; };
  Open("FourPlayerStandardRoom", meta);
  Enter("b");
  while (Meta().roomState != RoomState::Ended) Pass(1);
  room->Leave("b", false);
  // The 8 seconds that b has spent outside aren't taken off. The new table gives b between 13 and
  // 15 seconds from its own opening; counted from b's leaving, about 6 would be left.
  Pass(8);
  const std::unique_ptr<Room> former = std::exchange(room, nullptr);
  Open("FourPlayerStandardRoom", meta);
  Pass(13);
  EXPECT_EQ(People(), "a");
  Pass(2);
  EXPECT_EQ(People(), "a*");
}

TEST_F(WaitingRoomTest, AFriendWhoHasWatchedIsCalledToTheNextGameIfASeatIsFree) {
  // The map asks for level 3, so the novice with level 2 can't play there, and the fan is no
  // friend of anybody's. That leaves two of the four watchers who could be called.
  services.termsOf = [](auto&, int) { return MapTerms{.level = 3}; };
  services.areFriends = [](auto& player, auto& other) { return player != "fan" && other != "fan"; };
  std::string called;
  services.callFriend = [&](auto&, auto& friendId, auto&, auto&) { called += friendId + "."; };
  const models::RoomMetaData meta{
      .haveVisitor = true, .haveAi = true, .visitorPlayersCount = 9, .playersCount = 4, .roomCondition = 1};
  // With b and c at the next table one seat is free, and with d as well there is none. So one
  // watcher is called in the first case and nobody in the second.
  for (const std::string others : {"bc", "bcd"}) {
    called.clear();
    Open("FourPlayerStandardRoom", meta);
    for (const char player : others) Enter(std::string(1, player));
    while (Meta().roomState != RoomState::Started) Pass(1);
    for (const auto& [watcher, level] : {std::pair("novice", 2), {"fan", 3}, {"friend", 3}, {"late friend", 3}}) {
      // Does by hand what Enter does for others, in order to give each watcher a level of their
      // own.
      room->Join(watcher, "");
      Call(watcher, "OnPlayerJoinData", {models::ToString(models::RoomOnlinePlayer{.level = level})});
    }
    while (Meta().roomState != RoomState::Ended) Pass(1);
    const std::unique_ptr<Room> former = std::exchange(room, nullptr);
    // The players leave the finished game and the watchers stay in it, so at the next table the
    // watchers are the ones who are missing.
    for (const std::string& player : former->Seated()) former->Leave(player, false);
    Open("FourPlayerStandardRoom", meta);
    for (const char player : others) Enter(std::string(1, player));
    Pass(2);
    EXPECT_EQ(called, others == "bc" ? "friend." : "") << "no player loses their seat";
    if (others == "bc") EXPECT_EQ(People(), "abc");
    Pass(20);
    EXPECT_EQ(Meta().roomState, RoomState::Started) << "nobody waits long for whoever only watched";
  }
}

TEST_F(WaitingRoomTest, AMissingFriendIsCalledToAFreeSeatBySomebodyWhoMayCallThem) {
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  services.areFriends = [](auto&, auto&) { return true; };
  services.hasBlocked = [](auto& player, auto& other) { return player == "a" && other == "c"; };
  std::string called;
  // Player a has blocked c and may not call them, so somebody else at the table has to do it, and
  // here that can be x.
  services.mayCall = [](auto& host, auto& friendId) { return host != "a" || friendId != "c"; };
  services.callFriend = [&](auto& host, auto& friendId, auto&, auto&) { called += host + " calls " + friendId + "."; };
  // Beside a and x there are two free seats, for b and c. With y there is one, so b alone is
  // called, and c isn't called to a seat that doesn't exist.
  for (const std::string others : {"x", "xy"}) {
    Open("FourPlayerStandardRoom", meta);
    for (const char* const player : {"b", "c"}) Enter(player);
    while (Meta().roomState != RoomState::Ended) Pass(1);
    const std::unique_ptr<Room> former = std::exchange(room, nullptr);
    Open("FourPlayerStandardRoom", meta);
    called.clear();
    for (const char other : others) Enter(std::string(1, other));
    Pass(6);
    EXPECT_EQ(Refusal("b"), 0);
    Pass(1);
    EXPECT_EQ(called, others == "x" ? "a calls b.x calls c." : "a calls b.") << others;
  }
}

TEST_F(WaitingRoomTest, AFriendWhoComesLateLeavesTimeToInviteAnother) {
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 1});
  room->NoteInvitation("a", "friend", true);
  // The friend comes after 18 seconds, when a table without invitations would long have filled up.
  // Even 4 seconds later no computer player has sat down: the arrival gives new time.
  Pass(18);
  Enter("friend");
  Pass(4);
  EXPECT_THAT(People(), testing::Not(testing::HasSubstr("*")));
}

TEST_F(WaitingRoomTest, AFriendWithALinkHasMinutesButStrangersNeednWaitForThem) {
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  // The conversion to seconds lets the tests calculate with linkStands as with patience.
  constexpr int minutes = std::chrono::seconds(linkStands).count();
  const auto send = [this](bool isAwaited = true) { Call("a", "OnLinkSent", {"a", isAwaited}); };
  // Not a mere question: it first lets the given time pass, so calls in a row add up.
  const auto begins = [this](double seconds) {
    Pass(seconds);
    return Meta().roomState != RoomState::Waiting;
  };
  // Three friends come by one link, long after each other.
  Open("FourPlayerStandardRoom", meta);
  send();
  // Nobody has followed the link yet, and a minute before its time is over a still waits alone,
  // with no computer player filling in.
  Pass(minutes - 60);
  EXPECT_EQ(People(), "a");
  EXPECT_EQ(Meta().orderedRoomOnlinePlayers.size(), 3u) << "the link keeps all free seats";
  EXPECT_TRUE(room->IsFullFor("stranger")) << "a search leads nobody here";
  std::string people = "a";
  // Each guest takes about 55 seconds, so c sits down about a second after the link's own time is
  // over and d almost a minute after it. The game can wait that long only because each arrival
  // gives the others more time.
  for (const std::string guest : {"b", "c", "d"}) {
    room->NoteLinkFollowed("a", guest);
    EXPECT_TRUE(room->KeepsPlaceFor(guest));
    Pass(5);
    room->Join(guest, "");
    Pass(0.5);
    Introduce(guest);
    if (guest != "d") EXPECT_FALSE(begins(50)) << "the others may still follow";
    if (guest != "d") EXPECT_EQ(People(), people += guest);
  }
  EXPECT_TRUE(begins(3));

  // Three friends open the link at the same time, and one of them gives up.
  Open("FourPlayerStandardRoom", meta);
  send();
  // Three readers open the link before the table knows who they are. When b and c have come, the
  // third is still awaited for more than 55 seconds, but not for 75.
  for (int i = 0; i < 3; ++i) room->NoteLinkFollowed("a", "");
  for (const std::string guest : {"b", "c"}) {
    Pass(30);
    EXPECT_EQ(People(), guest == "b" ? "a" : "ab") << "a seat is kept for the one whose phone is slower";
    room->NoteLinkFollowed("a", guest);
    Enter(guest);
  }
  EXPECT_FALSE(begins(55));
  EXPECT_TRUE(begins(20));

  // The last of them comes late, closes the page at the table by accident, and opens the link again. Whoever has the
  // link can't keep the others waiting by that.
  Open("FourPlayerStandardRoom", meta);
  send();
  for (const char* const guest : {"", "", "b"}) room->NoteLinkFollowed("a", guest);
  Enter("b");
  Pass(60);
  room->NoteLinkFollowed("a", "c");
  Pass(5);
  Enter("c");
  EXPECT_EQ(People(), "abc");
  // Opens the link again every 20 seconds, up to 400 seconds long. Readers who have followed it
  // before must not add to the wait, so the game begins during the loop or within 20 seconds after
  // it.
  for (int i = 0; i < 20 && Meta().roomState == RoomState::Waiting; ++i) {
    for (const char* const guest : {"", "c"}) room->NoteLinkFollowed("a", guest);
    Pass(20);
  }
  EXPECT_TRUE(begins(20));

  // The number says how long the table waits after the deed. It is checked 5 seconds before that
  // moment and 5 seconds after it; for 0 it is enough that the game begins within 10 seconds.
  const std::tuple<const char*, std::function<void()>, int> ends[] = {
      {"nobody comes", [] {}, minutes},
      {"a no longer wants to wait", [&] { Pass(50), send(false); }, 0},
      {"a stranger is here", [] {}, patience}};
  for (const auto& [what, act, lasts] : ends) {
    Open("FourPlayerStandardRoom", meta);
    // Picks out the third case by its number, so linkStands in seconds has to differ from
    // patience. The stranger sits down before the link is sent, because afterwards the free seats
    // are kept for its readers.
    if (lasts == patience) Enter("stranger");
    send();
    EXPECT_EQ(Refusal("late stranger"), RoomRefusal::RoomIsNotOpen) << "the free seats are for whoever gets the link";
    act();
    if (lasts > 0) EXPECT_FALSE(begins(lasts - 5)) << what;
    EXPECT_TRUE(begins(10)) << what;
  }
}

TEST_F(WaitingRoomTest, WhoeverOnlyOpensALinkKeepsNobodyFromPlaying) {
  constexpr int longest = 360;
  // The last argument says whether this is the reader's first time, which decides whether the
  // table gives them time to come.
  const auto open = [this](const std::string& reader, bool isNew) { room->NoteLinkFollowed("a", reader, isNew); };
  const auto yes = [](auto&, auto&) { return true; };
  const auto no = [](auto&, auto&) { return false; };
  const struct {
    const char* who;
    std::function<void(int second)> act;
    // The deed is repeated every 12 seconds. With a limit of 360 seconds that makes some 30
    // attempts, none of which may carry the wait beyond the limit.
    int lasts;
  } deeds[] = {{"one account", [&](int second) { open("troll", second == 0); }, longest},
               {"many accounts", [&](int second) { open("troll " + std::to_string(second), true); }, longest},
               {"one account, when a no longer wants to wait",
                [&](int second) {
                  open("troll", second == 0);
                  if (second == 0) Call("a", "OnLinkSent", {"a", false});
                },
                patience + 5},
               {"one account, at a's next table", [&](int) { open("troll", false); }, 12},
               {"a friend who sends links without end",
                [&](int second) {
                  // Makes a and b companions of a finished game first, so that b sits there as a
                  // friend and not as a stranger when sending the links.
                  if (second == 0) services.companions->FinishGame({{.id = "a"}, {.id = "b"}}, "Own", false, yes, no);
                  if (second == 0) Enter("b");
                  Call("b", "OnLinkSent", {"b", true});
                },
                longest}};
  for (const auto& [who, act, lasts] : deeds) {
    Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 1});
    int seconds = 0;
    for (; Meta().roomState == RoomState::Waiting && seconds < 600; ++seconds) {
      if (seconds % 12 == 0) act(seconds);
      Pass(1);
    }
    EXPECT_LE(seconds, lasts) << who;
  }
}

TEST_F(WaitingRoomTest, ALinkKeepsNobodyOutWhomTheHostHasAskedInAnotherWay) {
  models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  Open("FourPlayerStandardRoom", meta);
  Call("a", "OnLinkSent", {"a", true});
  // The link has reserved the free seats, but a has also called in the chat, and whoever follows
  // that gets in. The same holds for somebody who knows the password of a locked table.
  room->NoteInvitation("a", "", true);
  EXPECT_EQ(Refusal("reader of the chat"), 0);
  meta.roomPassword = std::string("rose");
  Open("FourPlayerStandardRoom", meta);
  Call("a", "OnLinkSent", {"a", true});
  EXPECT_EQ(Refusal("neighbour who was told the password", "rose"), 0);
}

TEST_F(WaitingRoomTest, AResidentWhoWasCalledGivesWayToThoseWhoComeByALink) {
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 1});
  Call("a", "OnLinkSent", {"a", true});
  for (const char* const resident : {"Mina", "Ali"}) {
    EXPECT_TRUE(room->InviteResident("a", {.playerId = std::string(resident)}, true));
  }
  Pass(6);
  EXPECT_EQ(People(), "aMinaAli");
  // With the residents there is one seat left, which b takes. Then c and d each need one of the
  // residents to go, and IsFullBeforeGame must already say that there is room for them before they
  // enter.
  for (const std::string guest : {"b", "c", "d"}) {
    room->NoteLinkFollowed("a", guest);
    EXPECT_FALSE(room->IsFullBeforeGame(guest));
    Enter(guest);
    Pass(1);
  }
  EXPECT_EQ(People(), "abcd");
}

TEST_F(WaitingRoomTest, WhoeverLeavesTheirGameToSendALinkKeepsTheirSeat) {
  std::string called;
  // Nobody may call anybody in the ordinary way. The call from b to a must go out all the same,
  // because a's own link has brought b here.
  services.mayCall = [](auto&, auto&) { return false; };
  services.callFriend = [&](auto& host, auto& friendId, auto&, auto&) { called += host + " calls " + friendId + "."; };
  for (const bool comesBack : {true, false}) {
    called.clear();
    Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 1});
    Call("a", "OnLinkSent", {"a", true});
    // The link of a is lost as soon as it has been sent, as when a phone switches to another app.
    // For 90 seconds a is gone and nobody else is there, and the table must still exist when b
    // comes.
    room->OnLinkLost("a");
    Pass(90);
    room->NoteLinkFollowed("a", "b");
    Enter("b");
    Pass(patience + 10);
    EXPECT_EQ(People().substr(0, 2), "*b");
    EXPECT_EQ(Meta().roomState, RoomState::Waiting) << "b has come to play with a";
    EXPECT_EQ(called, "b calls a.") << "a may have closed the game";
    // Both sides of the choice must be of the same type, so the result of Return is thrown away.
    // If a doesn't come back, b says no on a's behalf, which ends the wait for a.
    comesBack ? void(room->Return("a")) : room->NoteInvitation("b", "a", false);
    Pass(10);
    EXPECT_NE(Meta().roomState, RoomState::Waiting);
    // When a is given up, b moves to the front and a computer player follows. The seat of a isn't
    // kept as an empty one.
    EXPECT_EQ(People().substr(0, 2), comesBack ? "ab" : "b*");
  }
}

TEST_F(WaitingRoomTest, WhoeverComesTooLateByALinkIsCalledToTheNextGame) {
  const models::RoomMetaData meta{
      .haveVisitor = true, .haveAi = true, .visitorPlayersCount = 5, .playersCount = 4, .roomCondition = 1};
  std::string called;
  services.mayCall = [](auto&, auto&) { return false; };
  services.callFriend = [&](auto& host, auto& friendId, auto&, auto&) { called += host + " calls " + friendId + "."; };
  Open("FourPlayerStandardRoom", meta);
  while (Meta().roomState != RoomState::Started) Pass(1);
  // The guest opens the link when the game is already running, so they can only watch, just as the
  // stranger does. What sets them apart is the link, and therefore one of them is called to the
  // next table, even though mayCall allows nobody.
  room->NoteLinkFollowed("a", "guest");
  for (const char* const watcher : {"guest", "stranger"}) Enter(watcher);
  while (Meta().roomState != RoomState::Ended) Pass(1);
  const std::unique_ptr<Room> former = std::exchange(room, nullptr);
  Open("FourPlayerStandardRoom", meta);
  Pass(2);
  EXPECT_EQ(called, "a calls guest.");
}

TEST_F(WaitingRoomTest, GuestsByALinkNameThemselvesAndMeetTheOthersOnce) {
  std::map<std::string, std::string> names;
  services.attest = [&](auto& player, auto& profile) { profile.name = names[player]; };
  std::string meetings;
  // Writes down each meeting that the table reports, and answers that it is known. The others are
  // those at the table without the guest and the host, so 2 of the 4 players.
  services.meet = [&](auto& guest, auto& host, auto& others) {
    meetings += guest + " by " + host + " with " + std::to_string(others.size()) + ". ";
    return Known(std::vector<std::string>{guest});
  };
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  for (const bool isNamed : {true, false}) {
    Open("FourPlayerStandardRoom", meta);
    for (const std::string guest : {"b", "c", "d"}) {
      // Gives the guests the provisional name again, so the second round also begins with players
      // who have yet to choose one.
      names[guest] = "Guest0001";
      room->NoteLinkFollowed("a", guest);
      Enter(guest);
    }
    Pass(5);
    EXPECT_EQ(Meta().roomState, RoomState::Waiting) << "d may be writing a name";
    room->NoteLinkFollowed("a", "late");
    // The table is full for somebody who comes late, but not for d, who has a seat and is only
    // busy writing.
    EXPECT_TRUE(room->IsFullBeforeGame("late"));
    EXPECT_FALSE(room->IsFullBeforeGame("d"));
    if (isNamed) {
      for (const char* const guest : {"b", "c", "d"}) {
        names[guest] = "Sara";
        Call(guest, "OnNamed", {guest});
      }
    }
    // With all names given, the game begins within 2 seconds. Without them it begins within 8
    // more, so a guest who never writes a name doesn't stop it.
    Pass(isNamed ? 2 : 8);
    EXPECT_NE(Meta().roomState, RoomState::Waiting);
    EXPECT_EQ(Now<models::RoomPlayersData>("room_players_data").onlinePlayers.back().name, names["d"]);
    EXPECT_EQ(room->GetProperties().at("player_voice"), "a b c d") << "they can talk";
  }
  // Three entries for two games: the second time the same guests meet the same players, and
  // nothing is reported again.
  EXPECT_EQ(meetings, "b by a with 2. c by a with 2. d by a with 2. ");
}

TEST_F(WaitingRoomTest, ALinkBringsNobodyBackWhomTheCreatorHasRemoved) {
  Open("FourPlayerStandardRoom", {.haveAi = true, .startRoomManually = true, .playersCount = 4, .roomCondition = 1});
  Enter("b");
  Call("a", "OnPlayerRemoveFromWaitPanel", {"a", "b"});
  // Somebody who has been sent out stays for a moment to read why. After 3 seconds b is gone, so
  // the refusal is about coming back and not about a seat that b still has.
  Pass(3);
  room->NoteLinkFollowed("a", "b");
  EXPECT_EQ(Refusal("b"), RoomRefusal::RoomIsNotOpen);
}

TEST_F(WaitingRoomTest, AFriendWhoHasClosedTheirGameIsCalledBack) {
  std::string called;
  services.mayCall = [](auto&, auto& friendId) { return friendId == "b"; };
  services.callFriend = [&](auto& host, auto& friendId, auto&, auto&) { called += host + " calls " + friendId + "."; };
  Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 1});
  for (const char* const player : {"b", "stranger"}) Enter(player);
  Pass(4);
  EXPECT_EQ(called, "");
  for (const char* const player : {"b", "stranger"}) room->OnLinkLost(player);
  // Both have lost their links, but b is the one whom a may call. While the two were still
  // connected, nobody was called.
  Pass(4);
  EXPECT_EQ(called, "a calls b.");
  room->Return("b");
  Pass(2);
  // The return ends the first absence, so the next loss of the link counts as a new one and brings
  // a second call.
  room->OnLinkLost("b");
  Pass(4);
  EXPECT_EQ(called, "a calls b.a calls b.") << "also the second time";
}

TEST_F(WaitingRoomTest, AStrangersCallTiesOnlyWhoeverFollowsIt) {
  models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  bool isSeeking = false, isBlocked = false;
  services.isSeeking = [&](auto&) { return isSeeking; };
  services.hasBlocked = [&](auto& player, auto& other) { return isBlocked && player == "b" && other == "a"; };
  // The last value says whether b is tied to a afterwards. The fourth entry switches isSeeking on
  // and the fifth switches it off again, so their order matters.
  const std::tuple<const char*, std::function<void()>, bool> deeds[] = {
      {"follows it", [] {}, true},
      {"says no", [&] { room->NoteInvitation("a", "b", false); }, false},
      {"never answers", [&] { Pass(invitation + 0.5); }, false},
      {"looks for any table", [&] { isSeeking = true; }, false},
      {"follows it, and blocks a later", [&] { isSeeking = false; }, false}};
  for (const auto& [what, act, isTied] : deeds) {
    // Forgets the ties of the earlier entries, which would otherwise let a in here as well.
    services.companions = std::make_shared<Companions>();
    Open("FourPlayerStandardRoom", meta);
    room->NoteInvitation("a", "b", true);
    act();
    Enter("b");
    while (Meta().roomState != RoomState::Ended) Pass(1);
    const std::unique_ptr<Room> former = std::exchange(room, nullptr);
    models::RoomMetaData locked = meta;
    locked.roomPassword = std::string("0070");
    // The next table is b's and has a password that a doesn't give. So a gets in only if the game
    // before has tied b to a.
    OpenWith("FourPlayerStandardRoom", "room_meta_data", models::Serialize(locked), 10, "b");
    // Compares addresses to recognise the fifth entry. The block is set after the game, since b
    // must first follow the invitation, and it is lifted before the next round.
    isBlocked = &what == &std::get<0>(deeds[4]);
    EXPECT_EQ(Refusal("a"), isTied ? 0 : RoomRefusal::RoomPasswordMismatch) << "b " << what;
    isBlocked = false;
  }
}

TEST_F(WaitingRoomTest, WhoeverFollowsAnInvitationBringsOnlyThoseWhoHavePlayedWithItsSender) {
  // Player b is a friend of a and of c, who don't know each other.
  services.areFriends = [](auto& one, auto& other) {
    return (one == "b" && other != "x") || (other == "b" && one != "x");
  };
  const models::RoomMetaData meta{.haveAi = true, .playersCount = 4, .roomCondition = 1};
  // Player b has just played with a and c. Invited by a, b brings c along, who was in that game
  // with a too. Invited by x, who wasn't there, b comes alone.
  for (const auto& [host, isCompanyAwaited] : {std::pair("x", false), {"a", true}}) {
    Open("FourPlayerStandardRoom", meta);
    for (const char* const player : {"b", "c"}) Enter(player);
    while (Meta().roomState != RoomState::Ended) Pass(1);
    const std::unique_ptr<Room> former = std::exchange(room, nullptr);
    OpenWith("FourPlayerStandardRoom", "room_meta_data", models::Serialize(meta), 10, host);
    room->NoteInvitation(host, "b", true);
    Enter("b");
    EXPECT_EQ(room->KeepsPlaceFor("c"), isCompanyAwaited) << host;
    // Two of four seats are taken. If c is awaited, one of the other two is kept and one place is
    // left; otherwise both are.
    EXPECT_EQ(room->Places(), isCompanyAwaited ? 1u : 2u);
  }
  room->NoteInvitation("b", "x", true);
  EXPECT_TRUE(room->Awaits("x"));
  EXPECT_FALSE(room->KeepsPlaceFor("x")) << "a stranger's invitation leads nobody who looks for any table";
}

// --- Partners ---

TEST_F(WaitingRoomTest, TheFirstFriendToComeBecomesThePartnerOfWhoInvitedThem) {
  for (const auto& [host, guest] : {std::pair("a", "d"), {"a", "c"}, {"a", "b"}, {"c", "b"}, {"d", "c"}}) {
    Open("FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 7});
    room->NoteInvitation("a", "b", true);  // player b was invited and has a seat, but comes later than the others
    for (const char* const player : {"d", "c", "b"}) {
      // The invitation is made just before the guest comes. So in the pair of c and b, b has been
      // called twice, first by a and then by c, and sits with the later of the two.
      if (player == std::string(guest)) room->NoteInvitation(host, guest, true);
      Enter(player);
    }
    while (Meta().roomState != RoomState::Started) Pass(0.1);
    const auto seats = Meta().orderedRoomOnlinePlayers;
    const auto seatOf = [&](const char* player) {
      return std::ranges::find(seats, player, &models::RoomOnlinePlayer::playerId) - seats.begin();
    };
    // Partners sit two seats apart, 0 with 2 and 1 with 3. Comparing the distance leaves open
    // which of the two pairs they are.
    EXPECT_EQ(std::abs(seatOf(host) - seatOf(guest)), 2) << guest << " beside " << host;
  }
  // Two players who were partners in their last game are made partners again.
  Open("FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 7});
  for (const char* const player : {"d", "x", "y"}) Enter(player);
  while (Meta().roomState != RoomState::Started) Pass(0.1);
  EXPECT_EQ(Meta().orderedRoomOnlinePlayers[2].playerId, "d");
}

TEST_F(WaitingRoomTest, FriendsArePartnersUnlessSomebodyWasInvited) {
  // The names are compared in both orders, because the table may ask about the two friends either
  // way round.
  services.areFriends = [](auto& one, auto& other) { return one + other == "ac" || one + other == "ca"; };
  for (const bool isInvited : {false, true}) {
    Open("FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 7});
    for (const char* const player : {"x", "c", "y"}) {
      if (isInvited && player[0] == 'y') room->NoteInvitation("a", "y", true);
      Enter(player);
    }
    while (Meta().roomState != RoomState::Started) Pass(0.1);
    // Player a sits in seat 0, so seat 2 is the partner's. The friend c gets it unless a has
    // invited y, although y comes last.
    EXPECT_EQ(Meta().orderedRoomOnlinePlayers[2].playerId, isInvited ? "y" : "c");
  }
  while (Meta().roomState != RoomState::Ended) Pass(1);
  const std::unique_ptr<Room> former = std::exchange(room, nullptr);
  Open("FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 7});
  EXPECT_TRUE(room->KeepsPlaceFor("c"));
  EXPECT_FALSE(room->KeepsPlaceFor("x"));
}

TEST_F(WaitingRoomTest, ThreeTakeTurnsAsThePartnerOfTheFourth) {
  std::string friends;
  services.areFriends = [&](auto& one, auto& other) {
    return friends.find(one) != friends.npos && friends.find(other) != friends.npos;
  };
  // Plays a game of a, b, c and a computer player, and returns whose partner that one is.
  const auto play = [this](int seats, bool isCalled = false) {
    // A value far outside the usual ones goes into the settings in the game with a call. The table
    // has to seat everybody regardless.
    const auto nonsense = static_cast<models::PlayerPositionType>(isCalled ? 200 : 0);
    Open("FourPlayerStandardRoom",
         {.haveAi = true, .playersCount = seats, .roomCondition = 1, .playerPositionType = nonsense});
    if (isCalled) room->NoteInvitation("a", "b", true);
    for (const char* const player : {"b", "c"}) Enter(player);
    while (Meta().roomState != RoomState::Started) Pass(0.1);
    const auto& seated = Meta().orderedRoomOnlinePlayers;
    // The players have ids of one letter, so the one with a longer id is the computer player.
    const auto fourth = std::ranges::find_if(
        seated, [](const std::string& player) { return player.size() > 1; }, &models::RoomOnlinePlayer::playerId);
    // Flipping the second bit turns a seat into the one opposite: 0 into 2, 1 into 3 and back. So
    // this is the partner of the computer player.
    return std::string(seated[static_cast<std::size_t>(fourth - seated.begin()) ^ 2].playerId);
  };
  for (const auto& [seats, group] : {std::pair(3, ""), {4, "abc"}}) {
    friends = group;
    // The three games are played one after the other, as the values in braces are worked out from
    // left to right. Each of the three must be the partner once, in whatever order, both among
    // strangers and among friends.
    EXPECT_THAT((std::vector{play(seats), play(seats), play(seats)}), testing::UnorderedElementsAre("a", "b", "c"));
  }
  // The invitation makes a and b partners, so c is left for the computer player. This counts as
  // c's turn, and the next game has to choose somebody else.
  EXPECT_EQ(play(4, true), "c") << "a has called b";
  EXPECT_NE(play(4), "c") << "c has just had a turn";
  // Starts without any memory of turns. With a and c as the only friends nobody takes turns: b
  // plays with the computer player three times in a row.
  services.companions = std::make_shared<Companions>();
  friends = "ac";
  for (int game = 0; game < 3; ++game) EXPECT_EQ(play(3), "b") << "two friends stay partners";
}

// --- Who may come in, and who leads ---

TEST_F(WaitingRoomTest, ALockedTableHearsOnlySoManyWrongPasswordsADay) {
  constexpr int mismatch = RoomRefusal::RoomPasswordMismatch;
  Open("FourPlayerStandardRoom", {.playersCount = 6, .roomCondition = 7, .roomPassword = std::string("0070")});
  const auto guess = [&](const std::string& player, int times) {
    for (int i = 0; i < times; ++i) EXPECT_EQ(Refusal(player, std::to_string(i)), mismatch);
  };
  // The guesses run from "0" to "999" and so never hit "0070". After so many the right password
  // gets the same answer as a wrong one, and the stranger can't tell that it was right.
  guess("stranger", 1000);
  EXPECT_EQ(Refusal("stranger", "0070"), mismatch) << "the player would have found it";
  guess("b", 3);
  // A few mistakes of b's own don't count as too many, and digits typed in another script are read
  // as the same digits.
  EXPECT_EQ(Refusal("b", "۰۰۷٠"), 0) << "one stranger keeps nobody out, nor does a keyboard";
  room->Leave("b", false);

  // No single one of these 30 players guesses often, but together they make 300 wrong guesses. Now
  // the table refuses even c, who hasn't guessed before and knows the password.
  for (int i = 0; i < 30; ++i) guess("stranger " + std::to_string(i), 10);
  EXPECT_EQ(Refusal("c", "0070"), mismatch);
  room->NoteInvitation("a", "invited", true);
  for (const char* const expected : {"b", "invited"}) {
    EXPECT_FALSE(room->Summary(expected).isPrivate);
    EXPECT_EQ(Refusal(expected), 0) << "who is invited may never have seen it, and who was here has said it";
  }
  // A day later the guesses are forgotten, and the same password from the same player is accepted.
  SharedTime::MoveOn(std::chrono::hours(24));
  EXPECT_EQ(Refusal("c", "0070"), 0);

  Open("FourPlayerStandardRoom", {.playersCount = 4, .roomCondition = 7});
  // An open table has no password to guess, so what is sent along has no effect and uses up
  // nothing for others.
  for (int i = 0; i < 100; ++i) Refusal("stranger", "1");
  EXPECT_EQ(Refusal("b"), 0) << "nobody locks an open one";
}

TEST_F(WaitingRoomTest, ATableLooksFullOnlyWhenTheGameCanBegin) {
  for (const bool returns : {true, false}) {
    Open("FourPlayerStandardRoom", {.haveAi = true, .playersCount = 4, .roomCondition = 7});
    Enter("b");
    room->OnLinkLost("b");
    Pass(19);
    // The two stars are the missing b and one computer player. A seat is left open, since a table
    // with four taken seats would look ready while b is still awaited.
    EXPECT_EQ(People(), "a**");
    if (returns) room->Return("b");
    Pass(returns ? 2 : 10);
    EXPECT_NE(Meta().roomState, RoomState::Waiting);
  }
}

TEST_F(WaitingRoomTest, WhoNeverSaysWhoTheyAreBlocksNoTable) {
  Open("DuelRoom", {.playersCount = 2, .roomCondition = 7});
  for (const char* silent : {"b", "c"}) {
    room->Join(silent, "");
    EXPECT_EQ(Refusal("d"), RoomRefusal::RoomIsNotOpen);
    // The second silent player also loses the link. That must not give them the longer time that a
    // missing player gets: both seats are free again after 10.5 seconds.
    if (silent[0] == 'c') room->OnLinkLost(silent);
    Pass(10.5);
    EXPECT_FALSE(room->HasSeat(silent));
  }
  Enter("d");
  EXPECT_EQ(People(), "ad");
}

TEST_F(WaitingRoomTest, TheMissingAreWaitedForAndThenForgotten) {
  Open("DuelRoom", {.playersCount = 2, .roomCondition = 7});
  Enter("b");
  room->OnLinkLost("b");
  Pass(10);
  // Player b has closed the game and opened it again, which tells a moment later that b isn't at the table.
  room->Return("b");
  Pass(0.5);
  room->Leave("b", true);
  // This makes 19 seconds since the link was lost. The seat is still b's, so c is refused. Two
  // seconds later it is free: the short return after 10 seconds didn't start the time anew.
  Pass(8.5);
  EXPECT_EQ(People(), "a*");
  EXPECT_EQ(Meta().roomState, RoomState::Waiting);
  EXPECT_EQ(Refusal("c"), RoomRefusal::RoomIsNotOpen);
  Pass(2);
  EXPECT_EQ(People(), "a");
  Enter("c");
  room->Leave("a", false);
  Pass(1);
  EXPECT_EQ(People(), "c");
  // The order of joining is counted afresh when a leaves, so that c becomes the first and with it
  // the host.
  EXPECT_EQ(Now<models::RoomPlayersData>("room_players_data").onlinePlayers[0].firstJoinOrder, 1);
  room->Leave("c", false);
  EXPECT_EQ(Refusal("d"), RoomRefusal::RoomIdNotExist) << "nobody is left whom they could have come for";
  EXPECT_FALSE(room->Tick()) << "the table goes, too";
}

TEST_F(WaitingRoomTest, WhoeverIsLeftByTheHostLeadsTheTable) {
  Open("FourPlayerStandardRoom", {.haveAi = true, .startRoomManually = true, .playersCount = 4, .roomCondition = 7});
  EXPECT_TRUE(room->InviteResident("a", {.playerId = std::string("Mina")}, true));
  Pass(6);
  room->Join("b", "");
  room->Leave("a", false);
  // Mina came at a's call and would go with a. She stays because b already has a seat, even though
  // b hasn't been introduced.
  EXPECT_TRUE(room->HasCompany("Mina")) << "b is here, though they have yet to say who they are";
  Introduce("b");
  Enter("c");
  Pass(1);
  // Mina sat there before b said who they are, yet b goes to the front of the list. A person has
  // to lead the table, and the same happens again when b leaves and c comes before Mina.
  EXPECT_EQ(People(), "bMinac");
  room->Leave("b", false);
  Pass(1);
  EXPECT_EQ(People(), "cMina");
  EXPECT_EQ(Now<models::RoomPlayersData>("room_players_data").onlinePlayers[0].firstJoinOrder, 1);
}

TEST_F(WaitingRoomTest, TheCreatorOfAManualRoomStartsItAndSendsPeopleOut) {
  Open("DuelRoom", {.startRoomManually = true, .playersCount = 2, .roomCondition = 7});
  Enter("b");
  // Player b isn't the creator, so this has no effect, and a can go on to send b out.
  Call("b", "OnPlayerRemoveFromWaitPanel", {"b", "a"});
  // Fills the properties of b almost to the brim, so that the message telling b about the removal
  // doesn't fit. The removal must work without it.
  room->SetPlayerProperties("b", "b", {{"so full that no word to him finds place", std::string(262'000, 'x')}});
  Call("a", "OnPlayerRemoveFromWaitPanel", {"a", "b"});
  EXPECT_TRUE(room->HasSeat("b"));  // player b has been removed, but stays in the room for a moment, to read why
  Pass(2);
  EXPECT_EQ(People(), "a");
  EXPECT_EQ(Refusal("b"), RoomRefusal::RoomIsNotOpen);
  Enter("c");
  Pass(5);
  // Only the creator can start the game: c's attempt changes nothing, even though the duel is
  // full.
  Call("c", "OnPlayerStartRoom", {"c"});
  EXPECT_EQ(Meta().roomState, RoomState::Waiting);
  room->OnLinkLost("c");
  // The start is put off because c is missing at this moment, and a is told why. After c has
  // returned, the same call starts the game.
  Call("a", "OnPlayerStartRoom", {"a"});
  const std::string told = room->Snapshot("a").players->at("a").properties->at("player_message_data");
  EXPECT_EQ(models::Deserialize<models::PlayerMessageData>(told)->textPayloadEn,
            "c has lost the link. We'll wait a moment");
  room->Return("c");
  Pass(2);
  Call("a", "OnPlayerStartRoom", {"a"});
  Pass(3);
  EXPECT_EQ(Meta().roomState, RoomState::Started);
  // Player d wants to watch, but this table doesn't allow spectators.
  EXPECT_EQ(Refusal("d"), RoomRefusal::RoomIsNotOpen);
}

}  // namespace
