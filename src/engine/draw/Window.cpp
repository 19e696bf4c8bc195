#include "engine/draw/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <ctime>
#include <map>
#include <optional>

#include "base/Error.h"
#include "base/Log.h"
#include "base/Uptime.h"
#include "engine/World.h"
#include "engine/animation/DecorationPace.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Program.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/StillGround.h"
#include "engine/draw/WindowPlace.h"
#include "engine/input/ScreenKeyboard.h"
#include "engine/platform/Files.h"
#include "engine/sound/Mixer.h"

namespace veloria {

namespace {

Window* presentWindow = nullptr;

constexpr float canvasWidth = 720;
constexpr float canvasHeight = 1280;
// After so many seconds without a touch or a change, the game looks for a change only eight times a second.
constexpr double longStill = 3;

void Check(bool isFine, const char* what) {
  if (!isFine) throw Error(std::string(what) + ": " + SDL_GetError());
}

// Whether Ctrl is held for a shortcut. Ctrl together with Alt doesn't count, because some keyboards use both to type
// further characters.
bool IsShortcut(const SDL_Keysym& key) { return (key.mod & KMOD_CTRL) && !(key.mod & KMOD_ALT); }

// The name of a key. The usual shortcuts of text fields have names of their own, such as "Paste", even while the
// keyboard is set to Persian.
std::string KeyName(const SDL_Keysym& key) {
  if (key.sym == SDLK_AC_BACK) return "Escape";
  const bool isShortcut = IsShortcut(key);
  if (isShortcut) {
    const bool isLatin = key.sym > 0 && key.sym < 128;
    switch (isLatin ? key.sym : SDL_GetKeyFromName(SDL_GetScancodeName(key.scancode))) {
      case SDLK_a:
        return "SelectAll";
      case SDLK_c:
        return "Copy";
      case SDLK_x:
        return "Cut";
      case SDLK_v:
        return "Paste";
      default:
        break;
    }
  }
  // The names of keys that move the caret tell whether they select, and whether they go by words or to the ends of the
  // whole text: "SelectWordLeft", "TextHome".
  std::string name = SDL_GetKeyName(key.sym == SDLK_KP_ENTER ? SDLK_RETURN : key.sym);
  const bool moves = key.sym == SDLK_LEFT || key.sym == SDLK_RIGHT;
  const bool changesLine = key.sym == SDLK_UP || key.sym == SDLK_DOWN;
  const bool goesToEnd = key.sym == SDLK_HOME || key.sym == SDLK_END;
  const bool erases = key.sym == SDLK_BACKSPACE || key.sym == SDLK_DELETE;
  if (isShortcut && (moves || erases)) name = "Word" + name;
  if (isShortcut && goesToEnd) name = "Text" + name;
  if ((key.mod & KMOD_SHIFT) && (moves || changesLine || goesToEnd)) name = "Select" + name;
  if ((key.mod & KMOD_SHIFT) && name == "Return") return "NewLine";
  if ((key.mod & KMOD_SHIFT) && name == "Tab") return "BackTab";
  return name;
}

}  // namespace

struct Window::Inside {
  World& world;
  const Options options;
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  std::unique_ptr<Renderer> renderer;
  Textures textures;
  // Two painters take turns: one has drawn the frame that is on the screen, and the other draws the next one.
  Painter painters[2]{Painter(textures), Painter(textures)};
  int present = 0;
  StillGround ground;
  // During a change of pages: whether the page that the player has left is still seen below the new one.
  bool isTurning = false;
  double changedAt = 0;  // when the picture last changed, in seconds since the start
  // What has changed on the textures since the last drawn frame: whether any part of that frame may look different now,
  // and which textures with a single picture.
  bool isOutdated = false;
  std::vector<int> refreshed;
  bool hasDrawn = false;
  // Since when the drawings of the next frame aren't all there.
  std::optional<std::chrono::nanoseconds> waitsSince;
  // Whether nobody has touched the game for some time, and the picture hasn't changed for so many seconds.
  bool IsStillFor(double seconds) const {
    return DecorationPace::IsAtRest() && Time::SinceStart() - changedAt > seconds;
  }
  std::int64_t drawnIn = -2;  // the number of the last frame that was visible to the player
  DrawOrder order;
  // How many more times the window has to show the last drawn frame. After the window was covered or resized, once
  // isn't enough, because OpenGL notices a window's new size only after it has shown another frame.
  int timesToShow = 0;
  static constexpr int untilSizeIsKnown = 3;
  bool isCatchingUp = false;
  std::chrono::nanoseconds lastFrame{};  // when the last frame began, as `Uptime` tells it
  double work = 0;                       // the processor time that a frame takes, in seconds of all cores together
  float scale = 0;
  int width = 0;
  int height = 0;
  std::optional<SDL_FingerID> firstFinger;
  std::optional<SDL_Rect> typedAt;  // where the text field lies in which the player writes
  bool isShortcut = false;          // whether the last key was pressed for a shortcut such as Ctrl+V
  Pointer pointer = Pointer::Arrow;
  std::map<Pointer, SDL_Cursor*> pointers;

