/*
 * Checks, against a server that the fixture runs, which HTTP requests the Social calls produce and
 * what their callers hear back. A test sets the server's behaviour with Serve, makes a Social
 * call, and steps the game with StepUntil until a callback has changed a local variable. Then it
 * compares the texts heard, or the requests that the server lists, with what is expected. The
 * tests share settings and login tokens through VelorServices::Setting and Credentials, so these
 * are set before the requests that depend on them. The last test needs no server: it looks at the
 * keys that SwitchKey gives out.
 */
#include "Fixture.h"
#include "base/Version.h"
#include "engine/platform/Files.h"
#include "services/backend/SwitchKey.h"

namespace veloria {
namespace {

// Turns a call into one line of text, such as "GET /sync/" or "PUT /login/ {}", so that a request
// can be compared with a single string. Headers are left out of that text; a test that cares about
// them reads server->Requests() itself.
class RequestsTest : public ServicesTest {
 protected:
  // Sends a request, and returns it as the server has received it.
  std::string Sent(const std::function<void(Post::Callback)>& send) {
    // The list may already hold earlier requests of the same test, so the call is judged by how
    // much the list grows. With 4 requests before and 5 after, it has sent exactly one.
    const std::size_t before = server->Requests().size();
    bool isDone = false;
    send([&](const Post::Respond&) { isDone = true; });
    // Waits until the reply has reached the callback. Without this, the request might not be in
    // the server's list yet, and the callback could write to isDone after this method has
    // returned.
    StepUntil([&] { return isDone; });
    const auto seen = server->Requests();
    // A wrong number of requests becomes the result itself. If the list grows from 4 to 6, the
    // caller gets "2 requests", which matches no expected text and shows in the failure message
    // what happened.
    if (seen.size() != before + 1) return std::to_string(seen.size() - before) + " requests";
    // The space is added only in front of a body, so a request without one ends with its path:
    // "GET /spin/" has no blank at its end.
    return seen.back().method + " " + seen.back().path + (seen.back().body.empty() ? "" : " " + seen.back().body);
  }
};

// The server answers everything with the same empty record, because only the outgoing side matters
// here. An operation that is missing from the table isn't noticed, so a new one needs a row of its
// own.
TEST_F(RequestsTest, EveryOperationSendsItsMethodPathAndFields) {
  Serve([](const Received&, Line& line) { line.Answer(200, "{}"); });
  // A request that went to this address instead of the test's server would be missing from the
  // list that Sent reads.
  VelorServices::Setting().offlineUrl = "http://127.0.0.1:1/";
  // The token travels in a header, as the next test shows. It therefore appears in none of the
  // expected texts, which consist of method, path and body.
  Credentials::Set("jwt_token", "secret");
  const std::string device = Application::DeviceId();
  // Both registrations begin with this text. It stops inside the quotes of device_id, so a row has
  // to add the value, the closing quote and the brace. The row with an empty identifier expects
  // the device's own one with "-VELORIA" behind it; the row with "test" expects just that word.
  const std::string opening = std::string(R"(POST /register/ {"version":")") + gameVersion + R"(","device_id":")";
  using S = Social;
  using On = Post::Callback;
  // One row of the table. The operation is wrapped in a function that takes only the callback, so
  // that Sent can run operations with quite different parameters in the same way.
  struct Case {
    std::function<void(On)> send;
    // Compared character by character with the result of Sent. The order of the JSON fields counts
    // too, so moving a field inside an operation breaks its row even though the record means the
    // same.
    std::string expected;
  };
  // Numbers travel as quoted text, and so do flags, whose form depends on the operation: "False"
  // for a gift card, "0" or "1" for a souvenir. Some empty values are sent and others left out.
  // GetSouvenirCity drops city_id for -1 but sends it for 0, and UpdateSouvenirCity drops an empty
  // name, while MessageAction sends its empty fields. Lists are JSON inside a string, hence the
  // escaped quotes in channels. In a query, a blank becomes %20, "&" becomes %26, and other bytes
  // outside the plain letters are encoded one by one.
  const std::vector<Case> cases = {
      {[](On on) { S::Register("", on); }, opening + device + R"(-VELORIA"})"},
      {[](On on) { S::Register("test", on); }, opening + R"(test"})"},
      {[](On on) { S::Login(on); }, "PUT /login/ {}"},
      {[](On on) { S::DeleteAccount(on); }, "DELETE /delete_account/"},
      {[](On on) { S::UpdateProfile(on, {}, {{"data", "{\"a\":1}"}}); }, R"(PUT /profile/ {"data":"{\"a\":1}"})"},
      {[](On on) { S::ActionUserStatistics("set", "m", "n", "t", "g", "v", "o", "8", "2600", on); },
       R"(PUT /userStatistics/ {"action":"set","device_model":"m","device_name":"n","device_type":"t",)"
       R"("graphic_device_name":"g","graphic_device_vendor":"v","operating_system":"o","processor_count":"8",)"
       R"("processor_frequency":"2600"})"},
      {[](On on) { S::SendSms("0912", on); }, R"(POST /sendSms/ {"phone_number":"0912"})"},
      {[](On on) { S::CheckVerifySmsCode("12", on); }, R"(PUT /verifySmsCode/ {"code":"12"})"},
      {[](On on) { S::SendRecoveryRequest("0912", on); }, R"(POST /create_recovery_code/ {"client_num":"0912"})"},
      {[](On on) { S::CheckRecoverySmsCode("12", "0912", on); },
       R"(PUT /check_recovery_code/ {"code":"12","client_num":"0912"})"},
      {[](On on) { S::RequestChangeEmailToPhone("0912", on); },
       R"(POST /change_email_to_phone/ {"phone_number":"0912"})"},
      {[](On on) { S::VerifyChangeEmailToPhone("0912", "12", on); },
       R"(PUT /change_email_to_phone/ {"phone_number":"0912","code":"12"})"},
      {[](On on) { S::GetAppConfig(on); }, "GET /sync/"},
      {[](On on) { S::GetServerTime(on); }, "GET /serverTime/"},
      {[](On on) { S::GetGameRules(on); }, "GET /game_rules/"},
      {[](On on) { S::GetClanRules(on); }, "GET /clan_rules/"},
      {[](On on) { S::GetZoruZadaRules(on); }, "GET /daro_rize_rules/"},
      {[](On on) { S::GetOnlineActive(on); }, "GET /onlineActive/"},
      {[](On on) { S::GetCountersAction(on); }, "GET /get_counters/"},
      {[](On on) { S::GetOnlineDataAction(on); }, "GET /get_online_data/"},
      {[](On on) { S::GetVisitorGameModeDataAction("Hokm", on); }, "GET /get_visitor_game_mode/?mode=Hokm"},

