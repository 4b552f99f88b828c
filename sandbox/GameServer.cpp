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
#include "protocol/fight.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/partner.h"
#include "rules/days.h"

using namespace GameServerMessage;

namespace {

constexpr const char* extension = ".player";
// The error code whose text says that a feature is still in development.
constexpr int inDevelopment = 9001;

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

// Returns whether the client has received everything that was sent to it. SIOCOUTQ counts the bytes
// that are still on their way.
bool HasArrived(int socket) {
  int underway = 0;
  return ioctl(socket, SIOCOUTQ, &underway) == 0 && underway == 0;
}

// Throws if a text or a nested message in the request is longer than anything that a player can
// type in the client, because other players could get to see this text.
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
template <class Whom>
bool DoUnasked(Whom& whom, const std::function<void(Whom&)>& work) try {
  work(whom);
  return true;
} catch (const Refusal&) {
  return false;
} catch (const std::exception& error) {
  fmt::print(stderr, "work without a request failed: {}\n", error.what());
  return false;
}

template <class Plan>
std::vector<Plan> TakeDue(std::vector<Plan>& plans, time_t now) {
  const auto due = std::ranges::stable_partition(plans, [=](auto& plan) { return plan.at > now; });
  std::vector<Plan> taken(std::make_move_iterator(due.begin()), std::make_move_iterator(due.end()));
  plans.erase(due.begin(), due.end());
  return taken;
}

}  // namespace

