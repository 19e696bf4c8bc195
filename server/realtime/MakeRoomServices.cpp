#include "server/realtime/MakeRoomServices.h"

#include "base/Log.h"
#include "models/backend/Sentences.h"
#include "models/room/RoomMetaData.h"
#include "server/chat/Messages.h"
#include "server/clans/Wars.h"
#include "server/configuration/Steps.h"
#include "server/players/Exposed.h"
#include "server/players/Friends.h"
#include "server/players/Meetings.h"
#include "server/players/Players.h"
#include "server/push/Push.h"
#include "server/realtime/Guesses.h"
#include "server/rooms/Invitation.h"
#include "server/rooms/Room.h"

namespace veloria::server {

namespace {

// Whether computer players take free seats on this map. The game on the player's device decides this in the same way
// from the same settings.
bool HasComputerPlayers(const configuration::Configuration& configuration, const Json& map) {
  const auto isOn = [&](const char* key, int usual) {
    const Json setting = configuration.Setting(key);
    return (setting.IsNull() ? usual : setting.As<int>()) == 1;
  };
  // At private tables players wait for members of their own clan, so no computer players take seats there.
  if (configuration::Condition(map, "private", false)) return false;
  return isOn("online_ai_active", 1) ||
         (configuration::Condition(map, "tournament", false) && isOn("online_tournament_ai_active", 0));
}

// Finds the other maps whose players know this map's game, except for those on which players make tables of their own.
std::vector<std::string> OtherMapsOf(const Json& steps, const Json& map) {
  const auto gameOf = [](const Json& step) {
    return std::pair(configuration::Condition(step, "category_type", 0),
                     configuration::Condition(step, "sub_category_type", 0));
  };
  const auto game = gameOf(map);
  const auto plain = [](models::MapType type) { return std::pair(static_cast<int>(type), 0); };
  // The Stone House is Hokm for three.
  const auto alike = game == plain(models::MapType::HokmThree) ? plain(models::MapType::Hokm) : game;
  std::vector<std::string> maps;
  for (const Json& step : steps.Entries()) {
    const bool isOther = step["name"] != map["name"] && !configuration::Condition(step, "custom", false);
    if (isOther && (gameOf(step) == game || gameOf(step) == alike)) maps.push_back(step["name"].As<std::string>());
  }
  return maps;
}

// Reads the rules and prizes of a kind of online table ("map") from the configuration. If there are presets for the
// tables that players create, the preset with this number of rounds counts. The game shows players the same rules.
MapTerms TermsOf(const configuration::Configuration& configuration, const std::string& map, int rounds) {
  const Json* const presets = configuration.FindGameData(map + "_Config");
  const Json& steps = (presets ? *presets : configuration.GameData("online_maps_data_v2"))["steps"];
  for (const Json& step : steps.Entries()) {
    const auto number = [&](const char* condition) { return configuration::Condition(step, condition, 0); };
    if (presets ? number("winCondition") != rounds : step["name"] != Json(map)) continue;
    MapTerms terms{.factor = number("predictFactor"),
                   .tickets = number("predict_amount"),
                   .lastRound = number("lastPredictRound"),
                   .share = configuration.Setting("visitor_predict_factor").As<int>(),
                   .leastFee = number("min_fee"),
                   .mostFee = presets ? number("max_fee") : step["price"].As<int>(),
                   .costsTickets = presets || configuration::Condition(step, "payType", std::string()) == "ticket"};
    if (!presets) {
      terms.rounds = number("winCondition");
      terms.level = number("lvlUnlock");
      terms.seats = number("players_count");
      terms.ludoGameType = static_cast<models::LudoGameType>(number("ludo_game_type"));
      terms.otherMaps = OtherMapsOf(steps, step);
    }
    constexpr int startedByHand = 3;
    terms.isSearched = !presets && number("type") < startedByHand;
    terms.hasComputerPlayers = terms.isSearched && HasComputerPlayers(configuration, step);
    terms.isForClan = configuration::Condition(step, "private", false);
    return terms;
  }
  return {};
}

// A table to which a friend is called.
struct TableCall {
  std::string room;
  std::string map;
  models::RoomMetaData table;
};

// Whether a player may invite a friend: neither has blocked the other, and the friend hasn't switched off invitations.
bool MayCall(Core& core, const std::string& host, const std::string& friendId) {
  return players::AreFriends(core, host, friendId) && !players::HasBlocked(core, host, friendId) &&
         !players::HasBlocked(core, friendId, host) && !players::HasMuted(core, friendId, host);
}

// Invites a friend to a table, with the same message that the host's own game sends. The friend's game needn't wait for
// the answer before it begins the next game, since that leads to the same table.
void CallFriend(Core& core, const std::string& host, const std::string& friendId, const TableCall& call) {
  using veloria::push::Say, veloria::push::Sentence;
  const auto& [room, map, table] = call;
  const Json* const step = configuration::FindStep(core.configuration.GameData("online_maps_data_v2"), map);
  const std::string name = step ? configuration::Condition(*step, "name_fa", map) : map;
  Json properties = InvitationTo(room, map, table);
  properties.Set("type", "game");
  properties.Set("sender_id", host);
  properties.Set("is_next_game", "True");
  push::Send(core, friendId, Words::Same(Say(Sentence::invitationFrom, {players::ShownName(core, host)})),
             Words::Same(Say(Sentence::waitsAtTable, {name, std::to_string(table.roomFee)})), properties);
}

// Makes a function that answers a question about two players. While the database can't be read, the answer is no.
Companions::Relation Asks(Core& core, const char* what,
                          bool (*isSo)(Core& core, const std::string& player, const std::string& other)) {
  return [&core, what, isSo](const std::string& player, const std::string& other) {
    bool answer = false;
    log::Guard(what, [&] { core.database.Reading([&] { answer = isSo(core, player, other); }); });
    return answer;
  };
}

// Whether a player is banned from playing online. While the database can't be read, nobody counts as banned, so that
// nobody is shut out of their game.
bool IsBanned(Core& core, const std::string& player) {
  bool isBanned = false;
  log::Guard("Bans at the tables",
             [&] { core.database.Reading([&] { isBanned = players::HasBan(core, player, "online_ban"); }); });
  return isBanned;
}

// Writes a player's real name and badge into the description that the others at a table see, even if the player is
// banned from writing.
void AttestSeat(Core& core, const std::string& player, models::RoomOnlinePlayer& profile) {
  log::Guard("Who sits at a table", [&] {
    core.database.Reading([&] {
      if (!players::Exists(core, player)) return;
      const Json exposed = players::PublicProfileOf(core, player);
      const models::RoomOnlinePlayer known = players::Seat(exposed);
      profile.name = known.name;
      profile.verificationType = known.verificationType;
      constexpr int kings = -1;
      if (profile.border == kings && players::Text(exposed, "is_king") != "True") profile.border = known.border;
    });
  });
}

bool Sign(Core& core, const std::string& player, net::TextMap& properties) {
  bool mayWrite = true;
  core.database.Reading([&] {
    mayWrite = !players::BanOf(core, player);
    if (mayWrite) WriteAuthor(core, player, properties);
  });
  return mayWrite;
}

bool IsOffered(const Core& core, int amount) {
  const Json amounts = core.configuration.Setting("table_donations");
  return std::ranges::find(amounts.Entries(), Json(amount)) != amounts.Entries().end();
}

}  // namespace

RoomServices MakeRoomServices(Core& core, VoiceDoor voices) {
  return {
      .voices = std::move(voices),
      .kept = &core.keptRooms,
      .version = core.configuration.Setting("online_version").Write(),
      .termsOf = [&core](auto& map, int rounds) { return TermsOf(core.configuration, map, rounds); },
      .noteGuess =
          [&core](auto& room, auto& player, int tickets) {
            core.keptRooms.Bring(room, [=, &core] { guesses::Note(core, room, player, tickets); });
          },
      .settleGuesses =
          [&core](auto& room, auto& prizes) {
            core.keptRooms.Bring(room, [=, &core] { guesses::Settle(core, room, prizes); });
          },
      .returnGuesses = [&core](auto& room) { core.keptRooms.Bring(room, [=, &core] { guesses::Return(core, room); }); },
      .beginDuel =
          [&core](auto& room, auto& map, auto& players) {
            // If a clan duel can't be written into the database, the two players still play, but not for their clans.
            return core.keptRooms.Ask<std::array<bool, 2>>(
                [=, &core] { return clans::BeginDuel(core, room, map, players); });
          },
      .endDuel =
          [&core](auto& room, auto& players) {
            core.keptRooms.Bring(room, [=, &core] { clans::EndDuel(core, room, players); });
          },
      .callFriend =
          [&core](auto& host, auto& friendId, auto& room, auto& table) {
            core.keptRooms.Bring({}, [=, &core, call = TableCall{room.Id(), room.Map(), table}] {
              CallFriend(core, host, friendId, call);
            });
          },
      .decline =
          [&core](auto& resident, auto& host, bool isPlaying) {
            core.keptRooms.Bring({}, [=, &core] {
              using veloria::push::Say, veloria::push::Sentence;
              push::Decline(core, resident, host, Words::Same(Say(isPlaying ? Sentence::isBusy : Sentence::notNow)));
            });
          },
      .areFriends = Asks(core, "Friends at a table", players::AreFriends),
      .hasBlocked = Asks(core, "Who is blocked at a table", players::HasBlocked),
      .meet =
          [&core](auto& guest, auto& host, auto& others) {
            return core.keptRooms.Ask<std::vector<std::string>>(
                [=, &core] { return players::Meet(core, guest, host, others); });
          },
      .mayCall = Asks(core, "Who may call a friend", MayCall),
      .clanOf =
          [&core](auto& player) {
            std::vector<std::string> members;
            log::Guard("A clan at a table", [&] {
              core.database.Reading([&] {
                const std::string clan = clans::Of(core, player).clan;
                if (!clan.empty()) members = clans::MembersOf(core, clan);
              });
            });
            return members;
          },
      .isBanned = [&core](auto& player) { return IsBanned(core, player); },
      .censored = [&core](auto& text) { return core.configuration.Censored(text); },
      .attest = [&core](auto& player, auto& profile) { AttestSeat(core, player, profile); },
      .isModerator = [&core](auto& player) { return players::IsModerator(core, player); },
      .signs = [&core](auto& player, auto& properties) { return Sign(core, player, properties); },
      .readsEnglish =
          [&core](auto& player) {
            bool isEnglish = false;
            log::Guard("A guest's language",
                       [&] { core.database.Reading([&] { isEnglish = players::ReadsEnglish(core, player); }); });
            return isEnglish;
          },
      .isOffered = [&core](int amount) { return IsOffered(core, amount); },
  };
}

}  // namespace veloria::server
