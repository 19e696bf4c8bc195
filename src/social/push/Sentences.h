#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace veloria::push {

// What players' games say to each other.
enum class Sentence {
  newMessage,
  lookIntoInbox,
  newMessageFrom,
  isOnline,
  playTogether,
  friendRequest,
  wantsToBeFriend,
  requestAccepted,
  newFriend,
  invitationFrom,
  from,
  answerFrom,
  comeAndPlay,
  wantsToPlay,
  waitsAtTable,
  isBusy,
  notNow,
  gift
};

// The sentence as it is sent, with the names and numbers that it tells.
std::string Say(Sentence sentence, const std::vector<std::string>& names = {});
// The names and numbers in a text, if it is this sentence.
std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text);
// What a text means. What no game says stays as it is.
std::string InEnglish(const std::string& text);

}  // namespace veloria::push