  Inside(World& world, const Options& options) : world(world), options(options) {}
  ~Inside() { Close(); }

  void FindDisplay() {
    Check(SDL_InitSubSystem(SDL_INIT_VIDEO) == 0, "there is no display");
    // If there is no display, the SDL library chooses a driver that shows no window. That counts as an error, unless
    // somebody has asked for such a driver.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    const bool isSeen = driver != "offscreen" && driver != "dummy";
    if (!isSeen && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) throw Error("there is no display");
  }

  void Open() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // nothing with depth is drawn on the window itself
    constexpr std::uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    window = options.isOffscreen ? OpenOffscreen(flags) : WindowPlace::Open("Veloria", flags);
    Check(window, "the window can't be opened");
    context = SDL_GL_CreateContext(window);
    Check(context, "OpenGL ES 3 is missing");
    SDL_GL_SetSwapInterval(options.isOffscreen ? 0 : 1);
    renderer = std::make_unique<Renderer>();
  }

  // Forgets everything that was sent to the graphics card. The next frame opens the window anew.
  void ForgetGraphics() {
    renderer.reset();
    textures = {};
    isOutdated = true;
    hasDrawn = false;
  }

  SDL_Window* OpenOffscreen(std::uint32_t flags) const {
    return SDL_CreateWindow("", 0, 0, options.width, options.height, flags);
  }

  void OpenByAnyMeans() {
    try {
      Open();
    } catch (const Error& error) {
      // The graphics card may be too old for OpenGL ES 3. The environment variable LIBGL_ALWAYS_SOFTWARE then makes the
      // processor draw instead. It must be set before the graphics library looks for cards.
      constexpr const char* processorDraws = "LIBGL_ALWAYS_SOFTWARE";
      if (std::getenv(processorDraws)) throw;
      log::Warning(std::string("The processor draws, since the graphics card can't: ") + error.what());
      Close();
      setenv(processorDraws, "1", 1);
      FindDisplay();
      Open();
    }
  }

