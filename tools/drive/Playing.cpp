/*
 * Runs one player's game in its own process and plays it by the lines of a test script. PlayAs
 * builds a Playing, then answers the driver's messages one by one until it is told to leave or the
 * channel ends. An order goes through Hear to Do, which uses the ScriptedPlayer, and this calls
 * back Frame whenever game time must pass. Every sixth of those frames moves the shared clock and,
 * unless the player is alone, has the driver run the other games. These get Frame messages and
 * leave the clock as it is.
 */
#include "Playing.h"

#include <iostream>
#include <sstream>
#include <thread>

#include "Network.h"
#include "Recorder.h"
#include "ScriptedPlayer.h"
#include "base/Log.h"
#include "base/OutsideWork.h"
#include "base/SharedTime.h"
#include "engine/launch/Game.h"
#include "engine/platform/Files.h"
#include "engine/platform/OpenedLinks.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "engine/sound/Microphone.h"

namespace veloria {

namespace {

Game::Options MakeOptions(const PersonSettings& settings) {
  Game::Options options;
  options.application.dataFolder = settings.data;
  options.application.servicesAddress = settings.servicesAddress;
  options.application.launchLink = settings.link;
  options.application.isDebug = settings.isDebug;
  options.window.isOffscreen = true;
  // "720x1280" gives width 720 and height 1280; a text without both numbers is refused.
  if (std::sscanf(settings.size.c_str(), "%dx%d", &options.window.width, &options.window.height) != 2) {
    throw Error("--size wants WxH");
  }
  options.seed = settings.seed;
  options.scene = settings.scene;
  return options;
}

// The link that this player has copied last, as a page passes it on to its game.
std::string CopiedLink() {
  // A copied text that ends in "#table=CODE" becomes "veloria:?table=CODE". Without a "#" the
  // result is empty.
  const std::string text = Application::Clipboard();
  const std::size_t at = text.rfind('#');
  return at == std::string::npos ? "" : "veloria:?" + text.substr(at + 1);
}

// An empty text means that the script left the number out. Text that isn't a number makes
// std::stod throw, which fails the order.
double Number(const std::string& text, double fallback) { return text.empty() ? fallback : std::stod(text); }

void Expect(const std::string& what, const std::string& is, const std::string& wanted) {
  if (is != wanted) throw Error(what + " is \"" + is + "\", not \"" + wanted + "\"");
}

// Holds the game and all that acts on it. The order of the members matters: player_ is built from
// game_, and recorder_, which refers to the game's window, is destroyed before it.
class Playing {
 public:
  Playing(const PersonSettings& settings, Channel& driver)
      : settings_(settings),
        driver_(driver),
        game_(MakeOptions(settings)),
        player_(game_.GetWorld(), game_.GetWindow(), [this] { Frame(); }) {
    // Without ports there is no simulated network, and then isCut has no effect.
    if (!settings.servicesPorts.empty()) {
      network_ = std::make_unique<Network>(settings.networkAddress, settings.servicesPorts);
      if (settings.isCut) SetLink(false);
    }
  }

  void Hear(const Channel::Message& message) {
    if (message.kind == Channel::Kind::Frame) {
      // Makes up for one step of the clock in another game. It calls OwnFrame rather than Frame,
      // because that other game has already moved the clock.
      for (int i = 0; i < framesPerMoment; ++i) {
        if (!habit_.empty()) player_.PlayAlong(habit_);
        OwnFrame();
      }
      return;
    }
    // A habit may have left the finger down between two Frame messages. It is lifted so that it
    // doesn't mix with the touches of this order.
    player_.Release();
    isAlone_ = message.kind == Channel::Kind::OrderAlone;
    try {
      Do(message.text);
    } catch (const std::exception& error) {
      // Adds the shown texts to the error, as the driver sees nothing else of this process's
      // screen.
      throw Error(std::string(error.what()) + "\nOn the screen:\n" + player_.Tree());
    }
  }

 private:
  // Runs one frame of this player's game. With each step of the clock, the test driver lets the other players' games
  // run as many frames.
  void Frame() {
    // True for frames 6, 12, 18 and so on, counted across orders, so an order may begin in the
    // middle of a moment.
    const bool isMoment = ++frames_ % framesPerMoment == 0;
    if (isMoment) SharedTime::MoveOn(moment);
    // Sent before the own frame, so that the other games run at the same time. The answer is
    // awaited only afterwards, which keeps all games within one moment of each other.
    if (isMoment && !isAlone_) driver_.Send(Channel::Kind::Frame);
    OwnFrame();
    if (isMoment && !isAlone_ && !driver_.Receive()) throw Error("the driver is gone");
  }

