/*
 * Checks how pictures get from a web address through memory and a folder on the disk into the
 * images that show them, and how downloaded bytes become pixels. The first tests ask the test
 * server for an address and then advance the game in steps until a callback, an image or a cache
 * shows the result, since a download needs steps to arrive. The last tests need no server: they
 * hand bytes, some of them built by `Jpeg`, straight to `DecodeDownloaded`, or write to a
 * `PictureFolder`.
 */
#include "ui/pictures/RemotePictures.h"

#include <bit>

#include "base/Encoding.h"
#include "tests/ui/pictures/Fixture.h"
#include "ui/pictures/PictureFile.h"
#include "ui/pictures/PictureFolder.h"
#include "ui/pictures/VelorCacheManager.h"

namespace veloria {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Ne;

TEST_F(PicturesTest, ManyAskersShareOneDownload) {
  int arrived = 0;
  // All five ask before the first step, so the later ones find the first download still under way
  // and have to join it.
  for (int i = 0; i < 5; ++i) {
    // The comparison adds 1 only for a picture of 20 x 10 pixels. A wrong picture would leave
    // `arrived` below 5, and the wait below would not be fulfilled.
    TextureUtil::DownloadTextureAsync(server->Url("/20"), TextureUtil::usualTimeout, {},
                                      [&](const Picture& picture) { arrived += picture.Size() == Vec2(20, 10); }, {});
  }
  StepUntil([&] { return arrived == 5; });
  EXPECT_EQ(server->Requests().size(), 1u);
  EXPECT_TRUE(RemotePictures::Ensure().Find(server->Url("/20")));
  // After a restart the game shows the picture from the disk, even if the server can't be reached.
  RemotePictures::Ensure().Forget();
  // The address is copied now, because `server` can't be asked for it after the reset.
  const std::string address = server->Url("/20");
  server.reset();
  TextureUtil::DownloadTextureAsync(address, TextureUtil::usualTimeout, {}, [&](const Picture&) { ++arrived; }, {});
  StepUntil([&] { return arrived == 6; });
}

TEST_F(PicturesTest, WhatIsNoPictureOrNobodyWantsIsNotShown) {
  std::vector<std::string> errors;
  std::stop_source cancelled;
  cancelled.request_stop();
  for (const std::string& address :
       {std::string("file:///etc/passwd"), server->Url("/none"), server->Url("/text"), server->Url("/huge")}) {
    const auto onDone = [&](const Picture&) { ADD_FAILURE() << address; };
    TextureUtil::DownloadTextureAsync(address, TextureUtil::usualTimeout, {}, onDone,
                                      [&](const std::string& message) { errors.push_back(message); });
    // `count` is taken after the asking, so this waits for an error that comes in a later step. It
    // also keeps the errors in the order of the addresses.
    StepUntil([&, count = errors.size()] { return errors.size() > count; });
    // Asks again with a token that was stopped beforehand. Neither callback may run then, not even
    // the one for errors.
    TextureUtil::DownloadTextureAsync(address, TextureUtil::usualTimeout, cancelled.get_token(), onDone,
                                      [&](const std::string& message) { ADD_FAILURE() << message; });
  }
  // Gives the cancelled askings time in which a wrong callback would show itself.
  world.Step(0.1);
  EXPECT_THAT(errors,
              ElementsAre(HasSubstr("Not an HTTP address"), "NotFound", "cant Load Texture", Ne("cant Load Texture")));
  // The requests are one each for `/none`, `/text` and `/huge`. The `file:` address is refused
  // without asking the server, and the four cancelled askings send nothing.
  EXPECT_EQ(server->Requests().size(), 3u);
}

// A row of a list is used again for another entry while its first picture is still loading. The
// late picture for `/30` must not replace what the row was told to show last.
TEST_F(PicturesTest, AReusedRowShowsOnlyItsOwnPicture) {
  RemoteImage& row = MakeImage<RemoteImage>();
  row.placeholder = Picture::FromPixels(1, 1, std::vector<std::uint8_t>(4));
  row.Show(server->Url("/30"));
  Step();
  row.Show(server->Url("/40"));
  // No step has run since the second `Show`, so the row has to go back to its placeholder within
  // the call.
  EXPECT_EQ(row.img->picture, row.placeholder);
  // Goes on until the first download has been stored or the row shows some picture, so that the
  // late arrival really has its chance to disturb the row.
  StepUntil([&] { return RemotePictures::Ensure().Find(server->Url("/30")) || row.img->picture != row.placeholder; });
  StepUntil([&] { return row.img->picture.Size().x == 40; });
  row.Show("");
  EXPECT_EQ(row.img->picture, row.placeholder);
  row.Show(server->Url("/40"));
  EXPECT_EQ(row.img->picture.Size().x, 40);  // the picture appears at once, without a new download
}

TEST_F(PicturesTest, AMarkTurnsUntilItIsKnownThatThereIsNoPicture) {
  RemoteImage& film = MakeImage<RemoteImage>();
  film.placeholder = Picture::FromPixels(1, 1, std::vector<std::uint8_t>(4));
  film.loading = Object::Create("loading");
  film.Show(server->Url("/none"));
  EXPECT_TRUE(film.loading->IsActive());
  // The image is fully transparent while the mark turns. It becomes opaque again even when the
  // download fails, because the placeholder must then be visible.
  EXPECT_EQ(film.img->color.a, 0);
  StepUntil([&] { return !film.loading->IsActive(); });
  EXPECT_EQ(film.img->picture, film.placeholder);
  EXPECT_EQ(film.img->color.a, 1);
}

// The two kinds of image treat a failure differently: `LoadImageUrl` turns to the colour 0, while
// `LoadBanner` keeps the picture it had. Both report the failure.
TEST_F(PicturesTest, ABlackBoxOrTheOldBannerStaysWhenAPictureFails) {
  auto& plain = MakeImage<LoadImageUrl>();
  auto& banner = MakeImage<LoadBanner>();
  banner.Show(server->Url("/50"));
  // The banner needs a picture before the failure, otherwise there would be no old one to keep.
  StepUntil([&] { return banner.img->picture; });
  plain.Show(server->Url("/none"));
  banner.Show(server->Url("/none"));
  StepUntil([&] { return complaints.size() >= 2; });
  EXPECT_EQ(plain.img->color, Color::Hex(0));
  EXPECT_EQ(banner.img->picture.Size().x, 50);
  // Both ask for the same address, and the complaints have to come in the order of asking.
  EXPECT_THAT(complaints, ElementsAre(HasSubstr("LoadImageUrl Err: "), HasSubstr("LoadBanner Err: ")));
}

TEST_F(PicturesTest, MissingContentHasAPictureOfItsOwnUntilTheCacheIsCleared) {
  using Type = VelorCacheManager::ContentType;
  using State = VelorCacheManager::CacheState;
  auto& cache = Object::Create("cache").Add<VelorCacheManager>();
  const Picture notFound = Picture::FromPixels(1, 1, std::vector<std::uint8_t>(4));
  cache.SetNotFoundImages({}, notFound, {});
  std::vector<std::string> done;
  cache.OnDownloadDone.Add([&](const std::string& address) { done.push_back(address); });
  const std::string good = server->Url("/60");
  const std::string bad = server->Url("/none");
  Picture picture;
  // `picture` is filled by the cache, so after a hit it holds the answer to the latest question.
  const auto ask = [&](const std::string& address, Type type) {
    return cache.GetTextureFromCache(address, type, picture);
  };
  EXPECT_EQ(ask("", Type::Image), State::Invalid);
  EXPECT_EQ(ask(good, Type::Image), State::Miss);
  // Asking again while the download is under way is still a miss.
  EXPECT_EQ(ask(good, Type::Image), State::Miss);
  StepUntil([&] { return !done.empty(); });
  EXPECT_EQ(ask(good, Type::Image), State::Hit);
  EXPECT_EQ(picture.Size().x, 60);
  EXPECT_EQ(ask(bad, Type::Video), State::Miss);
  // This wait has to ask the cache again and again, because `OnDownloadDone` isn't called for a
  // failed download. `done` therefore holds only the good address below.
  StepUntil([&] { return ask(bad, Type::Video) == State::Hit; });
  EXPECT_EQ(picture, notFound);
  EXPECT_THAT(done, ElementsAre(good));
  cache.ClearCaches();
  // The remembered failure is gone as well, so the address counts as unknown again instead of
  // giving the picture for missing content.
  EXPECT_EQ(ask(bad, Type::None), State::Miss);
}

TEST(PictureFile, TakesOnlyPicturesOfASensibleSize) {
  const auto png = [](int width, int height) {
    const std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * height * 4, 90);
    return Picture::FromPixels(width, height, pixels).ToPng();
  };
  // A picture that is too wide is made smaller in proportion, not refused: 2880 x 100 becomes 1440
  // x 50, half of each side.
  EXPECT_EQ(DecodeDownloaded(png(2880, 100), "").Size(), Vec2(1440, 50));
  // A small file that claims to be a picture of 60,000 x 60,000 pixels, which would fill the memory. It must be
  // refused.
  std::string bomb = png(1, 1);
  // In a PNG file, 8 bytes of signature, 4 of length and 4 of type come before the width, which
  // therefore starts at byte 16. The 17 bytes replaced are width, height, five bytes of format and
  // the checksum of this header. The suffix `s` keeps the zero bytes, at which a plain literal
  // would end.
  bomb.replace(16, 17, "\0\0\xEA\x01\0\0\xEA\x01\x08\x06\0\0\0\x7D\x5F\xC6\xF3"s);
  // The size stands behind another segment and in a progressive frame (`C2`), so the check has to
  // walk over segments and know more than the basic frame type.
  const std::string jpegBomb = "\xFF\xD8\xFF\xE0\x00\x04xx\xFF\xC2\x00\x11\x08\xEA\x60\xEA\x60\x03 and the rest"s;
  // A PNG file with a part that claims to be longer than the whole file. Without a check, the picture library would
  // never stop reading.
  std::string endless = png(4, 4);
  // The signature and the whole header take 8 + 25 = 33 bytes, so the false part stands directly
  // after the header.
  endless.insert(33, "\x7F\xFF\xFF\xFFtEXtname"s);
  const std::string foreign = "neither a PNG nor a JPEG file";
  const std::pair<std::string, std::string> cases[] = {
      {bomb, "the picture is too large"},
      {jpegBomb, "the picture is too large"},
      {"<svg viewBox=\"0 0 1 1\"/>", foreign},
      {"\xFF\xD8\xFF", foreign},
      {png(9, 9).substr(0, 40), "damaged"},
      {"", foreign},
      {endless, "damaged"},
  };
  for (const auto& [bytes, message] : cases) {
    try {
      DecodeDownloaded(bytes, "");
      // Reached only if the bytes were accepted. It prints their number, because the bytes
      // themselves are not readable.
      ADD_FAILURE() << bytes.size();
    } catch (const Error& error) {
      EXPECT_THAT(error.what(), HasSubstr(message));
    }
  }
}