  void Close() {
    renderer.reset();
    for (const auto& [shape, cursor] : std::exchange(pointers, {})) SDL_FreeCursor(cursor);
    if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  // Adapts the drawing to the present size of the window.
  void Measure() {
    int newWidth = 0;
    int newHeight = 0;
    SDL_GL_GetDrawableSize(window, &newWidth, &newHeight);
    if (newWidth != width || newHeight != height) {
      width = newWidth;
      height = newHeight;
      scale =
          std::max(0.1f, std::min(static_cast<float>(width) / canvasWidth, static_cast<float>(height) / canvasHeight));
      world.view = Vec2{static_cast<float>(width), static_cast<float>(height)} / scale;
      // Where new sizes take several frames, such as on a phone that is turned, the old ones are seen until then.
      if (LongestRendering() == std::chrono::nanoseconds::max()) {
        textures.Clear();
      } else {
        textures.ChangeSizes();
      }
    }
  }

  // Draws those parts of the picture that have changed since the last frame.
  void Draw() {
    if (!renderer) {
      if (context) SDL_GL_DeleteContext(std::exchange(context, nullptr));
      SDL_DestroyWindow(window);
      OpenByAnyMeans();
    }
    Measure();
    // The same areas of emptied textures may hold other pictures now.
    isOutdated |= textures.Tidy();
    order.Collect(world);
    const DrawList& before = painters[present].List();
    Painter& painter = painters[1 - present];
    // The canvas is placed on whole pixels, so it may lie half a pixel beside the middle of the window.
    const auto half = [this](int window, float canvas) {
      const int beside = window - static_cast<int>(std::lround(canvas * scale));
      return static_cast<float>(window + beside % 2) / (2 * scale);
    };
    const float right = half(width, canvasWidth);
    const float top = half(height, canvasHeight);
    const std::size_t lastPage = order.LastPageEnd();
    const bool isLeft = lastPage > 0 && lastPage < order.entries.size();
    painter.Draw(order, scale, {-right, -top, right, top}, isLeft ? order.entries[lastPage].graphic : ground.Above());
    // As long as the window shows nothing, nobody minds the wait.
    std::vector<Textures::Upload> uploads =
        textures.TakeUploads(std::exchange(hasDrawn, true) ? LongestRendering() : std::chrono::nanoseconds::max());
    isOutdated |= textures.HasFilledGaps();
    for (const Textures::Upload& upload : uploads) {
      if (upload.texture >= Textures::firstOwn) refreshed.push_back(upload.texture);
    }
    renderer->Upload(std::move(uploads));
    // A page whose drawings need several frames appears as a whole, unless that takes too long.
    constexpr std::chrono::milliseconds longestWait{100};
    if (textures.HasUnrendered()) {
      if (!waitsSince) waitsSince = Uptime();
      if (Uptime() - *waitsSince < longestWait) return;
    }
    waitsSince.reset();
    present = 1 - present;
    const DrawList& now = painter.List();
    const std::vector<int> changed = std::exchange(refreshed, {});
    Changes changes = std::exchange(isOutdated, false) ? Changes::Everywhere() : now.ChangesSince(before, changed);
    ground.Watch(changes.moving);
    const bool showsLastFrame = std::exchange(drawnIn, Time::Frame()) + 1 >= Time::Frame();
    if (changes.IsEmpty()) return;
    changedAt = Time::SinceStart();
    if (std::exchange(isTurning, isLeft) != isLeft) {
      // If the last frame shows the page that the player has left, that frame is kept as a picture, so that the page
      // needn't be drawn again.
      const bool isKept = isLeft && showsLastFrame;
      if (isKept) renderer->KeepFrame();
      changes.below = isKept ? Areas() : Bounds::Everywhere();
    }
    renderer->Draw(now, width, height, scale, changes);
    timesToShow = std::max(timesToShow, 1);
  }

  // Lets the window show what it doesn't show yet of the drawn frame.
  void Show() {
    if (timesToShow == 0) return;
    --timesToShow;
    renderer->CopyToWindow(timesToShow > 0);
    SDL_GL_SwapWindow(window);
  }

  Vec2 ToCanvas(float x, float y) const {
    int windowWidth = 0;
    int windowHeight = 0;
    SDL_GetWindowSize(window, &windowWidth, &windowHeight);
    const float pixels = static_cast<float>(width) / static_cast<float>(std::max(windowWidth, 1)) / scale;
    return {(x - static_cast<float>(windowWidth) / 2) * pixels, (static_cast<float>(windowHeight) / 2 - y) * pixels};
  }
};

Window::Window(World& world, Options options) : inside_(std::make_unique<Inside>(world, options)) {
  // Calls this function of the SDL library once before there are other threads. Its first call finds out what the
  // processor can do, and if several threads make it at once, SDL may believe for the whole run that it can't convert
  // sound.
  SDL_HasSSE2();
  if (options.isOffscreen) {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  } else {
    WindowPlace::ChooseDesktop();
  }
  // Keeps SDL from turning touches into mouse events and mouse events into touches: the game reads both, and would get
  // everything twice.
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
  // Lets the desktop lock and darken the screen and show its effects while the game runs, as it does for ordinary
  // programs. SDL would otherwise prevent this.
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
  // Makes the click that brings the window to the front count as a tap, too.
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
  inside_->FindDisplay();
  if (options.isOffscreen) {
    // Most games without a display are tests that never draw. Loading OpenGL would take a third of their time, so it
    // waits for the first screenshot.
    inside_->window = inside_->OpenOffscreen(0);
    Check(inside_->window, "the window can't be opened");
  } else {
    inside_->OpenByAnyMeans();
  }
  SDL_StopTextInput();
  inside_->Measure();
  presentWindow = this;
  world.On(World::Phase::Input, [this] { Listen(); });
  world.On(World::Phase::Draw, [this] { Draw(); });
}

Window::~Window() { presentWindow = nullptr; }

Window* Window::Find() { return presentWindow; }

void Window::Raise() {
  SDL_Window* const window = inside_->window;
  if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
  if (WindowPlace::IsOnWayland()) {
    // Hides the window and shows it again, to bring it to the front: some desktops let no open window come forward by
    // itself, but show a newly opened one in front.
    const bool isMaximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
    SDL_HideWindow(window);
    SDL_ShowWindow(window);
    if (isMaximized) {
      SDL_RestoreWindow(window);
      SDL_MaximizeWindow(window);
    }
    inside_->timesToShow = Inside::untilSizeIsKnown;
  }
  SDL_RaiseWindow(window);
}

void Window::DrawAhead(const Picture& surface) {
  if (presentWindow) presentWindow->inside_->textures.PrepareSurface(surface, presentWindow->inside_->scale);
}

bool Window::Awaits(const Picture& surface) {
  return presentWindow && presentWindow->inside_->textures.IsAwaited(surface);
}

void Window::CallPlayer() {
  if (!presentWindow) return;
  SDL_Window* const window = presentWindow->inside_->window;
  if (!(SDL_GetWindowFlags(window) & SDL_WINDOW_INPUT_FOCUS)) SDL_FlashWindow(window, SDL_FLASH_UNTIL_FOCUSED);
}

void Window::ShowPointer(Pointer pointer) {
  if (std::exchange(inside_->pointer, pointer) == pointer) return;
  SDL_Cursor*& cursor = inside_->pointers[pointer];
  constexpr SDL_SystemCursor shapes[] = {SDL_SYSTEM_CURSOR_ARROW, SDL_SYSTEM_CURSOR_HAND, SDL_SYSTEM_CURSOR_IBEAM};
  if (!cursor) cursor = SDL_CreateSystemCursor(shapes[static_cast<std::size_t>(pointer)]);
  if (cursor) SDL_SetCursor(cursor);
}

void Window::ToggleFullScreen() {
  const bool isFull = SDL_GetWindowFlags(inside_->window) & SDL_WINDOW_FULLSCREEN;
  SDL_SetWindowFullscreen(inside_->window, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

void Window::Draw() {
  // Draws nothing while nobody can see the window. A hidden window is drawn only for a screenshot, or when it is
  // restored.
  if (inside_->options.isOffscreen || inside_->isCatchingUp || IsWindowHidden() ||
      (SDL_GetWindowFlags(inside_->window) & SDL_WINDOW_MINIMIZED)) {
    return;
  }
  const Graphics graphics = LookAfterGraphics();
  if (graphics != Graphics::Same) inside_->ForgetGraphics();
  if (graphics == Graphics::Missing) return;
  if (inside_->IsStillFor(longStill)) Renderer::FreeCompiler();
  inside_->Draw();
  inside_->Show();
}

Picture Window::Screenshot() {
  inside_->Draw();
  return Picture::FromPixels(inside_->width, inside_->height, inside_->renderer->ReadPixels());
}

void Window::SaveScreenshot(const std::string& path) { WriteFile(path, Screenshot().ToPng()); }

Vec2 Window::ToCanvas(Vec2 pixel) {
  inside_->Measure();
  return inside_->ToCanvas(pixel.x, pixel.y);
}

// Some desktops let a covered window draw only a few times a second, but the other players at the table don't wait for
// that. So the game runs the frames that it has missed, without drawing them. These frames have short steps, since each
// wait of a routine lasts at least one step.
double Window::RunMissedFrames(double seconds) {
  constexpr double least = 0.09;
  constexpr double most = 2;
  constexpr double step = 1.0 / 30;
  double missed = std::min(inside_->world.DrawingTime(), most);
  if (missed < least) return seconds;
  inside_->isCatchingUp = true;
  for (; missed > step; missed -= step) {
    inside_->world.Step(step);
    seconds -= step;
  }
  inside_->isCatchingUp = false;
  return seconds;
}

void Window::Run() {
  inside_->lastFrame = Uptime();
  RunFrames(inside_->world, [this] { return RunFrame(); });
  if (!inside_->options.isOffscreen) WindowPlace::Keep(inside_->window);
}

Pace Window::RunFrame() {
  constexpr double limit = 1.0 / 60;
  const std::clock_t before = std::clock();
  const std::chrono::nanoseconds uptime = Uptime();
  const std::chrono::duration<double> passed = uptime - std::exchange(inside_->lastFrame, uptime);
  inside_->world.Step(RunMissedFrames(passed.count()));
  if (inside_->world.IsLoading()) return Pace::AtOnce;  // the next frame goes on with loading
  // Averages the processor's work over many frames, so that a single slow one, in which something is loaded, hardly
  // counts.
  inside_->work =
      Lerp(inside_->work, std::min(static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC, limit * 2), 0.1);
  // A picture that has been still for long rarely looks for a change by itself. It waits for the player or an answer.
  // But a voice must be sent while the player speaks.
  const bool rests = inside_->IsStillFor(longStill) && inside_->timesToShow == 0;
  if (rests && !Mixer::Get().IsMicrophoneOpen()) return Pace::Resting;
  // Half as many frames are enough to notice the next touch or message while nobody has touched the game for some time,
  // and nothing on the screen moves. Draws half as many frames, too, if each takes too much work, because a crowded
  // screen would keep several cores busy on a machine without a graphics card.
  constexpr double still = 0.3;
  return inside_->IsStillFor(still) || inside_->work > limit ? Pace::Half : Pace::Usual;
}

// --- Input ---

void Window::PassOn(const RawInput& input) {
  if (listener) listener(input);
}

void Window::Listen() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) HandleEvent(event);
}

void Window::HandleEvent(const SDL_Event& event) {
  using Kind = RawInput::Kind;
  switch (event.type) {
    case SDL_QUIT:
      return inside_->world.Quit();
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_EXPOSED || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
        inside_->timesToShow = Inside::untilSizeIsKnown;
      }
      // The window may be covered now, for example by another workspace. The game would then never be told that a
      // pressed mouse button was released.
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) PassOn({.kind = Kind::PointerLost});
      return;
    // The system reports that the game goes to the background, or comes back from there, only if it stops the game
    // meanwhile. A minimised game on a desktop runs on, because the other players at its table may wait for it.
    case SDL_APP_WILLENTERBACKGROUND:
      return inside_->world.Pause(true);
    case SDL_APP_DIDENTERFOREGROUND:
      return inside_->world.Pause(false);
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      // The mouse's side button works as a back key, as in a browser.
      if (event.button.button == SDL_BUTTON_X1) {
        return PassOn({.kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::KeyDown : Kind::KeyUp, .text = "Escape"});
      }
      if (event.button.button != SDL_BUTTON_LEFT) return;
      return PassOn(
          {.kind = event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp,
           .position = inside_->ToCanvas(static_cast<float>(event.button.x), static_cast<float>(event.button.y))});
    case SDL_MOUSEMOTION:
      return PassOn(
          {.kind = Kind::PointerMove,
           .position = inside_->ToCanvas(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y))});
    case SDL_MOUSEWHEEL:
      return PassOn({.kind = Kind::Wheel,
                     .position = inside_->ToCanvas(static_cast<float>(event.wheel.mouseX),
                                                   static_cast<float>(event.wheel.mouseY)),
                     .delta = {event.wheel.preciseX, event.wheel.preciseY}});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return HandleFinger(event.tfinger);
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      if (event.key.keysym.sym == SDLK_F11) {
        if (event.type == SDL_KEYDOWN && !event.key.repeat) ToggleFullScreen();
        return;
      }
      inside_->isShortcut = IsShortcut(event.key.keysym);
      const std::string name = KeyName(event.key.keysym);
      // Ignores the repetitions of a return key that is held down, so that it sends a message only once.
      if (event.key.repeat && (name == "Return" || name == "NewLine")) return;
      return PassOn({.kind = event.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp, .text = name});
    }
    case SDL_TEXTINPUT:
      // Ignores the letter that a Persian keyboard sends although Ctrl is held for a shortcut.
      if (inside_->isShortcut) return;
      return PassOn({.kind = Kind::Text, .text = event.text.text});
    case SDL_TEXTEDITING:
      return PassOn({.kind = Kind::Composition, .text = event.edit.text});
    default:
      return;
  }
}

