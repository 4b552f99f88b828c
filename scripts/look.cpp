/*
 * Runs the game's servers and its client in one process with a hidden screen, and drives a panel
 * by steps written as text, saving pictures on the way. main turns its arguments into a Wish,
 * starts the servers, logs the client in and then hands over to Looker. Looker passes the steps on
 * to Walk as taps, typed text and pauses, while the Servers component gives the servers their turn
 * between frames. They all work on the one tree of objects below Stage::Get(), which rows are
 * renamed in so that paths can reach them. The servers must run, and the client must know their
 * address, before it enters the game.
 */
#include "look.h"

#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <set>

#include "app/features.h"
#include "config/NetManager.h"
#include "config/columns.h"
#include "config/csvmanager.h"
#include "core/typed.h"
#include "engine/Picture.h"
#include "engine/ScrollView.h"
#include "engine/TemporaryFolder.h"
#include "engine/TouchArea.h"
#include "engine/Walk.h"
#include "entered.h"
#include "features/ruins/MyTileMapManager.h"
#include "film.h"
#include "login/GonggaoPanel.h"
#include "net/NetRunTime.h"
#include "player/LocalCacheData.h"
#include "sandbox/web/WebServer.h"
#include "theme/Theme.h"
#include "ui/ClickUIManager.h"
#include "ui/GameCanvasScale.h"
#include "ui/MyLauncher.h"
#include "ui/PagesAbove.h"

namespace {

constexpr const char* usage =
    "look [beginner|middle|veteran|thunder|pupil|wife|husband] [WIDTHxHEIGHT] PANEL "
    "[PATH | PATH=TEXT | SECONDS]...\n"
    "In a PATH list/3 is the third row. Three more words are steps. They hold from then on:\n"
    "  film        saves each step as a sheet of small pictures, ten a second; film=30 takes 30\n"
    "  flashes     reports what is visible for only one to three frames. It leaves out what may\n"
    "              be short: the texts of fights, news that scroll, and repeated toasts\n"
    "  slow        replies take one to three seconds and sometimes eight, as in a train\n"
    "With - for the panel it reads a step from each line, or one of these:\n"
    "  +HOURS      lets time pass while the player is in the game\n"
    "  away HOURS  ends the program; the next start with KEEP is so many hours later\n"
    "  show PANEL  opens a panel by its name\n"
    "  hide        closes all pages and dialogs\n"
    "  ?           lists the visible texts, and the buttons that can be tapped, with their red\n"
    "              dots and whether they are faint\n"
    "  !           saves a picture\n"
    "  hold PATH   keeps the finger on it for three seconds\n"
    "  ~RULD       takes steps in a ruin: right, up, left, down\n"
    "  cut         ends the connection\n"
    "  lose        ends the connection in the middle of the next reply\n"
    "KEEP=FOLDER saves the player there, for the next time.\n";

// What the arguments ask for. The defaults hold for all that isn't given, and an empty panel makes
// main print the usage.
struct Wish {
  Progress progress = Progress::End;
  int width = 640, height = 1136;
  std::string panel;
  std::vector<std::string> steps;
};

// The first word that is neither a player nor a size is the panel, and all words after it are
// steps. So in "pupil 800x600 Shop film" the last word is a step, and a player's name would be one
// too in that place.
Wish Read(int count, char** arguments) {
  static const std::map<std::string, Progress> players{
      {"beginner", Progress::Beginner}, {"middle", Progress::Middle}, {"veteran", Progress::End},
      {"thunder", Progress::Thunder},   {"pupil", Progress::Pupil},   {"wife", Progress::Wife},
      {"husband", Progress::Husband}};
  Wish wish;
  for (int i = 1; i < count; ++i) {
    const std::string argument = arguments[i];
    if (!wish.panel.empty())
      wish.steps.push_back(argument);
    else if (const auto player = players.find(argument); player != players.end())
      wish.progress = player->second;
    else if (std::sscanf(arguments[i], "%dx%d", &wish.width, &wish.height) != 2)
      wish.panel = argument;
  }
  return wish;
}

// Runs the servers between the client's frames. Replies take a tenth of a second, or longer after
// the step "slow".
class Servers final : public Component {
 public:
  // main sets both pointers right after it adds the component. OnFrame uses them without a check,
  // so no frame may run in between.
  GameServer* game = nullptr;
  HttpServer* web = nullptr;
  // Static, so that Looker can set it without knowing the component. Nothing sets it back.
  static inline bool isSlow = false;