      {[](On on) { S::GetProfile("", on); }, "GET /profile/"},
      {[](On on) { S::GetProfile("c 1&x=\xD8\xB3", on); }, "GET /profile/?client_id=c%201%26x%3D%D8%B3"},
      {[](On on) { S::ProfileVisitAction("get", 3, on); },
       R"(PUT /profile_visit_action/ {"duration":"3","action":"get"})"},
      {[](On on) { S::GetFriendsProfile(on); }, "GET /friendsProfile/"},
      {[](On on) { S::SendFriendRequest("c1", on); }, R"(POST /sendFirendRequest/ {"friend_id":"c1"})"},
      {[](On on) { S::GetFriendRequest(on); }, "GET /getFirendRequest/"},
      {[](On on) { S::ActionFriendRequest("accept", "c1", on); },
       R"(PUT /actionFirendRequest/ {"friend_id":"c1","action":"accept"})"},
      {[](On on) { S::SendFriendNotif({"c1", "t", "m", NotifType::gift, "{}", "v", "f"}, on); },
       R"(POST /notif/ {"client_name":"Guest","friend_id":"c1","msg":"m","title":"t","push_token":"",)"
       R"("app_icon_url":"","notif_data":"{}","type":"gift","vnn_token":"v","fcm_token":"f","gift":""})"},
      {[](On on) { S::GetAllMessage(on); }, "GET /getMessages/"},
      {[](On on) { S::MessageAction("delete", 7, on); },
       R"(POST /msg_action/ {"msg_id":"7","action":"delete","title":"","msg":"","gift":"","friend_id":"",)"
       R"("vnn_token":""})"},
      {[](On on) { S::ReportClient("chat", "c1", "m", "n", on); },
       R"(POST /report/ {"msg":"m","client_reported":"c1","note":"n","action":"chat"})"},
      {[](On on) { S::ReportClientNew("chat", "c1", "m", "n", on); },
       R"(POST /report_new/ {"msg":"m","client_reported":"c1","note":"n","action":"chat"})"},
      {[](On on) { S::VoiceReport("c1", "o", "f", "r", on); },
       R"(POST /report_new/ {"msg":"r","object_id":"o","file_id":"f","client_reported":"c1","action":"voice"})"},
      {[](On on) { S::CinemaNewsReport("c1", 5, "r", "n", on); },
       R"(POST /report_new/ {"msg":"r","note":"n","comment_id":"5","client_reported":"c1","action":"cinema_news"})"},
      {[](On on) { S::BanAccount("c1", "r", 2, on); },
       R"(PUT /ban_account/ {"reason":"r","duration":"2","client_id":"c1"})"},
      {[](On on) { S::BlockAction(BlockClientAction::Unblock, "c1", on); },
       R"(PUT /action_block/ {"action":"unblock","client_id":"c1"})"},
      {[](On on) { S::GetBlockedClientsAction(on); }, "GET /get_blocks/"},
      {[](On on) { S::CheckClientBlockAction("c1", on); }, "GET /check_block/?client_id=c1"},
      {[](On on) { S::CheckProfanity("t", on); }, R"(POST /check_profanity/ {"text":"t"})"},
      {[](On on) { S::SetBirthday(1, 12, BirthdayVisibilityType::Visible, on); },
       R"(PUT /set_birthday/ {"day":"1","month":"12","visibility_type":"1"})"},
      {[](On on) { S::GetBirthdays(on); }, "GET /get_birthdays/"},
      {[](On on) { S::SendBirthdayMessage("c1", "m", on); },
       R"(POST /send_birthday_message/ {"client_id":"c1","message":"m"})"},
      {[](On on) { S::SendDonateGift("c1", "m", 9, DonationType::Coin, DonateGiftCardType::SouvenirCity, on); },
       R"(POST /send_donate_gift/ {"client_id":"c1","message":"m","donation_type":"2","amount":"9",)"
       R"("type":"souvenircity"})"},
      {[](On on) { S::ValidateGiftToken("g", on); }, R"(PUT /gift/ {"gift_id":"g"})"},
      {[](On on) { S::ValidateInviteToken("g", on); }, R"(PUT /gift/ {"gift_id":"g","invited":"true"})"},
      {[](On on) { S::ValidatePassLevelInviteToken("g", on); }, R"(PUT /gift/ {"gift_id":"g","pass_level":"true"})"},
      {[](On on) { S::GetReferralGift("g", on); }, R"(PUT /gift/ {"gift_id":"g","ref_id":"true"})"},
      {[](On on) { S::CreateReferralGift("r", on); }, R"(POST /create_referral_gift/ {"ref_id":"r"})"},
      {[](On on) { S::GetReferralData(on); }, "GET /get_referral_data/"},
      {[](On on) { S::CreateGiftCard("{}", "k1", false, on); },
       R"(POST /giftCard/ {"custom_gifts":"{}","clan_id":"k1","is_clan_gift":"False"})"},
      {[](On on) { S::DoPinAction("add", 1, "p", "m", on); },
       R"(PUT /pin/ {"action":"add","type":"1","payload":"p","message":"m"})"},
      {[](On on) { S::DoPinActionByClient("vote", 1, "v", on); },
       R"(PUT /pin_sub_action/ {"action":"vote","type":"1","vote":"v"})"},
      {[](On on) { S::CheckChatClosed(1, GlobalChatType::Level, on); },
       R"(PUT /action_change_close_chat/ {"chat_type":"tiers","is_closed":"1"})"},
      {[](On on) { S::NotifyGame("r", {"a", "b"}, "", on); },
       R"(POST /notify_game/ {"room_id":"r","channels":"[\"a\",\"b\"]","password":""})"},

