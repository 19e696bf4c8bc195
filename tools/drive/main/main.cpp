// The test driver. It runs test scripts that play the real game, without a display and much faster than in reality.

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <sstream>

#include "base/Error.h"
#include "base/Log.h"
#include "base/Replace.h"
#include "base/SharedTime.h"
#include "tools/drive/Person.h"
#include "tools/drive/Services.h"

using namespace veloria;

namespace {

constexpr const char* help =
    "drive [--data DIR] [--seed N] [--size WxH] [--lang fa|en] [--scene NAME] [--services] [--people] "
    "[--match-server]\n"
    "    [--debug] [--game PROGRAM] SCRIPT\n"
    "--people starts services where others live already, who greet newcomers; --match-server adds the server of tables "
    "at which every game plays for itself. --debug is the game's own word. --game names a program that plays in place of "
    "the desktop's game: build-web/flows, made by `tools/build web flows`, is the game for browsers under Node.js, and "
    "tools/drive/page/chromium the same in a real Chromium, by touch and at human speed, as tools/drive/page/firefox "
    "does in Firefox. All others play the desktop's game.\n"
    "One command a line; # begins a remark. A first command \"options --services ...\" adds to the words above. PATH "
    "is the end of an object's path that only one shown object has, with _ for blanks; \"name/..\" is what holds it, "
    "and \"name@WORD\" the one that shows this word or picture (\"flag-01\" for \"clans/flag-01\"), or lies in that row of a list which does.\n"
    "  until PATH [SECONDS]      runs until it is shown, 10 seconds at most unless told otherwise\n"
    "  gone PATH [SECONDS]       runs until it is no longer shown\n"
    "  play PATHS GOAL [SECONDS] taps what is called one of the paths (a|b), again and again, until the goal is shown\n"
    "                            (the goal \"recorded\" is the end of the film that is recorded)\n"
    "  habit PATHS               what a player taps by themselves while others act; without PATHS nothing any more\n"
    "                            until, gone and play also take pref:KEY, which is there while it holds anything\n"
    "  tap PATH [SECONDS]        waits until it is shown and not grey, and taps it\n"
    "  touch X Y                 (a pixel of a shot)\n"
    "  type PATH TEXT            taps it, and types\n"
    "  drag PATH DX DY           (canvas units, y upward)\n"
    "  seek LIST PATH            scrolls a list from its beginning until the path is shown\n"
    "  type-code PATH            types the code that the services last sent by text message\n"
    "  key NAME                  Escape, Return ...\n"
    "  again TIMES PAUSE         the last touch or key so often again, at once and whatever has changed; `tap` and\n"
    "                            `key` look first\n"
    "  do NAME [WORD [WORD]]     the lines of tools/drive/ways/NAME.txt, with the first word for $, the second for $2\n"
    "  run SECONDS               restart (kills the game and starts it anew on the same data)\n"
    "  reboot                    the same for everybody's games, and the services\n"
    "  die                       the services die, and start again, while everybody plays on\n"
    "  text PATH                 pref KEY                    tree [PATH]\n"
    "  keep PATH                 same PATH (shows what it did when it was kept, also after a restart)\n"
    "  set KEY VALUE             writes a preference; what is shown follows after a restart\n"
    "  answer PLAN               what the services answer next, as for POST /test/answers (server/README.md)\n"
    "  clock SECONDS             puts the services' clock so far ahead; clock monday DAYS: after the next Monday on\n"
    "                            which the first of the weekly challenges begins\n"
    "  moderator ID              makes a player a moderator; their game knows it after a restart\n"
    "  expect-quit               the game has ended\n"
    "  expect-text PATH TEXT     expect-pref KEY VALUE\n"
    "  say SECONDS               the microphone hears beeps\n"
    "  shot FILE.png             film FILE.png COUNT STEP (so many moments side by side, STEP seconds apart)\n"
    "  record FILE.webm SECONDS [TOP HEIGHT]\n"
    "                            films with sound what the script does next; of so many rows of pixels alone\n"
    "Several people play on the same services, each with a game and data of their own, and time passes for all alike:\n"
    "  {NAME:KEY}                within a line: the preference of one of them; {NAME:link} is the link that they have\n"
    "                            copied last\n"
    "  as NAME [LINK]            what follows is done by this person, whose game is opened by the link if it wasn't\n"
    "                            before; who begins the script is called \"me\"\n"
    "  open LINK                 opens it while the game runs\n"
    "  cut                       restore (their link to the services is lost, and is there again)\n"
    "  stall                     their link brings nothing any more, and nobody is told, until restore\n"
    "  sleep SECONDS             their computer sleeps; the others do nothing meanwhile\n";

struct Settings {
  std::string script;
  PersonSettings person;  // the settings with which the game of every player starts
  bool wantsServices = false;
  std::vector<std::string> servicesWords;  // the command-line arguments for the server's program
};

// Adds words to the settings that are there already. It is called first for the command line and
// then for the script's options, which therefore win where both set the same value. An option
// without its value, and a second script name, are refused as unknown words.
void ReadWords(Settings& settings, const std::vector<std::string>& words) {
  PersonSettings& person = settings.person;
  const std::map<std::string, std::string*> texts = {{"--data", &person.data},
                                                     {"--size", &person.size},
                                                     {"--lang", &person.language},
                                                     {"--scene", &person.scene},
                                                     {"--game", &person.program}};
  for (std::size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    const auto text = texts.find(word);
    if (word == "--services" || word == "--people" || word == "--match-server") {
      settings.wantsServices = true;
      // The other two imply --services, and are passed on to the server's own program.
      if (word != "--services") settings.servicesWords.push_back(word);
    } else if (word == "--debug") {
      person.isDebug = true;
    } else if (text != texts.end() && i + 1 < words.size()) {
      *text->second = words[++i];
    } else if (word == "--seed" && i + 1 < words.size()) {
      person.seed = std::stoull(words[++i]);
    } else if (settings.script.empty() && !word.starts_with("--")) {
      settings.script = word;
    } else {
      throw Error(word == "--help" ? help : "unknown word " + word + "\n" + help);
    }
  }
}

std::vector<std::string> ReadLines(const std::string& path) {
  std::ifstream file(path);
  if (!file) throw Error("there is no script " + path);
  std::vector<std::string> lines;
  for (std::string line; std::getline(file, line);) lines.push_back(line);
  return lines;
}

// Runs a test script and controls the games of all its players.
class Driver {
 public:
  explicit Driver(const Settings& settings) : settings_(settings) {
    std::filesystem::create_directories(settings_.person.data);
    // The server gets the same path in StartServices, so that it and the games go by one time. A
    // file left by an earlier run in this folder has to go before Join.
    const std::string time = settings_.person.data + "/time";
    std::filesystem::remove(time);
    SharedTime::Join(time);
    if (settings.wantsServices) StartServices();
  }

