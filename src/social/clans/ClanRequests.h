#pragma once

#include <functional>
#include <initializer_list>
#include <string>

#include "clans/ClanForm.h"
#include "engine/Object.h"

// What the clans' screens ask of the services, and how they tell the player what came of it.
namespace veloria::clans {

using Answered = std::function<void(const std::string& answer)>;

struct News {
  const char* en;
  const char* fa;
};
inline constexpr News unreachable{"You Can't connect to server ", "مشکلی پیش آمده لطفا بعدا تلاش کنید"};
inline constexpr News closedBySeason{"During Season, This Action Is Not Available",
                                     "در طول مسابقات این امکان وجود ندارد"};
inline constexpr News noClan{"You Have not any Clan", "شما عضو هیچ اکیپی نیستین"};
inline constexpr const char* tryAgain = "مشکلی رخ داد لطفا دوباره تلاش کنید";

void Tell(const News& words);

// Covers the screen until an answer comes. Without `failure` a failed request says nothing.
void Ask(const char* action, const ClanForm& form, Answered onAnswer, const News* failure = nullptr);
// The same without a cover.
void AskQuietly(const char* action, const ClanForm& form, Answered onAnswer, const News& failure);

// Nothing can be saved twice within ten seconds.
void Lock(const char* name, std::initializer_list<Ref<Object>> controls);

}  // namespace veloria::clans
