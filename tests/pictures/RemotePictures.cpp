/*
 * Follows pictures from their address to the place where they are shown, by way of the download,
 * the decoder, the memory and the folder on disk. Answers arrive while the world is stepped, so
 * the tests ask first and then step until something has changed. The number of requests at the
 * test server tells a shared or refused picture from one that was fetched. The decoder and the
 * folder are also tested directly, without a server.
 */
#include "pictures/RemotePictures.h"

#include "pictures/PictureFile.h"
#include "pictures/PictureFolder.h"
#include "pictures/VelorCacheManager.h"
#include "tests/pictures/Fixture.h"

namespace veloria {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Ne;

TEST_F(PicturesTest, ManyAskersShareOneDownload) {
  int arrived = 0;
  // All five ask before the first step, so none of them can find a finished picture. An arrival
  // counts if the size is right.
  for (int i = 0; i < 5; ++i) {
    TextureUtil::DownloadTextureAsync(server->Url("/20"), TextureUtil::usualTimeout, {},
                                      [&](const Picture& picture) { arrived += picture.Size() == Vec2(20, 10); }, {});
  }
  StepUntil([&] { return arrived == 5; });
  EXPECT_EQ(server->Requests().size(), 1u);
  EXPECT_TRUE(RemotePictures::Ensure().Find(server->Url("/20")));
  // The next start finds it on disk, also when the server is gone.
  RemotePictures::Ensure().Forget();
  // Noted while the server can still tell it. Since Forget has emptied the memory, the disk alone
  // can answer the next call.
  const std::string address = server->Url("/20");
  server.reset();
  TextureUtil::DownloadTextureAsync(address, TextureUtil::usualTimeout, {}, [&](const Picture&) { ++arrived; }, {});
  StepUntil([&] { return arrived == 6; });
}

TEST_F(PicturesTest, WhatIsNoPictureOrNobodyWantsIsNotShown) {
  std::vector<std::string> errors;
  std::stop_source cancelled;
  // Stopped before anything is asked, so that of the cancelled calls neither callback may run.
  cancelled.request_stop();
  for (const std::string& address :
       {std::string("file:///etc/passwd"), server->Url("/none"), server->Url("/text"), server->Url("/huge")}) {
    const auto onDone = [&](const Picture&) { ADD_FAILURE() << address; };
    TextureUtil::DownloadTextureAsync(address, TextureUtil::usualTimeout, {}, onDone,
                                      [&](const std::string& message) { errors.push_back(message); });
    // The old number of errors is kept in the capture. Waiting for one more before the next
    // address makes the order of the messages certain.
    StepUntil([&, count = errors.size()] { return errors.size() > count; });
    TextureUtil::DownloadTextureAsync(address, TextureUtil::usualTimeout, cancelled.get_token(), onDone,
                                      [&](const std::string& message) { ADD_FAILURE() << message; });
  }
  // Gives a cancelled call one more chance to report something it shouldn't.
  world.Step(0.1);
  EXPECT_THAT(errors,
              ElementsAre(HasSubstr("Not an HTTP address"), "NotFound", "cant Load Texture", Ne("cant Load Texture")));
  // Four addresses, but the one that isn't HTTP is turned down before it reaches the server, and
  // the cancelled calls add nothing.
  EXPECT_EQ(server->Requests().size(), 3u);
}

TEST_F(PicturesTest, AReusedRowShowsOnlyItsOwnPicture) {
  RemoteImage& row = MakeImage<RemoteImage>();
  row.placeholder = Picture::FromPixels(1, 1, std::vector<std::uint8_t>(4));
  row.Show(server->Url("/30"));
  // Lets the first download get under way before the row is given to another picture.
  Step();
  row.Show(server->Url("/40"));
  EXPECT_EQ(row.img->picture, row.placeholder);
  // Goes on when /30 is in the memory or when the row has changed, because either download may be
  // done first.
  StepUntil([&] { return RemotePictures::Ensure().Find(server->Url("/30")) || row.img->picture != row.placeholder; });
  StepUntil([&] { return row.img->picture.Size().x == 40; });
  row.Show("");
  EXPECT_EQ(row.img->picture, row.placeholder);
  row.Show(server->Url("/40"));
  // There is no step in between, so the picture can't have come by a new download.
  EXPECT_EQ(row.img->picture.Size().x, 40);  // at once
}

TEST_F(PicturesTest, ABlackBoxOrTheOldBannerStaysWhenAPictureFails) {
  auto& plain = MakeImage<LoadImageUrl>();
  auto& banner = MakeImage<LoadBanner>();
  // The banner needs a good picture first, or there would be no old one to stay.
  banner.Show(server->Url("/50"));
  StepUntil([&] { return banner.img->picture; });
  plain.Show(server->Url("/none"));
  banner.Show(server->Url("/none"));
  StepUntil([&] { return complaints.size() >= 2; });
  EXPECT_EQ(plain.img->color, Color::Hex(0));
  EXPECT_EQ(banner.img->picture.Size().x, 50);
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
  // The answer tells the state; the picture itself comes back through the reference.
  const auto ask = [&](const std::string& address, Type type) {
    return cache.GetTextureFromCache(address, type, picture);
  };
  EXPECT_EQ(ask("", Type::Image), State::Invalid);
  EXPECT_EQ(ask(good, Type::Image), State::Miss);
  // The second question comes while the download is under way and is still a miss. That done names
  // the address once, further down, shows that asking twice reports it once.
  EXPECT_EQ(ask(good, Type::Image), State::Miss);
  StepUntil([&] { return !done.empty(); });
  EXPECT_EQ(ask(good, Type::Image), State::Hit);
  EXPECT_EQ(picture.Size().x, 60);
  EXPECT_EQ(ask(bad, Type::Video), State::Miss);
  // A failed address turns into a hit that carries the picture set for videos. It isn't reported
  // as done, so the list below holds the good address alone.
  StepUntil([&] { return ask(bad, Type::Video) == State::Hit; });
  EXPECT_EQ(picture, notFound);
  EXPECT_THAT(done, ElementsAre(good));
  cache.ClearCaches();
  EXPECT_EQ(ask(bad, Type::None), State::Miss);
}

TEST(PictureFile, TakesOnlyPicturesOfASensibleSize) {
  const auto png = [](int width, int height) {
    const std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * height * 4, 90);
    return Picture::FromPixels(width, height, pixels).ToPng();
  };
  // Both sides are halved, which keeps the proportions.
  EXPECT_EQ(DecodeDownloaded(png(2880, 100), "").Size(), Vec2(1440, 50));
  // A few bytes that claim to be 60,000 x 60,000 pixels.
  std::string bomb = png(1, 1);
  // Alters the third of the four bytes of width and of height, so 1 becomes 0xEA01, or 59,905. The
  // header's checksum no longer fits, yet the complaint has to be about the size, which must
  // therefore be looked at first.
  bomb[18] = bomb[22] = static_cast<char>(0xEA);
  // The s at the end matters: as a plain C string it would stop at the first zero byte.
  const std::string jpegBomb = "\xFF\xD8\xFF\xE0\x00\x04xx\xFF\xC2\x00\x11\x08\xEA\x60\xEA\x60\x03 and the rest"s;
  // Its first part claims to be longer than all the rest: the library would read it for ever.
  std::string endless = png(4, 4);
  // 33 is the 8 bytes of the signature plus the 25 of the header part, so the new part comes right
  // after the header.
  endless.insert(33, "\x7F\xFF\xFF\xFFtEXtname"s);
  const std::string foreign = "neither a PNG nor a JPEG file";
  // A PNG broken off after 40 bytes is known as one and called cut off; the first three bytes of a
  // JPEG are too few to be taken for a picture.
  const std::pair<std::string, std::string> cases[] = {
      {bomb, "the picture is too large"},
      {jpegBomb, "the picture is too large"},
      {"<svg viewBox=\"0 0 1 1\"/>", foreign},
      {"\xFF\xD8\xFF", foreign},
      {png(9, 9).substr(0, 40), "cut off"},
      {"", foreign},
      {endless, "cut off"},
  };
  for (const auto& [bytes, message] : cases) {
    try {
      DecodeDownloaded(bytes, "");
      ADD_FAILURE() << bytes.size();
    } catch (const Error& error) {
      EXPECT_THAT(error.what(), HasSubstr(message));
    }
  }
}