 private:
  void OnFrame(float seconds) override {
    // The index is raised before it is used, so the pauses come as 3, 2, 1, 3, 8 and 1 seconds,
    // and then again. A fixed order makes two runs alike.
    constexpr float slowPauses[] = {1, 3, 2, 1, 3, 8};
    // The web server has its turn in every frame. Only the game server waits for the pause.
    web->Step();
    if ((since += seconds) < pause) return;
    since = 0;
    pause = isSlow ? slowPauses[++steps % std::size(slowPauses)] : 0.1f;
    game->Step();
  }

  float since = 0, pause = 0.1f;
  size_t steps = 0;
};

// Lets a path name a row by its number, by giving the row that number as its name.
void NameRows(const std::string& path) {
  SceneObject* at = &Stage::Get().Root();
  for (const std::string_view step : config::Split(path, '/')) {
    // A real name goes first: a number counts rows only where no child has it as its name.
    SceneObject* next = at->Find(step);
    const auto place = ReadWhole(std::string(step));
    if (!next && place) {
      std::vector<SceneObject*> rows = at->Children();
      // Hidden and floating children don't count as rows. NumberRows counts in the same way, so
      // the numbers that it lists can be used in paths.
      std::erase_if(rows, [](const SceneObject* row) {
        return !row->IsActive() || row->GetPlacement().floats;
      });
      // Rows count from 1. For a number out of range nothing is renamed, and whoever looks the
      // path up has to deal with it.
      if (*place < 1 || *place > std::ssize(rows)) return;
      next = rows[size_t(*place) - 1];
      next->SetName(std::string(step));
    }
    if (!next) return;
    at = next;
  }
}

// Rows that share a name get their numbers as names, so that each can be listed and tapped.
void NumberRows() {
  // The rows renamed by the last call, with their old names. These are put back first, because the
  // namesakes can only be counted by their real names. Rows that are gone by now are skipped.
  static std::vector<std::pair<Ref<SceneObject>, std::string>> numbered;
  for (const auto& [row, name] : std::exchange(numbered, {}))
    if (row) row->SetName(name);
  // A lambda can't call itself by name, so it gets itself as an argument to go down the tree.
  const auto number = [](auto&& self, SceneObject& parent) -> void {
    int place = 0;
    std::map<std::string, int> namesakes;
    // Hidden children count as namesakes too, though they get no number themselves.
    for (const SceneObject* child : parent.Children()) ++namesakes[child->Name()];
    for (SceneObject* child : parent.Children()) {
      if (!child->IsActive()) continue;
      // The place counts all visible rows, also those with a name of their own. Of the children
      // title, row and row, the last two become 2 and 3, not 1 and 2.
      if (!child->GetPlacement().floats) ++place;
      if (namesakes[child->Name()] > 1 && !child->GetPlacement().floats) {
        numbered.emplace_back(child, child->Name());
        child->SetName(std::to_string(place));
      }
      self(self, *child);
    }
  };
  number(number, Stage::Get().Root());
}

// The full path of a widget. A path may begin at the panel or at the root.
std::string FullPath(const std::string& panelPath, const std::string& path) {
  // Only the first step of the path is looked for at the root. With the panel at Ground/Shop,
  // "Ground/Shop/buy" stays as it is, and "buy" becomes "Ground/Shop/buy".
  SceneObject& root = Stage::Get().Root();
  return root.Find(path.substr(0, path.find('/'))) ? path : panelPath + "/" + path;
}

bool Take(Walk& walk, const std::string& panelPath, const std::string& step) {
  // A step that is a whole number is a pause in seconds, never a path.
  if (const auto seconds = ReadWhole(step)) return walk.Rest(float(*seconds));
  // Only the first equals sign parts the path from the text, so the text may contain more of them.
  // Without one the whole step is a path to tap.
  const size_t equals = step.find('=');
  const std::string path = FullPath(panelPath, step.substr(0, equals));
  // This has to come before the tap, which looks the rows up by their names.
  NameRows(path);
  return equals == std::string::npos ? walk.Tap(path) : walk.Type(path, step.substr(equals + 1));
}

void PrintTexts() {
  SceneObject& root = Stage::Get().Root();
  std::vector<const Text*> texts;
  CollectTexts(root, {{}, Stage::Get().screen.Size()}, texts, true);
  for (const Text* text : texts) fmt::print("  {}: {}\n", text->Path(), text->Get());
}

// The dot may lie at any depth below the button. It only counts if all above it is active as well.
bool HasDot(SceneObject& button) {
  return std::ranges::any_of(button.AllBelow<Picture>(), [](const Picture* picture) {
    return picture->Name() == "dot" && picture->Object().IsActiveInTree();
  });
}

void PrintButtons() {
  // Their positions are kept here and put back at the end, so that listing the buttons doesn't
  // change what the next picture shows.
  std::vector<std::pair<ScrollView*, Vec2>> lists;  // searching for a button scrolls the lists
  for (ScrollView* list : Stage::Get().Root().AllBelow<ScrollView>())
    lists.emplace_back(list, list->Position());
  // The set sorts the paths, and buttons with the same path become one entry. That is why "?"
  // numbers the rows first.
  std::set<std::string> paths;
  for (const TouchArea* button : Stage::Get().Root().AllBelow<TouchArea>())
    if (button->Object().IsActiveInTree()) paths.insert(button->Object().Path());
  fmt::print("in sight:\n");
  for (const std::string& path : paths)
    if (Stage::Get().pointer.CanTap(path)) {
      SceneObject& button = *Stage::Get().Root().Find(path);
      std::string caption;  // also of buttons that a list would have to scroll to
      for (const Text* text : button.AllBelow<Text>())
        if (text->Object().IsActiveInTree())
          caption += (caption.empty() ? " = " : " | ") + std::string(text->Get());
      // Keeps each button on one line, even if its caption has several. Two texts, Buy and 20, are
      // printed as " = Buy | 20".
      std::ranges::replace(caption, '\n', ' ');
      fmt::print("  {}{}{}{}\n", path, HasDot(button) ? " (dot)" : "",
                 button.Alpha() < 1 ? " (faint)" : "", caption);
    }
  for (const auto& [list, position] : lists) list->SetPosition(position);
}

// Hides all panels except the toasts, the fight and the bars, which belong to the scene.
void HideAll() {
  for (const std::string& name : MyLauncher::Names()) {
    Panel* panel = MyUiManger::GetUI(name);
    if (!panel || !panel->IsShown()) continue;
    const std::string path = panel->Object().Path();
    // The first step of the path is the layer. The view points into `path`, which therefore has to
    // be a variable that outlives it.
    const std::string_view layer = std::string_view(path).substr(0, path.find('/'));
    if (layer != "Ground" && layer != "Bars" && layer != "Notices") panel->Hide();
  }
}

// Walks through a ruin by taps beside the figure. After each it waits for what comes of it: a
// fight, another floor or the way out.
bool Steps(Walk& walk, std::string_view way) {
  // Having left the ruin counts as free too, or the wait after the last step out would fail.
  const auto isFree = [] {
    return !MyTileMapManager::_instance || MyTileMapManager::_instance->mode == PlayerMode::Idle;
  };
  // The space moves the letters to 1 for up, 2 for left, 3 for down and 4 for right, which are
  // their places in stepWays. The search begins at 1, so a space in the way isn't taken for a
  // direction.
  constexpr std::string_view ways = " ULDR";
  for (const char step : way) {
    const size_t dir = ways.find(step, 1);
    // An unknown letter ends the walk here, but the steps before it have been taken.
    if (dir == ways.npos || !walk.Until("the last step", isFree, 60)) return false;
    if (!MyTileMapManager::_instance) return fmt::print("not in a ruin\n"), false;
    // Fetched anew for each step, since the step before may have led out of the ruin.
    const MyTileMapManager& map = *MyTileMapManager::_instance;
    Pointer& finger = Stage::Get().pointer;
    finger.Press(map.GridPosTrunLoacalPos(map.Position() + stepWays[dir]));
    walk.Rest(0.05f);
    finger.Release();
    walk.Rest(0.8f);
  }
  return walk.Until("the last step", isFree, 60);
}

// Opens the folder that keeps the player. If the variable KEEP names one, it stays for the next
// time; otherwise it is removed when this program ends.
std::string OpenFolder(std::optional<TemporaryFolder>& passing) {
  // The caller owns `passing`, so the temporary folder lasts as long as the caller's variable and
  // not just for this call.
  const char* kept = std::getenv("KEEP");
  if (!kept) return passing.emplace().Name();
  const std::string folder = std::filesystem::absolute(kept);
  std::filesystem::create_directories(folder);
  Files::SetDataFolder(folder);
  return folder;
}

// The clock of the servers, which the developer can put ahead. It is kept with the player, so that
// his days don't run backwards.
class Clock {
 public:
  explicit Clock(const std::string& folder) : file(folder + "/clock") {
    // Without a file, or with one that holds no whole number, the clock shows the real time.
    ahead = ReadWhole(Files::Read(file).value_or("0")).value_or(0);
  }
  time_t Now() const { return time(nullptr) + ahead; }
  // Takes fractions and a leading plus: "+1.5" puts the clock 5400 seconds ahead, on top of what
  // has passed before. It is written at once, so that the next start with the same folder goes on
  // from there.
  void Pass(const std::string& hours) {
    ahead += time_t(std::strtod(hours.c_str(), nullptr) * 3600);
    Files::Write(file, std::to_string(ahead));
  }

