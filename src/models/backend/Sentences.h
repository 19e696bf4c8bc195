#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Words.h"

namespace veloria::push {

// The sentences in which one player's game notifies another player's game.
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

// The text of each sentence. A star stands for a name or a number. Games send the Persian text, and games of other
// editions recognize it only if every character is the same. So whoever corrects a sentence makes those games show
// Persian to players who read English.
const std::map<Sentence, Words>& Sentences();

// The sentence as it is sent, with names and numbers in the places of the stars.
std::string Say(Sentence sentence, const std::vector<std::string>& names = {});
// Finds the names and numbers in a received text. Gives nothing if the text isn't this sentence.
std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text);
// Puts names and numbers into the places of a text's stars.
std::string Fill(std::string text, const std::vector<std::string>& names);

}  // namespace veloria::push