  // Runs one line of the test script. Throws Error if the line fails.
  void Run(const std::string& written) {
    // Comes before the line is split, so a stored value that holds blanks counts as several words.
    const std::string line = FillIn(written);
    std::istringstream words(line);
    std::string command, rest;
    words >> command;
    std::getline(words >> std::ws, rest);
    if (command.empty() || command[0] == '#' || command == "options") return;
    if (command == "do") return Follow(rest);
    if (command == "answer" || command == "clock") {
      if (!services_) throw Error("there are no services");
      return command == "answer" ? services_->PlanAnswer(rest) : services_->SetClock(rest);
    }
    if (command == "moderator") {
      if (!services_) throw Error("there are no services");
      return services_->Appoint(rest);
    }
    if (command == "type-code") {
      if (!services_) throw Error("there are no services");
      return Present().game->Do("type " + rest + " " + services_->LastTextMessage(), Others());
    }
    if (command == "reboot") return Reboot();
    if (command == "die") {
      if (!services_) throw Error("there are no services");
      return services_->Die();
    }
    // In "as anna LINK" the name ends at the first blank, and what follows is the link. With the
    // name alone, `rest` equals `present_`, and the link is empty.
    if (command == "as") present_ = rest.substr(0, rest.find(' '));
    // Starts the game of the present person if they have none yet. The commands "answer", "clock"
    // and "moderator" are dealt with above, so a script can use them before its first game begins.
    One& present = Present(command == "as" && rest != present_ ? rest.substr(present_.size() + 1) : "");
    // Kept in the settings as well, because a game that is started again gets only those. The line
    // itself still goes on to the running game below.
    if (command == "cut" || command == "restore") present.settings.isCut = command == "cut";
    if (command == "sleep") return present.game->Sleep(std::chrono::seconds(std::stoi(rest)));
    if (command == "restart") {
      // Start makes the new game before it lets go of the old one, so without this two games would
      // run on the same data for a moment.
      present.game.reset();
      Start(present);
    } else if (command != "as") {
      // What isn't dealt with above goes to the person's game as a whole line, so a new command
      // belongs either here or there. The others' games come along so that they can go on
      // meanwhile.
      present.game->Do(line, Others());
    }
  }

