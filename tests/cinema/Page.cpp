/*
 * Drives the cinema page against a scripted backend and checks its loading, gestures, carousel,
 * film sound and table previews. The fixture's answer is what the backend replies, so a test sets
 * it before the step that sends a request. Requests are counted from the start of a test, and
 * waiting for a total is how a test knows that a reply has been handled. Tests that need the page
 * call Open first, because the page pointer is null until then. Delays pass in game time, which
 * the tests move on themselves.
 */
#include "base/OutsideWork.h"
#include "chat/voice/VoicePlayer.h"
#include "cinema/CinemaManager.h"
#include "cinema/CinemaPage.h"
#include "cinema/DoubleClickDetector.h"
#include "cinema/carousel/CinemaSnapScroll.h"
#include "cinema/carousel/PreviewHelper.h"
#include "cinema/carousel/PreviewModeHelper.h"
#include "cinema/live/CinemaRandomRoomHelper.h"
#include "cinema/rows/CinemaContentController.h"
#include "cinema/rows/CinemaMapCellView.h"
#include "cinema/viewers/ImageHelper.h"
#include "engine/draw/Image.h"
#include "engine/sound/Microphone.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Button.h"
#include "engine/ui/Translation.h"
#include "net/voice/AudioUtil.h"
#include "services/settings/GameSettings.h"
#include "tests/MainScene.h"
#include "tests/rooms/tablelist/Rooms.h"
#include "tests/social/Backend.h"
#include "tests/ui/pictures/SmallFilm.h"
#include "ui/language/LanguageManager.h"
#include "ui/seats/BasePlayer.h"

namespace veloria {
namespace {

// The row Mixed has four items of three content types, of which the row test expects three to be
// kept. The addresses under preview lead to no real server, so the carousel cards have no banner
// to load.
constexpr const char* feed = R"({
  "preview": {"contents": [{"id": 1, "content_type": 1, "content_url": "http://nowhere.example/a.JPG"},
                           {"id": 2, "content_type": 1, "content_url": "http://nowhere.example/b"}]},
  "contents": [{"title_en": "Mixed", "contents": [{"id": 5, "content_type": 2}, {"id": 6, "content_type": 4},
                                                  {"id": 7, "content_type": 1}, {"id": 8, "content_type": 2}]},
               {"title_en": "Two", "contents": [{"id": 9, "content_type": 2}]},
               {"title_en": "Three", "contents": [{"id": 10, "content_type": 2}]},
               {"title_en": "Four", "contents": [{"id": 11, "content_type": 2}]}]})";

class CinemaTest : public WithBackend {
 protected:
  static CinemaManager& Cinema() { return *CinemaManager::instance; }
  static bool IsDoorOpen() { return Cinema().cinemaButton->interactable; }
  std::ptrdiff_t Asked() const { return Count("velor_cinema_action"); }

  // Runs the game until it has sent this many requests and handled all answers.
  void AwaitAnswers(std::ptrdiff_t asked) {
    // The count rises when a request is sent, not when its answer has been handled, so both
    // conditions are needed. The number is a total for the whole test, not an increase. A failed
    // assertion here leaves just this helper, and the calling test goes on.
    ASSERT_TRUE(StepUntil([&] { return Asked() >= asked && !OutsideWork::IsAwaited(); }));
    Run(0.1);
  }
  void Open() {
    answer = feed;
    Cinema().Init();
    // The door opens only after a feed has been read, so the panel can't be opened right after
    // Init.
    ASSERT_TRUE(StepUntil(IsDoorOpen));
    Cinema().OpenCinemaPanel();
    Run(0.5);
    page = world.All<CinemaPage>().at(0);
    AwaitAnswers(2);
  }
  // Presses at the object's position, moves in five equal steps and lets go. A way of {10, 300}
  // gives steps of {2, 60}, each followed by 0.05 seconds, so the page sees a movement over time
  // and not one jump.
  void Drag(const Object& from, Vec2 way) {
    const Vec2 start = from.Position().Xy();
    input.Add({.kind = RawInput::Kind::PointerDown, .position = start});
    for (int i = 1; i <= 5; ++i) {
      input.Add({.kind = RawInput::Kind::PointerMove, .position = start + way * (static_cast<float>(i) / 5)});
      Run(0.05);
    }
    input.Add({.kind = RawInput::Kind::PointerUp, .position = start + way});
    Run(0.05);
  }
  CinemaPage* page = nullptr;
};

