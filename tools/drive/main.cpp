// Plays the real game by script, without a display and faster than the clock.

#include <unistd.h>

#include <charconv>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <map>
#include <memory>
#include <sstream>

#include "ScriptedPlayer.h"
#include "Services.h"
#include "base/Log.h"
#include "engine/platform/Files.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/Reminders.h"
#include "engine/ui/Language.h"

using namespace veloria;

namespace {

constexpr const char* help =
    "drive [--data DIR] [--seed N] [--size WxH] [--lang fa|en] [--scene NAME] [--services] SCRIPT\n"
    "One command a line; # begins a remark. A first command \"options --services ...\" adds to the words above. PATH "
    "is the end of an object's path that only one shown object has; \"name/..\" is what holds it.\n"
    "  until PATH [SECONDS]      runs until it is shown, 10 seconds at most unless told otherwise\n"
    "  gone PATH [SECONDS]       runs until it is no longer shown\n"
    "  play PATHS GOAL [SECONDS] taps what is called one of the paths (a|b), again and again, until the goal is shown\n"
    "  tap PATH                  drag PATH DX DY (canvas units, y upward)\n"
    "  type PATH TEXT            key NAME (Escape, Return ...)\n"
    "  run SECONDS               restart (kills the game and starts it anew on the same data)\n"
    "  text PATH                 pref KEY                    tree [PATH]\n"
    "  keep PATH                 same PATH (shows what it did when it was kept, also after a restart)\n"
    "  set KEY VALUE             writes a preference; what is shown follows after a restart\n"
    "  answer PLAN               what the services answer next, as for POST /test/answers (server/README.md)\n"
    "  expect-quit               the game has ended\n"
    "  expect-text PATH TEXT     expect-pref KEY VALUE       shot FILE.png\n";

// What a started driver hands to the one that takes its place at a restart.
struct Settings {
  std::string script;
  std::string data;
  std::string size = "720x1280";
  std::string language;
  std::string scene = "PreStart";
  std::string seed = "1";
  bool wantsServices = false;
  std::string servicesAddress;
  int servicesProcess = 0;
  int line = 0;  // the first one to run
};

// Reads words into the settings that are there already, so a later word overrides an earlier one.
// A word that needs a value but stands last is refused as unknown, and so is a second name of a
// script.
void ReadWords(Settings& settings, const std::vector<std::string>& words) {
  const std::map<std::string, std::string*> texts = {
      {"--data", &settings.data},   {"--size", &settings.size}, {"--lang", &settings.language},
      {"--scene", &settings.scene}, {"--seed", &settings.seed}, {"--services-address", &settings.servicesAddress}};
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto text = texts.find(word);
    if (word == "--services") {
      settings.wantsServices = true;
    } else if (text != texts.end() && i + 1 < words.size()) {
      *text->second = words[++i];
    } else if (word == "--services-process" && i + 1 < words.size()) {
      settings.servicesProcess = std::stoi(words[++i]);
    } else if (word == "--line" && i + 1 < words.size()) {
      settings.line = std::stoi(words[++i]);
    } else if (settings.script.empty() && !word.starts_with("--")) {
      settings.script = word;
    } else {
      throw Error("unknown word " + word + "\n" + help);
    }
  }
}

// The words of the command line, and those of the script's first line. At a restart all have been heard already.
Settings ReadSettings(int count, char** words) {
  Settings settings;
  ReadWords(settings, {words + 1, words + count});
  if (settings.script.empty()) throw Error(help);
  std::ifstream script(settings.script);
  std::string line;
  // Skips the remarks at the top, so that `line` ends up with the first line that isn't one. After
  // a restart settings.line is above 0, nothing is read, and the options aren't applied a second
  // time.
  while (settings.line == 0 && std::getline(script, line) && line.starts_with('#')) {
  }
  std::istringstream options(line);
  std::string command;
  if (options >> command && command == "options") {
    ReadWords(settings, {std::istream_iterator<std::string>(options), {}});
  }
  return settings;
}