GameServer::GameServer(std::string folder, const CsvManager& tables, int port)
    : tables(tables), folder(std::move(folder)) {
  const int yes = 1;
  listener = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{.sin_family = AF_INET,
                      .sin_port = htons(uint16_t(port)),
                      .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  auto* place = reinterpret_cast<sockaddr*>(&address);
  if (bind(listener, place, size) < 0 || listen(listener, 8) < 0)
    throw std::runtime_error(std::strerror(errno));
  getsockname(listener, place, &size);
  this->port = ntohs(address.sin_port);

  for (const auto& file : std::filesystem::directory_iterator(this->folder))
    if (file.path().extension() == extension) try {
        names.insert(ReadPlayer(file.path()).props->ActorName);
      } catch (const BadMessage& error) {
        fmt::print(stderr, "{}: {}\n", file.path().string(), error.what());
      }
  AddTopics();
}

GameServer::~GameServer() {
  for (auto& visit : visits) close(visit->socket);
  close(listener);
}

void GameServer::Step(int waitMs) {
  std::vector<pollfd> waiting{{listener, POLLIN, 0}};
  for (auto& visit : visits)
    waiting.push_back({visit->socket, short(POLLIN | (visit->frames.empty() ? 0 : POLLOUT)), 0});
  poll(waiting.data(), waiting.size(), waitMs);

  for (size_t i = 0; i < visits.size(); ++i) {
    Visit& visit = *visits[i];
    if (visit.frames.empty() && HasArrived(visit.socket) && visit.ForgetWhatWasHeard())
      SaveUnasked(visit);
    if (!visit.player.begun.empty() && visit.player.today != Today()) BeginDay(visit);
    DoWhatWaited(visit);
    if (waiting[i + 1].revents & ~POLLOUT) Read(visit);
    Write(visit);
  }
  for (const Promise& promise : TakeDue(promises, now()))
    DoUnasked<GameServer>(*this, [&](GameServer& server) {
      server.To(promise.actorID, [&](Visit& asker) {
        // Skips the work if the player has deleted his character since it was scheduled.
        if (asker.player.role) server.Do(asker, promise.work);
      });
    });
  std::erase_if(visits, [](auto& visit) { return visit->isOver && close(visit->socket) == 0; });
  if (int client = accept4(listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC); client >= 0) {
    const int yes = 1;
    setsockopt(client, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    visits.emplace_back(std::make_unique<Visit>(*this))->socket = client;
  }
}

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

void GameServer::DoWhatWaited(Visit& visit) {
  const std::vector<Visit::Plan> due = TakeDue(visit.plans, now());
  // Skips the work if the player has deleted his character since it was scheduled.
  if (due.empty() || visit.player.begun.empty()) return;
  for (const Visit::Plan& plan : due) Do(visit, plan.work);
  SaveUnasked(visit);
}

void GameServer::Do(Visit& visit, const std::function<void(Visit&)>& work) {
  if (!DoUnasked(visit, work)) return;
  for (const auto& look : afterwards) DoUnasked(visit, look);
}

Header GameServer::Add(Header header, Answer answer) {
  std::vector<Answer>& known = handlers[header];
  if (!answer.fits && std::ranges::any_of(known, [](const Answer& each) { return !each.fits; }))
    throw std::logic_error("two handlers for one request");
  known.push_back(std::move(answer));
  return header;
}

const GameServer::Handler& GameServer::AnswerTo(Header header, std::string_view body) const {
  const Handler* general = nullptr;
  if (const auto known = handlers.find(header); known != handlers.end())
    for (const Answer& answer : known->second) {
      if (!answer.fits)
        general = &answer.handler;
      else if (answer.fits(body))
        return answer.handler;
    }
  if (!general) throw Refusal{inDevelopment};
  return *general;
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

void GameServer::AfterAnswers(std::function<void(Visit&)> look) {
  afterwards.push_back(std::move(look));
}

void GameServer::AtVictory(std::function<void(Visit&, const CombatPoint&)> count) {
  victories.push_back(std::move(count));
}

int GameServer::Today() const {
  return DayOf(now());
}

void GameServer::Prepare(Player& player) {
  for (const Topic& topic : topics)
    if (std::ranges::count(player.begun, topic.name) == 0) {
      for (const auto& start : topic.start) start(player, Progress(player.progress));
      player.begun.push_back(topic.name);
    }
  if (player.today != Today()) Renew(player);
}

void GameServer::Renew(Player& player) {
  const int before = std::exchange(player.today, Today());
  player.daysGone = before ? std::max(player.today - before, 1) : 1;
  for (const Topic& topic : topics)
    for (const auto& [reset, periodOf] : topic.renewals)
      if (!periodOf || (before && periodOf(before) != periodOf(player.today)))
        DoUnasked(player, reset);
}

void GameServer::TellAll(Visit& visit) {
  for (const Topic& topic : topics)
    for (const auto& tell : topic.login) DoUnasked(visit, tell);
}

void GameServer::BeginDay(Visit& visit) {
  const bool isToday = visit.player.today == Today();
  Prepare(visit.player);
  if (isToday) Renew(visit.player);
  visit.Push(TocUpdatePropCoupleInfo{.infos = visit.player.pairs});
  for (const Topic& topic : topics)
    if (!topic.renewals.empty())
      for (const auto& tell : topic.login) DoUnasked(visit, tell);
  SaveUnasked(visit);
}

void GameServer::Handle(Visit& visit, std::string_view content) {
  if (isSilent || content.size() < 6) return;
  if (sendsGarbage) {
    visit.writer.Append(visit.frames, {.root = 7, .sub = 60}, "");
    visit.writer.Append(visit.frames, {.sub = 88}, "\xff\xff\xff\x7f body");
    visit.writer.Append(visit.frames, {.sub = 60}, std::string_view("\2\0\0\0\x08\xff", 6));
    visit.frames.append("\1\0x", 3);
  }
  const Header header{ReadNumber<uint16_t>(content), ReadNumber<uint16_t>(content, 2),
                      ReadNumber<uint16_t>(content, 4)};
  // Tests set `cutAfter` to break the connection in the middle of a certain reply. Until then, the
  // server ignores heartbeats, so that the connection doesn't break in a reply to a heartbeat.
  if (cutAfter > 0 && header.sub == envelopeOf<TosHeartBeat>.sub) return;
  try {
    CheckTexts(content.substr(6));
    AnswerTo(header, content.substr(6))(visit, content.substr(6));
    if (visit.userID) Save(visit);
  } catch (const Refusal& missing) {
    fmt::print(stderr, "request {}: the server has no handler for it\n", header.sub);
    visit.Push(TocErrCode{.errtype = missing.code});
  } catch (const std::exception& error) {  // such as a damaged request
    fmt::print(stderr, "request {}: {}\n", header.sub, error.what());
    // If the player has just deleted his character, requests for it fail. An error message about
    // that would only confuse him.
    const bool hasBegunAnew = visit.userID && !visit.player.role;
    if (!hasBegunAnew) visit.Push(TocErrCode{.errtype = QuorinProto::RET_FAIL});
  }
}

void GameServer::Write(Visit& visit) {
  size_t size = visit.frames.size();
  if (sendsByteByByte) size = std::min<size_t>(size, 1);
  if (cutAfter >= 0) size = std::min(size, size_t(cutAfter));
  const ssize_t sent = size ? send(visit.socket, visit.frames.data(), size, MSG_NOSIGNAL) : 0;
  if (sent > 0) visit.frames.erase(0, size_t(sent));
  if (cutAfter < 0) return;
  cutAfter -= int(std::max<ssize_t>(sent, 0));
  visit.isOver = cutAfter == 0;
  if (visit.isOver) cutAfter = -1;
}

void GameServer::SayGoodbye(Visit& visit) {
  visit.Push(TocUserKicked{.type = VQKickedType_OTHERLOGIN});
  Write(visit);
  // Only stops sending. If the server closed the whole connection now, the client could miss the
  // last messages.
  shutdown(visit.socket, SHUT_WR);
}

void GameServer::KickAll() {
  for (auto& visit : visits) SayGoodbye(*visit);
}

void GameServer::EndOtherVisits(const Visit& present, int userID) {
  for (auto& visit : visits) {
    if (visit.get() == &present || visit->userID != userID) continue;
    SayGoodbye(*visit);
    visit->userID = 0;
    visit->player = {};
    visit->plans.clear();
  }
}

bool GameServer::SetSuccess(const wire::Schema& schema, void* reply, bool isDone) {
  for (const wire::Field& field : schema.fields)
    if (field.name == std::string_view("errCode"))
      isDone &= !*reinterpret_cast<int32_t*>(static_cast<char*>(reply) + field.offset);
  const wire::Field* flag = SuccessFlag(schema);
  if (flag) static_cast<bool*>(reply)[flag->offset] = isDone;
  return flag;
}

GameServer::Outcome GameServer::Try(Visit& visit, Header request, bool replySaysSo,
                                    const std::function<void()>& work) try {
  if (refuseWith) throw Refusal{refuseWith};
  work();
  if (!visit.player.begun.empty())  // the player is in the game
    for (const auto& look : afterwards) DoUnasked(visit, look);
  return Outcome::Done;
} catch (const Refusal& refusal) {
  const int code = refusal.code || replySaysSo ? refusal.code : QuorinProto::RET_FAIL;
  if (code) visit.Push(TocErrCode{.errtype = code});
  if (const auto fight = fights.find(request); fight != fights.end())
    visit.Push(TocCommonFightFailNotice{.type = fight->second, .errCode = refusal.code});
  const ErrorCodeData* reason =
      code == QuorinProto::RET_FAIL ? nullptr : tables.errorCodeData.Find(code);
  return reason && reason->isShow ? Outcome::Told : Outcome::Refused;
}

std::string GameServer::FileOf(int userID) const {
  return folder + "/" + std::to_string(userID) + extension;
}

void GameServer::Load(Visit& visit, int userID) {
  visit.player = ReadPlayer(FileOf(userID));
  visit.userID = userID;
  const auto isGone = [this](const auto& piece) { return !tables.inventory.Find(piece.configID); };
  if (visit.player.bags) std::erase_if(visit.player.bags->Equips, isGone);
  for (CharTotalData& character : visit.player.chars) std::erase_if(character.equips, isGone);
}

bool GameServer::IsOn(int32_t activity) const {
  const HuoDongData* row = tables.huodongdata.Find(activity);
  return row && Period(*row, static_cast<int>(now())).IsOpen();
}

void GameServer::To(int32_t actorID, const std::function<void(Visit&)>& work) {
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

void GameServer::ToIfThere(int32_t actorID, const std::function<void(Visit&)>& work) {
  try {
    To(actorID, work);
  } catch (const Refusal&) {
  }
}

int GameServer::ToAll(const std::function<void(Visit&)>& work) {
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

// Outside of request handlers, call this instead of Save. It logs errors, such as a full disk,
// because nobody would catch an exception there.
void GameServer::SaveUnasked(Visit& visit) const {
  DoUnasked<Visit>(visit, [this](Visit& each) { Save(each); });
}

const Player& GameServer::World() {
  if (!world) world = std::make_unique<Player>(ReadPlayer(folder + "/world"));
  return *world;
}
