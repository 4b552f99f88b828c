#include "sandbox/social/chats.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/ruinsrows.h"
#include "config/shop.h"
#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/marriage.h"
#include "protocol/palace.h"
#include "protocol/partner.h"
#include "protocol/welfare.h"
#include "rules/lots.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/contests/evening.h"
#include "sandbox/offers/payments.h"
#include "sandbox/social/friends.h"
#include "sandbox/social/others.h"
#include "sandbox/teams/teams.h"

using namespace GameServerMessage;

namespace {

constexpr int32_t silence = 40;  // seconds until a computer-controlled player breaks the silence

// What the player has written to a computer-controlled player, who will answer in a moment.
struct Letter : wire::Message {
  int32_t to{};
  std::string words;
  static const wire::Schema schema;
};
MESSAGE(Letter, REQ(1, to), REQ(2, words));

struct Talking : wire::Message {
  int32_t answersAt{};
  std::vector<int32_t> bosses;  // his own ones, against which he has called for help
  int32_t helpAt{};
  int32_t toldAt{};  // the time of the latest private line
  std::vector<Letter> letters;
  static const wire::Schema schema;
};
MESSAGE(Talking, OPT(3, answersAt), REP(4, bosses), OPT(5, helpAt), OPT(6, toldAt),
        REP(7, letters));

// The latest messages in the public chat. `said` is how many messages computer-controlled players
// have ever written there.
struct WorldTalk : wire::Message {
  std::vector<TocTextInfos> lines;
  int32_t said{}, saidAt{};
  std::vector<TocTextInfos> lots;  // the latest messages about prizes from paid draws
  int32_t lotsDay{};  // the day on which computer-controlled players last won such prizes
  static const wire::Schema schema;
};
MESSAGE(WorldTalk, REP(1, lines), OPT(2, said), OPT(3, saidAt), REP(4, lots), OPT(5, lotsDay));
constexpr int32_t linesKept = 60;
constexpr size_t lotsKept = 30;

TocTextInfos LineOf(const Player& speaker, CmdTextInfoType type, int32_t kind, std::string text) {
  TocTextInfos line = About<TocTextInfos>(speaker);
  line.type = type;
  line.systemType = kind;
  line.content = std::move(text);
  return line;
}

std::vector<std::string> Texts(std::initializer_list<int64_t> numbers) {
  std::vector<std::string> texts;
  for (const int64_t number : numbers) texts.push_back(std::to_string(number));
  return texts;
}

// Returns what a computer-controlled player says in public. Sometimes he shows a piece of equipment
// or asks for help.
TocTextInfos Speak(GameServer& server, const Player& speaker, int32_t turn) {
  constexpr const char* called = "<color=#FF9A03>{}</color>";
  const int32_t id = speaker.role->ActorID;
  const auto say = [&](int32_t kind, std::string text, std::initializer_list<int64_t> numbers) {
    TocTextInfos line = LineOf(speaker, VQTEXTINFOTYPE_WORLD, kind, std::move(text));
    line.systemParams = Texts(numbers);
    return line;
  };
  switch (turn % 10) {
    case 2: {
      constexpr int32_t least = 30;  // for the first dungeon of teams, and the first ruin
      if (LevelOf(speaker) < least) break;
      const bool isForRuin = turn / 10 % 2 == 1;
      const Team team =
          isForRuin ? ExpeditionOfCaller(server, speaker) : RoomOfCaller(server, speaker);
      // Nobody can join a team that has started or has a password, so calling for members would be
      // useless.
      if (team.startTime > 0 || !std::string(team.psw).empty()) break;
      const std::string& name = isForRuin ? server.tables.yiJiTanXianDatas[team.fubenID].name
                                          : server.tables.fubendata[team.fubenID].name;
      return say(ChatLine::TeamCall, fmt::format(called, name) + " 缺一人，速来！",
                 {team.teamID, team.fubenID, 1, isForRuin});
    }
    case 4: {
      const auto hunters = BossHunters(server);
      const int32_t place = turn / 10 % int32_t(hunters.size());
      const Player& hunter = hunters[size_t(place)];
      TocTextInfos line = LineOf(hunter, VQTEXTINFOTYPE_WORLD, ChatLine::BossCall, "求道友援手！");
      line.systemParams = Texts({hunter.role->ActorID, bossesInNeed[place]});
      return line;
    }
    case 6: {
      const auto& worn = speaker.chars.at(0).equips;
      if (worn.empty()) break;
      return say(ChatLine::ItemLink, "", {worn[0].configID, 1, worn[0].index});
    }
    case 8:
      return say(ChatLine::StarsCall,
                 fmt::format(called, speaker.props->ActorName + "邀请诸位道友一同观星"),
                 {turn, 1, 1, id, 0});
    case 9: {
      // The server invents players of other servers. These are their names and what they say.
      constexpr std::pair<const char*, const char*> strangers[] = {
          {"沧海客", "别服的道友们，今晚仙道大会见！"},
          {"望潮生", "你们那边的仙府也这么贵吗？"},
          {"渡舟人", "隔着一片海，也祝诸位渡劫顺利。"},
          {"听雪", "二服今日下雪，诸位那里呢？"}};
      const size_t place = size_t(turn / 10) % std::size(strangers);
      const Player& face = server.Others()[place];
      TocTextInfos line =
          LineOf(face, VQTEXTINFOTYPE_WORLD, ChatLine::Words, strangers[place].second);
      line.bKuaFu = true;
      // A player's key begins with the number of his server, which is 2 for this invented player.
      line.sendActorKey = fmt::format("2_{}", face.role->ActorID);
      line.sendActorName = strangers[place].first;
      return line;
    }
    default:
      break;
  }
  return say(ChatLine::Words, WordsOf(speaker, server.dice), {});
}

const Player& Anybody(GameServer& server) {
  const std::vector<Player>& others = server.Others();
  return others[size_t(server.dice.Draw(0, int(others.size())))];
}

void Keep(GameServer& server, const TocTextInfos& line) {
  std::vector<TocTextInfos>& lines = server.World().Of<WorldTalk>().lines;
  if (std::ssize(lines) >= linesKept) lines.erase(lines.begin());
  lines.push_back(line);
}

// Lets a computer-controlled player speak in public. Returns nullptr if the player has muted him.
const TocTextInfos* SpeakNext(const Visit& visit, const Player& speaker) {
  GameServer& server = visit.server;
  WorldTalk& talk = server.World().Of<WorldTalk>();
  talk.saidAt = int32_t(server.now());
  TocTextInfos line = Speak(server, speaker, ++talk.said);
  line.jobFlag = IsCensor(visit.player, line.sendActorID);
  if (IsMuted(visit.player, line.sendActorID)) return nullptr;
  Keep(server, line);
  return &talk.lines.back();
}

// Sends the player a private message. Each needs a different time, because the client uses the time
// as the message's id.
void SayPrivately(Visit& visit, const Player& from, int32_t to, std::string text) {
  PrivateTalks line = About<PrivateTalks>(from);
  line.recvActorID = to;
  line.content = std::move(text);
  int32_t& last = visit.player.Of<Talking>().toldAt;
  line.time = last = std::max(int32_t(visit.server.now()), last + 1);
  visit.Push(TocPrivateTalks{.talks = {line}});
}

using Wish = std::function<void(Visit&, const Player&)>;
std::map<std::string, Wish>& Wishes() {
  static std::map<std::string, Wish> wishes;  // by the word that the player has to write
  return wishes;
}

std::function<void(Visit&, int32_t)>& Help() {
  static std::function<void(Visit&, int32_t)> help;
  return help;
}

// Lets computer-controlled players answer private messages and go on talking in public.
void GoOn(Visit& visit) {
  GameServer& server = visit.server;
  Talking& talking = visit.player.Of<Talking>();
  const int32_t now = int32_t(server.now());
  if (!talking.letters.empty() && now >= talking.answersAt)
    for (const Letter& letter : std::exchange(talking.letters, {})) {
      const Player& other = visit.PlayerWith(letter.to);
      SayPrivately(visit, other, visit.player.role->ActorID, WordsOf(other, server.dice));
      for (const auto& [word, wish] : Wishes())
        if (letter.words.find(word) != std::string::npos) wish(visit, other);
    }
  if (!talking.bosses.empty() && now >= talking.helpAt)
    for (const int32_t boss : std::exchange(talking.bosses, {})) Help()(visit, boss);
  const WorldTalk& talk = server.World().Of<WorldTalk>();
  if (now < talk.saidAt + silence) return;
  const Player& speaker = Anybody(server);
  if (const TocTextInfos* line = SpeakNext(visit, speaker)) server.PushToAll(*line);
  if (talk.said % 4 != 0) return;
  const JingJieData* realm = server.tables.jingJieData.Find(speaker.props->JingjieLevel);
  Proclaim(server, Announcement::Breakthrough,
           {speaker.props->ActorName, realm ? realm->name : ""});
}

void Hear(Visit& visit, const TosTextInfos& ask) {
  GameServer& server = visit.server;
  const Player& player = visit.player;
  if (ask.type == VQTEXTINFOTYPE_PRIVATE) {
    visit.PlayerWith(ask.receiveActorID);
    SayPrivately(visit, player, ask.receiveActorID, ask.content);
    if (IsBlocked(player, ask.receiveActorID)) return;
    Talking& talking = player.Of<Talking>();
    FindOrAdd(talking.letters, &Letter::to, ask.receiveActorID).words += ask.content;
    talking.answersAt = int32_t(server.now()) + 1;
    return visit.Later(GoOn);
  }
  TocTextInfos line = LineOf(player, ask.type, ask.systemType, ask.content);
  for (const int32_t number : ask.params) line.systemParams.push_back(std::to_string(number));
  for (const int64_t number : ask.param64s) line.systemParams.push_back(std::to_string(number));
  line.bKuaFu = ask.bKuaFu;
  line.jobFlag = IsCensor(player, line.sendActorID);
  server.PushToAll(line);
  if (ask.type == VQTEXTINFOTYPE_WORLD) {
    Keep(server, line);
    visit.Count(TaskManner::ShiJieLiaoTianTimes);
  }
  constexpr int32_t untilTheyCome = 15;
  if (ask.systemType != ChatLine::BossCall || ask.params.size() != 2 || !Help()) return;
  Talking& talking = player.Of<Talking>();
  talking.bosses.push_back(ask.params[1]);
  talking.helpAt = int32_t(server.now()) + untilTheyCome;
}

void KeepLot(GameServer& server, const TocTextInfos& line) {
  std::vector<TocTextInfos>& lots = server.World().Of<WorldTalk>().lots;
  lots.push_back(line);
  if (lots.size() > lotsKept) lots.erase(lots.begin());
}

// Returns the equipment or treasure with this index. If there is none, `configID` is 0.
EquipInCharData PieceOf(const Player& owner, int64_t index) {
  for (const CharTotalData& character : owner.chars)
    for (const EquipInCharData& worn : character.equips)
      if (worn.index == index) return worn;
  EquipInCharData piece;
  const auto look = [&](const auto& bag) {
    for (const auto& each : bag)
      if (each.index == index) CopySame(each, piece);
  };
  if (owner.bags) {
    look(owner.bags->Equips);
    look(owner.bags->MagicWeapons);
  }
  return piece;
}

}  // namespace

