/*
 * Builds the requests by which players deal with one another, from friendships and messages to
 * reports, gifts and chat. Some request types serve several methods: `gift` and `report_new` are
 * told apart by their fields, and `table_link` by the helper that sends it. When fields are
 * changed, such a method must therefore stay distinguishable from its siblings. The inline methods
 * store nothing and hand the callbacks on to the helpers, except Referral, which sends no request
 * and calls `onError` itself.
 */
#pragma once

#include "services/backend/Requests.h"
#include "services/backend/SocialTypes.h"

namespace veloria::requests {

// Requests about friends, the inbox, reports, blocking, birthdays, gifts and the chat.
struct PeopleRequests {
  // --- Profiles and friends ---
  // Gets the profile of a player. An empty id stands for the player of this device.
  static void GetProfile(Text id, On onComplete, On onError = {}) {
    // For an empty id the field "client_id" is left out, not passed as an empty text.
    Get(RequestType::getUserProfile, Unless(id.empty(), {"client_id", id}), onComplete, onError);
  }
  static void ProfileVisitAction(Text action, int days, On onComplete, On onError = {}, Key key = {}) {
    // `days` is passed as "duration" without conversion, so 7 days go out as 7.
    Put(RequestType::profile_visit_action, {{"duration", days}, {"action", action}}, onComplete, onError, {}, key);
  }
  static void GetFriendsProfile(On onComplete, On onError = {}) {
    Get(RequestType::friendsProfile, {}, onComplete, onError);
  }
  static void SendFriendRequest(Text friendId, On onComplete, On onError = {}) {
    SendPost(RequestType::sendFirendRequest, {{"friend_id", friendId}}, onComplete, onError);
  }
  static void GetFriendRequest(On onComplete, On onError = {}) {
    Get(RequestType::getFirendRequest, {}, onComplete, onError);
  }
  static void ActionFriendRequest(Text action, Text friendId, On onComplete, On onError = {}, Key key = {}) {
    Put(RequestType::actionFirendRequest, {{"friend_id", friendId}, {"action", action}}, onComplete, onError, {}, key);
  }
  // A notification for a friend, who is named by their id or by the tokens of their device.
  struct FriendNotif {
    // The id can stay empty if a token below names the friend's device instead.
    Text friendId, title, message;
    NotifType type = NotifType::normal;
    // The default is an empty JSON object, not an empty text, so that parsing it succeeds even if
    // the sender has nothing to add.
    Text data = "{}";  // what the friend's game needs to know, as JSON
    Text vnnToken, fcmToken;
    Text giftId;
  };
  static void SendFriendNotif(const FriendNotif& notif, On onComplete, On onError = {}, Key key = {});
  // Asks for the address by which friends come to the player's table; `notifData` is what an invitation would hold.
  static void MakeTableLink(Text notifData, On onComplete, On onError = {}) {
    // SendPost makes an address and Put, in FollowTableLink, uses one, both with the type
    // `table_link`. Exchanging the helpers would turn one request into the other.
    SendPost(RequestType::table_link, {{"notif_data", notifData}}, onComplete, onError);
  }
  // Asks where the code of such an address leads. The table then waits for the player.
  static void FollowTableLink(Text code, On onComplete, On onError = {}) {
    Put(RequestType::table_link, {{"code", code}}, onComplete, onError);
  }

  // --- Inbox ---
  static void GetAllMessage(On onComplete, On onError = {}) { Get(RequestType::getMessages, {}, onComplete, onError); }
  // `messageId` has no default, so it must be given even if the action concerns no existing
  // message. The optional texts follow `onError`, so a caller that sets `friendId` also has to
  // spell out the title, the message and the gift before it.
  static void MessageAction(Text action, int messageId, On onComplete, On onError = {}, Text title = {},
                            Text message = {}, Text gift = {}, Text friendId = {}, Text vnnToken = {}, Key key = {}) {
    // Two names change on the way: `messageId` becomes "msg_id" and `message` becomes "msg". All
    // seven fields are filled, unset texts included.
    SendPost(RequestType::msg_action,
             {{"msg_id", messageId},
              {"action", action},
              {"title", title},
              {"msg", message},
              {"gift", gift},
              {"friend_id", friendId},
              {"vnn_token", vnnToken}},
             onComplete, onError, {}, key);
  }