      {[](On on) { S::Leaderboard("", on); }, "GET /leaderboard/"},
      {[](On on) { S::Leaderboard("tournament", on); }, "GET /leaderboard/?type=tournament"},
      {[](On on) { S::LeaderboardSubmitScore("b", 12, on); },
       R"(PUT /leaderboard_score/ {"leaderboard_name":"b","score":"12"})"},
      {[](On on) { S::Collect_Reward("b", on); }, R"(PUT /collectReward/ {"lb_name":"b"})"},
      {[](On on) { S::GetEvents(on); }, "GET /getMessages/"},
      {[](On on) { S::JoinEvent("e", on); }, R"(PUT /joinEvent/ {"event_id":"e"})"},
      {[](On on) { S::GetEventData("e", on); }, "GET /getEventData/?id=e"},
      {[](On on) { S::Tournament("join", "t", 5, on); },
       R"(PUT /tournament/ {"tournament_id":"t","action":"join","price":"5"})"},
      {[](On on) { S::DoTournamentBoosterAction("buy", 1.5f, 2, on); },
       R"(PUT /action_tournament_booster/ {"action":"buy","duration":"1.5","multiplier":"2"})"},
      {[](On on) { S::GetSpin(on); }, "GET /spin/"},
      {[](On on) { S::VIpAction("get", 30, VipType::Normal, true, on); },
       R"(PUT /vip_action/ {"duration":"30","type":"2","action":"get","check_vip":"1"})"},
      {[](On on) { S::VerificationAction("get", 30, VerificationType::Green, on); },
       R"(PUT /verification_action/ {"duration":"30","action":"get","type":"3"})"},
      {[](On on) { S::Auctions("bid", "a", 5, 60, on); },
       R"(PUT /auction/ {"auction_id":"a","action":"bid","bid":"5","client_name":"Guest","vnn_token":"",)"
       R"("seconds":"60"})"},
      {[](On on) { S::ActionUserAudience("add", "t", on); },
       R"(PUT /userGroupAudience/ {"target_audience":"t","action":"add"})"},
      {[](On on) { S::Transaction("daily", "coin", 5, on); },
       R"(POST /buy/ {"item_id":"coin","purchase_token":"daily","amount":"5"})"},
      {[](On on) { S::AddClientResource("r", on); }, R"(PUT /action_add_resource/ {"resource_name":"r"})"},
      {[](On on) { S::AddDiamondResource("r", 1000000, on); },
       R"(POST /action_create_diamond/ {"resource_name":"r","value":"1000000"})"},
      {[](On on) { S::UpdateGameDataCounter("k", "i", on); }, R"(PUT /gameData_counter/ {"key":"k","item":"i"})"},
      {[](On on) { S::DoChallengeProgressAction(ChallengeProgressAction::GetWinners, "c", 1, 2, 0, 0, on); },
       R"(PUT /action_challenge_progress/ {"action":"GetWinners","challenge_id":"c","step":"1","cup_id":"2",)"
       R"("winner_page":"0","participant_page":"0"})"},
      {[](On on) { S::GetGameHistoryAction(20, on); }, "GET /game_history_action/?limit=20"},
      {[](On on) { S::GetLootBoxData(LootBoxType::Golden, on); }, "GET /get_loot_box_data/?type=golden"},
      {[](On on) { S::DoDonateAction(1, 2, "n", {"a", "b", "c", "d"}, on); },
       R"(POST /donate/ {"backer":"n","index":"1","piggy_share":"2","p1":"a","p2":"b","p3":"c","p4":"d","p5":"",)"
       R"("p6":""})"},
      {[](On on) { S::ActionClans("get_clan_data", {.clanId = "k1"}, on); },
       R"(PUT /clans/ {"action":"get_clan_data","requested_client_id":"","clan_id":"k1","donate":"0","clan_name":"",)"
       R"("donate_max":"0","border_index":"0","flag_index":"0","max_member":"0","score":"0","loser_clan_id":"",)"
       R"("loser_id":"","permission":"","bio":"","min_level":"0","send_admins":"0","rules":"","stone_index":"-1",)"
       R"("stone_donate":"0"})"},
      {[](On on) { S::GetClanSeasons(on); }, "GET /clan_seasons/"},
      {[](On on) { S::CreateSeasonGiftCard("k1", "[]", on); },
       R"(POST /clan_seasons_reward/ {"clan_id":"k1","clan_rewards_data":"[]"})"},