  // Closes the games of all players.
  void End() {
    for (auto& [name, one] : people_) one.game->Leave();
  }

  // Saves a screenshot of each player's game, and prints the names of the files.
  void SavePictures() {
    for (auto& [name, one] : people_) {
      log::Guard("Picture of " + name, [&] {
        const std::string file = one.settings.data + "/failed.png";
        one.game->Do("shot " + file, {});
        std::cerr << "Picture of " << name << ": " << file << "\n";
      });
    }
  }

 private:
  // Runs another script as a part of this one. So several scripts can share the same steps.
  void Follow(const std::string& words) {
    std::istringstream read(words);
    std::string name, first, second;
    read >> name >> first >> second;
    for (const std::string& written : ReadLines(VELORIA_WAYS_FOLDER "/" + name + ".txt")) {
      // "$2" has to be replaced first. In "tap $/$2" with the words "list row", the other order
      // would make "list/list2" instead of "list/row".
      const std::string line = ReplaceAll(ReplaceAll(written, "$2", second), "$", first);
      try {
        Run(line);
      } catch (const std::exception& error) {
        // Each level of "do" puts its line above the message, so the report leads from the outer
        // script's step to the one that failed.
        throw Error(line + "\n  " + error.what());
      }
    }
  }

  // One person who plays. The settings outlive the game, so that restart and reboot can start it
  // again from them; between the two `game` is empty.
  struct One {
    PersonSettings settings;
    std::unique_ptr<Person> game;
  };

  // Must only be called while `services_` is empty, which is why Reboot resets it first:
  // make_unique would start a second server on the same folder before the first is ended.
  void StartServices() {
    const auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "veloria-services";
    const std::string& data = settings_.person.data;
    std::vector<std::string> words = settings_.servicesWords;
    if (!settings_.person.program.empty()) {
      // With --game, the server is also told where the page for browsers lies. If the driver is
      // /v/build/drive, that is /v/build-web/page.
      words.insert(words.end(), {"--page", program.parent_path().parent_path() / "build-web/page"});
    }
    services_ = std::make_unique<Services>(program, data + "/services", data + "/time", words);
  }

  // Ends all games before the server, and starts them after it. Their data stays, as each keeps
  // its folder.
  void Reboot() {
    if (!services_) throw Error("there are no services");
    for (auto& [name, one] : people_) one.game.reset();
    services_.reset();
    StartServices();
    for (auto& [name, one] : people_) {
      // The new server asks for a free port again, so the old address and ports no longer hold.
      FindServices(one.settings);
      Start(one);
    }
  }

  // Replaces each "{NAME:KEY}" in a line of the script by a stored value: the setting KEY in the game of the player
  // NAME.
  std::string FillIn(std::string line) const {
    // In "answer {"a":1}" the first brace is followed by no person's name, so the text stays. In
    // "tap {me:code}" the braces and all between them give way to the setting "code" of "me". The
    // search goes on one character after the brace, whether or not anything was replaced.
    for (std::size_t begin = line.find('{'); begin != std::string::npos; begin = line.find('{', begin + 1)) {
      const std::size_t colon = line.find(':', begin);
      const std::size_t end = line.find('}', begin);
      const auto one = people_.find(line.substr(begin + 1, colon - begin - 1));
      // A missing colon gives npos, which is greater than an `end` that was found, so it is passed
      // over here as well.
      if (end == std::string::npos || colon > end || one == people_.end()) continue;
      line.replace(begin, end + 1 - begin, one->second.game->Setting(line.substr(colon + 1, end - colon - 1)));
    }
    return line;
  }

  // The player to whom the script's lines apply at the moment. Their game is started if it isn't running yet.
  One& Present(const std::string& link = {}) {
    const auto [found, isNew] = people_.try_emplace(present_);
    if (isNew) {
      found->second.settings = SettingsOf(static_cast<int>(people_.size()));
      found->second.settings.link = link;
      Start(found->second);
    }
    return found->second;
  }

  static void Start(One& one) {
    one.game = std::make_unique<Person>(one.settings);
    // Only the first start sets the language; later starts use the language that the player has chosen in the game. A
    // link, too, opens the game only once.
    one.settings.language.clear();
    one.settings.link.clear();
  }

