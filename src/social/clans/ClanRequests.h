#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include "base/Words.h"
#include "engine/Object.h"
#include "player/clans/ClanForm.h"

// Functions with which the screens of the clans send requests to the server and tell the player the result.
namespace veloria::clans {

using Answered = std::function<void(const std::string& answer)>;

inline const Words unreachable{.fa = "مشکلی پیش آمده است. لطفاً بعداً تلاش کنید", .en = "Can't connect to the server"};
inline const Words closedBySeason{.fa = "در طول مسابقات این امکان وجود ندارد",
                                  .en = "This action is not available during the season"};
inline const Words noClan{.fa = "شما عضو هیچ اکیپی نیستید", .en = "You have no clan"};
inline const Words isClosed{.fa = "عضوگیری اکیپ بسته است", .en = "The clan's recruitment is closed"};
inline const Words isFull{.fa = "ظرفیت اکیپ تکمیل شده است", .en = "The clan is full"};
inline constexpr const char* tryAgain = "مشکلی رخ داد. لطفاً دوباره تلاش کنید";

// Sends a request about clans, and shows a loading screen until the answer comes. If the request fails, the player sees
// the message `failure`, if there is one.
void Ask(const char* action, const ClanForm& form, Answered onAnswer, const Words* failure = nullptr);
// Sends a request about clans without a loading screen.
void AskQuietly(const char* action, const ClanForm& form, Answered onAnswer, const Words& failure);

// Disables these buttons for ten seconds after the clan's settings were saved, so that the player can't save again at
// once.
void Lock(const char* name, std::initializer_list<Ref<Object>> controls);

}  // namespace veloria::clans