// A new process takes this one's place at once: nothing is saved or closed, as when the game is killed.
[[noreturn]] void Restart(const Settings& settings, int nextLine) {
  // Neither --services nor --lang is handed on. The services run already and are reached by the
  // address and process below, and the language stays as the game has stored it.
  std::vector<std::string> words = {"drive",       "--data",  settings.data,           "--size",
                                    settings.size, "--scene", settings.scene,          "--seed",
                                    settings.seed, "--line",  std::to_string(nextLine)};
  if (!settings.servicesAddress.empty()) {
    words.insert(words.end(), {"--services-address", settings.servicesAddress, "--services-process",
                               std::to_string(settings.servicesProcess)});
  }
  words.push_back(settings.script);
  std::vector<char*> pointers;
  // The script had to be added first: a growing vector moves its strings, and the pointers would
  // lead nowhere.
  for (std::string& word : words) pointers.push_back(word.data());
  pointers.push_back(nullptr);
  // execv throws away what is still in the buffers of stdio.
  std::fflush(nullptr);
  // The process keeps its number, so the services remain its children and the new program can
  // still wait for their end.
  execv("/proc/self/exe", pointers.data());
  std::perror("restart");
  // Ends without destructors or exit handlers, so that even now nothing of the game is saved.
  std::_Exit(1);
}

// Carries out the commands of a script on one game: some go to the player, others straight to the
// preferences, the window or the services. It keeps references to the game and the settings, which
// must outlive it.
class Script {
 public:
  Script(Game& game, const Settings& settings) : game_(game), player_(game), settings_(settings) {}

  // Runs one line; throws Error when it fails.
  void Run(const std::string& line, int number) {
    // A line is split into the command, one word, and the rest with its blanks. So only the rest
    // can hold a text of several words, as in "type name Anna B", and a path must be one word.
    std::istringstream words(line);
    std::string command;
    words >> command;
    if (command.empty() || command[0] == '#') return;
    std::string first;
    words >> first;
    std::string rest;
    std::getline(words >> std::ws, rest);
    const auto seconds = [](const std::string& text, double fallback) {
      return text.empty() ? fallback : std::stod(text);
    };

    if (command == "until") {
      if (!player_.RunUntil(seconds(rest, 10), [&] { return player_.IsShown(first); }))
        throw Error(first + " doesn't come");
    } else if (command == "gone") {
      if (!player_.RunUntil(seconds(rest, 10), [&] { return !player_.IsShown(first); }))
        throw Error(first + " doesn't go");
    } else if (command == "play") {
      std::istringstream words(rest);
      std::string goal, most;
      words >> goal >> most;
      if (!player_.Play(first, goal, seconds(most, 60))) throw Error(goal + " doesn't come");
    } else if (command == "tap") {
      player_.Tap(first);
    } else if (command == "drag") {
      std::istringstream numbers(rest);
      Vec2 way;
      numbers >> way.x >> way.y;
      player_.Drag(first, way);
    } else if (command == "type") {
      player_.Type(first, rest);
    } else if (command == "key") {
      player_.Press(first);
    } else if (command == "run") {
      player_.Run(seconds(first, 0));
    } else if (command == "text") {
      std::cout << player_.TextOf(first) << std::endl;
    } else if (command == "pref") {
      std::cout << Preferences::GetString(first) << std::endl;
    } else if (command == "set") {
      Preferences::SetString(first, rest);
      // Restart saves nothing, so the value has to reach the disk now.
      Preferences::Save();
    } else if (command == "tree") {
      std::cout << player_.Tree(first.empty() ? nullptr : &player_.Find(first)) << std::flush;
    } else if (command == "expect-text") {
      Expect(first, player_.TextOf(first), rest);
    } else if (command == "expect-pref") {
      Expect(first, Preferences::GetString(first), rest);
    } else if (command == "keep") {
      // One file serves whatever the path, in the data folder, where the next process finds it
      // after a restart.
      WriteFile(settings_.data + "/kept.txt", player_.Contents(first));
    } else if (command == "same") {
      const std::string contents = player_.Contents(first);
      // If nothing was kept, the comparison is with an empty text.
      const std::string kept = ReadFile(settings_.data + "/kept.txt").value_or("");
      if (contents != kept) throw Error(first + " shows\n" + contents + "\nbut showed\n" + kept);
    } else if (command == "expect-quit") {
      if (!game_.GetWorld().HasQuit()) throw Error("the game goes on");
    } else if (command == "answer") {
      // A plan may hold blanks, so the first word and the rest are joined again.
      Services::PlanAnswer(settings_.servicesAddress, first + " " + rest);
    } else if (command == "shot") {
      game_.GetWindow().SaveScreenshot(first);
    } else if (command == "options") {
      // Read before the game began.
    } else if (command == "restart") {
      // Doesn't return. Lines are counted from 0: a "restart" in the script's fourth line has the
      // number 3, and the new process begins with number 4, the fifth line.
      Restart(settings_, number + 1);
    } else {
      throw Error("unknown command " + command + "\n" + help);
    }
  }

