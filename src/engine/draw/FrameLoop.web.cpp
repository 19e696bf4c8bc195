#include "engine/draw/FrameLoop.h"

#include <SDL2/SDL.h>
#include <emscripten/emscripten.h>
#include <emscripten/eventloop.h>
#include <emscripten/html5.h>

#include <algorithm>

#include "base/LongestWork.h"
#include "engine/DescribeAhead.h"
#include "engine/World.h"
#include "engine/platform/Preferences.h"
#include "engine/sound/Mixer.h"
#include "engine/ui/Button.h"

namespace veloria {

namespace {

// While the game starts, the page shows its cover. The game's own pictures are drawn only when the cover is about to
// go.
bool isCovered = true;
bool isDrawn = false;

// For how long a frame may read pictures and answers that have come.
constexpr std::chrono::milliseconds longestWork{10};

// For how many milliseconds a frame may render new drawings.
constexpr double usualRendering = 12;
double rendering = usualRendering;

// Ends the game as far as a page can do that. What the player has is kept, and nothing moves from now on. `isWanted`
// tells that another window goes on with the game.
void EndGame(World& world, bool isWanted) {
  world.Quit();
  Preferences::Save();
  Mixer::Get().Close();
  EM_ASM({ Module['onEnd'] ?.($0); }, isWanted);
}

// The frames of a page. The browser calls each one when its display is ready, or after a while if the game rests.
class Frames {
 public:
  Frames(World& world, std::function<Pace()> run) : world_(world), run_(std::move(run)) {}

  void Begin() {
    world_.queue.WakeBy([this] { Wake(); });
    SDL_AddEventWatch(
        [](void* frames, SDL_Event*) {
          static_cast<Frames*>(frames)->Wake();
          return 0;
        },
        this);
    emscripten_runtime_keepalive_push();
    AskForNext();
  }

  // Answers a touch at once, with a frame of its own. It may have to build a page, whose drawings are left to the next
  // frames.
  void Answer() {
    if (world_.HasQuit()) return;
    const double usual = std::exchange(rendering, 0);
    RunFrame();
    rendering = usual;
  }

 private:
  Pace RunFrame() {
    const Pace pace = run_();
    if (world_.HasQuit()) EndGame(world_, false);
    return pace;
  }

  void AskForNext() {
    if (world_.HasQuit()) return;
    emscripten_request_animation_frame(
        [](double time, void* frames) {
          static_cast<Frames*>(frames)->OnDisplayReady(time);
          return EM_FALSE;
        },
        this);
  }

  void OnDisplayReady(double milliseconds) {
    // Some displays are quicker than the game wants to be.
    const double least = pace_ == Pace::Half ? 30 : 14;
    const double passed = milliseconds - last_;
    if (passed < least) return AskForNext();
    last_ = milliseconds;
    // There is more time if the phone is slow to show frames anyway.
    rendering = pace_ == Pace::Resting ? usualRendering : std::clamp(passed / 2, usualRendering, 30.0);
    Run();
  }

  void Run() {
    rest_ = 0;
    if (world_.HasQuit()) return;
    pace_ = RunFrame();
    if (isCovered) Uncover();
    if (!isCovered) PrepareForPages();
    if (!isDrawn) pace_ = Pace::AtOnce;  // no display has to be ready for frames that nobody sees
    if (pace_ != Pace::AtOnce && pace_ != Pace::Resting) return AskForNext();
    const auto run = [](void* frames) { static_cast<Frames*>(frames)->Run(); };
    rest_ = emscripten_set_timeout(run, pace_ == Pace::Resting ? 125 : 0, this);
  }

  // The browser compiles each function when it is first called, so a page opens sooner if those that describe its parts
  // have been called before.
  static void PrepareForPages() {
    constexpr double longest = 3;  // milliseconds of a frame
    const double begin = emscripten_get_now();
    while (emscripten_get_now() - begin < longest && DescribeAnotherType()) {
    }
  }

  // The cover goes as soon as there is something to tap: the menu, or a question before it. If that takes long, because
  // the game asks its host, its own first page tells what it waits for.
  void Uncover() {
    constexpr double patience = 3000;
    const bool hasButton = HasButton();
    if (!hasButton && emscripten_get_now() - begunAt_ < patience) return;
    isDrawn = true;
    // The first frames of a page still build parts of it.
    constexpr int enough = 3;
    int& frames = hasButton ? framesWithButton_ : framesWithoutButton_;
    if (++frames == enough) EM_ASM(Module['uncover']?.());
    isCovered = framesWithButton_ < enough;
    if (!isCovered) SetLongestWork(longestWork);
  }

  bool HasButton() const {
    return std::ranges::any_of(world_.Scenes(), [](const auto& scene) {
      return std::ranges::any_of(scene->template AllBelow<Button>(), [](const Button* key) { return key->IsShown(); });
    });
  }

  // Ends a rest early, for the player's touch or a server's answer.
  void Wake() {
    if (pace_ != Pace::Resting || rest_ == 0) return HearUnseen();
    emscripten_clear_timeout(std::exchange(rest_, 0));
    AskForNext();
  }

  // A page that nobody sees has no frames. What servers say meanwhile is heard all the same, now and then: a friend's
  // voice would otherwise fill the memory.
  void HearUnseen() {
    EmscriptenVisibilityChangeEvent page;
    if (hearsUnseen_ || emscripten_get_visibility_status(&page) != EMSCRIPTEN_RESULT_SUCCESS || !page.hidden) return;
    hearsUnseen_ = true;
    emscripten_set_timeout(
        [](void* frames) {
          auto& self = *static_cast<Frames*>(frames);
          self.hearsUnseen_ = false;
          SetLongestWork(std::chrono::nanoseconds::max());
          if (!self.world_.HasQuit()) self.world_.queue.Drain();
          SetLongestWork(longestWork);
        },
        1000, this);
  }

  World& world_;
  const std::function<Pace()> run_;
  Pace pace_ = Pace::Usual;
  double last_ = 0;  // when the last frame began, in the browser's milliseconds
  const double begunAt_ = emscripten_get_now();
  int framesWithButton_ = 0;
  int framesWithoutButton_ = 0;  // how many were drawn before there was any button
  int rest_ = 0;                 // the browser's number for the timer that ends the present rest
  bool hearsUnseen_ = false;
};

Frames* present = nullptr;

}  // namespace

// A browser opens its keyboard, shares a text and plays a film only while it handles a touch.
EM_JS(void, AnswerTouches, (),
      { [ 'touchend', 'mouseup' ].forEach(function(end) { window.addEventListener(end, _AnswerTouch); }); });

extern "C" EMSCRIPTEN_KEEPALIVE void AnswerTouch() { present->Answer(); }

extern "C" EMSCRIPTEN_KEEPALIVE void LeaveGame() { EndGame(World::Get(), true); }

void RunFrames(World& world, std::function<Pace()> runFrame) {
  static Frames frames(world, std::move(runFrame));
  present = &frames;
  AnswerTouches();
  frames.Begin();
}

bool IsWindowHidden() { return present && !isDrawn; }

// A page has a single core for everything. The menu appears as a whole when its cover goes.
std::chrono::nanoseconds LongestRendering() {
  if (isCovered) return std::chrono::nanoseconds::max();
  return std::chrono::microseconds(static_cast<int>(rendering * 1000));
}

}  // namespace veloria