      {[](On on) { S::SendSouvenir("c1", 5, 100, SouvenirPriceType::Coin, true, on); },
       R"(POST /send_souvenir/ {"client_id":"c1","item_id":"5","price":"100","price_type":"4","anonymous":"1"})"},
      {[](On on) { S::ApplySouvenir("c1", 5, false, on); },
       R"(POST /apply_souvenor/ {"client_id":"c1","item_id":"5","anonymous":"0"})"},
      {[](On on) { S::GetSouvenir(on); }, "GET /get_souvenir/"},
      {[](On on) { S::GetClientSouvenirs("c1", 2, on); }, "GET /get_client_souvenirs/?client_id=c1&page=2"},
      {[](On on) { S::GetSouvenirCity("c1", -1, on); }, "GET /get_souvenir_city/?client_id=c1"},
      {[](On on) { S::GetSouvenirCity("c1", 0, on); }, "GET /get_souvenir_city/?client_id=c1&city_id=0"},
      {[](On on) { S::CreateSouvenirCity("n", 3, on); },
       R"(POST /create_souvenir_city/ {"name":"n","background_id":"3"})"},
      {[](On on) { S::UpdateSouvenirCity(7, "", "", "[]", on); },
       R"(PUT /update_souvenir_city/ {"city_id":"7","map_data":"[]"})"},
      {[](On on) { S::ReactionSouvenirCity(7, on); }, R"(POST /reaction_souvenir_city/ {"city_id":"7"})"},
      {[](On on) { S::CommentSouvenirCity("get", 7, -1, "", 0, on); },
       R"(POST /comment_souvenir_city/ {"action":"get","map_id":"7","comment_id":"-1","comment_text":"",)"
       R"("comment_page":"0"})"},
      {[](On on) { S::GetRandomSouvenirCities(on); }, "GET /random_souvenir_city/"},
      {[](On on) { S::DoVelorCinemaAction("get", 7, -1, "", 0, on); },
       R"(PUT /velor_cinema_action/ {"action":"get","content_id":"7","comment_id":"-1","comment_text":"",)"
       R"("comment_page":"0"})"},
      {[](On on) { S::SetMusicStatistics("like", 7, on); },
       R"(POST /set_music_statistics/ {"action":"like","music_id":"7"})"},
      {[](On on) { S::GetMusicStatistics(on); }, "GET /get_music_statistics/"},
  };
  // The rows run one after the other, since Sent counts the requests between its start and its
  // end. EXPECT_EQ lets the loop go on after a mismatch, so one run shows all the rows that
  // differ.
  for (const Case& one : cases) EXPECT_EQ(Sent(one.send), one.expected);
}