 private:
  std::string file;
  time_t ahead = 0;
};

// The player's account at the account service.
const Account& FindAccount(WebServer& web) {
  // In a folder that was kept the account exists already and is used again. The result refers to
  // an entry in `web`, which must outlive it.
  Account* account = web.accounts.Find("looker");
  if (!account) account = &web.accounts.Create("looker", "123456");
  account->key = "1";
  account->server = web.accounts.servers.front()["id"];
  return *account;
}

// Creates the client's objects, in the state that they have after a login.
SceneObject& LogIn(const Account& account) {
  // Leaves each account a hundred numbers for players: account 7 gets player 700.
  constexpr int playersPerAccount = 100;
  PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  player.platMainID = account.uid;
  player.userID = account.uid * playersPerAccount;
  player.mtKey = "mt1";
  player.sKey = "s1";
  player.bShiMing = true;
  SceneObject& client = Stage::Get().Root().Make("Main");
  client.Add<Main>();
  client.Add<LogicModel>();
  auto& service = client.Add<NetManager>();
  service._id = std::to_string(account.uid);
  service._mtkey = player.mtKey;
  service._skey = player.sKey;
  // This needs NetManager, which keeps the random names and forbidden words.
  CsvManager::_instance->LoadLocalCSVData("1.0.0");
  client.Add<ClickUIManager>();
  client.Add<GameCanvasScale>();
  Varne::GlobleIPConfig::currentServerData.id = account.server;
  LocalCacheData::ReadChatCache();  // or the first reconnect would do it, and forget new chats
  return client;
}

// Opens the panel, takes the developer's steps, and saves a picture after each.
class Looker {
 public:
  Looker(const std::string& pictureName, float hurry, GameServer& server, Clock& clock)
      : pictureName(pictureName), server(server), clock(clock), walk(hurry, untilTheEnd) {
    walk.Rest(1);
    GonggaoPanel::Instance().Hide();  // the notices; the guide begins after them
    // Set only now, so that neither the start nor the closing of the notices gets into a film or
    // counts as a flash. The function keeps `this`, so a Looker must stay where it is.
    walk.onFrame = [this] { Watch(); };
  }
  ~Looker() {
    if (findsFlashes) fmt::print("{} flashes\n", flashCount);
  }

