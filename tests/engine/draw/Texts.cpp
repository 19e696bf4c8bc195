/*
 * Checks the way of a text from its letters to its lines on the screen: putting Persian into
 * display form, drawing single glyphs, cutting strings, and laying out lines with TextLayout. Some
 * tests call TextLayout::Of directly, while others go through labels made by TextTest. An RtlText
 * holds its text in logical order, whereas a plain Text with Persian in it gets the output of
 * ShapePersian, and both ways must look the same. Places in a text are byte offsets into its UTF-8
 * string, except in the Utf16 functions.
 */
#include "base/Unicode.h"
#include "engine/draw/Fonts.h"
#include "engine/draw/Persian.h"
#include "engine/draw/Text.h"
#include "engine/draw/TextLayout.h"
#include "tests/engine/Fixture.h"

namespace veloria {

namespace {

// The display strings hold the letters as they stand on the screen from left to right, so Persian
// runs are reversed while numbers and Latin words keep their direction: "سطح 12" begins with 12.
// Brackets are mirrored so that they still enclose their words. A Latin word at the start doesn't
// decide the direction of the whole line, as the case with Uno shows, and each line of a text is
// turned on its own.
TEST(ShapePersian, PutsTextInDisplayForm) {
  const struct {
    const char* logical;
    const char* display;
  } cases[] = {
      {"خاموش", "ﺵﻮﻣﺎﺧ"},
      {"سلام", "ﻡﻼﺳ"},
      {"گچ پژ", "ﮋﭘ ﭻﮔ"},
      // An invisible character in this word keeps two letters from being joined; it isn't drawn itself.
      {"رایانه\u200Cای", "ﯼﺍﻪﻧﺎﯾﺍﺭ"},
      {"سطح 12", "12 ﺢﻄﺳ"},
      {"رمز 1234 - 2 نفر", "ﺮﻔﻧ 2 - 1234 ﺰﻣﺭ"},
      {"7, 8, 9 دارم", "ﻡﺭﺍﺩ 9 ,8 ,7"},
      {"ساعت 9 Ali میاد", "ﺩﺎﯿﻣ Ali 9 ﺖﻋﺎﺳ"},
      {"سلام @sara_71", "@sara_71 ﻡﻼﺳ"},
      {"Sara_ آمد", "ﺪﻣﺁ Sara_"},
      {"به 71-Sara بگو", "ﻮﮕﺑ 71-Sara ﻪﺑ"},
      {"تلفن 021-8877", "021-8877 ﻦﻔﻠﺗ"},
      {"1- اول", "ﻝﻭﺍ -1"},
      {"ساعت 12:30 (عصر)", "(ﺮﺼﻋ) 12:30 ﺖﻋﺎﺳ"},
      {"امتیاز +85", "+85 ﺯﺎﯿﺘﻣﺍ"},
      {"شارژ 50% شد", "ﺪﺷ 50% ﮊﺭﺎﺷ"},
      {"با ./host بیا", "ﺎﯿﺑ ./host ﺎﺑ"},
      {"با http://a.ir:8640/ بیا", "ﺎﯿﺑ http://a.ir:8640/ ﺎﺑ"},
      {"VIP شوید", "ﺪﯾﻮﺷ VIP"},
      {"اشتراک VIP+ دارید", "ﺪﯾﺭﺍﺩ VIP+ ﮎﺍﺮﺘﺷﺍ"},
      {"Hello, Ali!", "Hello, Ali!"},
      {"Uno بازی کنیم؟", "؟ﻢﯿﻨﮐ ﯼﺯﺎﺑ Uno"},
      {"Guest1978 می‌خواهد عضو اکیپ شما شود", "ﺩﻮﺷ ﺎﻤﺷ ﭗﯿﮐﺍ ﻮﻀﻋ ﺪﻫﺍﻮﺧﯽﻣ Guest1978"},
      {"I play with علی tonight, come!", "I play with ﯽﻠﻋ tonight, come!"},
      {"I'm waiting at the table شب رفقا, entry 10.", "I'm waiting at the table ﺎﻘﻓﺭ ﺐﺷ, entry 10."},
      {"Is your table still شب رفقا?", "Is your table still ﺎﻘﻓﺭ ﺐﺷ?"},
      {"You owe علی 10 tickets (سطح 3)", "You owe ﯽﻠﻋ 10 tickets (ﺢﻄﺳ 3)"},
      {"Come to the table میز 12 رفقا now", "Come to the table ﺎﻘﻓﺭ 12 ﺰﯿﻣ now"},
      {"یک\nدو", "ﮏﯾ\nﻭﺩ"},
      {"", ""},
  };
  for (const auto& [logical, display] : cases) EXPECT_EQ(ShapePersian(logical), display) << logical;
}

TEST(Fonts, PeStandsOnASingleDot) {
  for (const Font font : {Font::Regular, Font::Bold}) {
    // The string object leaves out the closing null of the literal, which a loop over the bare
    // array would visit as one more letter.
    for (const char32_t form : std::u32string(U"\u067E\uFB56\uFB57\uFB58\uFB59")) {
      const Fonts::Bitmap pe = Fonts::Get().Render(Fonts::Get().Find(form, font), 100, 0);
      int dots = 0;
      bool wasInked = false;
      for (int x = 0; x < pe.width; ++x) {
        // Reads the fourth row from the bottom, where the lowest part of the letter's dots lies. A
        // pixel takes four bytes, and the first one is enough to tell whether there is ink.
        const bool isInked = pe.pixels[static_cast<std::size_t>(((pe.height - 4) * pe.width + x) * 4)] > 127;
        // Counts the places where ink begins, not the inked pixels: a row with two dots side by
        // side gives 2, however wide they are.
        dots += isInked && !wasInked;
        wasInked = isInked;
      }
      EXPECT_EQ(dots, 1) << static_cast<int>(form);
    }
  }
}

// Looks along the middle row of the glyph: there must be ink near both sides and none in the
// centre, which a zero drawn as a filled dot would fail.
TEST(Fonts, ThePersianZeroIsARingWithRoomAroundIt) {
  for (const Font font : {Font::Regular, Font::Bold}) {
    const Glyph glyph = Fonts::Get().Find(U'۰', font);
    const Fonts::Bitmap zero = Fonts::Get().Render(glyph, 100, 0);
    const auto ink = [&](int x) {
      return zero.pixels[static_cast<std::size_t>((zero.height / 2 * zero.width + x) * 4)];
    };
    EXPECT_TRUE(ink(3) > 127 && ink(zero.width / 2) == 0 && ink(zero.width - 4) > 127);
    // The advance is measured for a letter size of 1, so it is multiplied by the 100 at which the
    // bitmap was drawn.
    EXPECT_LT(static_cast<float>(zero.left + zero.width), Fonts::Get().Measure(glyph).advance * 100);
  }
}

// The emoji takes two UTF-16 units and the other characters one each, which makes 1 + 1 + 2 + 1 =
// 5. A part of three units would end inside the emoji, so it is left out completely.
TEST(Unicode, CutsByUtf16UnitsButNeverACharacter) {
  const std::string text = "aش😀b";
  EXPECT_EQ(Utf16Length(text), 5u);
  EXPECT_EQ(Utf16Part(text, 0, 3), "aش");
  EXPECT_EQ(Utf16Part(text, 2, 2), "😀");
  EXPECT_EQ(Utf16Part(text, 4), "b");
  // Broken bytes don't swallow their neighbours: the stray byte becomes one replacement character,
  // and the two bytes of the unfinished character at the end become one each.
  EXPECT_EQ(ToUtf8(ToUtf32("é\xFF€\xE2\x82")), "é\uFFFD€\uFFFD\uFFFD");
}

class TextTest : public WorldTest {
 protected:
  template <typename T>
  T& Make(std::string text, Vec2 size = {200, 100}) {
    Object& object = Object::Create("text");
    object.SetSize(size);
    T& label = object.Add<T>();
    label.text = std::move(text);
    return label;
  }
  // Splits a label's text into its lines, as they are shown, beginning with the first one.
  static std::vector<std::string> Lines(const Text& label) {
    // Lays the text out anew from the label's fields instead of asking the label. A field that
    // changes where lines break has to be copied here too, or the tests would check other lines
    // than the label shows. The width is used even if the label's wraps is off.
    TextStyle style{.fontSize = label.fontSize, .wrapWidth = label.GetObject().Size().x};
    style.isLogical = dynamic_cast<const RtlText*>(&label) != nullptr;
    style.start = label.start;
    style.isCentred = label.align == Align::Center;
    std::vector<std::string> lines;
    for (const TextLayout::Line& line : TextLayout::Of(label.text, style)->lines) {
      lines.push_back(label.text.substr(line.firstPlace, line.lastPlace - line.firstPlace));
    }
    return lines;
  }
};

TEST_F(TextTest, WrappedLinesAreInReadingOrder) {
  const std::string logical = "یک دست دیگر بازی کنیم";
  const RtlText& rtl = Make<RtlText>(logical, {110, 200});
  EXPECT_THAT(Lines(rtl), testing::ElementsAre("یک دست", "دیگر بازی", "کنیم"));
  // The question mark stands behind a space but may not begin a line alone. It takes the word
  // before it along, although that word would fit on the first line, as the text above shows.
  EXPECT_THAT(Lines(Make<RtlText>("یک دست ؟", {110, 200})), testing::ElementsAre("یک", "دست ؟"));
  // In display form the first words to be read stand at the end of the string, so breaking it from
  // its beginning would give the lines in the wrong order.
  const Text& classic = Make<Text>(ShapePersian(logical), {110, 200});
  EXPECT_THAT(Lines(classic),
              testing::ElementsAre(ShapePersian("یک دست"), ShapePersian("دیگر بازی"), ShapePersian("کنیم")));
  EXPECT_THAT(Lines(Make<Text>("one more round", {130, 200})), testing::ElementsAre("one more", "round"));
  EXPECT_THAT(Lines(Make<Text>("abcdefghijkl", {90, 200})), testing::ElementsAre("abcdef", "ghijkl"));
}

// Checks how the game's own texts are broken into lines: the last line doesn't get a single word if the line before it
// can give it another one. In a text field each line takes as many words as fit, because otherwise the words would jump
// while somebody types.
TEST_F(TextTest, TheGamesOwnLinesBreakEvenly) {
  // The width stays at 130 in all cases, so only the alignment and the line start can change the
  // breaks.
  const auto lines = [this](std::string words, Align align, LineStart start) {
    Text& label = Make<RtlText>(std::move(words), {130, 200});
    label.align = align;
    label.start = start;
    return Lines(label);
  };
  using testing::ElementsAre;
  // Filling the first line would give "a b c" and "round". The first line has three words and can
  // spare one, so "c" moves down.
  EXPECT_THAT(lines("a b c round", Align::Left, LineStart::Left), ElementsAre("a b", "c round"));
  EXPECT_THAT(lines("a b c round", Align::Left, LineStart::ByWords), ElementsAre("a b c", "round"));
  EXPECT_THAT(lines("آن دو نفر هستند ؟", Align::Right, LineStart::Right), ElementsAre("آن دو", "نفر هستند ؟"));
  // The first line has only one word and nothing to give, so the last one stays alone.
  EXPECT_THAT(lines("wonderful rounds", Align::Left, LineStart::Left), ElementsAre("wonderful", "rounds"));

  // Checks that the lines of a centred text have about the same length, except in a text field.
  const std::string take = "قرمز یا آبی بردارید و بروید";
  // The middle line has just two words and keeps both, unlike the line of three words in "a b c
  // round".
  EXPECT_THAT(lines(take, Align::Right, LineStart::Right), ElementsAre("قرمز یا آبی", "بردارید و", "بروید"));
  EXPECT_THAT(lines(take, Align::Center, LineStart::ByWords), ElementsAre("قرمز یا آبی", "بردارید و", "بروید"));
  EXPECT_THAT(lines(take, Align::Center, LineStart::Right), ElementsAre("قرمز یا", "آبی بردارید", "و بروید"));
  // Here the break after the sentence counts for more than even lengths, though it leaves a single
  // word on the last line.
  EXPECT_THAT(lines("No, it is. So?", Align::Center, LineStart::Left), ElementsAre("No, it is.", "So?"));
}

TEST_F(TextTest, MeasuresAnyTextAtOnceAlsoWhenHidden) {
  Text& label = Make<Text>("", {100, 50});
  label.GetObject().SetActive(false);
  label.fontSize = 20;
  EXPECT_GT(label.PreferredWidth("wide"), label.PreferredWidth("wi"));
  // A line is 1.4 times as high as its letters, so size 20 gives 28. With wrapping on, the same
  // words need three lines in a width of 100, which makes 84.
  EXPECT_FLOAT_EQ(label.PreferredHeight("one line that is long"), 28);
  label.wraps = true;
  EXPECT_FLOAT_EQ(label.PreferredHeight("one line that is long"), 84);
  EXPECT_FLOAT_EQ(label.PreferredHeight("a\nb"), 56);
}

// The letters shrink down to size 20 first, and only what still doesn't fit is cut. The lower
// bounds make sure that the text keeps using most of its room, and the extra 0.1 leaves space for
// rounding.
TEST_F(TextTest, ShrinksAndThenEndsInDots) {
  const auto width = [](std::string_view text) {
    return TextLayout::Of(text, {.fit = {100, 40}, .smallestSize = 20, .isLogical = true})->size.x;
  };
  EXPECT_GT(width("Magnificent"), 80);
  for (const char* name : {"Arman the Magnificent", "آرمان بزرگ از اصفهان"}) {
    EXPECT_GT(width(name), 60) << name;
    EXPECT_LE(width(name), 100.1f) << name;
  }
  const TextStyle list{.fit = {100, 90}, .smallestSize = 20, .isLogical = true};
  const auto names = TextLayout::Of("Arman the Magnificent\nMina", list);
  EXPECT_EQ(names->lines.size(), 2u) << "a long name leaves the next line readable";
}

TEST_F(TextTest, ShrinksBeforeItTearsAWord) {
  const auto lines = [](std::string_view text) {
    return TextLayout::Of(text, {.wrapWidth = 90, .fit = {90, 200}, .smallestSize = 14, .isLogical = true})->lines;
  };
  EXPECT_EQ(lines("Mississippi").size(), 1u);
  EXPECT_EQ(lines("می‌سی‌سی‌پی رود").size(), 2u);
  // If a word is too long for its line even in the smallest letter size, it is broken, and the letters stay large.
  const auto endless = lines("abcdefghijklmnopqr");
  // At the smallest size of 14 a line would be only about 20 high, so more than 30 shows that the
  // letters weren't shrunk in vain.
  EXPECT_GT(endless.size(), 1u);
  EXPECT_GT(endless.front().height, 30);
}

// Compares the font face of the first glyph with that of a sure emoji. The heart is in both lists:
// it's coloured only if the invisible variation selector follows it.
TEST_F(TextTest, SignsAreAsColouredAsTheirWriterExpects) {
  const auto face = [](const char* sign) { return TextLayout::Of(sign, {.isLogical = true})->glyphs.at(0).glyph.face; };
  const auto emojis = face("😀");
  for (const char* sign : {"☕", "⭐", "⚡", "⚽", "✅", "❤️"}) EXPECT_EQ(face(sign), emojis) << sign;
  for (const char* sign : {"☀", "♥", "✓", "❤", "→", "1"}) EXPECT_NE(face(sign), emojis) << sign;
}

TEST_F(TextTest, JoinedEmojisAreOneSign) {
  const struct {
    const char* text;
    std::vector<const char*> signs;
  } cases[] = {
      {"🇮🇷🇩🇪", {"🇮🇷", "🇩🇪"}},
      {"👨‍👩‍👧👍🏽", {"👨‍👩‍👧", "👍🏽"}},
      {"❤️‍🔥❤️1️⃣", {"❤️‍🔥", "❤️", "1️⃣"}},
      {"س🏴‍☠️ل", {"س", "🏴‍☠️", "ل"}},
      {"👍👍", {"👍", "👍"}},
      // Here an invisible character joins a letter to the next one, which changes the letter's form.
      {"ه‍ 12", {"ه", "‍", " ", "1", "2"}},
  };
  for (const auto& [text, signs] : cases) {
    std::vector<std::string> found;
    std::size_t drawn = 0;
    for (std::size_t at = 0, next; at < std::string_view(text).size(); at = next) {
      next = NextSign(std::string_view(text), at);
      found.push_back(std::string(text).substr(at, next - at));
      // A joiner that stands alone counts as a sign when stepping through the text but gets no
      // glyph, so the last case has five signs and four glyphs.
      drawn += found.back() != "\u200D";
    }
    EXPECT_EQ(found, std::vector<std::string>(signs.begin(), signs.end()));
    EXPECT_EQ(TextLayout::Of(text, {.isLogical = true})->glyphs.size(), drawn) << text;
  }
  // The thumb and its skin tone take two units each, so the four units end between them. Both are
  // left out, because a cut there would change the sign.
  EXPECT_EQ(Utf16Part("a👍🏽", 0, 4), "a");
}

// Digits that belong to a Latin word stay as they are, as in Guest12. The dot becomes a Persian
// decimal sign in 1.5, but not in 3.5.0 or after a word.
TEST_F(TextTest, PersianDigitsAreDrawnInThePlaceOfLatinOnes) {
  const struct {
    const char* text;
    const char* same;  // what the screen must show for this text: the same words with Persian digits
  } cases[] = {
      {"هر کس 13 کارت", "هر کس ۱۳ کارت"},   {"4,800", "۴,۸۰۰"},           {"Guest12 سطح 3", "Guest12 سطح ۳"},
      {"20% در 1.5 روز", "۲۰٪ در ۱٫۵ روز"}, {"نسخهٔ 3.5.0", "نسخهٔ ۳.۵.۰"}, {"باشه.2 دقیقه", "باشه.۲ دقیقه"},
  };
  for (const auto& [text, same] : cases) {
    for (const bool isLogical : {true, false}) {
      // Gives the face, index and place of each glyph, so two texts are equal only if they look
      // the same. Text that isn't logical must be shaped first, which checks that the digits are
      // also recognised in display order.
      const auto looks = [&](std::string written, bool hasPersianDigits) {
        if (!isLogical) written = ShapePersian(written);
        std::vector<std::array<float, 3>> letters;
        for (const TextLayout::Placed& placed :
             TextLayout::Of(written, {.isLogical = isLogical, .hasPersianDigits = hasPersianDigits})->glyphs) {
          letters.push_back({float(placed.glyph.face), float(placed.glyph.index), placed.x});
        }
        return letters;
      };
      EXPECT_EQ(looks(text, true), looks(same, false)) << text;
    }
  }

  Text& label = Make<RtlText>("1234");
  const float persian = label.PreferredWidth();
  label.keepsDigits = true;
  EXPECT_NE(label.PreferredWidth(), persian);
}

TEST_F(TextTest, TagsCountOnlyWhereTheyAreAllowed) {
  Text& label = Make<Text>("<size=40>A</size><color=#FF0000>B</color> <b>");
  EXPECT_GT(label.PreferredWidth(), label.PreferredWidth("AB <b>") * 2);
  label.hasTags = true;
  const float sizeOfA = label.PreferredWidth("<size=40>A</size>");
  // Both widths on the right are measured with tags on as well. The sum holds only if the colour
  // tags take no room and the large size ends at its closing tag.
  EXPECT_FLOAT_EQ(label.PreferredWidth(), sizeOfA + label.PreferredWidth("B <b>"));
}

TEST_F(TextTest, TheCaretFollowsTheReadingDirection) {
  for (const char* text : {"abc", "سلام", "سطح 12 VIP"}) {
    RtlText& label = Make<RtlText>(text, {300, 50});
    // Visits the start of each character and also the end of the text, where the caret can stand
    // too. From there i + 1 ends the loop, so NextCharacter isn't asked for anything behind the
    // end.
    for (std::size_t i = 0; i <= label.text.size(); i = i == label.text.size() ? i + 1 : NextCharacter(label.text, i)) {
      const Vec2 caret = label.CaretAt(i);
      EXPECT_LE(std::abs(caret.x), label.PreferredWidth() / 2 + 0.01f);
    }
  }
  RtlText& label = Make<RtlText>("سلام", {300, 50});
  EXPECT_GT(label.CaretAt(0).x, label.CaretAt(label.text.size()).x);
  // Places are counted from the middle of the label, so 140 is near the right edge of the 300 wide
  // label. That is the beginning of a Persian text but the end of a Latin one, and the same label
  // has to change sides when its text does.
  EXPECT_EQ(label.IndexAt({140, 0}), 0u);
  EXPECT_EQ(label.IndexAt({-140, 0}), label.text.size());
  label.text = "abc";
  EXPECT_EQ(label.IndexAt({140, 0}), 3u);
  EXPECT_EQ(label.IndexAt(label.CaretAt(1)), 1u);
}

}  // namespace

}  // namespace veloria