  // Runs one frame of this game only, which is much faster than in reality.
  void OwnFrame() {
    // Comes before the step, so that the game already sees the answers in this frame.
    AwaitAnswers();
    if (!game_.GetWorld().HasQuit()) game_.GetWorld().Step(frame);
    // Dropping the recorder when its time is up completes the film, and tells "play ... recorded"
    // to stop.
    if (recorder_ && !recorder_->Frame()) recorder_.reset();
  }

  // Gives the server the real time that its answers need, but never more than a frame would take in reality. Over a
  // broken link no answer comes, so there the game hardly waits.
  void AwaitAnswers() {
    using Real = std::chrono::steady_clock;
    // Over a broken link the limit is already reached, so the loop below ends after a single
    // millisecond.
    const Real::time_point latest = Real::now() + std::chrono::duration_cast<Real::duration>(
                                                      std::chrono::duration<double>(isLinkSound_ ? frame : 0));
    while (OutsideWork::IsAwaited()) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      game_.GetWorld().queue.Drain();  // receives the answers
      if (Real::now() >= latest) return;
    }
  }

  // Needs network_, which the callers check. It also tells the Application, so that the game knows
  // at once whether it has a connection.
  void SetLink(bool isThere) {
    isLinkSound_ = isThere;
    isThere ? network_->Restore() : network_->Cut();
    Application::SetReachable(isThere);
  }

  void Do(const std::string& line);

  static constexpr double frame = ScriptedPlayer::frame;
  // All games and the server share a simulated clock. It only moves on in every sixth frame, because each step wakes
  // many threads.
  static constexpr int framesPerMoment = 6;
  // At 60 frames a second, six frames make 0.1 seconds.
  static constexpr auto moment =
      std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(frame * framesPerMoment));
  const PersonSettings& settings_;
  Channel& driver_;
  std::unique_ptr<Network> network_;
  Game game_;
  ScriptedPlayer player_;
  std::unique_ptr<Recorder> recorder_;
  // The buttons that this player taps again and again while the test script controls another player.
  std::string habit_;
  bool isLinkSound_ = true;  // whether the server's answers reach this player
  bool isAlone_ = true;
  int frames_ = 0;
};

