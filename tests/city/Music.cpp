/*
 * Opens cities from responses built in memory and checks what is heard as songs start, end, fail
 * or are cut off by closing the city. Themes are read from the main music source, songs and
 * previews from the helper's address, loop flag and loading flag. Further tests check which
 * currencies pay for a song and when a row offers its buy button.
 */
#include "city/CityManager.h"
#include "city/music/CityMusic.h"
#include "city/music/CityMusicLists.h"
#include "player/economy/Economy.h"
#include "tests/MainScene.h"
#include "ui/sound/AudioManager.h"

namespace veloria {
namespace {

class CityMusicTest : public MainScene {
 protected:
  // The song travels as text in the city's metadata, so Open(3) sends {"music_id":3}. With -1 the
  // tests expect the city theme instead of a song.
  void Open(int song, bool isVisitor = false) {
    CityMapResponse response;
    response.clientData.id = "owner";
    response.city.emplace();
    response.city->id = 41;
    response.city->metaDataStr = R"({"music_id":)" + std::to_string(song) + "}";
    response.cityIds = {41};
    CityManager::instance->OpenCity(response, isVisitor);
  }
  static std::pair<Sound, float> Heard() {
    const AudioSource& source = AudioManager::instance->mainMusicAudioSource();
    return {source.clip, source.volume};
  }
  static MusicPlayerHelper& Player() { return *CityMusic::instance->musicPlayerHelper; }
};

TEST_F(CityMusicTest, OneSourcePlaysThemesSongsAndPreviews) {
  const auto menu = std::pair(AudioManager::instance->defaultMainMusic, 0.15f);
  const auto theme = std::pair(AudioManager::instance->cityMainMusic, 0.75f);
  EXPECT_EQ(Heard(), menu);
  Open(-1);
  EXPECT_EQ(Heard(), theme);
  CityMusic::instance->PlayMusic(2, true);
  EXPECT_THAT(Player().audioUrl, testing::HasSubstr("nightingale-preview"));
  EXPECT_FALSE(Player().loop);
  CityMusic::instance->StopMusicPreView();
  EXPECT_EQ(Heard(), theme);

  Open(3);
  const auto playsOwnSong = [] { return Player().audioUrl.ends_with("harbour.mp3") && Player().loop; };
  EXPECT_TRUE(playsOwnSong());
  CityMusic::instance->PlayMusic(2, true);
  EXPECT_FALSE(playsOwnSong());
  // The test raises the end of the preview itself, so nothing has to play through. The city's
  // looping song must then replace the preview.
  Player().OnEnded.Invoke();
  EXPECT_TRUE(playsOwnSong());
  Player().OnError.Invoke("");
  EXPECT_EQ(Heard(), theme) << "its own song doesn't come";
  CityManager::instance->randomCityHelper.isRandomCity = true;
  Open(4, true);
  EXPECT_THAT(Player().audioUrl, testing::HasSubstr("gilan-preview"));
  EXPECT_TRUE(Player().loop) << "who strolls by hears the preview go round";
  // The city has to be closed while the song is still loading, or the check for a late arrival
  // below would prove nothing.
  EXPECT_TRUE(Player().isLoading);

  CityManager::instance->OnClickCloseCityFromVisitor();
  EXPECT_FALSE(Player().isLoading) << "what comes too late stays silent";
  EXPECT_EQ(Heard(), menu);
}

TEST_F(CityMusicTest, OnlyCurrenciesThatCoverThePriceBuyASong) {
  Economy::SetCoin(100);
  Economy::SetTicket(30);
  Economy::SetTicketDonate(10);
  // All cases draw on the same balances, so a refused purchase must take nothing: 100 - 60 leaves
  // 40 coins, 30 - 30 leaves 0 tickets and 10 - 4 leaves 6 donated ones. Without a currency even a
  // price of 0 is refused.
  const std::tuple<SouvenirPriceType, int, bool> cases[] = {
      {SouvenirPriceType::Coin, 101, false},        {SouvenirPriceType::Coin, 60, true},
      {SouvenirPriceType::Ticket, 31, false},       {SouvenirPriceType::Ticket, 30, true},
      {SouvenirPriceType::DonateTicket, 11, false}, {SouvenirPriceType::DonateTicket, 4, true},
      {SouvenirPriceType::DonateCoin, 1, false},    {SouvenirPriceType::None, 0, false}};
  for (const auto& [currency, price, isPaid] : cases) {
    EXPECT_EQ(CityMusic::TryBuyThisMusic({.id = 2, .price = price, .priceType = currency}), isPaid)
        << static_cast<int>(currency) << " " << price;
  }
  EXPECT_EQ(std::tuple(Economy::Coin(), Economy::Ticket(), Economy::TicketDonate()), std::tuple(40, 0, 6));
}

TEST_F(CityMusicTest, WhatIsNotForSaleHasNoPrice) {
  Open(-1);
  auto& row = Instantiate("city/song", &Ui().GetObject()).Get<CityMusicsCellViewRow>();
  for (const auto& [currency, isForSale] :
       {std::pair(SouvenirPriceType::Coin, true), {SouvenirPriceType::None, false}}) {
    // The same row is filled twice, so the second call must also hide the button that the first
    // one has shown.
    row.SetData({.id = 99, .price = 500, .priceType = currency});
    EXPECT_EQ(row.buyButtonObj->IsActive(), isForSale);
  }
}

}  // namespace
}  // namespace veloria
