/*
 * Carries out what players do with clans, from opening the screens to founding, joining and
 * leaving a clan, and calling its members to a room. Most actions check the local data, ask the
 * player, send a request, and then load the clans again so that the screens follow the server.
 * Several methods act on selectedClan, which must already be the clan whose page is open. Payments
 * go through ClanPurse and calls to a room through Trades, so their outcome may arrive later than
 * the tap. Whenever the clan's data changes, ClanLevelUp checks whether a new level is due.
 */
#include "social/clans/ClansManager.h"

#include "base/AtStart.h"
#include "base/BothWords.h"
#include "base/Folded.h"
#include "base/Log.h"
#include "base/PersianDate.h"
#include "chat/ChatManager.h"
#include "engine/Describe.h"
#include "engine/launch/StartSteps.h"
#include "engine/platform/Application.h"
#include "engine/platform/Preferences.h"
#include "engine/text/StringExtensionsUtil.h"
#include "games/maps/MapCatalogue.h"
#include "games/online/core/PresentRoom.h"
#include "games/online/zoruzada/ZoruZadaView.h"
#include "games/progression/TutorialHint.h"
#include "player/OwnId.h"
#include "player/clans/ClanPurse.h"
#include "player/clans/ClanSeason.h"
#include "player/economy/Economy.h"
#include "player/economy/Trades.h"
#include "services/backend/Social.h"
#include "services/settings/GameSettings.h"
#include "social/clans/ClanChat.h"
#include "social/clans/ClanCreation.h"
#include "social/clans/ClanRequests.h"
#include "social/clans/ClanRulesPage.h"
#include "social/clans/ClansScreen.h"
#include "social/push/Push.h"
#include "ui/UIManager.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/Tell.h"
#include "ui/sound/AudioManager.h"

