#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"

namespace veloria::push {

// What players' games say to each other in their notices.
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
  waitsInRoom,
  isBusy,
  notNow,
  cannotCome,
  gift
};

// A star stands for a name or a number. Games talk in Persian, and those of other editions know these sentences to the
// blank: whoever mends one sends Persian to their players in English.
const std::map<Sentence, Words>& Sentences();

// The sentence as it is sent, with the names and numbers that it tells.
std::string Say(Sentence sentence, const std::vector<std::string>& names = {});
// The names and numbers in a text, if it is this sentence.
std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text);
// Puts names and numbers into the places of the stars.
std::string Fill(std::string text, const std::vector<std::string>& names);

}  // namespace veloria::push