TEST_F(CinemaTest, ItsDoorsAreDeadWithoutAFeed) {
  // The value of data is itself JSON written as a string, hence the escaped quotes. A status that
  // isn't a number keeps the cinema closed, and Init then sends no request. The settings must be
  // read again after each change, before Init uses them.
  Preferences::SetString("appConfig", R"({"data": "{\"cinema_status\": \"soon\"}"})");
  GameSettings::Read();
  Cinema().Init();
  Run(0.2);
  EXPECT_FALSE(IsDoorOpen());
  EXPECT_EQ(Asked(), 0);

  Preferences::SetString("appConfig", R"({"data": "{\"cinema_status\": 1}"})");
  GameSettings::Read();
  answer = "no feed";
  Cinema().Init();
  AwaitAnswers(1);
  EXPECT_FALSE(IsDoorOpen());
  answer = feed;
  Cinema().GetData(false);
  AwaitAnswers(2);
  EXPECT_TRUE(IsDoorOpen());
  // If the server's new list of films and news can't be read, the page still shows the old one, even on the next day.
  answer = "no feed";
  Cinema().GetData(false);
  AwaitAnswers(3);
  EXPECT_TRUE(IsDoorOpen());
  Cinema().Init();
  AwaitAnswers(4);
  EXPECT_TRUE(IsDoorOpen());
}

TEST_F(CinemaTest, IsReadAnewWhenItIsPulledFarEnoughAndNotTooOften) {
  Open();
  Run(10);
  // Waits for three requests: one of them is a request that failed when the game started, and is repeated now.
  AwaitAnswers(3);
  const std::ptrdiff_t asked = Asked();
  // Positive y points up, so the negative way pulls the page down. The result is the number of
  // requests since asked was taken, not those of this pull alone.
  const auto pull = [&](float way) {
    Drag(*page->contents->Find("title"), {0, -way});
    Run(1);
    return Asked() - asked;
  };
  EXPECT_EQ(pull(60), 0);
  pull(600);
  AwaitAnswers(asked + 1);
  pull(600);
  // The second long pull follows the first too soon and sends nothing, so the total stays one
  // above the start.
  EXPECT_EQ(Asked(), asked + 1);
  // The cinema sends requests to the server only while its page is open.
  Run(11);
  page->GetObject().SetActive(false);
  const std::ptrdiff_t askedOpen = Asked();
  Cinema().Refresh(false);
  Run(0.5);
  EXPECT_EQ(Asked(), askedOpen);
  // When the player changes the language, the cinema loads its films again, because each language has its own.
  LanguageManager::instance->ChangeLanguage();
  AwaitAnswers(askedOpen + 1);
}

TEST_F(CinemaTest, ARowShowsFilmsAndNewsAndLeavesUprightDragsToThePage) {
  Open();
  auto& row = *page->contents->AllBelow<CinemaContentController>().at(0);
  ASSERT_EQ(row.GetData().size(), 3u);
  const std::vector<ListCell*> cells = row.List().Cells();
  // The second cell holds a news item and the first a film, and news gets the wider cell.
  EXPECT_GT(cells.at(1)->GetObject().Size().x, cells.at(0)->GetObject().Size().x);
  const float before = page->scroll->NormalizedPosition().y;
  Drag(row.GetObject(), {10, 300});
  EXPECT_LT(page->scroll->NormalizedPosition().y, before);
  EXPECT_EQ(row.List().Position(), 0);
  // Lets the page come to rest after the first drag. Otherwise it could still be gliding, and the
  // exact comparison with its position at the end would fail even if the sideways drag left it
  // alone.
  Run(2);
  const float after = page->scroll->NormalizedPosition().y;
  Drag(row.GetObject(), {200, 10});
  EXPECT_GT(row.List().Position(), 0);
  EXPECT_EQ(page->scroll->NormalizedPosition().y, after);
}