  const ScriptedPlayer& GetPlayer() const { return player_; }

 private:
  static void Expect(const std::string& what, const std::string& is, const std::string& wanted) {
    if (is != wanted) throw Error(what + " is \"" + is + "\", not \"" + wanted + "\"");
  }

  Game& game_;
  ScriptedPlayer player_;
  const Settings& settings_;
};

Game::Options MakeOptions(const Settings& settings) {
  Game::Options options;
  options.application.dataFolder = settings.data;
  options.application.servicesAddress = settings.servicesAddress;
  options.window.isOffscreen = true;
  // Both numbers have to be there: "720x" gives only 1 and is refused.
  if (std::sscanf(settings.size.c_str(), "%dx%d", &options.window.width, &options.window.height) != 2) {
    throw Error("--size wants WxH");
  }
  options.seed = std::stoull(settings.seed);
  options.scene = settings.scene;
  return options;
}

// Plays the script from settings.line on, and gives 0 if every line passes or 1 at the first that
// fails. The services belong to the caller, who can stop them even if this throws, and only after
// the game is gone.
int Play(Settings& settings, Services& services) {
  std::ifstream file(settings.script);
  if (!file) throw Error("there is no script " + settings.script);
  std::vector<std::string> lines;
  for (std::string line; std::getline(file, line);) lines.push_back(line);

  if (settings.wantsServices) {
    services = Services::Start(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "veloria-services",
                               settings.data + "/services");
    // MakeOptions gives the address to the game, and Restart hands both on, so they must be set
    // before either.
    settings.servicesAddress = services.address;
    settings.servicesProcess = services.process;
  }
  if (!settings.language.empty()) {
    // Written before the game is made, so that it is there from the start. After a restart this is
    // skipped, so a choice made while playing stays.
    Preferences::Open(settings.data);
    Preferences::SetString("lan", settings.language);
  }
  // Nothing of what the script does leaves the game.
  Application::addressOpener = [](const std::string& address) { veloria::log::Info("Opens " + address); };
  Reminders::shower = [](const Reminders::Reminder& reminder) { veloria::log::Info("Reminds: " + reminder.title); };
  Game game(MakeOptions(settings));
  Script script(game, settings);
  for (int i = settings.line; i < static_cast<int>(lines.size()); ++i) {
    try {
      script.Run(lines[static_cast<std::size_t>(i)], i);
    } catch (const std::exception& error) {
      std::cerr << settings.script << ":" << i + 1 << ": " << lines[static_cast<std::size_t>(i)] << "\n  "
                << error.what() << "\nOn the screen:\n"
                << script.GetPlayer().Tree();
      game.GetWindow().SaveScreenshot(settings.data + "/failed.png");
      std::cerr << "Picture: " << settings.data << "/failed.png\n";
      return 1;
    }
  }
  return 0;
}

}  // namespace

int main(int count, char** words) {
  // Stands outside the try block, so that Stop below is reached after an error too.
  Services services;
  std::string ownData;  // made for this run alone, kept when it fails
  int result = 1;
  try {
    Settings settings = ReadSettings(count, words);
    const std::string ownStart = std::filesystem::temp_directory_path() / "veloria-drive-";
    if (settings.data.empty()) {
      settings.data = ownStart + "XXXXXX";
      // mkdtemp writes the folder's real name over the six X, in settings.data itself.
      if (!mkdtemp(settings.data.data())) throw Error("no folder for the player's data");
    }
    // The start of the name is the mark: a process after a restart gets the folder by --data, and
    // must still know that it is to be removed at the end.
    if (settings.data.starts_with(ownStart)) ownData = settings.data;
    // 0 unless a restart has handed over running services, which this process must then stop.
    services.process = settings.servicesProcess;
    result = Play(settings, services);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
  }
  services.Stop();
  // Only now, as the services kept their data in this folder until they stopped.
  if (result == 0 && !ownData.empty()) std::filesystem::remove_all(ownData);
  return result;
}
