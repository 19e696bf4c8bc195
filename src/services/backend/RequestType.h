#pragma once

#include "base/Enum.h"

namespace veloria::models {

// The kinds of requests that the game can send to the back end. The settings file lists their web paths by these names.
// A name that is also a keyword of C++ ends with "_" here.
VELORIA_ENUM(RequestType, std::uint8_t, register_, login, getLeaderboard, getUserProfile, setUserProfile, getConfig,
             push, delete_account, userStatistics, sendSms, verifySmsCode, create_recovery_code, check_recovery_code,
             account_link, account_link_owner, change_email_to_phone, serverTime, game_rules, clan_rules,
             daro_rize_rules, onlineActive, get_counters, get_online_data, get_visitor_game_mode, profile_visit_action,
             friendsProfile, sendFirendRequest, getFirendRequest, actionFirendRequest, getMessages, msg_action, report,
             report_new, ban_account, action_block, get_blocks, check_block, check_profanity, set_birthday,
             get_birthdays, send_birthday_message, send_donate_gift, gift, create_referral_gift, get_referral_data,
             giftCard, pin, pin_sub_action, action_change_close_chat, leaderboard_score, collectReward, getEvents,
             joinEvent, getEventData, tournament, action_tournament_booster, spin, vip_action, verification_action,
             userGroupAudience, action_add_resource, action_create_diamond, gameData_counter, action_challenge_progress,
             game_history_action, get_loot_box_data, clan_seasons, clan_seasons_reward, send_souvenir, apply_souvenor,
             get_souvenir, get_client_souvenirs, create_souvenir_city, reaction_souvenir_city, comment_souvenir_city,
             random_souvenir_city, velor_cinema_action, set_music_statistics, get_music_statistics, notif, notify_game,
             auction, buy, donate, clans, get_souvenir_city, update_souvenir_city, table_link)

}  // namespace veloria::models

namespace veloria {
using models::RequestType;
}  // namespace veloria