  // `place` counts from 1, in the order in which people join. The first plays with the seed of the
  // settings, the next with that plus 1, and so on, so a run can be repeated though its people
  // differ.
  PersonSettings SettingsOf(int place) const {
    PersonSettings own = settings_.person;
    own.seed += static_cast<std::uint64_t>(place) - 1;
    // "me" uses the driver's data folder itself and, if given, the --game program. The others get
    // a folder of their own below it, and play the desktop's game.
    if (present_ != firstName) {
      own.data += "/people/" + present_;
      own.program.clear();
    }
    std::filesystem::create_directories(own.data);
    if (services_) {
      // Only the desktop's game simulates a network.
      own.networkAddress = own.program.empty() ? ownNetwork_ + std::to_string(place + 1) : "127.0.0.1";
      FindServices(own);
    }
    return own;
  }

  void FindServices(PersonSettings& own) const {
    own.servicesAddress = services_->Address(own.networkAddress);
    own.servicesPorts = services_->Ports();
  }

  // The games belong to `people_`, and a restart makes such a pointer invalid, so the list is made
  // anew for each command and must not be kept.
  std::vector<Person*> Others() const {
    std::vector<Person*> others;
    for (const auto& [name, one] : people_) {
      if (name != present_) others.push_back(one.game.get());
    }
    return others;
  }

  static constexpr const char* firstName = "me";
  const Settings& settings_;
  // Declared before `people_`, so it is destroyed after it: the server outlives the games that are
  // connected to it.
  std::unique_ptr<Services> services_;
  // The first part of the local addresses that this script's players use. Scripts that run at the same time need
  // different addresses, because their servers may have the same port numbers.
  const std::string ownNetwork_ =
      "127." + std::to_string(1 + getpid() / 256 % 254) + "." + std::to_string(getpid() % 256) + ".";
  std::map<std::string, One> people_;
  std::string present_ = firstName;
};

// Runs the lines in order up to the first that fails. The Driver lives only in here, so games and
// server have ended when this returns, and the caller may remove their folder.
int Lead(const Settings& settings, const std::vector<std::string>& lines) {
  Driver driver(settings);
  for (std::size_t i = 0; i < lines.size(); ++i) {
    try {
      driver.Run(lines[i]);
    } catch (const std::exception& error) {
      std::cerr << settings.script << ":" << i + 1 << ": " << lines[i] << "\n  " << error.what() << "\n";
      driver.SavePictures();
      return 1;
    }
  }
  driver.End();
  return 0;
}

}  // namespace

// The variables are set before anything is started, so that the server's process inherits them. A
// value that is there already stays, as setenv is told not to overwrite.
int main(int count, char** words) {
  // Uses a sound driver that plays nothing, and whose microphone records silence.
  setenv("SDL_AUDIODRIVER", "dummy", 0);
  // Uses the same time zone for the game and the server, so that the day changes for both at the same time.
  setenv("TZ", "UTC", 0);
  // Whoever plays a flow by hand sees only what went wrong.
  if (!std::getenv("VELORIA_LOG")) log::SetLevel(log::Level::Warning);
  try {
    Settings settings;
    ReadWords(settings, {words + 1, words + count});
    if (settings.script.empty()) throw Error(help);
    const std::vector<std::string> lines = ReadLines(settings.script);
    // Finds the first line that isn't a remark, the only place where options count. A script of
    // remarks alone has none.
    const auto first =
        std::find_if(lines.begin(), lines.end(), [](const auto& line) { return !line.starts_with('#'); });
    std::istringstream options(first == lines.end() ? "" : *first);
    std::string command;
    if (options >> command && command == "options") {
      // Comes before the data folder is chosen, as the options may name one with --data.
      ReadWords(settings, {std::istream_iterator<std::string>(options), {}});
    }
    std::string ownData;  // a new folder for the players' data; it is only kept if the script fails
    if (settings.person.data.empty()) {
      ownData = std::filesystem::temp_directory_path() / "veloria-drive-XXXXXX";
      // mkdtemp writes the folder's real name into `ownData`. A folder given by --data leaves
      // `ownData` empty, and so is never removed.
      if (!mkdtemp(ownData.data())) throw Error("no folder for the player's data");
      settings.person.data = ownData;
    }
    const int result = Lead(settings, lines);
    if (result == 0 && !ownData.empty()) std::filesystem::remove_all(ownData);
    if (result == 0) std::cout << settings.script << " passed" << std::endl;
    return result;
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