TEST_F(CinemaTest, GamesWithASingleMapShareALine) {
  Open();
  const auto show = [&](const std::string& running) {
    const std::ptrdiff_t asked = Asked();
    // Inserting at 1 puts the new field right behind the opening brace, so the rest of the feed
    // stays as it is.
    answer = std::string(feed).insert(1, R"("new_visitors_game_modes": )" + running + ",");
    Cinema().GetData(false);
    AwaitAnswers(asked + 1);
    Run(0.1);
    std::map<std::string, Vec2> places;
    for (const CinemaMapCellView* map : page->contents->AllBelow<CinemaMapCellView>()) {
      // Hidden cells are left out, because a map cell can exist without being shown. The key is
      // the English name of the map, which can differ from its name in the feed: NileRiver is
      // found as Nile.
      if (map->GetObject().IsShown()) places[map->name->en] = map->GetObject().Position().Xy();
    }
    return places;
  };
  auto places = show(R"({"1": [{"0": "Damavand"}], "4": [{"0": "Andes"}], "5": [{"0": "NileRiver"}]})");
  // The size is checked before the places are compared, because looking up a missing name would
  // add it at zero, and two missing maps would then seem to share a line.
  ASSERT_EQ(places.size(), 3u);
  EXPECT_EQ(places["Nile"].y, places["Andes"].y);
  EXPECT_LT(places["Damavand"].y, places["Andes"].y);
  places = show(R"({"1": [{"0": "Damavand"}], "4": [{"0": "Andes"}, {"0": "Alps"}]})");
  ASSERT_EQ(places.size(), 3u);
  EXPECT_EQ(places["Andes"].y, places["Alps"].y);
  // A larger y is higher on the page. Here game 4 has two maps and game 1 has one, so Damavand
  // moves above them, whereas before it was below the other two.
  EXPECT_GT(places["Damavand"].y, places["Andes"].y);
}

TEST_F(CinemaTest, TheCarouselGoesOnByItselfAndLeavesOutAHiddenAdvert) {
  Open();
  const CinemaSnapScroll& carousel = *CinemaSnapScroll::instance;
  Object& advert = page->carousel->advert->GetObject();
  advert.SetActive(false);
  ASSERT_EQ(carousel.children.size(), 2u);
  // If the address of a news item's picture doesn't end like the name of a picture file, the page shows a general
  // picture instead.
  for (const Ref<Object>& card : carousel.children) {
    EXPECT_EQ(card->FindBelow<RawImage>()->texture, Picture::Named("missing/news"));
  }
  // Looks once a second for eight seconds. Both cards must have had their turn, and index 2, which
  // would be the advert, must not turn up while it is hidden.
  std::set<int> seen;
  for (int i = 0; i < 8; ++i) {
    Run(1);
    seen.insert(carousel.ActiveIndex());
  }
  EXPECT_EQ(seen, (std::set{0, 1}));
  advert.SetActive(true);
  ASSERT_EQ(carousel.children.size(), 3u);
  EXPECT_EQ(carousel.children[2], Ref<Object>(advert));
}