void Proclaim(GameServer& server, Announcement what, std::vector<std::string> names,
              std::vector<ItemInfo> items) {
  server.PushToAll(TocTextInfos{.type = VQTEXTINFOTYPE_SYSTEMNOTICE,
                                .systemParams = std::move(names),
                                .itemParams = std::move(items),
                                .systemType = int32_t(what)});
}

void TellOfLot(GameServer& server, const TocTextInfos& line) {
  KeepLot(server, line);
  server.PushToAll(line);
}

void WhenCalled(std::function<void(Visit&, int32_t)> work) {
  Help() = std::move(work);
}

void WhenTold(const char* word, Wish work) {
  Wishes()[word] = std::move(work);
}

void AnswerChats(GameServer& server) {
  server.AtLogin([](Visit& visit) {
    GameServer& server = visit.server;
    WorldTalk& talk = server.World().Of<WorldTalk>();
    // Adds the messages that computer-controlled players would have written in the chat while
    // nobody was online.
    const int32_t missed = (int32_t(server.now()) - talk.saidAt) / silence;
    for (int32_t i = std::min(missed, linesKept); i > 0; --i) SpeakNext(visit, Anybody(server));
    if (std::exchange(talk.lotsDay, visit.player.today) != visit.player.today)
      for (const int32_t draw : {0, 1, 2, 0, 2}) {
        const ShopItemData& lot = server.tables.shopItemData[Lots::first + draw];
        KeepLot(server, LotLine(Anybody(server), lot, lot.value01 * 3 / 2));
      }
    visit.Push(TocLiaoTianHuanCun{.liaotians = talk.lines, .chouqians = talk.lots});
  });
  server.AfterAnswers(GoOn);
  server.On([](Visit& visit, const TosTextInfos& ask) {
    if (!visit.player.role) throw Refusal{QuorinProto::RET_FAIL};
    Hear(visit, ask);
  });
  server.On(
      [&server](Visit& visit, const TosViewOtherEquipInfo& ask, TocViewOtherEquipInfo& reply) {
        const auto find = [&](const Player& owner) {
          const EquipInCharData piece = PieceOf(owner, ask.equipIndex);
          if (piece.configID == 0) return false;
          reply.info = piece;
          reply.playerName = owner.props->ActorName;
          return true;
        };
        if (!find(visit.player) && std::ranges::none_of(server.Others(), find))
          throw Refusal{QuorinProto::RET_ITEM_CANNOTFINDEQUIP};
      });
}