namespace veloria {

VELORIA_COMPONENT(ClansManager)

namespace {

// The message in GetClans spells this number out, so both must change together.
constexpr int levelFromMenu = 20;

// Handles the outcome reported by ClanPurse::founded. The callback in CreateClan closes the form
// and loads the clan, but leaves these messages to this function.
void TellOfFounding(const std::string& word) {
  if (word == "clan created") {
    Tell({.fa = "اکیپ با موفقیت ساخته شد", .en = "Clan created"});
  } else if (word == "you create a clan before") {
    Tell({.fa = "هر کس فقط می‌تواند یک اکیپ بسازد",
          .en = "You can't create more than one clan"});
  } else if (word == "duplicate name") {
    Tell({.fa = "نام اکیپ باید یکتا باشد. این نام قبلاً انتخاب شده است", .en = "The clan's name must be unique"});
  } else if (word == "create close") {
    Tell(clans::closedBySeason);
  } else {
    TellOfFailure();
  }
}

// The name under which the device stores the request that tells the clan's members about a talk room or a table. The
// request is repeated until the server answers, because without it nobody could enter the talk room for which the
// player has paid.
constexpr const char* roomCall = "clan room";

// The record needs "room" and "clan"; "tier" and "password" may be missing. AnnounceTable leaves
// both out, so its call goes to the clan's channel alone, with an empty password.
void CallToRoom(const Json& call, const std::string& key, const Post::Callback& onDone, const Post::Callback& onError) {
  std::vector<std::string> channels = {call["clan"].As<std::string>()};
  if (const std::string tier = call.GetChecked("tier", ""); !tier.empty()) channels.push_back(tier);
  Social::NotifyGame(call["room"].As<std::string>(), channels, call.GetOr("password", std::string()), onDone, onError,
                     key);
}

// Stays silent if the player has moved on to another room, because the message speaks of "this
// room".
void TellOfSilence(const Json& call) {
  if (PresentRoom::id != call["room"].As<std::string>()) return;
  Tell({.fa = "اکیپ شما از این اتاق باخبر نشد", .en = "Your clan couldn't be told of this room"});
}

VELORIA_AT_START { Trades::Register(roomCall, {.ask = CallToRoom, .refused = TellOfSilence, .isSingle = true}); }

// The warning for a player who is about to leave their clan. Each thing that they would lose has a line of its own.
Words LossByLeaving() {
  Words loss;
  const auto add = [&](const Words& line) {
    // Each line begins with a line break, so LeaveClan can append the result directly to its
    // question. With nothing to lose, the result is empty and the question stays as it is.
    loss.fa += "\n" + line.fa;
    loss.en += "\n" + line.en;
  };
  const Clan& clan = Clans::Own();
  // The last member gets only the line about the clan's end, since nobody is left to lead it. A
  // leader with other members and a reward gets two lines: the new leader and the lost share.
  const bool isLast = clan.membersData.size() == 1;
  if (isLast) {
    add({.fa = "با رفتن شما، اکیپ هم از بین می‌رود",
         .en = "The clan itself ends with you"});
  } else if (clan.IsCreator(OwnId())) {
    add({.fa = "عضو دیگری مدیر اکیپ می‌شود", .en = "Another member will lead the clan"});
  }
  if (!isLast && ClanSeason::OwnReward()) {
    add({.fa = "سهم شما از جایزهٔ فصل هم از دست می‌رود",
         .en = "Your share of the season's prize is lost"});
  }
  return loss;
}

// Tells somebody who has no clan why, if they have asked one to let them in.
Words WhyNoClan() {
  const std::string& asked = Clans::data.askedClan;
  if (asked.empty()) return clans::noClan;
  // The end of the season is only promised while a season is known to be active. Otherwise the
  // clan simply hasn't answered.
  if (!ClanSeason::IsKnown() || ClanSeason::Status() != SeasonStatus::active) {
    return {.fa = "«" + asked + "» هنوز به درخواست شما جواب نداده است",
            .en = asked + " hasn't answered your request yet"};
  }
  const DateTime end(ClanSeason::endDate * 1000);
  return {.fa = "درخواست شما به «" + asked + "» رسیده است. اکیپ‌ها بعد از " +
                PersianDate::Of(end).Text() + " عضو می‌گیرند",
          .en = asked + " has your request. Clans take members after " + end.Format("yyyy/MM/dd")};
}

VELORIA_AT_START {
  StartSteps::Register("ClansManager.ClearClanWar", [] { ClansManager::instance->ClearClanWar(); });
}

const StartRequest ownClan("ClansManager.Init", [] { ClansManager::instance->Init(); });

}  // namespace

void ClansManager::Describe(Type& type) {
  // GetClans is overloaded, so the cast has to pick the version without parameters.
  type.Operation("GetClans", static_cast<void (ClansManager::*)()>(&ClansManager::GetClans));
  VELORIA_OPTIONAL_FIELDS(ClansManager, isInClanWar);
  VELORIA_OPERATIONS(ClansManager, ShowClans, ShowMyClan, ShowVirarad, OpenClansRulePanel, CreateClanPanel,
                     SendJoinRequest, showClanRules, SubmitClanRule, LeaveClan, OnClickCreateClanZoruZada, OpenPage,
                     OpenChat);
}

void ClansManager::Awake() {
  Clans::changed.Add(*this, [this] { ClanLevelUp(); });
  ClanPurse::founded.Add(*this, TellOfFounding);
  ClanPurse::notGiven.Add(*this, [] {
    Tell({.fa = "اکیپ هدیهٔ شما را نگرفت و بلیت‌هایش پیش شما می‌ماند",
          .en = "Your clan didn't get your gift, and you keep the tickets"});
  });
  ClanPurse::notShared.Add(*this, [] {
    Tell(
        {.fa =
             "جایزهٔ اکیپ تقسیم نشد، چون اعضا یا جایزه تغییر کرده‌اند. لطفاً دوباره آن را تقسیم کنید.",
         .en = "Your members or the clan's prize have changed: please share it again."});
  });
}

// Starts both loads side by side, and either of them can report through ownClan that no answer
// came.
void ClansManager::Init() {
  log::Guard("ClansManager Init Error", [] {
    ClanSeason::Load([] { ownClan.GotNoAnswer(); });
    Clans::LoadOwn([](bool isLoaded) {
      if (!isLoaded) ownClan.GotNoAnswer();
    });
  });
}

void ClansManager::ClearClanWar() {
  // The field can be set through Describe, so it is reset here; only debug builds keep the value.
  if (!Application::IsDebug()) isInClanWar = false;
}

int ClansManager::Clan_Price() {
  // Worked out at the first call and kept until the app ends. The settings and the clans' rules
  // should therefore be loaded before anything asks for the price.
  static const int price = GameSettings::Setting("clan_price", Clans::Rules().createFee);
  return price;
}

// --- Ways in ---

ClansScreen& ClansManager::Screen() {
  ClansScreen& screen = Panels::Page<ClansScreen>("clans/clans");
  UIManager::instance->clanPanel = screen.GetObject();
  return screen;
}

void ClansManager::OpenPage(const std::string& name) { UIManager::instance->ShowOver(Panels::Page("clans/" + name)); }

void ClansManager::OpenChat() { ClanChat::Open(selectedClan); }

void ClansManager::GetClans() {
  if (Economy::Level() < levelFromMenu) {
    return Tell({.fa = "برای ورود به اکیپ سطح 20 یا بالاتر لازم است", .en = "You need level 20 to enter the clan"});
  }
  TutorialHint::MarkDone("Tutorial_Clans", "Opened_Clans");
  PlaySound(AudioManager::instance->buttonClick);
  // Doesn't wait for the answer. CreateClanPanel and WhyNoClan check ClanSeason::IsKnown for the
  // case that it hasn't come yet.
  ClanSeason::Load();
  // The mark on the way here belongs to the chat of the player's own clan.
  if (ClanChat::IsCalled() && Clans::HasClan()) return ShowMyClan();
  // Without an earlier list there is nothing to show in the meantime, so this way waits for the
  // answer before it opens the screen.
  if (Clans::data.clansData.empty()) return ReloadClans();
  // Shows the list of clans as it was last loaded, and loads it again. The list updates itself when the answer comes.
  ShowClans();
  Clans::Load();
}

void ClansManager::GetClans(bool refresh, bool myClan) {
  if (!refresh) {
    Screen().ShowClan(Clans::Own());
    return ShowClans();
  }
  Clans::Load(WhileLoading([this, myClan](bool isLoaded) {
    // The parameter myClan is only a wish: a player without a clan gets the list instead. If
    // loading fails, the screen stays as it was.
    if (isLoaded) Clans::HasClan() && myClan ? Screen().ShowClan(Clans::Own()) : ShowClans();
  }));
}

void ClansManager::ShowClans() {
  Screen().ShowList();
  ClanChat::Join();
}

void ClansManager::ShowMyClan() {
  if (Clans::HasClan()) {
    // Shows the data at hand immediately and refreshes it afterwards, while a player without a
    // clan has to wait for the answer below.
    Screen().ShowClan(Clans::Own());
    return Clans::Load();
  }
  // Loads the clans again, because a clan may have accepted the player in the meantime.
  Clans::Load(WhileLoading([this](bool isLoaded) {
    if (Clans::HasClan()) return Screen().ShowClan(Clans::Own());
    Tell(isLoaded ? WhyNoClan() : clans::unreachable);
    Screen().ShowList();
  }));
}

void ClansManager::ShowVirarad() { Screen().ShowVirarad(); }

void ClansManager::ShowMembers(const Clan& clan, Ref<Object> profile) {
  PlaySound(AudioManager::instance->buttonClickDown);
  const auto show = [this, profile](const Clan& data) {
    Screen().StepTo(data, profile);
    ClanChat::Moderate(data);
  };
  // The player's own clan is already in memory, so its page opens without a request.
  if (Clans::HasClan() && clan.clanId == Clans::Own().clanId) return show(Clans::Own());
  clans::Ask(
      "get_clan_data", {.clanId = clan.clanId},
      [show](const std::string& answer) {
        // The page opens only after the whole answer has been read, so an unreadable one doesn't
        // leave it half filled.
        log::Guard("get_clan_data Err", [&] { show(Clan::Read(Json::Parse(answer))); });
      },
      &noServer);
}

// --- Rules ---

void ClansManager::ShowRulesOfAll() {
  // With this flag off, SubmitClanRule merely closes the page, and no question about joining
  // follows.
  isClanRulesInJoin_ = false;
  Panels::Page<ClanRulesPage>("clans/rules").Show(BothWords(clansRule_), false);
  OpenPage("rules");
}

void ClansManager::ShowRules(const std::string& text, bool isForJoining) {
  isClanRulesInJoin_ = isForJoining;
  // A clan has just one text for its rules, so the same text serves both languages.
  Panels::Page<ClanRulesPage>("clans/rules").Show(Words::Same(text), isForJoining);
  OpenPage("rules");
}

void ClansManager::GetClanRules(std::function<void()> onDone) {
  // The flag is separate from the text, so even an empty answer counts as loaded. A failed request
  // leaves the flag off: onDone isn't called, and the next call asks the server again.
  if (hasClansRule_) return onDone();
  const auto take = [this, onDone](const Post::Respond& reply) {
    hasClansRule_ = true;
    clansRule_ = reply.data;
    onDone();
  };
  const auto fail = [](const Post::Respond&) {
    Tell({.fa = clans::tryAgain, .en = "A problem occurred, please try again"});
  };
  Social::GetClanRules(WhileLoading(take), WhileLoading(fail));
}

void ClansManager::OpenClansRulePanel() {
  GetClanRules([this] { ShowRulesOfAll(); });
}

void ClansManager::CreateClanPanel() {
  // Only a season known to be active stops the player here. If the season isn't known yet, the
  // server can still refuse with "create close", which TellOfFounding explains.
  if (ClanSeason::IsKnown() && ClanSeason::Status() == SeasonStatus::active) return Tell(clans::closedBySeason);
  GetClanRules([this] {
    // The order matters: the rules open over the form, so closing them with SubmitClanRule leaves
    // the player at the form.
    OpenPage("create");
    ShowRulesOfAll();
  });
}

void ClansManager::showClanRules() { ShowRules(selectedClan.rules, false); }

// --- Members ---

void ClansManager::CreateClan(const std::string& name, int flag) {
  if (Folded(name).empty()) return Tell({.fa = "یک نام برای اکیپ انتخاب کنید", .en = "Set a name for the clan"});
  const int price = Clan_Price();
  // This first check makes no message. The second call gives the reason after the main menu has
  // opened.
  if (!Economy::CanPay(price, false)) {
    UIManager::instance->GoToMainMenu();
    Economy::CheckCanPay(price, false);  // tells the player why they can't pay for a new clan
    return;
  }
  const auto found = [this, name, flag, price] {
    const auto tell = [this](Trades::State state, const std::string& word) {
      // The order is still on its way, so the form closes as if it were done, and the player can't
      // send it a second time from there.
      if (state == Trades::State::Open) {
        ClanCreation::instance->Finish();
        return Tell({.fa = "ارتباط ضعیف است. اکیپ شما به‌زودی ساخته می‌شود.",
                     .en = "The connection is weak. Your clan will be there soon."});
      }
      if (word == "chat_muted") return Tell(closedForViolation);
      if (word == "is_profanity") return Tell(politeWordsOnly);
      // After any other answer, such as "duplicate name", the form stays open and the player can
      // change the name and try again.
      if (word != "clan created") return;
      ClanCreation::instance->Finish();
      ReloadOwnClan();
    };
    ClanPurse::Found(name, flag, price, WhileLoading(tell));
  };
  PopupManager::Ask(
      {.fa = "آیا می‌خواهید با هزینهٔ " + std::to_string(price) + " بلیت اکیپ بسازید؟",
       .en = "Are you sure you want to create a clan?"},
      found);
}

// Sends nothing yet. Joining runs from here through ShowRules, whose flag makes SubmitClanRule ask
// the player, and ends in AskToJoin, which sends the request.
void ClansManager::SendJoinRequest() {
  PlaySound(AudioManager::instance->buttonClickDown);
  if (Clans::HasClan()) return Tell({.fa = "شما عضو یک اکیپ هستید", .en = "You're already in a clan"});
  if (!selectedClan.takesNewMembers) return Tell(clans::isClosed);
  // The minimum itself is enough: for a clan that requires level 30, a player at 29 is turned away
  // and one at 30 goes on.
  if (Economy::Level() < selectedClan.minLevel) {
    const std::string level = std::to_string(selectedClan.minLevel);
    return Tell({.fa = "سطح مورد نیاز اکیپ: " + level, .en = "The minimum level to join: " + level});
  }
  ShowRules(selectedClan.rules, true);
}

void ClansManager::SubmitClanRule() {
  UIManager::instance->ClosePanel(Panels::Page("clans/rules"));
  // Reads and clears the flag in one step, so a second tap on the button can't start another
  // question.
  if (!std::exchange(isClanRulesInJoin_, false)) return;
  PopupManager::Ask({.fa = "آیا می‌خواهید عضو این اکیپ شوید؟",
                     .en = "Are you sure you want to join this clan?"},
                    [this] { AskToJoin(); });
}

void ClansManager::AskToJoin() {
  // The fields carry other things than their names say: requestId is the player's name, clanId the
  // player's own id, and clanName the id of the clan. That clan is read only after the player has
  // agreed, so selectedClan mustn't change while the question is open.
  clans::Ask(
      "send_invite",
      {.requestId = Preferences::GetString("name"),
       .clanId = OwnId(),
       .clanName = selectedClan.clanId,
       .sendAdmins = selectedClan.Permissions().canAdminsAcceptRequests},
      [](const std::string& answer) {
        if (answer == "send") {
          Tell({.fa = "درخواست شما به مدیر اکیپ ارسال شد", .en = "Your request was sent to the leader"});
        }
      },
      &clans::unreachable);
}

void ClansManager::SubscribeClient(const std::string& id) {
  // Loads first, because the number of members may have changed since the request was shown. With
  // a cap of 30, a clan of 30 is already full.
  Clans::Load(WhileLoading([id](bool isLoaded) {
    const Clan& clan = Clans::Own();
    if (!Clans::HasClan()) return Tell(isLoaded ? clans::noClan : clans::unreachable);
    if (static_cast<int>(clan.membersData.size()) >= clan.membersCap) return Tell(clans::isFull);
    clans::Ask(
        "sub_member", {.requestId = id, .clanId = Preferences::GetString("clan_id")},
        [](const std::string& answer) {
          if (answer == "clan joined") {
            Clans::Load();
            Tell({.fa = "کاربر به اکیپ شما اضافه شد", .en = "The player has joined your clan"});
          } else if (answer == "you have a clan") {
            Tell({.fa = "این کاربر قبلاً به اکیپ اضافه شده است", .en = "This player already has a clan"});
          } else if (answer == "sub close") {
            Tell(clans::closedBySeason);
          }
        },
        &clans::unreachable);
  }));
}

void ClansManager::LeaveClan() {
  // The steps are written in reverse: the first question at the end leads to askAgain, which loads
  // the clan and shows the warning, and only then does leave send the request.
  const auto leave = [] {
    clans::Ask("remove_member", OwnClanForm(), [](const std::string& answer) {
      if (answer == "remove close") return Tell(clans::closedBySeason);
      if (answer != "leave clan") return;
      // Runs while the clan's data is still there; ClearOwn below removes it.
      ClanChat::Leave();
      // Leaves the clan's page before the clan is forgotten. Otherwise the page would tell the player that they were
      // removed from the clan.
      UIManager::instance->GoToMainMenu();
      Clans::ClearOwn();
      Tell({.fa = "شما از اکیپ خارج شدید", .en = "You have left the clan"});
      Clans::Load();
    });
  };
  const auto askAgain = [leave] {
    // Loads the clan again, because the warning below depends on whether the player is its last member.
    Clans::Load(WhileLoading([leave](bool) {
      // The fresh data may show that the player has lost the clan in the meantime, and then there
      // is nothing to leave. If loading fails, the warning is built from the data at hand.
      if (!Clans::HasClan()) return;
      const Words loss = LossByLeaving();
      PopupManager::Ask({.fa = "در صورت خروج\nدیگر عضو هیچ اکیپی نیستید" + loss.fa,
                         .en = "When you leave,\nyou are no longer a member of any clan" + loss.en},
                        leave, PopupManager::type::Danger);
    }));
  };
  PopupManager::Ask({.fa = "آیا می‌خواهید از اکیپ خارج شوید؟",
                     .en = "Are you sure you want to leave the clan?"},
                    askAgain, PopupManager::type::Danger);
}

void ClansManager::OnClickCreateClanZoruZada() {
  const OnlineMapRecord map = MapCatalogue::FindOnlineMap("RoroDiz");
  if (!map) return Tell({.fa = "ساخت اتاق دارو رایز انجام نشد!", .en = "The room couldn't be created!"});
  const auto offer = [this, map] {
    PopupManager::Ask({.fa = "یک اتاق صوتی برای اکیپ باز می‌کنید؟",
                       .en = "Open a voice room for your clan?"},
                      [this, map] {
                        // Checks the payment only after the player has agreed, because tickets and
                        // coins may change while the question is open.
                        if (Economy::CheckCanPay(map->pay, map->coinFee)) MakeZoruZada(*map);
                      });
    // Comes after Ask, because the price belongs to the question opened there.
    PopupManager::ShowPrice(Price::Of(map->pay, map->coinFee));
  };
  ChatManager::instance->AskRights(WhileLoading([this, offer] {
    // The player has left the screen of the clans in the meantime, for example to join a friend at a table.
    if (!Screen().IsShown()) return;
    // The clan's members get the password of the talk room only by a message in the clan's chat. A player who may not
    // write there can't open such a room, because nobody could join it.
    const std::string& reason = ChatManager::instance->BanReason();
    reason.empty() ? OnlineDoor::lobby->AcceptTalkRules(offer) : Tell(Words::Same(reason));
  }));
}

void ClansManager::MakeZoruZada(const OnlineGameModeInfo& map) {
  constexpr int passwordLength = 8;
  // Must be set before the room is made: AnnounceZoruZada tells the clan only if this flag is on
  // and the new room has the name stored below.
  canSendZoruZadaRoomNotificationInClanChat_ = true;
  zoruZada_ = {std::string(ZoruZadaView::givenName) + Preferences::GetString("name", "Guest"),
               StringExtensionsUtil::RandomString(passwordLength)};
  UIManager::instance->GoToMainMenu();  // closes the clan's page, because the talk room opens instead
  OnlineDoor::play->MakeRoom(map, "DARO_SERVER_ADDRESS", zoruZada_);
}

void ClansManager::AnnounceZoruZada(const std::string& roomId, const std::string& roomName) {
  // The exchange stands first, so the flag is cleared even if the name differs. One talk room
  // therefore leads to at most one call, and a later room can't use up an old permission.
  const bool isMeant = std::exchange(canSendZoruZadaRoomNotificationInClanChat_, false) && roomName == zoruZada_.name;
  if (!isMeant || Clans::Own().chatId.empty()) return;
  // The tier adds the chat of players at the same level to the clan's own, and the password
  // travels along so that both groups can enter.
  Trades::Make(roomCall, Json::Record{{"room", roomId},
                                      {"clan", Clans::Own().chatId},
                                      {"tier", ChatManager::instance->TierOfPlayer().serverID},
                                      {"password", zoruZada_.password}});
}

void ClansManager::AnnounceTable(const std::string& roomId) {
  const std::string& chat = Clans::Own().chatId;
  if (!chat.empty()) Trades::Make(roomCall, Json::Record{{"room", roomId}, {"clan", chat}});
}

// Takes the texts by value, because the routine goes on after its caller has returned and
// references could dangle by then.
Routine ClansManager::SendMessageToClanFriends(std::string title, std::string msg) {
  // Works on a copy, since the clan may be loaded again during the pauses. A clan of 30 takes
  // about 30 seconds.
  const std::vector<ClanMember> members = Clans::Own().membersExposeData;
  for (const ClanMember& member : members) {
    push::SendTo(member.vnnToken, member.fcmTokenNew, {.title = title, .text = msg, .type = NotifType::online});
    co_await Seconds(1);
  }
}

// Asks the server to raise the clan's level when its members have given enough tickets. This is repeated until it
// succeeds, because the members can't give more tickets before.
void ClansManager::ClanLevelUp() {
  const Clan& clan = Clans::Own();
  // Null if the rules have no level above the present one. The form then keeps the values from
  // OwnClanForm.
  const ClanLevels* next = Clans::Rules().Level(clan.level + 1);
  // The clan's level can't be raised yet if the clan still needs tickets, and never if it already has the highest
  // level.
  if (!Clans::HasClan() || clan.donateMax < 1 || clan.donate < clan.donateMax) return;
  ClanForm form = OwnClanForm();
  if (next) {
    // The new level's own ticket count becomes the next target. A clan with 100 of 100 tickets
    // gets this far, one with 99 doesn't.
    form.donateMax = next->ticketForNextLevel;
    form.borderIndex = next->borderIndex;
    form.maxMember = next->maxMember;
  }
  SendClanForm("level_up", form, [](const Post::Respond& reply) {
    // With any other answer the data stays unchanged, and the next Clans::changed event tries
    // again.
    if (reply.data == "level_up") Clans::Load();
  });
}

}  // namespace veloria