// Splits a line into the command, its first word and the rest, which keeps its inner spaces: "type
// name Anna Maria" types "Anna Maria" into "name". Words left out stay empty, and many commands
// then use a default. An error thrown here reaches the driver as Failed.
void Playing::Do(const std::string& line) {
  std::istringstream words(line);
  std::string command, first, rest;
  words >> command >> first;
  std::getline(words >> std::ws, rest);

  if (command == "until") {
    if (!player_.RunUntil(Number(rest, ScriptedPlayer::patience), [&] { return player_.IsShown(first); })) {
      throw Error(first + " doesn't come");
    }
  } else if (command == "gone") {
    if (!player_.RunUntil(Number(rest, ScriptedPlayer::patience), [&] { return !player_.IsShown(first); })) {
      throw Error(first + " doesn't go");
    }
  } else if (command == "play") {
    std::istringstream words(rest);
    std::string goal, most;
    words >> goal >> most;
    // "recorded" stands for the end of the recording instead of something on the screen. Playing
    // goes on in short rounds, so that recorder_ is looked at again after each; without a
    // recording nothing is played.
    constexpr double aMoment = 0.1;
    while (goal == "recorded" && recorder_) player_.Play(first, goal, aMoment);
    if (goal != "recorded" && !player_.Play(first, goal, Number(most, 60))) throw Error(goal + " doesn't come");
  } else if (command == "habit") {
    // Without a word this ends the habit. It shows only in Hear, while another player is being
    // controlled.
    habit_ = first;
  } else if (command == "tap") {
    player_.Tap(first, Number(rest, ScriptedPlayer::patience));
  } else if (command == "open") {
    OpenedLinks::HandOver(settings_.data, first);
    OpenedLinks::Take(settings_.data);
  } else if (command == "touch") {
    // The script gives a point of the window, which must be converted as the player touches points
    // of the canvas.
    player_.Touch(game_.GetWindow().ToCanvas({std::stof(first), std::stof(rest)}));
  } else if (command == "drag") {
    std::istringstream numbers(rest);
    Vec2 way;
    numbers >> way.x >> way.y;
    player_.Drag(first, way);
  } else if (command == "seek") {
    player_.Seek(first, rest);
  } else if (command == "type") {
    player_.Type(first, rest);
  } else if (command == "key") {
    player_.Press(first);
  } else if (command == "again") {
    // Repeats the last touch or key press, by default once and after 0.2 seconds.
    player_.Repeat(static_cast<int>(Number(first, 1)), Number(rest, 0.2));
  } else if (command == "run") {
    player_.Run(Number(first, 0));
  } else if (command == "text") {
    // Flushed at once, since Person::Kill ends this process without emptying its buffers.
    std::cout << player_.TextOf(first) << std::endl;
  } else if (command == "pref") {
    std::cout << Preferences::GetString(first) << std::endl;
  } else if (command == "set") {
    Preferences::SetString(first, rest);
    Preferences::Save();
  } else if (command == "tree") {
    std::cout << player_.Tree(first.empty() ? nullptr : &player_.Find(first)) << std::flush;
  } else if (command == "expect-text") {
    Expect(first, player_.TextOf(first), rest);
  } else if (command == "expect-pref") {
    Expect(first, Preferences::GetString(first), rest);
  } else if (command == "keep") {
    // Kept as a file in the data folder, so that "same" can also compare after the game was
    // started anew with that folder.
    WriteFile(settings_.data + "/kept.txt", player_.Contents(first));
  } else if (command == "same") {
    const std::string contents = player_.Contents(first);
    // If nothing was kept, this is empty, and any contents count as a difference.
    const std::string kept = ReadFile(settings_.data + "/kept.txt").value_or("");
    if (contents != kept) throw Error(first + " shows\n" + contents + "\nbut showed\n" + kept);
  } else if (command == "expect-quit") {
    if (!game_.GetWorld().HasQuit()) throw Error("the game goes on");
  } else if (command == "cut" || command == "restore") {
    if (!network_) throw Error("there is no link without --services");
    SetLink(command == "restore");
  } else if (command == "stall") {
    if (!network_) throw Error("there is no link without --services");
    network_->Stall();
    // Unlike "cut", this doesn't tell the Application, so the game has to notice the silence by
    // itself. "restore" ends both.
    isLinkSound_ = false;
  } else if (command == "say") {
    Microphone::SimulateBeeps(static_cast<float>(Number(first, 1)));
  } else if (command == "shot") {
    game_.GetWindow().SaveScreenshot(first);
  } else if (command == "record") {
    // This must happen before the new recorder is built. Otherwise the old one's destructor would
    // run last and take the new one's listener from the Mixer.
    recorder_.reset();  // ends the recording of the screen that is still running, if there is one
    std::istringstream numbers(rest);
    double seconds = 0;
    // Numbers that the line leaves out stay 0, which records the whole window.
    Recorder::Strip strip;
    numbers >> seconds >> strip.top >> strip.height;
    recorder_ = std::make_unique<Recorder>(game_.GetWindow(), first, seconds, strip);
  } else if (command == "film") {
    std::istringstream numbers(rest);
    int count = 0;
    double step = 0;
    numbers >> count >> step;
    // With a count of 4 and a step of 0.5, the picture shows four screenshots side by side, each
    // half a second after the one before.
    WriteFile(first, player_.Film(count, step).ToPng());
  } else {
    throw Error("unknown command " + command);
  }
}

}  // namespace

int PlayAs(const PersonSettings& settings, Channel& driver) {
  try {
    // Has to be stored before Playing builds the game, so that the game finds it when it starts.
    if (!settings.language.empty()) {
      Preferences::Open(settings.data);
      Preferences::SetString("lan", settings.language);
    }
    // Replaces everything by which the game could affect the computer outside of the test, such as opening a web page.
    Application::addressOpener = [](const std::string& address) { log::Info("Opens " + address); };
    Reminders::shower = [](const Reminders::Reminder& reminder) { log::Info("Reminds: " + reminder.title); };
    Playing playing(settings, driver);
    while (const auto message = driver.Receive()) {
      // Person::Leave takes any other exit status for a failure.
      if (message->kind == Channel::Kind::Leave) return 0;
      if (message->kind == Channel::Kind::Ask) {
        // Answered between two orders, without running a frame.
        driver.Send(Channel::Kind::Done,
                    message->text == "link" ? CopiedLink() : Preferences::GetString(message->text));
        continue;
      }
      try {
        playing.Hear(*message);
        driver.Send(Channel::Kind::Done);
      } catch (const std::exception& error) {
        // A failed order doesn't end the game; the loop goes on to the next message.
        driver.Send(Channel::Kind::Failed, error.what());
      }
    }
  } catch (const std::exception& error) {
    // Gets here if the game can't even be built. The driver learns of it when it next reads an
    // answer.
    driver.Send(Channel::Kind::Failed, error.what());
  }
  return 1;
}

}  // namespace veloria