  // --- Reports and moderation ---
  static void ReportClient(Text action, Text reportedClient, Text message, Text note, On onComplete, On onError = {},
                           Timeout timeout = {}) {
    // The reported player is passed as "client_reported", not as the "client_id" that BanAccount
    // and BlockAction use.
    SendPost(RequestType::report,
             {{"msg", message}, {"client_reported", reportedClient}, {"note", note}, {"action", action}}, onComplete,
             onError, timeout);
  }
  static void ReportClientNew(Text action, Text reportedClient, Text message, Text note, On onComplete, On onError = {},
                              Timeout timeout = {}) {
    // The fields are the same as in ReportClient, and just the request type differs. A field that
    // is added to one of the two lists doesn't reach the other by itself.
    SendPost(RequestType::report_new,
             {{"msg", message}, {"client_reported", reportedClient}, {"note", note}, {"action", action}}, onComplete,
             onError, timeout);
  }
  static void VoiceReport(Text reportedClient, Text objectId, Text fileId, Text reason, On onComplete = {},
                          On onError = {}, Timeout timeout = {}) {
    // The fixed action "voice" marks this among the reports that share `report_new`. The reason
    // takes the place of the message, there is no note, and the object and file ids point to what
    // is reported.
    SendPost(RequestType::report_new,
             {{"msg", reason},
              {"object_id", objectId},
              {"file_id", fileId},
              {"client_reported", reportedClient},
              {"action", "voice"}},
             onComplete, onError, timeout);
  }
  static void CinemaNewsReport(Text reportedClient, int commentId, Text reason, Text note, On onComplete = {},
                               On onError = {}) {
    // Another `report_new` request, marked by the action "cinema_news" and pointing to a comment
    // by its number. It offers no timeout, so the helper's default applies.
    SendPost(RequestType::report_new,
             {{"msg", reason},
              {"note", note},
              {"comment_id", commentId},
              {"client_reported", reportedClient},
              {"action", "cinema_news"}},
             onComplete, onError);
  }
  // Bans a player. Only moderators may do so.
  static void BanAccount(Text clientId, Text reason, int days, On onComplete = {}, On onError = {}) {
    // A ban of 3 days is passed as duration 3.
    Put(RequestType::ban_account, {{"reason", reason}, {"duration", days}, {"client_id", clientId}}, onComplete,
        onError);
  }

  // --- Blocking, and what may be written ---
  static void BlockAction(BlockClientAction action, Text clientId, On onComplete = {}, On onError = {}) {
    // Blocking and unblocking both come through here. `action` decides between them, and the
    // server gets the text that TextOf makes of it.
    Put(RequestType::action_block, {{"action", TextOf(action)}, {"client_id", clientId}}, onComplete, onError);
  }
  static void GetBlockedClientsAction(On onComplete = {}, On onError = {}) {
    Get(RequestType::get_blocks, {}, onComplete, onError);
  }
  static void CheckClientBlockAction(Text clientId, On onComplete = {}, On onError = {}) {
    Get(RequestType::check_block, {{"client_id", clientId}}, onComplete, onError);
  }
  static void CheckProfanity(Text text, On onComplete, On onError = {}) {
    // Asks a question, yet uses SendPost, not Get, so that the player's text doesn't become part
    // of the address.
    SendPost(RequestType::check_profanity, {{"text", text}}, onComplete, onError);
  }

  // --- Birthdays and gifts from player to player ---
  static void SetBirthday(int day, int month, BirthdayVisibilityType visibility, On onComplete, On onError = {}) {
    // Passes no year. SetBirthday(24, 5, ...) gives day 24 and month 5; as both are plain ints,
    // the compiler doesn't notice if a caller swaps them.
    Put(RequestType::set_birthday, {{"day", day}, {"month", month}, {"visibility_type", visibility}}, onComplete,
        onError);
  }
  static void GetBirthdays(On onComplete, On onError = {}) { Get(RequestType::get_birthdays, {}, onComplete, onError); }
  static void SendBirthdayMessage(Text clientId, Text message, On onComplete, On onError = {}, Key key = {}) {
    SendPost(RequestType::send_birthday_message, {{"client_id", clientId}, {"message", message}}, onComplete, onError,
             {}, key);
  }
  static void SendDonateGift(Text clientId, Text message, int amount, DonationType donation, DonateGiftCardType card,
                             On onComplete, On onError = {}, Key key = {}) {
    // Two kinds go out under similar names: "donation_type" holds `donation` as the enum itself,
    // while "type" holds the text that TextOf makes of `card`.
    SendPost(RequestType::send_donate_gift,
             {{"client_id", clientId},
              {"message", message},
              {"donation_type", donation},
              {"amount", amount},
              {"type", TextOf(card)}},
             onComplete, onError, {}, key);
  }