// Makes a JPEG file that consists of square blocks, each in one shade of grey. `turn` is the mark with which a camera
// tells how it was held.
std::string Jpeg(const std::vector<std::vector<int>>& blocks, char turn = 1) {
  // The first block decides the number of inks. There must be at least one block, and each needs
  // as many values as the first.
  const std::size_t inks = blocks[0].size();
  // The length counts its own two bytes but not the mark before it. Its upper byte is fixed at 0,
  // so the content may have at most 253 bytes.
  const auto segment = [](char name, const std::string& content) {
    return "\xFF"s + name + '\0' + static_cast<char>(content.size() + 2) + content;
  };
  // The picture is one block high, and its width must fit into a single byte: 31 blocks make 248
  // pixels, but 32 would make 256 and be written as 0.
  std::string frame = "\x08\0\x08\0"s + static_cast<char>(blocks.size() * 8) + static_cast<char>(inks);
  std::string scan(1, static_cast<char>(inks));
  for (std::size_t i = 1; i <= inks; ++i) {
    // Every ink has the same resolution, so the blocks of all inks take turns in the data, as the
    // inner loop below writes them.
    frame += static_cast<char>(i) + "\x11\0"s;
    scan += static_cast<char>(i) + "\0"s;
  }
  // Writes the brightness of each block as JPEG files store it: first the number of bits, and then the difference from
  // the block before.
  std::string bits;
  const auto write = [&](int value, int count) {
    for (int i = count - 1; i >= 0; --i) bits += static_cast<char>(value >> i & 1);
  };
  std::vector<int> last(inks);
  for (const std::vector<int>& block : blocks) {
    for (std::size_t i = 0; i < inks; ++i) {
      // With a table of divisors that are all 1, the stored value is eight times the distance from
      // middle grey: 0 gives -1024, and 255 gives 1016. `last` is kept for each ink, because the
      // differences are counted within one ink.
      const int value = (block[i] - 128) * 8, change = value - std::exchange(last[i], value);
      const int length = std::bit_width(static_cast<unsigned>(std::abs(change)));
      write(length, 4);
      // A negative difference is stored less one, in its lowest bits. For the blocks 0 and 255,
      // the changes are -1024 and 2040, both 11 bits long; the first is written as the low 11 bits
      // of -1025, which are 1023.
      write(change < 0 ? change - 1 : change, length);
      // The single bit 0 is the code for the end of a block, so the block has no detail beyond its
      // brightness.
      write(0, 1);
    }
  }
  while (bits.size() % 8 != 0) write(1, 1);
  std::string data;
  for (std::size_t at = 0; at < bits.size(); at += 8) {
    int byte = 0;
    for (std::size_t i = 0; i < 8; ++i) byte = byte * 2 + bits[at + i];
    data += static_cast<char>(byte);
    // A zero must follow each `FF` in the data, or a reader would take it for the start of a mark.
    if (byte == 0xFF) data += '\0';
  }
  // The first `C4` table has twelve codes of four bits, for the lengths 0 to 11, so each code
  // equals its length. This is why `write(length, 4)` is enough above. The second table knows only
  // the one-bit end of a block.
  return "\xFF\xD8"s +
         segment('\xE1', "Exif\0\0II*\0\x08\0\0\0\x01\0\x12\x01\x03\0\x01\0\0\0"s + turn + std::string(7, '\0')) +
         segment('\xDB', '\0' + std::string(64, '\1')) + segment('\xC0', frame) +
         segment('\xC4', "\0\0\0\0\x0C"s + std::string(12, '\0') + "\0\1\2\3\4\5\6\7\x08\x09\x0A\x0B"s) +
         segment('\xC4', "\x10\1"s + std::string(16, '\0')) + segment('\xDA', scan + "\0\x3F\0"s) + data + "\xFF\xD9";
}