// Registration carries the token of the game even though a player's token is stored, and other
// requests carry the player's. With no player's token, the header is left out rather than replaced
// by the game's token.
TEST_F(RequestsTest, RequestsCarryTheGamesTokenOrThePlayers) {
  Serve([](const Received&, Line& line) { line.Answer(200, "{}"); });
  // The two tokens have different texts, so a mix-up between them would show in the comparisons
  // below.
  VelorServices::Setting().productToken = "product";
  Credentials::Set("jwt_token", "player");
  Sent([](auto on) { Social::Register("", on); });
  Sent([](auto on) { Social::GetSpin(on); });
  // Emptying the token between two calls to the same operation shows that the token is looked up
  // for each request, and not remembered from the call before.
  Credentials::Set("jwt_token", "");
  Sent([](auto on) { Social::GetSpin(on); });
  // The indexes below follow the order of the three calls above: 0 is the registration, 1 the spin
  // with a token, 2 the spin without one. Another call in between would shift them.
  const auto seen = server->Requests();
  EXPECT_EQ(seen[0].Header("x-access-token"), "product");
  EXPECT_EQ(seen[1].Header("x-access-token"), "player");
  // Searches the whole head for the header's name. That way the test also fails if the header is
  // sent with an empty value.
  EXPECT_THAT(seen[2].head, testing::Not(testing::HasSubstr("x-access-token")));
  EXPECT_EQ(seen[2].Header("user-agent"), std::string("Version-") + gameVersion);
}