TEST(PictureFolder, KeepsTheNewestWithinItsLimit) {
  const std::string path = testing::TempDir() + "pictures-" + NewRandomId();
  {
    PictureFolder folder(path, 1000);
    // Twenty texts of 90 bytes make 1,800, and at most eleven of them fit into 1,000. The short
    // sleep gives the files different times, without which the newest couldn't be told.
    for (int i = 0; i < 20; ++i) {
      folder.Write("http://a/" + std::to_string(i), std::string(90, 'x'));
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    EXPECT_FALSE(folder.Read("http://a/0"));
    EXPECT_TRUE(folder.Read("http://a/19")->isFresh);
  }
  // The folder is gone by now, so the files are measured as it left them.
  std::uintmax_t size = 0;
  for (const auto& file : std::filesystem::directory_iterator(path)) {
    size += file.file_size();
    std::filesystem::last_write_time(file, std::filesystem::file_time_type::clock::now() - std::chrono::hours(48));
  }
  EXPECT_LE(size, 1000u);
  // Setting the file's time back by 48 hours makes the picture stale but not unreadable. A new
  // folder object has just that time to judge by.
  EXPECT_FALSE(PictureFolder(path).Read("http://a/19")->isFresh);
  std::filesystem::remove_all(path);
}

}  // namespace
}  // namespace veloria