TEST(PictureFile, LooksAsItsMakerSawIt) {
  // Gives the width, then the four colour bytes of the first pixel and of the last one. Together
  // they tell how the picture was turned: marks 6 and 8 make the 16 x 8 picture 8 pixels wide.
  const auto corners = [](const std::string& bytes) {
    const Picture picture = DecodeDownloaded(bytes, "");
    const std::vector<std::uint8_t> pixels = picture.Pixels();
    std::vector<int> seen{static_cast<int>(picture.Size().x)};
    for (const std::size_t at : {std::size_t{0}, pixels.size() - 4}) {
      seen.insert(seen.end(), &pixels[at], &pixels[at] + 4);
    }
    return seen;
  };
  // The left half of this picture is dark, and the right half is bright.
  const std::vector<std::vector<int>> night{{0}, {255}};
  const std::pair<int, std::vector<int>> turns[] = {{1, {16, 0, 0, 0, 255, 255, 255, 255, 255}},
                                                    {3, {16, 255, 255, 255, 255, 0, 0, 0, 255}},
                                                    {6, {8, 0, 0, 0, 255, 255, 255, 255, 255}},
                                                    {8, {8, 255, 255, 255, 255, 0, 0, 0, 255}}};
  for (const auto& [turn, seen] : turns) EXPECT_EQ(corners(Jpeg(night, static_cast<char>(turn))), seen) << turn;
  // Four inks are read so that 255 means no ink and 0 means full ink. Only the second and third
  // are printed here, which leaves red.
  EXPECT_THAT(corners(Jpeg({{255, 0, 0, 255}})), ElementsAre(8, 255, 0, 0, 255, 255, 0, 0, 255)) << "printed in red";
  // A grey PNG picture in which one shade is marked as transparent.
  const std::string grey = DecodeBase64(
      "iVBORw0KGgoAAAANSUhEUgAAAAMAAAABCAAAAAA+i0toAAAAAnRSTlMAWv0tddIAAAAMSURBVHicY2CIOgEAAYABI3ggx0EAAAAASUVORK5CYII=");
  const std::vector<std::uint8_t> pixels = DecodeDownloaded(grey, "").Pixels();
  // The middle pixel is the transparent one. Its colour can't be seen, so any value will do.
  EXPECT_THAT(pixels, ElementsAre(0, 0, 0, 255, testing::_, testing::_, testing::_, 0, 200, 200, 200, 255));
}

TEST(PictureFolder, KeepsTheNewestWithinItsLimit) {
  const std::string path = testing::TempDir() + "pictures-" + NewRandomId();
  {
    PictureFolder folder(path, 1000);
    // Twenty files of 90 bytes make 1800 bytes, so the folder has to drop old ones to stay within
    // 1000. The short sleep gives the files different times, by which the newest can be told.
    for (int i = 0; i < 20; ++i) {
      folder.Write("http://a/" + std::to_string(i), std::string(90, 'x'));
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_FALSE(folder.Read("http://a/0"));
    EXPECT_TRUE(folder.Read("http://a/19")->isFresh);
  }
  std::uintmax_t size = 0;
  for (const auto& file : std::filesystem::directory_iterator(path)) {
    size += file.file_size();
    // Makes each file look two days old. The picture must still be found afterwards, but no longer
    // count as fresh.
    std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now() - std::chrono::hours(48));
  }
  EXPECT_LE(size, 1000u);
  EXPECT_FALSE(PictureFolder(path).Read("http://a/19")->isFresh);
  std::filesystem::remove_all(path);
}

}  // namespace
}  // namespace veloria
