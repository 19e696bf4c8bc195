/*
 * Turns known Persian messages into English and leaves other texts as they are. InEnglish tries
 * the phrases in order and takes the first that fits the whole text. For each phrase, Translate
 * compares the fixed parts and carries what stands at a star over into the English words; the name
 * of a table is also looked up in the map catalogue.
 */
#include <optional>

#include "base/Words.h"
#include "maps/MapCatalogue.h"
#include "social/push/Push.h"

namespace veloria::push {

namespace {

struct Phrase {
  Words words;              // a star stands for a name or a number
  bool namesTable = false;  // by the first star, as its map is called
};
// Spaces count, which is why several entries give "From *". An English phrase needs a star for
// each one in its Persian text, because Translate() replaces one per name.
const Phrase phrases[] = {
    {{.fa = std::string(newMessage), .en = "New message"}},
    {{.fa = "لطفا به بخش نامه ها بروید", .en = "Please look into your inbox"}},
    {{.fa = "پیام جدید از طرف *", .en = "New message from *"}},
    {{.fa = "*  آنلاین شد  ", .en = "* is online"}},
    {{.fa = "اگر دلتون خواست میتونید باهم بازی کنید", .en = "You can play together if you like"}},
    {{.fa = "شما یک در خواست دوستی دارید", .en = "You have a friend request"}},
    {{.fa = "کاربر * برای شما درخواست دوستی فرستاده، به بخش دوستان بروید",
      .en = "* wants to be your friend. Look at your friends' page"}},
    {{.fa = "در خواست دوستی شما تایید شد", .en = "Your friend request was accepted"}},
    {{.fa = " در حال حاضر شما یک دوست جدید دارید ", .en = "You have a new friend now"}},
    {{.fa = "  از طرف  *", .en = "From *"}},
    {{.fa = "از طرف *", .en = "From *"}},
    {{.fa = "*  از طرف  ", .en = "From *"}},
    {{.fa = "من آنلاینم دوست داشتی بیا یه دست ورق بریزیم !", .en = "I'm online. Come and play a hand if you like!"}},
    {{.fa = " من میخوام یه دست ورق بریزم اگر دوست داری پاشو بیا ",
      .en = "I want to play a hand. Come along if you like"}},
    {{.fa = " من سر میز  *  با ورودی  *  منتظرم بدو بیا ", .en = "I'm waiting at the table *, entry *. Come quickly!"},
     true},
    {{.fa = "مشغول بازی هستم فعلا نمیتونم باهات بازی کنم", .en = "I'm in a game and can't play with you now"}},
    {{.fa = "فعلا حالش نیست بعدا بازی میکنیم", .en = "I don't feel like it now. Let's play later"}},
    {{.fa = "اینم هدیه من به تو حالشو ببر", .en = "This is my gift to you. Enjoy it!"}}};

std::string TableInEnglish(std::string_view name) {
  for (const OnlineMapRecord& map : MapCatalogue::onlineGameModeInfo) {
    if (map->name.fa == name) return map->name.en;
  }
  return std::string(name);  // its owner's word
}

// Nothing when the text is another one.
std::optional<std::string> Translate(const Phrase& phrase, std::string_view text) {
  std::string english = phrase.words.en;
  std::string_view pattern = phrase.words.fa;
  // Where to look for the next star in `english`. For "New message from *" and the name Sara, the
  // star is found at 17, and the search would go on at 21.
  std::size_t place = 0;
  for (std::size_t star = pattern.find('*'); star != pattern.npos; star = pattern.find('*')) {
    if (!text.starts_with(pattern.substr(0, star))) return {};
    text.remove_prefix(star);
    pattern.remove_prefix(star + 1);
    const std::string_view next = pattern.substr(0, pattern.find('*'));
    // A star at the end of the pattern takes the rest of the text; otherwise the name ends at the
    // first place where the next fixed part occurs.
    const std::size_t end = next.empty() ? text.size() : text.find(next);
    if (end == text.npos) return {};
    const bool isTable = phrase.namesTable && place == 0;
    const std::string name = isTable ? TableInEnglish(text.substr(0, end)) : std::string(text.substr(0, end));
    place = english.find('*', place);
    english.replace(place, 1, name);
    // Goes on behind the name, so that a star within it isn't taken for the next one to fill.
    place += name.size();
    text.remove_prefix(end);
  }
  // What follows the last star has to be equal too; for a phrase without stars, this compares the
  // whole text.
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
