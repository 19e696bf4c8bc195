/*
 * Builds the texts of notifications between players and takes them apart again. One table holds,
 * for each sentence, the text that travels and the wordings that players read. Say puts names into
 * the travelling text through Fill, and NamesIn reverses this on the receiving side by matching
 * the same pattern. The names come out in the order of the stars, so they can be given to Fill
 * again with a shown wording.
 */
#include "models/backend/Sentences.h"

namespace veloria::push {

// The table is built at the first call and then shared by all callers. Each value of Sentence
// needs an entry, because Say and NamesIn look it up with `at`, which throws if there is none.
const std::map<Sentence, Wording>& Sentences() {
  // Spaces and spelling in the first text of an entry count: `invitationFrom` and `from` differ
  // there only in their spaces. Corrections belong in the shown wordings.
  static const std::map<Sentence, Wording> sentences = {
      {Sentence::newMessage, {"پیام جدید", {.fa = "پیام جدید", .en = "New message"}}},
      {Sentence::lookIntoInbox,
       {"لطفا به بخش نامه ها بروید",
        {.fa = "لطفاً به بخش نامه‌ها بروید", .en = "Check your inbox"}}},
      {Sentence::newMessageFrom, {"پیام جدید از طرف *", {.fa = "پیام جدید از طرف *", .en = "New message from *"}}},
      {Sentence::isOnline, {"*  آنلاین شد  ", {.fa = "* آنلاین شد", .en = "* is online"}}},
      {Sentence::playTogether,
       {"اگر دلتون خواست میتونید باهم بازی کنید",
        {.fa = "اگر دلتون خواست می‌تونید با هم بازی کنید",
         .en = "You can play together if you like"}}},
      {Sentence::friendRequest,
       {"شما یک در خواست دوستی دارید", {.fa = "شما یک درخواست دوستی دارید", .en = "You have a friend request"}}},
      {Sentence::wantsToBeFriend,
       {"کاربر * برای شما درخواست دوستی فرستاده، به بخش دوستان بروید",
        {.fa = "کاربر * برای شما درخواست دوستی فرستاده، به بخش دوستان بروید",
         .en = "* wants to be your friend. Look at your friends' page"}}},
      {Sentence::requestAccepted,
       {"در خواست دوستی شما تایید شد", {.fa = "درخواست دوستی شما تأیید شد", .en = "Your friend request was accepted"}}},
      {Sentence::newFriend,
       {" در حال حاضر شما یک دوست جدید دارید ",
        {.fa = "در حال حاضر شما یک دوست جدید دارید", .en = "You have a new friend now"}}},
      {Sentence::invitationFrom, {"  از طرف  *", {.fa = "از طرف *", .en = "From *"}}},
      {Sentence::from, {"از طرف *", {.fa = "از طرف *", .en = "From *"}}},
      {Sentence::answerFrom, {"*  از طرف  ", {.fa = "از طرف *", .en = "From *"}}},
      {Sentence::comeAndPlay,
       {"من آنلاینم دوست داشتی بیا یه دست ورق بریزیم !",
        {.fa = "من آنلاینم، دوست داشتی بیا یه دست ورق بریزیم!",
         .en = "I'm online. Come and play a hand if you like!"}}},
      {Sentence::wantsToPlay,
       {" من میخوام یه دست ورق بریزم اگر دوست داری پاشو بیا ",
        {.fa = "من می‌خوام یه دست ورق بریزم، اگر دوست داری پاشو بیا",
         .en = "I want to play a hand. Come along if you like"}}},
      {Sentence::waitsAtTable,
       {" من سر میز  *  با ورودی  *  منتظرم بدو بیا ",
        {.fa = "من سر میز * با ورودی * منتظرم، بدو بیا", .en = "I'm waiting at the * table, entry *. Come quickly!"}}},
      {Sentence::waitsInRoom,
       {"توی اتاق گفتگو منتظرتم بدو بیا",
        {.fa = "توی اتاق گفتگو منتظرتم، بدو بیا", .en = "I'm waiting in a room to talk. Come quickly!"}}},
      {Sentence::isBusy,
       {"مشغول بازی هستم فعلا نمیتونم باهات بازی کنم",
        {.fa = "مشغول بازی هستم، فعلاً نمی‌تونم باهات بازی کنم",
         .en = "I'm in a game and can't play with you now"}}},
      {Sentence::notNow,
       {"فعلا حالش نیست بعدا بازی میکنیم",
        {.fa = "فعلاً حالش نیست، بعداً بازی می‌کنیم",
         .en = "I don't feel like it now. Let's play later"}}},
      {Sentence::cannotCome,
       {"دوست دارم بیام ولی ورودی یا سطح این میز رو ندارم",
        {.fa = "دوست دارم بیام ولی ورودی یا سطح این میز رو ندارم",
         .en = "I'd like to come, but I lack the entry fee or the level for that table"}}},
      {Sentence::isAway,
       {"الان اینجا نیستم اگه زود بیام میام پیشت",
        {.fa = "الان این‌جا نیستم، اگه زود بیام، میام پیشت",
         .en = "I'm not here now. If I come soon, I'll join you"}}},
      {Sentence::missedCall,
       {"وقتی بازی میکردی صدات کردم",
        {.fa = "وقتی بازی می‌کردی، صدات کردم", .en = "I called you while you were playing"}}},
      {Sentence::gift,
       {"اینم هدیه من به تو حالشو ببر",
        {.fa = "اینم هدیهٔ من به تو، حالشو ببر", .en = "This is my gift to you. Enjoy it!"}}}};
  return sentences;
}

// The names replace the stars from left to right. If there are fewer names than stars, the
// remaining stars stay in the text. There must not be more, since `replace` throws
// std::out_of_range when no star is left.
std::string Fill(std::string text, const std::vector<std::string>& names) {
  std::size_t place = 0;
  for (const std::string& name : names) {
    place = text.find('*', place);
    text.replace(place, 1, name);
    // The search goes on behind the inserted name, so a star within a player's name isn't taken
    // for the next place to fill.
    place += name.size();
  }
  return text;
}

std::string Say(Sentence sentence, const std::vector<std::string>& names) {
  return Fill(Sentences().at(sentence).sent, names);
}

// An empty list and no result mean different things: a sentence without stars that matches exactly
// gives an empty list, and a text that doesn't match gives std::nullopt.
std::optional<std::vector<std::string>> NamesIn(Sentence sentence, std::string_view text) {
  std::vector<std::string> names;
  std::string_view pattern = Sentences().at(sentence).sent;
  // In each round, `text` and `pattern` both lose the part that has been matched, so both start
  // right after the last name or star.
  for (std::size_t star = pattern.find('*'); star != pattern.npos; star = pattern.find('*')) {
    // The fixed words before the star must stand at the very start of what is left of the text.
    if (!text.starts_with(pattern.substr(0, star))) return {};
    text.remove_prefix(star);
    pattern.remove_prefix(star + 1);
    // The fixed words between this star and the next one, or up to the end of the pattern, show
    // where the name stops.
    const std::string_view next = pattern.substr(0, pattern.find('*'));
    // A star at the end of the pattern takes all the remaining text. Otherwise the name ends at
    // the first occurrence of the following words, and it may be empty.
    const std::size_t end = next.empty() ? text.size() : text.find(next);
    if (end == text.npos) return {};
    names.emplace_back(text.substr(0, end));
    text.remove_prefix(end);
  }
  // After the last star, the rest must be equal to the end of the pattern, so additional text
  // behind a sentence makes it a different one.
  return text == pattern ? std::optional(names) : std::nullopt;
}

}  // namespace veloria::push