// Passes on the touches and movements of a finger. The first finger also acts as the pointer, until it leaves the
// screen.
void Window::HandleFinger(const SDL_TouchFingerEvent& finger) {
  using Kind = RawInput::Kind;
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(inside_->window, &width, &height);
  const Vec2 position = inside_->ToCanvas(finger.x * static_cast<float>(width), finger.y * static_cast<float>(height));
  const auto tell = [&](Kind touch, Kind pointer) {
    PassOn({.kind = touch, .position = position, .id = finger.fingerId});
    if (inside_->firstFinger == finger.fingerId) PassOn({.kind = pointer, .position = position});
  };
  switch (finger.type) {
    case SDL_FINGERDOWN:
      if (!inside_->firstFinger) inside_->firstFinger = finger.fingerId;
      return tell(Kind::TouchDown, Kind::PointerDown);
    case SDL_FINGERMOTION:
      return tell(Kind::TouchMove, Kind::PointerMove);
    default:
      tell(Kind::TouchUp, Kind::PointerUp);
      if (inside_->firstFinger == finger.fingerId) inside_->firstFinger.reset();
  }
}

void Window::StartTyping(const Rect& place) {
  int width = 0;
  int height = 0;
  SDL_GetWindowSize(inside_->window, &width, &height);
  const float unit = inside_->scale * static_cast<float>(width) / static_cast<float>(std::max(inside_->width, 1));
  const SDL_Rect rect{static_cast<int>(static_cast<float>(width) / 2 + place.x * unit),
                      static_cast<int>(static_cast<float>(height) / 2 - (place.y + place.height) * unit),
                      static_cast<int>(place.width * unit), static_cast<int>(place.height * unit)};
  if (inside_->typedAt && SDL_RectEquals(&*inside_->typedAt, &rect)) return;
  inside_->typedAt = rect;
  ScreenKeyboard::Open(rect);
}

void Window::StopTyping() {
  inside_->typedAt.reset();
  ScreenKeyboard::Close();
}

}  // namespace veloria