TEST_F(CinemaTest, ABannerThatFailedIsAskedForAgainWhenItIsNextShownOrTheFeedIsRead) {
  Open();
  Object& card = *CinemaSnapScroll::instance->children.at(0);
  // The two actions are typed as std::function because the list in the loop needs one common type,
  // and each lambda has its own.
  const std::function<void()> read = [&] {
    card.Get<PreviewHelper>().Init({.id = 3, .contentURL = server.Url("/banner.png")});
  };
  const std::function<void()> showAgain = [&] {
    card.SetActive(false);
    card.SetActive(true);
  };
  std::ptrdiff_t asked = 0;
  for (const auto& ask : {read, showAgain, read}) {
    ask();
    ++asked;
    // Waits until the failure has been handled before asking again. The count must be exact, so
    // each of the three actions has to send one request, even for an address that has failed
    // before.
    ASSERT_TRUE(StepUntil([&] { return Count("banner") == asked && !OutsideWork::IsAwaited(); })) << asked;
    Run(0.1);
  }
}

TEST_F(CinemaTest, AThrownCarouselComesToRestOnACard) {
  Open();
  page->carousel->advert->GetObject().SetActive(false);
  CinemaSnapScroll& carousel = *CinemaSnapScroll::instance;
  // The active card is looked up at each call, because the throw can change which one it is.
  const auto distance = [&] {
    const Ref<Object>& present = carousel.children.at(static_cast<std::size_t>(carousel.ActiveIndex()));
    return carousel.DistanceFromSnapTarget(*present);
  };
  Run(0.5);
  ASSERT_LT(distance(), 1);
  carousel.scrollRect->velocity = {1500, 0};
  // The throw first runs freely: after 0.2 seconds the card is still over 50 away. By 0.35 seconds
  // the speed has been taken away, and by 0.95 the card has slid into place.
  carousel.TrySnapChild();
  Run(0.2);
  EXPECT_GT(distance(), 50);
  Run(0.15);
  EXPECT_EQ(carousel.scrollRect->velocity, Vec2());
  Run(0.6);
  EXPECT_LT(distance(), 1);
}

TEST_F(CinemaTest, TheCarouselKeepsItsPlaceInAPageThatIsScrolledMeanwhile) {
  Open();
  Object& cards = *CinemaSnapScroll::instance->scrollRect->content;
  Object& rows = *cards.Parent()->Parent()->Parent();
  // This position is relative to the parent, so scrolling the page by 40 times 10 must not change
  // it. A carousel that mixed page and own coordinates while moving to the next card would drift
  // by far more than 0.5.
  const float place = cards.AnchoredPosition().y;
  // Scrolls the page for four seconds, in which the row of news moves on to its next card by itself.
  for (int i = 0; i < 40; ++i) {
    rows.SetAnchoredPosition(rows.AnchoredPosition() + Vec2{0, 10});
    Run(0.1);
  }
  EXPECT_NEAR(cards.AnchoredPosition().y, place, 0.5);
}

