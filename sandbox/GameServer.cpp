#include "sandbox/GameServer.h"

#include <arpa/inet.h>
#include <fmt/core.h>
#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <protozero/pbf_reader.hpp>

#include "config/calendar.h"
#include "config/csvmanager.h"
#include "config/interface.h"
#include "core/DateTime.h"
#include "net/refusal.h"
#include "protocol/fields.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "rules/days.h"

using namespace GameServerMessage;

namespace {

constexpr const char* extension = ".player";
constexpr int inDevelopment = 9001;  // the error code of the text 功能正在开发中！

Player ReadPlayer(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return Decode<Player>(std::string(std::istreambuf_iterator<char>(file), {}));
}

void WritePlayer(const std::string& path, Player& player) {
  std::ofstream file(path + ".new", std::ios::binary);
  file << player.ToFile();
  file.close();
  if (!file) throw std::runtime_error(path + " cannot be written");
  std::filesystem::rename(path + ".new", path);
}

// Returns whether the client has received all that was sent. SIOCOUTQ counts what is on its way.
bool HasArrived(int socket) {
  int underway = 0;
  return ioctl(socket, SIOCOUTQ, &underway) == 0 && underway == 0;
}

// Throws if a text or a nested message is longer than what players can type. Others may see it.
void CheckTexts(std::string_view request) {
  constexpr size_t longest = 2000;
  protozero::pbf_reader fields(request.data(), request.size());
  while (fields.next())
    if (fields.wire_type() != protozero::pbf_wire_type::length_delimited)
      fields.skip();
    else if (fields.get_view().size() > longest)
      throw std::length_error("a text is too long");
}

// Runs `work` and returns whether it succeeded. An error is logged and doesn't stop the server.
template <class Subject>
bool RunSafely(Subject& subject, const std::function<void(Subject&)>& work) try {
  work(subject);
  return true;
} catch (const Refusal&) {
  return false;
} catch (const std::exception& error) {
  fmt::print(stderr, "work without a request failed: {}\n", error.what());
  return false;
}

// Removes the plans whose time has come, and returns them.
template <class Plan>
std::vector<Plan> TakeDue(std::vector<Plan>& plans, time_t now) {
  const auto due = std::ranges::stable_partition(plans, [=](auto& plan) { return plan.at > now; });
  std::vector<Plan> taken(std::make_move_iterator(due.begin()), std::make_move_iterator(due.end()));
  plans.erase(due.begin(), due.end());
  return taken;
}

}  // namespace

// Starts a server that keeps its players in this folder. Clients connect to `port`.
GameServer::GameServer(std::string folder, const CsvManager& tables, int port)
    : tables(tables), folder(std::move(folder)) {
  Listen(port);
  // Collects the names of all saved players, because no two players may have the same.
  for (const auto& file : std::filesystem::directory_iterator(this->folder))
    if (file.path().extension() == extension) try {
        names.insert(ReadPlayer(file.path()).props->ActorName);
      } catch (const BadMessage& error) {
        fmt::print(stderr, "{}: {}\n", file.path().string(), error.what());
      }
  AddTopics();
}

