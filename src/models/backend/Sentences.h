#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"

namespace veloria::push {

// The fixed sentences of messages that one player's game sends to another player's game.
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

// The text of each sentence. A star stands for a name or a number. Games send the Persian text, and other versions of
// the game recognize a sentence only if every character is the same. So a corrected sentence would be shown in Persian
// to players of those versions who read English.
const std::map<Sentence, Words>& Sentences();

// The sentence as it is sent, with names and numbers instead of the stars.
std::string Say(Sentence sentence, const std::vector<std::string>& names = {});
// Finds the names and numbers in a received text. Gives nothing if the text isn't this sentence.
std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text);
// Replaces the stars in a text by names and numbers.
std::string Fill(std::string text, const std::vector<std::string>& names);

}  // namespace veloria::push