  // --- Gift codes, referrals and gift cards ---
  static void ValidateGiftToken(Text giftToken, On onComplete, On onError = {}, Key key = {}) {
    // Four methods send a code through Put with the type `gift` and the field "gift_id". This one
    // adds nothing else; the others add "invited", "pass_level" or "ref_id", each with the text
    // "true". Without that marker their requests would look just like this one.
    Put(RequestType::gift, {{"gift_id", giftToken}}, onComplete, onError, {}, key);
  }
  static void ValidateInviteToken(Text giftToken, On onComplete, On onError = {}) {
    Put(RequestType::gift, {{"gift_id", giftToken}, {"invited", "true"}}, onComplete, onError);
  }
  static void ValidatePassLevelInviteToken(Text giftToken, On onComplete, On onError = {}) {
    Put(RequestType::gift, {{"gift_id", giftToken}, {"pass_level", "true"}}, onComplete, onError);
  }
  static void GetReferralGift(Text giftId, On onComplete, On onError = {}, Key key = {}) {
    // Here "ref_id" is a mere marker with the text "true". In CreateReferralGift the field of the
    // same name holds the id of the referral itself.
    Put(RequestType::gift, {{"gift_id", giftId}, {"ref_id", "true"}}, onComplete, onError, {}, key);
  }
  static void CreateReferralGift(Text referralId, On onComplete, On onError = {}, Key key = {}) {
    SendPost(RequestType::create_referral_gift, {{"ref_id", referralId}}, onComplete, onError, {}, key);
  }
  static void GetReferralData(On onComplete, On onError = {}) {
    Get(RequestType::get_referral_data, {}, onComplete, onError);
  }
  // The present back end has no request for referrals, the invitations of new players. So this always fails with the
  // error 404.
  static void Referral(On onError) {
    // Runs before Referral returns, so the caller must be ready for its callback during the call.
    // Without a callback nothing happens at all.
    if (onError) onError({.data = "Not Implemented On V2", .response_type = "404"});
  }
  // Makes a gift card. `clanId` is the player's own clan.
  static void CreateGiftCard(Text customGifts, Text clanId, bool isClanGift, On onComplete, On onError = {},
                             Key key = {}) {
    // The flag goes out as the text "True" or "False" with a capital letter, neither as a bool nor
    // as the lower-case "true" of the gift codes. Tidying this up would change what the server
    // receives.
    SendPost(RequestType::giftCard,
             {{"custom_gifts", customGifts}, {"clan_id", clanId}, {"is_clan_gift", isClanGift ? "True" : "False"}},
             onComplete, onError, {}, key);
  }

  // --- Chat and rooms ---
  static void DoPinAction(Text action, int pinType, Text payload, Text message, On onComplete = {}, On onError = {}) {
    Put(RequestType::pin, {{"action", action}, {"type", pinType}, {"payload", payload}, {"message", message}},
        onComplete, onError);
  }
  static void DoPinActionByClient(Text action, int pinType, Text vote, On onComplete = {}, On onError = {}) {
    // Passes a vote where DoPinAction passes a payload and a message, and has a request type of
    // its own. `pinType` goes out as "type" in both.
    Put(RequestType::pin_sub_action, {{"action", action}, {"type", pinType}, {"vote", vote}}, onComplete, onError);
  }
  static void CheckChatClosed(int isPublicChatClosed, GlobalChatType chat, On onComplete = {}, On onError = {},
                              Timeout timeout = {}) {
    // Uses Put and passes "is_closed" along, unlike the plain queries, which go through Get. The
    // flag is an int and is handed on as it is, not reduced to true or false.
    Put(RequestType::action_change_close_chat, {{"chat_type", TextOf(chat)}, {"is_closed", isPublicChatClosed}},
        onComplete, onError, timeout);
  }
  // Invites the readers of these chat channels to a game room.
  static void NotifyGame(Text roomId, const std::vector<std::string>& channels, Text password = {}, On onComplete = {},
                         On onError = {}, Key key = {});
};

}  // namespace veloria::requests