TEST_F(CinemaTest, EachFilmHasItsSoundAndAPictureIsShownWhole) {
  const FilmBytes film = smallfilm::Make(".webm", 0, 2);
  const std::string wide = Picture::FromPixels(200, 100, std::vector<std::uint8_t>(200 * 100 * 4, 200)).ToPng();
  // The handler holds the film and the picture by reference, so both are declared before the
  // server and outlive it.
  ScriptedServer files([&](const auto& request, auto& line) {
    if (request.path == "/film") return smallfilm::Answer(request, line, *film);
    line.Answer(request.path == "/wide.png" ? 200 : 404, wide);
  });
  Mixer::Get().SetGroupVolume(SoundGroup::Effects, -80);
  std::atomic<float> loudest = 0;
  Mixer::Get().SetListener([&](std::span<const float> heard) {
    // An empty block has no largest element, and reading one would be undefined behaviour.
    if (!heard.empty()) loudest = std::max(loudest.load(), *std::ranges::max_element(heard));
  });
  using Kind = models::VelorCinemaContentType;
  VoicePlayer& voices = *VoicePlayer::instance;
  voices.Keep("voice", AudioUtil::ToMp3Data(std::vector<float>(Microphone::rate), 1, Microphone::rate, 48));
  ASSERT_TRUE(StepUntil([&] { return voices.StateOf("voice") == VoicePlayer::State::Ready; }));
  for (const int id : {41, 42}) {
    voices.Play("voice");
    // Without this reset the second film would pass on the sound of the first.
    loudest = 0;
    Cinema().Show({.id = id, .contentURL = files.Url("/film"), .contentType = Kind::Video});
    EXPECT_EQ(voices.StateOf("voice"), VoicePlayer::State::Ready) << "nobody speaks over a film";
    ASSERT_TRUE(StepUntil([&] {
      // The mixer is moved on by hand here, so that the film's sound reaches the listener while
      // the test waits.
      Mixer::Get().Advance(0.01);
      return loudest > 0.1f;
    }));
    Ui().GoBack();
  }
  // The listener refers to a local variable, so it is taken off before the test ends.
  Mixer::Get().SetListener({});

  Cinema().Show({.contentURL = files.Url("/wide.png"), .contentType = Kind::Image});
  const ImageHelper& viewer = *world.All<ImageHelper>().at(0);
  ASSERT_TRUE(StepUntil([&] { return viewer.picture->IsShown(); }));
  // The picture of 200 by 100 is enlarged 3.6 times on both sides, which keeps its shape.
  EXPECT_EQ(viewer.picture->GetObject().Size(), Vec2(720, 360));
  EXPECT_EQ(viewer.picture->color, Color());
  Cinema().Show({.contentURL = files.Url("/missing.png"), .contentType = Kind::Image});
  ASSERT_TRUE(StepUntil([&] { return !viewer.IsShown(); }));
}

TEST_F(CinemaTest, TwoQuickTapsAreADoubleTap) {
  Object& object = Object::Create("picture");
  auto& detector = object.Add<DoubleClickDetector>();
  int count = 0;
  detector.onDoubleClick.Add(detector, [&] { ++count; });
  // Each pair holds the pause before a tap and the count expected after it. The third tap comes
  // only 0.3 seconds after the second, yet three taps make one double tap and not two.
  for (const auto& [pause, expected] : {std::pair(1.0, 0), std::pair(0.25, 1), std::pair(0.3, 1)}) {
    Run(pause);
    detector.OnTap({});
    EXPECT_EQ(count, expected) << pause;
  }
}

TEST_F(CinemaTest, ARunningTableIsPresentedPairByPair) {
  Object& object = Object::Create("versus");
  auto& helper = object.Add<CinemaRandomRoomHelper>();
  const auto part = [&](const char* name) -> Object& { return Object::Create(name, &object); };
  helper.seats = part("seats");
  helper.vs = part("vs");
  helper.first = part("first").Add<BasePlayer>();
  helper.second = part("second").Add<BasePlayer>();
  int ends = 0;
  helper.Init(SomeRoom("four", models::RoomState::Started, {"a", "b", "c", "d"}), [&] { ++ends; });
  EXPECT_EQ(helper.first->playerId + helper.second->playerId, "ab");
  EXPECT_FALSE(helper.vs->IsActive());
  // The preview changes about every two seconds. The extra 0.1 keeps this check and the later
  // ones, at 4.1 and 6.1 seconds, clear of the moment of change.
  Run(2.1);
  EXPECT_TRUE(helper.vs->IsActive());
  EXPECT_FALSE(helper.seats->IsActive());
  Run(2);
  EXPECT_EQ(helper.first->playerId + helper.second->playerId, "cd");
  EXPECT_EQ(ends, 0);
  Run(2);
  EXPECT_EQ(ends, 1);
  // The preview of a running table shows its players in pairs, one pair after the other. If there are only two players,
  // it ends after the first pair.
  helper.Init(SomeRoom("two", models::RoomState::Started, {"a", "b"}), [&] { ++ends; });
  Run(2.1);
  EXPECT_EQ(ends, 2);
}

}  // namespace
}  // namespace veloria
