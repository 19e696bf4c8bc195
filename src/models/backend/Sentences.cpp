#include "models/backend/Sentences.h"

namespace veloria::push {

const std::map<Sentence, Words>& Sentences() {
  static const std::map<Sentence, Words> sentences = {
      {Sentence::newMessage, {.fa = "پیام جدید", .en = "New message"}},
      {Sentence::lookIntoInbox, {.fa = "لطفا به بخش نامه ها بروید", .en = "Please look into your inbox"}},
      {Sentence::newMessageFrom, {.fa = "پیام جدید از طرف *", .en = "New message from *"}},
      {Sentence::isOnline, {.fa = "*  آنلاین شد  ", .en = "* is online"}},
      {Sentence::playTogether,
       {.fa = "اگر دلتون خواست میتونید باهم بازی کنید", .en = "You can play together if you like"}},
      {Sentence::friendRequest, {.fa = "شما یک در خواست دوستی دارید", .en = "You have a friend request"}},
      {Sentence::wantsToBeFriend,
       {.fa = "کاربر * برای شما درخواست دوستی فرستاده، به بخش دوستان بروید",
        .en = "* wants to be your friend. Look at your friends' page"}},
      {Sentence::requestAccepted, {.fa = "در خواست دوستی شما تایید شد", .en = "Your friend request was accepted"}},
      {Sentence::newFriend, {.fa = " در حال حاضر شما یک دوست جدید دارید ", .en = "You have a new friend now"}},
      {Sentence::invitationFrom, {.fa = "  از طرف  *", .en = "From *"}},
      {Sentence::from, {.fa = "از طرف *", .en = "From *"}},
      {Sentence::answerFrom, {.fa = "*  از طرف  ", .en = "From *"}},
      {Sentence::comeAndPlay,
       {.fa = "من آنلاینم دوست داشتی بیا یه دست ورق بریزیم !", .en = "I'm online. Come and play a hand if you like!"}},
      {Sentence::wantsToPlay,
       {.fa = " من میخوام یه دست ورق بریزم اگر دوست داری پاشو بیا ",
        .en = "I want to play a hand. Come along if you like"}},
      {Sentence::waitsAtTable,
       {.fa = " من سر میز  *  با ورودی  *  منتظرم بدو بیا ",
        .en = "I'm waiting at the table *, entry *. Come quickly!"}},
      {Sentence::waitsInRoom,
       {.fa = "توی اتاق گفتگو منتظرتم بدو بیا", .en = "I'm waiting in a room to talk. Come quickly!"}},
      {Sentence::isBusy,
       {.fa = "مشغول بازی هستم فعلا نمیتونم باهات بازی کنم", .en = "I'm in a game and can't play with you now"}},
      {Sentence::notNow, {.fa = "فعلا حالش نیست بعدا بازی میکنیم", .en = "I don't feel like it now. Let's play later"}},
      {Sentence::cannotCome,
       {.fa = "دوست دارم بیام ولی ورودی یا سطح این میز رو ندارم",
        .en = "I'd like to come, but I lack the entry fee or the level for that table"}},
      {Sentence::gift, {.fa = "اینم هدیه من به تو حالشو ببر", .en = "This is my gift to you. Enjoy it!"}}};
  return sentences;
}

std::string Fill(std::string text, const std::vector<std::string>& names) {
  std::size_t place = 0;
  for (const std::string& name : names) {
    place = text.find('*', place);
    text.replace(place, 1, name);
    place += name.size();
  }
  return text;
}

std::string Say(Sentence sentence, const std::vector<std::string>& names) {
  return Fill(Sentences().at(sentence).fa, names);
}

std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text) {
  std::vector<std::string> names;
  std::string_view pattern = Sentences().at(sentence).fa;
  for (std::size_t star = pattern.find('*'); star != pattern.npos; star = pattern.find('*')) {
    if (!text.starts_with(pattern.substr(0, star))) return {};
    text.remove_prefix(star);
    pattern.remove_prefix(star + 1);
    const std::string_view next = pattern.substr(0, pattern.find('*'));
    const std::size_t end = next.empty() ? text.size() : text.find(next);
    if (end == text.npos) return {};
    names.emplace_back(text.substr(0, end));
    text.remove_prefix(end);
  }
  return text == pattern ? std::optional(names) : std::nullopt;
}

}  // namespace veloria::push