  // Shows the panel and takes the steps, with a picture after each.
  bool Show(const std::string& panel, const std::vector<std::string>& steps) {
    if (!Open(panel)) return false;
    Save();
    for (const std::string& step : steps) {
      if (Begins(step)) continue;
      now = step;
      // A step that fails ends the run, and the list of buttons shows what could have been tapped
      // instead.
      if (!Take(walk, panelPath, step)) return PrintButtons(), false;
      walk.Rest(1);
      picturesOfSecond ? SaveFilm() : Save();
    }
    PrintButtons();
    return true;
  }

  void ObeyLines(std::istream& lines) {
    const std::string away = "away ";
    for (std::string line; std::getline(lines, line);) {
      // Returns without a "done", as the program ends with this. The new time is in the clock's
      // file by then.
      if (line.starts_with(away)) return clock.Pass(line.substr(away.size()));
      now = line;
      // Unlike in Show, a line that fails doesn't end the program. It is answered with "done" as
      // well, so whoever writes the lines can go on.
      if (!Begins(line)) Obey(line);
      if (picturesOfSecond) SaveFilm();
      fmt::print("done: {}\n", line);
      // Output into a pipe is held back in a buffer. Without this, a program that waits for the
      // answer before it sends the next line would wait forever.
      std::fflush(stdout);
    }
  }

