#include <optional>

#include "maps/MapCatalogue.h"
#include "social/push/Push.h"

namespace veloria::push {

namespace {

struct Phrase {
  std::string_view fa;  // a star stands for a name or a number
  std::string_view en;
  bool namesTable = false;  // by the first star, as its map is called
};
constexpr Phrase phrases[] = {
    {newMessage, "New message"},
    {"لطفا به بخش نامه ها بروید", "Please look into your inbox"},
    {"پیام جدید از طرف *", "New message from *"},
    {"*  آنلاین شد  ", "* is online"},
    {"اگر دلتون خواست میتونید باهم بازی کنید", "You can play together if you like"},
    {"شما یک در خواست دوستی دارید", "You have a friend request"},
    {"کاربر * برای شما درخواست دوستی فرستاده، به بخش دوستان بروید",
     "* wants to be your friend. Look at your friends' page"},
    {"در خواست دوستی شما تایید شد", "Your friend request was accepted"},
    {" در حال حاضر شما یک دوست جدید دارید ", "You have a new friend now"},
    {"  از طرف  *", "From *"},
    {"از طرف *", "From *"},
    {"*  از طرف  ", "From *"},
    {"من آنلاینم دوست داشتی بیا یه دست ورق بریزیم !", "I'm online. Come and play a hand if you like!"},
    {" من میخوام یه دست ورق بریزم اگر دوست داری پاشو بیا ", "I want to play a hand. Come along if you like"},
    {" من سر میز  *  با ورودی  *  منتظرم بدو بیا ", "I'm waiting at the table *, entry *. Come quickly!", true},
    {"مشغول بازی هستم فعلا نمیتونم باهات بازی کنم", "I'm in a game and can't play with you now"},
    {"فعلا حالش نیست بعدا بازی میکنیم", "I don't feel like it now. Let's play later"},
    {"اینم هدیه من به تو حالشو ببر", "This is my gift to you. Enjoy it!"}};

std::string TableInEnglish(std::string_view name) {
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (map->name.fa == name) return map->name.en;
  }
  return std::string(name);  // its owner's word
}

// Nothing when the text is another one.
std::optional<std::string> Translate(const Phrase& phrase, std::string_view text) {
  std::string english(phrase.en);
  std::string_view pattern = phrase.fa;
  std::size_t place = 0;
  for (std::size_t star = pattern.find('*'); star != pattern.npos; star = pattern.find('*')) {
    if (!text.starts_with(pattern.substr(0, star))) return {};
    text.remove_prefix(star);
    pattern.remove_prefix(star + 1);
    const std::string_view next = pattern.substr(0, pattern.find('*'));
    const std::size_t end = next.empty() ? text.size() : text.find(next);
    if (end == text.npos) return {};
    const bool isTable = phrase.namesTable && place == 0;
    const std::string name = isTable ? TableInEnglish(text.substr(0, end)) : std::string(text.substr(0, end));
    place = english.find('*', place);
    english.replace(place, 1, name);
    place += name.size();
    text.remove_prefix(end);
  }
  return text == pattern ? std::optional(english) : std::nullopt;
}

}  // namespace

std::string InEnglish(const std::string& text) {
  for (const Phrase& phrase : phrases) {
    if (const auto english = Translate(phrase, text)) return *english;
  }
  return text;
}

}  // namespace veloria::push