// Opens the port for clients. If `wantedPort` is 0, the system chooses a free one.
void GameServer::Listen(int wantedPort) {
  const int yes = 1;
  listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{.sin_family = AF_INET,
                      .sin_port = htons(uint16_t(wantedPort)),
                      .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  auto* plainAddress = reinterpret_cast<sockaddr*>(&address);
  constexpr int waitingClients = 8;
  if (listener < 0 || bind(listener, plainAddress, size) < 0 ||
      listen(listener, waitingClients) < 0)
    throw std::runtime_error(fmt::format("port {}: {}", wantedPort, std::strerror(errno)));
  getsockname(listener, plainAddress, &size);
  port = ntohs(address.sin_port);
}

GameServer::~GameServer() {
  for (auto& visit : visits) close(visit->socket);
  close(listener);
}

// Does for each client what is due, and answers what has arrived. Waits at most `waitMs` for it.
void GameServer::Step(int waitMs) {
  const std::vector<bool> hasNews = AwaitClients(waitMs);
  for (size_t i = 0; i < visits.size(); ++i) Serve(*visits[i], hasNews[i]);
  KeepDuePromises();  // what Visit::AnswerLater has put off, also for players who have left
  for (const auto& visit : visits)
    if (visit->isOver) close(visit->socket);
  std::erase_if(visits, [](const auto& visit) { return visit->isOver; });
  AcceptClient();
}

// Does what is due for this client. Also answers his requests if he `hasNews`.
void GameServer::Serve(Visit& visit, bool hasNews) {
  // The player's file lists messages that must be sent again if the connection breaks before they
  // arrive. When everything has arrived, the list is emptied, and the file is written without it.
  const bool hasReceivedAll = visit.frames.empty() && HasArrived(visit.socket);
  const bool hasListChanged = hasReceivedAll && visit.ForgetWhatWasHeard();
  if (hasListChanged) SaveSafely(visit);
  if (visit.player.HasPlayed() && visit.player.today != Today()) BeginDay(visit);
  RunDuePlans(visit);
  if (hasNews) Read(visit);
  Write(visit);
}

// Waits for something to do. Returns for each visit whether its client has sent something or left.
std::vector<bool> GameServer::AwaitClients(int waitMs) {
  std::vector<pollfd> sockets;
  for (const auto& visit : visits) {
    const int events = visit->frames.empty() ? POLLIN : POLLIN | POLLOUT;
    sockets.push_back({visit->socket, short(events), 0});
  }
  sockets.push_back({listener, POLLIN, 0});
  poll(sockets.data(), sockets.size(), waitMs);
  std::vector<bool> hasNews;
  for (size_t i = 0; i < visits.size(); ++i) hasNews.push_back(sockets[i].revents & ~POLLOUT);
  return hasNews;
}

void GameServer::AcceptClient() {
  const int client = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
  if (client < 0) return;  // nobody has called
  const int yes = 1;
  setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  visits.emplace_back(std::make_unique<Visit>(*this))->socket = client;
}

// Receives what a client has sent, and handles all requests that are complete.
void GameServer::Read(Visit& visit) {
  char piece[8192];
  const ssize_t size = recv(visit.socket, piece, sizeof piece, 0);
  if (size <= 0) {
    visit.isOver = size == 0 || errno != EAGAIN;
    return;
  }
  visit.received.append(piece, size_t(size));
  std::span<char> rest(visit.received);
  while (auto content = TakeFrame(rest)) Handle(visit, *content);
  visit.received.erase(0, visit.received.size() - rest.size());
}

// Runs the work that was put off with Visit::Later.
void GameServer::RunDuePlans(Visit& visit) {
  const std::vector<Visit::Plan> due = TakeDue(visit.plans, now());
  // Skips the work if the player has deleted his character since it was scheduled.
  if (due.empty() || !visit.player.HasPlayed()) return;
  for (const Visit::Plan& plan : due) RunPlan(visit, plan.work);
  SaveSafely(visit);
}

// Runs the work that was put off with Visit::AnswerLater.
void GameServer::KeepDuePromises() {
  for (const Promise& promise : TakeDue(promises, now()))
    RunSafely<GameServer>(*this, [&](GameServer& server) {
      server.WithPlayer(promise.actorID, [&](Visit& asker) {
        // Skips the work if the player has deleted his character since it was scheduled.
        if (asker.player.role) server.RunPlan(asker, promise.work);
      });
    });
}

void GameServer::RunPlan(Visit& visit, const std::function<void(Visit&)>& work) {
  if (!RunSafely(visit, work)) return;
  for (const auto& followUp : afterwards) RunSafely(visit, followUp);
}

Header GameServer::Add(Header header, Answer answer) {
  std::vector<Answer>& known = handlers[header];
  if (!answer.fits && std::ranges::any_of(known, [](const Answer& each) { return !each.fits; }))
    throw std::logic_error("two handlers for one request");
  known.push_back(std::move(answer));
  return header;
}

// Returns the handler for this request, or nullptr if the server has none.
const GameServer::Handler* GameServer::AnswerTo(Header header, std::string_view body) const {
  const Handler* general = nullptr;
  if (const auto known = handlers.find(header); known != handlers.end())
    for (const Answer& answer : known->second) {
      if (!answer.fits)
        general = &answer.handler;
      else if (answer.fits(body))
        return &answer.handler;
    }
  return general;
}

void GameServer::AddTopic(std::string name, void (*add)(GameServer&)) {
  topics.push_back({.name = std::move(name)});
  add(*this);
}

void GameServer::AtStart(std::function<void(Player&, Progress)> start) {
  topics.back().start.push_back(std::move(start));
}

void GameServer::AtLogin(std::function<void(Visit&)> tell) {
  topics.back().login.push_back(std::move(tell));
}

void GameServer::AtNewDay(std::function<void(Player&)> reset) {
  topics.back().renewals.push_back({std::move(reset), nullptr});
}

int GameServer::WeekOf(int day) {
  constexpr int daysSinceMonday = 3;  // day 0, in 1970, was a Thursday
  return (day + daysSinceMonday) / 7;
}

void GameServer::AtNewWeek(std::function<void(Player&)> reset) {
  topics.back().renewals.push_back({std::move(reset), WeekOf});
}

void GameServer::AtNewMonth(std::function<void(Player&)> reset) {
  topics.back().renewals.push_back({std::move(reset), [](int day) {
                                      const auto date = DateTime::FromSeconds(int64_t{day} * 86400);
                                      return date.year * 12 + date.month;
                                    }});
}

void GameServer::AtVictory(std::function<void(Visit&, const CombatPoint&)> count) {
  victoryCallbacks.push_back(std::move(count));
}

int GameServer::Today() const {
  return DayOf(now());
}

// Gives the player what he starts with, and carries out the daily reset if it is due. If a topic (a
// part of the game, such as mail) was added after his last visit, he starts with it now.
void GameServer::Prepare(Player& player) {
  for (const Topic& topic : topics)
    if (std::ranges::count(player.begun, topic.name) == 0) {
      for (const auto& start : topic.start) start(player, Progress(player.progress));
      player.begun.push_back(topic.name);
    }
  if (player.today != Today()) Renew(player);
}

// Runs the resets of a new day, and those of a new week or month if one has begun.
void GameServer::Renew(Player& player) {
  const int lastDay = std::exchange(player.today, Today());
  const bool isNewPlayer = lastDay == 0;
  // At least one day, also for a new player, and if a game master requests a second reset today.
  player.daysGone = isNewPlayer ? 1 : std::max(player.today - lastDay, 1);
  for (const Topic& topic : topics)
    for (const auto& [reset, periodOf] : topic.renewals) {
      const bool isDaily = !periodOf;
      if (isDaily || (!isNewPlayer && periodOf(lastDay) != periodOf(player.today)))
        RunSafely(player, reset);
    }
}

void GameServer::PushLoginData(Visit& visit) {
  for (const Topic& topic : topics)
    for (const auto& tell : topic.login) RunSafely(visit, tell);
}

// Resets the player's daily counters, and sends him the data that this can have changed. It runs
// every morning. A game master can request it at any time, even several times a day.
void GameServer::BeginDay(Visit& visit) {
  const bool isNewDay = visit.player.today != Today();
  Prepare(visit.player);               // on a new day, this runs the resets
  if (!isNewDay) Renew(visit.player);  // runs them once more for the game master
  visit.Push(TocUpdatePropCoupleInfo{.infos = visit.player.pairs});
  for (const Topic& topic : topics)
    if (!topic.renewals.empty())
      for (const auto& tell : topic.login) RunSafely(visit, tell);
  SaveSafely(visit);
}

// Answers one request. `content` begins with a header that says which request it is.
void GameServer::Handle(Visit& visit, std::string_view content) {
  if (content.size() < idsSize) return;
  const Header header{ReadNumber<uint16_t>(content), ReadNumber<uint16_t>(content, 2),
                      ReadNumber<uint16_t>(content, 4)};
  if (IsIgnoredInTest(header)) return;
  if (sendsGarbage) SendGarbage(visit);
  const std::string_view body = content.substr(idsSize);
  try {
    CheckTexts(body);
    if (const Handler* answer = AnswerTo(header, body)) {
      (*answer)(visit, body);
      if (visit.userID) Save(visit);
    } else {
      fmt::print(stderr, "request {}: the server has no handler for it\n", header.sub);
      visit.Push(TocErrCode{.errtype = inDevelopment});
    }
  } catch (const Refusal& refusal) {  // by a function that chooses the handler
    visit.Push(TocErrCode{.errtype = refusal.code ? refusal.code : QuorinProto::RET_FAIL});
  } catch (const std::exception& error) {  // such as a damaged request
    fmt::print(stderr, "request {}: {}\n", header.sub, error.what());
    // If the player has just deleted his character, errors about it would only confuse him.
    const bool hasBegunAnew = visit.userID && !visit.player.role;
    if (!hasBegunAnew) visit.Push(TocErrCode{.errtype = QuorinProto::RET_FAIL});
  }
}

// Returns whether this request gets no reply, because a test has switched on such a fault.
bool GameServer::IsIgnoredInTest(Header request) const {
  // `cutAfter` breaks the connection in a certain reply, which mustn't be one to a heartbeat.
  const bool isHeartBeat = request.sub == envelopeOf<TosHeartBeat>.sub;
  return isSilent || (cutAfter > 0 && isHeartBeat);
}

// In some tests, sends damaged frames, which the client must ignore.
void GameServer::SendGarbage(Visit& visit) {
  constexpr Header heartBeat = envelopeOf<TocHeartBeat>.header;
  constexpr Header unknownMessage{.root = 7, .sub = heartBeat.sub};
  const std::string_view lengthTooGreat = "\xff\xff\xff\x7f body";
  const std::string_view unfinishedNumber("\2\0\0\0\x08\xff", 6);
  const std::string_view frameWithoutHeader("\1\0x", 3);
  visit.writer.Append(visit.frames, unknownMessage, "");
  visit.writer.Append(visit.frames, envelopeOf<TocOpTask>.header, lengthTooGreat);
  visit.writer.Append(visit.frames, heartBeat, unfinishedNumber);
  visit.frames += frameWithoutHeader;
}

// Sends the client as much of the waiting messages as the connection takes.
void GameServer::Write(Visit& visit) {
  const size_t size = MostToSend(visit.frames.size());
  // If the connection has ended, nothing is sent, and Read notices it.
  const ssize_t sent = size ? send(visit.socket, visit.frames.data(), size, MSG_NOSIGNAL) : 0;
  if (sent > 0) visit.frames.erase(0, size_t(sent));
  if (!cutAfter) return;
  // A test wants the connection to end after this many more bytes.
  *cutAfter -= int(std::max<ssize_t>(sent, 0));
  visit.isOver = *cutAfter == 0;
  if (visit.isOver) cutAfter.reset();
}

// Returns how many of the waiting bytes the server may send now. Only tests limit this.
size_t GameServer::MostToSend(size_t waiting) const {
  if (sendsByteByByte) waiting = std::min<size_t>(waiting, 1);
  return cutAfter ? std::min(waiting, size_t(*cutAfter)) : waiting;
}

void GameServer::SayGoodbye(Visit& visit) {
  visit.Push(TocUserKicked{.type = VQKickedType_OTHERLOGIN});
  Write(visit);
  // Only stops sending, because the client could miss the last messages if the socket were closed.
  shutdown(visit.socket, SHUT_WR);
}

void GameServer::KickAll() {
  for (auto& visit : visits) SayGoodbye(*visit);
}

// Disconnects the player's other devices, which would overwrite what this one saves.
void GameServer::EndOtherVisits(const Visit& present, int userID) {
  for (auto& visit : visits) {
    if (visit.get() == &present || visit->userID != userID) continue;
    SayGoodbye(*visit);
    visit->userID = 0;  // so nothing from there is saved any more
    visit->player = {};
    visit->plans.clear();
  }
}

void GameServer::SetSuccessFlag(const wire::Schema& schema, void* reply, bool isDone) {
  // A handler can also report a failure by an error code in the reply.
  for (const wire::Field& field : schema.fields)
    if (field.name == std::string_view("errCode"))
      isDone &= !*reinterpret_cast<int32_t*>(static_cast<char*>(reply) + field.offset);
  static_cast<bool*>(reply)[SuccessFlag(schema)->offset] = isDone;
}

GameServer::Outcome GameServer::Try(Visit& visit, Header request, bool hasFlag,
                                    const std::function<void()>& work) try {
  if (refuseWith) throw Refusal{refuseWith};
  work();
  if (visit.player.HasPlayed())
    for (const auto& followUp : afterwards) RunSafely(visit, followUp);
  return Outcome::Done;
} catch (const Refusal& refusal) {
  // If the reply can't report the failure, the client needs an error code.
  const int code = refusal.code || hasFlag ? refusal.code : QuorinProto::RET_FAIL;
  if (code) visit.Push(TocErrCode{.errtype = code});
  if (const auto fight = fights.find(request); fight != fights.end())
    visit.Push(TocCommonFightFailNotice{.type = fight->second, .errCode = refusal.code});
  const ErrorCodeData* text =
      code == QuorinProto::RET_FAIL ? nullptr : tables.errorCodeData.Find(code);
  const bool showsText = text && text->isShow;
  return showsText || !hasFlag ? Outcome::RefusedWithoutReply : Outcome::Refused;
}

std::string GameServer::FileOf(int userID) const {
  return folder + "/" + std::to_string(userID) + extension;
}

// Reads the saved player of this account into `visit`.
void GameServer::Load(Visit& visit, int userID) {
  visit.player = ReadPlayer(FileOf(userID));
  visit.userID = userID;
  // Equipment that the tables no longer have is lost.
  const auto isGone = [this](const auto& piece) { return !tables.inventory.Find(piece.configID); };
  if (visit.player.bags) std::erase_if(visit.player.bags->Equips, isGone);
  for (CharTotalData& character : visit.player.chars) std::erase_if(character.equips, isGone);
}

bool GameServer::IsOn(int32_t activity) const {
  const HuoDongData* row = tables.huodongdata.Find(activity);
  return row && Period(*row, static_cast<int>(now())).IsOpen();
}

// Runs `work` on a player, even if he is offline. Throws a Refusal if he is computer-controlled.
void GameServer::WithPlayer(int32_t actorID, const std::function<void(Visit&)>& work) {
  for (auto& visit : visits)
    if (visit->player.role && visit->player.role->ActorID == actorID) {
      work(*visit);
      return Save(*visit);
    }
  if (!std::filesystem::exists(FileOf(actorID)))
    throw Refusal{QuorinProto::RET_MULTIPLEINSTANCE_CANNOTFINDPLAYER};
  Visit away(*this);
  Load(away, actorID);
  work(away);
  Save(away);
}

void GameServer::WithPlayerIfReal(int32_t actorID, const std::function<void(Visit&)>& work) try {
  WithPlayer(actorID, [&](Visit& his) {
    const bool hasCharacter = bool{his.player.role};  // he may have deleted it
    if (hasCharacter) work(his);
  });
} catch (const Refusal&) {
}

// Runs `work` on every player who is online, and saves him. Returns how many there are.
int GameServer::WithEveryoneOnline(const std::function<void(Visit&)>& work) {
  int count = 0;
  for (auto& visit : visits) {
    if (!visit->player.role) continue;
    ++count;
    work(*visit);
    Save(*visit);
  }
  return count;
}

void GameServer::Save(Visit& visit) const {
  WritePlayer(FileOf(visit.userID), visit.player);
  if (world) WritePlayer(folder + "/world", *world);
}

// Outside of request handlers, nobody else would catch an error of Save, such as a full disk.
void GameServer::SaveSafely(Visit& visit) const {
  RunSafely<Visit>(visit, [this](Visit& each) { Save(each); });
}

const Player& GameServer::World() {
  if (!world) world = std::make_unique<Player>(ReadPlayer(folder + "/world"));
  return *world;
}