 private:
  static constexpr float untilTheEnd = 1e9;

  bool Open(const std::string& name) {
    MyLauncher::Show(name);
    walk.Rest(1);
    const Panel* panel = MyUiManger::GetUI(name);
    // If there is no such panel, paths go on from the one before.
    if (panel) panelPath = panel->Object().Path();
    return panel != nullptr;
  }

  // Single pictures and sheets share one counter, so that neither overwrites the other: Shop-0,
  // Shop-1 and so on.
  std::string NextPicture() { return fmt::format("{}-{}", pictureName, pictures++); }
  void Save() {
    const std::string name = NextPicture();
    walk.Save(name);
    fmt::print("{}/{}.png\n", walk.pictureFolder, name);
  }

  // Carries out the steps "film", "flashes" and "slow". From then on the game runs at its real
  // speed. Returns false for other steps.
  bool Begins(const std::string& step) {
    // For "film=30" the number begins at 5. For "film" alone, min makes it 4, the end of the word,
    // because substr throws beyond the end; the rest is empty and the film takes 10.
    const std::string film = "film";
    if (step == "flashes")
      findsFlashes = true;
    else if (step == "slow")
      Servers::isSlow = true;
    else if (step == film || step.starts_with(film + "="))
      picturesOfSecond =
          int(ReadWhole(step.substr(std::min(step.size(), film.size() + 1))).value_or(10));
    else
      return false;
    walk.pace = 1;
    walk.touchSeconds = 0.15f;
    return true;
  }
  void Watch() {
    constexpr int framesOfSecond = 30, smaller = 3;
    if (!picturesOfSecond && !findsFlashes) return;
    const Bitmap small = Shrink(Stage::Get().screen.Shot(), smaller);
    // Spreads the pictures evenly over 30 frames a second. At 10 every third frame is kept; at 20
    // the sum goes 20, 40, 30, so two of three are. No frame is kept twice.
    if (picturesOfSecond && (sinceLast += picturesOfSecond) >= framesOfSecond) {
      sinceLast -= framesOfSecond;
      film.push_back(small);
    }
    if (!findsFlashes) return;
    const std::deque<Bitmap> flash = flashes.Take(WithoutStrokes(small));
    if (flash.empty()) return;
    ++flashCount;
    // The sheet holds two more pictures than the flash has frames, so they are taken off the
    // count.
    fmt::print("a flash of {} frames at {}: ", flash.size() - 2, now);
    SaveSheet(flash);
  }
  // Blackens whole strips across the picture where texts may rightly be short, so that they don't
  // count as flashes. It works on a copy, and the film keeps the texts.
  static Bitmap WithoutStrokes(Bitmap picture) {
    const Vec2 screen = Stage::Get().screen.Size();
    const float scale = float(picture.width) / screen.x;
    for (const char* place :
         {"Ground/CombatPanel/CombatShowList", "Ground/CombatPanel/CombatInfoBg/conmbattleinfo",
          "Bars/GonggaoTiaoManager", "Notices/MessageManger/rows"}) {
      const SceneObject* object = Stage::Get().Root().Find(place);
      // While a page lies above the fight, its strips aren't blackened, or flashes on that page
      // would be missed.
      const bool isCovered = std::string_view(place).starts_with("Ground") && PagesAbove::Top();
      if (!object || !object->IsActiveInTree() || isCovered) continue;
      const Rect rect = object->ScreenRect();
      // On the screen y grows upwards, in the picture downwards. On a screen 1136 high, shrunk to
      // a third, an object from 880 to 1000 covers the rows 45 to 84. The limits keep objects that
      // are partly outside within the picture.
      const int top = std::max(0, int((screen.y - rect.Max().y) * scale)),
                bottom = std::min(picture.height, int((screen.y - rect.min.y) * scale));
      for (int y = top; y < bottom; ++y)
        std::fill_n(&picture.At(0, y), picture.width, Color{0, 0, 0});
    }
    return picture;
  }
  void SaveSheet(const std::deque<Bitmap>& sheet) {
    constexpr int columns = 8;
    const std::string file = fmt::format("{}/{}.png", walk.pictureFolder, NextPicture());
    // A flash may be found before any other picture has been saved, so the folder may not exist
    // yet.
    std::filesystem::create_directories(walk.pictureFolder);
    SavePng(Sheet(sheet, columns), file);
    fmt::print("{}\n", file);
  }
  // Saves the film, in several sheets when it is long.
  void SaveFilm() {
    // Three full rows of a sheet. A film of 50 pictures makes sheets of 24, 24 and 2, and an empty
    // one makes none. It is empty afterwards, so the next step begins a new film.
    constexpr std::ptrdiff_t most = 24;
    for (; !film.empty(); film.erase(film.begin(), film.begin() + std::min(most, std::ssize(film))))
      SaveSheet({film.begin(), film.begin() + std::min(most, std::ssize(film))});
  }