// Whatever the server returns, the caller hears one Respond, through either the first callback or
// the second. The rows cover good, empty, unreadable and refused replies; a reply that doesn't
// come in time follows after the loop.
TEST_F(RequestsTest, EveryReplyBecomesOneRespond) {
  struct Case {
    int status;
    const char* body;
    // Names the callback that must be called, followed by the reply as ToString writes it. That
    // text says of a login token only whether there is one, so "secret" turns into "JWT:present".
    const char* expected;
  };
  // A status of 200 isn't enough for success: a body that isn't JSON, or whose data is a record
  // instead of text, becomes an error with 500. An empty body does count as success. 202 is an
  // error with its own number. If an error has no data field, as in the row with 404, the whole
  // body takes its place. The last row shows that a token in an error isn't taken over.
  const Case cases[] = {
      {200, R"({"data":"d","jwt":"secret","token":null})", "complete: d,,,,,JWT:present"},
      {200, "", "complete: ,,,,,JWT:none"},
      {200, "<html>", "error: Deserialize Error,,500,,,JWT:none"},
      {200, R"({"data":{"a":1}})", "error: Deserialize Error,,500,,,JWT:none"},
      {202, R"({"data":"already_processing"})", "error: already_processing,,202,,,JWT:none"},
      {404, R"({"scope":"x"})", R"(error: {"scope":"x"},,404,,,JWT:none)"},
      {400, R"({"data":"expired","jwt":"secret"})", "error: expired,,400,,,JWT:none"},
  };
  for (const Case& one : cases) {
    // Each round replaces the server's behaviour. The handler refers to the row instead of copying
    // it, which works because the table lives until the end of the test.
    Serve([&](const Received&, Line& line) { line.Answer(one.status, one.body); });
    std::vector<std::string> heard;
    Social::GetGameRules([&](const auto& reply) { heard.push_back("complete: " + reply.ToString()); },
                         [&](const auto& reply) { heard.push_back("error: " + reply.ToString()); });
    StepUntil([&] { return !heard.empty(); });
    // Both callbacks write to the same list, so this also fails if both have spoken by now. The
    // body is added to the message because the expected text alone doesn't always tell which row
    // has failed.
    EXPECT_THAT(heard, testing::ElementsAre(one.expected)) << one.body;
  }
  Serve([](const Received&, Line& line) { line.Wait(3000); });
  // The limit is far shorter than the time for which the server stays silent, so the client has to
  // end the request by itself.
  VelorServices::Setting().timeout = 0.05f;
  std::string error;
  Social::GetGameRules({}, [&](const auto& reply) { error = reply.data + " " + reply.response_type; });
  StepUntil([&] { return !error.empty(); });
  // The server has sent no status at all, so the client supplies both the text and the number 408.
  // Callers can thus treat a timeout like any other error reply.
  EXPECT_EQ(error, "Time out 408");
}

// If an operation's key is missing from the settings, its caller must hear an error, and other
// operations must still work. The caller must not be left waiting, and no exception may escape
// from the call.
TEST_F(RequestsTest, ASlipInTheTableOfPathsCostsOneRequestAndNotTheGame) {
  // Starts from the settings file in the assets folder, so that all other paths are present and
  // one entry differs. If the file can't be read, value() throws and the test ends here.
  Json settings = Json::Parse(ReadFile(Application::AssetsFolder() + "/settings/VelorServicesSetting.json").value());
  settings.FindOrAdd("api").Remove("spin");
  // The path itself is right, but it stands under a key that nobody asks for. The lookup of "spin"
  // therefore finds nothing.
  settings.FindOrAdd("api").Set("spinn", "spin/");
  // Replaces the settings as a whole, so values that were set in the old object are gone. Serve
  // comes after this line, not before it as in the other tests.
  VelorServices::Setting() = VelorServicesSetting(settings, "product");
  Serve([](const Received&, Line& line) { line.Answer(200, "{}"); });
  std::string error;
  Social::GetSpin({}, [&](const auto& reply) { error = reply.data; });
  StepUntil([&] { return !error.empty(); });
  // The error has to name the entry, so that whoever reads it can find the slip in the table.
  EXPECT_THAT(error, testing::HasSubstr("spin"));
  // The same settings are still in use, so this shows that one bad entry leaves the others usable.
  // Sent also confirms that exactly one request has gone out.
  EXPECT_EQ(Sent([](auto on) { Social::GetGameRules(on); }), "GET /game_rules/");
}