  void Hold(const std::string& path) {
    const std::string full = FullPath(panelPath, path);
    // This may scroll a list to bring the button into sight, so the place to press is read only
    // after it.
    if (!Stage::Get().pointer.CanTap(full)) return fmt::print("out of reach\n");
    Stage::Get().pointer.Press(Stage::Get().Root().At(full).ScreenRect().Center());
    walk.Rest(3);
    Stage::Get().pointer.Release();
  }

  // The commands are tried before paths, and what is none of them goes to Take. A failure there
  // changes nothing else and isn't reported here.
  void Obey(const std::string& line) {
    constexpr float secondsToHearOfIt = 12;  // the next heartbeat tells the time
    if (line == "?") {
      // Must come first, so that both lists show paths which a later line can use.
      NumberRows();
      PrintTexts();
      PrintButtons();
    } else if (line == "!") {
      Save();
    } else if (line.starts_with("show ")) {
      Open(line.substr(5));
    } else if (line == "hide") {
      HideAll();
    } else if (line.starts_with("hold ")) {
      Hold(line.substr(5));
    } else if (line.starts_with("~")) {
      Steps(walk, line.substr(1));
    } else if (line == "lose") {
      server.cutAfter = 1;
    } else if (line == "cut") {
      server.cutAfter = 0;
      // The servers only run between frames, so they need some to act on this.
      walk.Rest(1);
    } else if (line.starts_with("+")) {
      clock.Pass(line);
      walk.Rest(secondsToHearOfIt);
    } else if (Take(walk, panelPath, line)) {
      walk.Rest(1);
    }
  }

  const std::string pictureName;
  GameServer& server;
  Clock& clock;
  Walk walk;
  std::string panelPath, now;
  int pictures = 0;
  // With 0 pictures a second no film is taken.
  int picturesOfSecond = 0, sinceLast = 0;
  std::deque<Bitmap> film;
  bool findsFlashes = false;
  int flashCount = 0;
  Flashes flashes;
};

}  // namespace

int main(int count, char** arguments) {
  const Wish wish = Read(count, arguments);
  if (wish.panel.empty()) return fmt::print("{}", usage), 1;
  // Declared before all that uses the folder, and so destroyed after it.
  std::optional<TemporaryFolder> passing;
  const std::string folder = OpenFolder(passing);
  CsvManager tables("assets");
  tables.LoadLocalCSVData("1.0.0");
  GameServer server(folder, tables);
  server.progressOf = [&](int) { return wish.progress; };
  Clock clock(folder);
  server.now = [&] { return clock.Now(); };
  WebServer web(folder, server.Port());
  // The client takes the address from here, so it is set before LogIn and EnterGame.
  NetManager::host = web.http.Address();
  const Account& account = FindAccount(web);
  web.Join(server);

  Varne::NetRunTime net;
  // LogIn fills this in through its static _instance and doesn't check it, so it must exist by
  // then.
  PlayerInfoForSocket player;
  Stage stage(Screen::Kind::Hidden, wish.width, wish.height);
  stage.pictures.SetPainter(Theme::Paint, Theme::IsSlow);
  // The sound ends at once, because its source returns false at the first call.
  stage.sounds.SetComposer([](auto) { return [](float*, int) { return false; }; });  // silence
  RegisterFeatures();
  SceneObject& client = LogIn(account);
  if (!EnterGame(server)) return 1;
  // Added only after EnterGame, which gets the server itself. From here on each frame moves the
  // servers on.
  Servers& servers = client.Add<Servers>();
  servers.game = &server;
  servers.web = &web.http;

  if (wish.panel != "-")
    return Looker(wish.panel, 1, server, clock).Show(wish.panel, wish.steps) ? 0 : 1;
  constexpr float hurry = 10;
  Looker("look", hurry, server, clock).ObeyLines(std::cin);
  return 0;
}