TEST_F(RequestsTest, AllWhoWaitForTheConfigurationShareOneQuestion) {
  Serve([](const Received&, Line& line) {
    // Delays the answer so that the three calls below are made while the first request is still
    // under way. If it came at once, they might not overlap, and nothing would have to be shared.
    line.Wait(50);
    line.Answer(200, R"({"data":"record"})");
  });
  // Counts the callers that have received the right data. Three are expected: the first caller,
  // its second question, and the last caller. The one that throws isn't counted.
  int heard = 0;
  const auto hear = [&](const Post::Respond& reply) { heard += reply.data == "record"; };
  // If the game asks the same question twice at once, it sends only one request, and both callers get the answer. After
  // the answer, a new question leads to a new request.
  Social::GetAppConfig([&](const Post::Respond& reply) {
    hear(reply);
    // Asks again while the answer is still being handed out. This question must not join the
    // request that has just been answered, or its callback could be left without a reply.
    Social::GetAppConfig(hear);
  });
  // Stands between the two others on purpose: its exception must not keep the caller behind it
  // from getting the answer.
  Social::GetAppConfig([](const Post::Respond&) { throw Error("one of them fails"); });
  Social::GetAppConfig(hear);
  StepUntil([&] { return heard == 3; });
  // One request for the three calls made together, and one for the question asked from inside the
  // first callback.
  EXPECT_EQ(server->Requests().size(), 2u);
}

TEST_F(RequestsTest, WritesAreRepeatedOnlyWhenThatIsSafe) {
  // 503 is a failure that the client may repeat. As the server doesn't recover, the number of
  // requests it sees equals the number of attempts that the client was willing to make.
  Serve([](const Received&, Line& line) { line.Answer(503, "{}"); });
  VelorServicesSetting& setting = VelorServices::Setting();
  setting.useHttpRetry = true;
  // Counts the first attempt as well, so 2 means one repetition. The pause before it is set to 1
  // to keep the test short.
  setting.httpRetryMaxAttempts = 2;
  setting.httpRetryFirstJitterMinMs = setting.httpRetryFirstJitterMaxMs = 1;
  // Counts like Sent, but returns the number, because here more than one request can be right. The
  // callback is called after the last attempt, so the count is final by then.
  const auto attempts = [&](auto send) {
    const std::size_t before = server->Requests().size();
    bool isDone = false;
    send([&](const Post::Respond&) { isDone = true; });
    StepUntil([&] { return isDone; });
    return server->Requests().size() - before;
  };
  Credentials::Set("jwt_token", "player");
  // Reading changes nothing on the server and is repeated by default, and so is the request for an
  // SMS in the next line.
  EXPECT_EQ(attempts([](auto on) { Social::GetSpin({}, on); }), 2u);
  EXPECT_EQ(attempts([](auto on) { Social::SendSms("0912", {}, on); }), 2u);
  // If signing in, deleting an account or uploading a profile fails, the game doesn't repeat the request, because the
  // server couldn't tell the repetition from a new request.
  EXPECT_EQ(attempts([](auto on) { Social::Login({}, on); }), 1u);
  EXPECT_EQ(attempts([](auto on) { Social::DeleteAccount({}, on); }), 1u);
  EXPECT_EQ(attempts([](auto on) { Social::UpdateProfile({}, on, {{"data", "{}"}}); }), 1u);
  // The same upload as before, but the caller asks for repetition explicitly. That choice
  // overrides the operation's default, and the count rises from 1 to 2.
  EXPECT_EQ(
      attempts([](auto on) { Social::UpdateProfile({}, on, {{"data", "{}"}}, VelorHttpClient::RetryMode::Enabled); }),
      2u);
}

// SwitchKey remembers an order between calls, so the sequence of these lines matters. While an
// order has no answer, asking again with the same values gives the same key, which lets a
// repetition be recognised as the same order.
TEST(SwitchKeys, MakeOneOrderOfThoseWithoutAnAnswer) {
  const std::string first = SwitchKey::Of("star", false);
  EXPECT_EQ(SwitchKey::Of("star", false), first);
  const std::string back = SwitchKey::Of("star", true);
  EXPECT_NE(back, first) << "the player has seen that it was heard";
  // Orders are kept apart by name: a key for another item must differ, even though the second
  // argument is the same.
  EXPECT_NE(SwitchKey::Of("bell", true), back);
  // The answer closes the order. The next call has the same arguments as the one that gave back,
  // yet must get a new key, because it is now a new order.
  SwitchKey::Answered("star");
  EXPECT_NE(SwitchKey::Of("star", true), back);
}

}  // namespace
}  // namespace veloria
