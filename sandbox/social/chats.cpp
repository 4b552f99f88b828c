#include "sandbox/social/chats.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/cultivationrows.h"
#include "config/ruinsrows.h"
#include "config/shop.h"
#include "config/taskrows.h"
#include "protocol/describe.h"
#include "protocol/friends.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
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

constexpr int32_t secondsBetweenLines = 40;  // while only computer-controlled players talk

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

// The latest public messages. `said` counts all that computer-controlled players have written.
struct WorldTalk : wire::Message {
  std::vector<TocTextInfos> lines;
  int32_t said{}, saidAt{};
  std::vector<TocTextInfos> lots;  // the latest messages about prizes from paid draws
  int32_t lotsDay{};  // the day on which computer-controlled players last won such prizes
  static const wire::Schema schema;
};
MESSAGE(WorldTalk, REP(1, lines), OPT(2, said), OPT(3, saidAt), REP(4, lots), OPT(5, lotsDay));
constexpr int32_t linesKept = 60, lotsKept = 30;

TocTextInfos LineOf(const Player& speaker, CmdTextInfoType type, int32_t kind, std::string text) {
  TocTextInfos line = About<TocTextInfos>(speaker);
  line.type = type;
  line.systemType = kind;
  line.content = std::move(text);
  return line;
}

TocTextInfos PublicLine(const Player& speaker, int32_t kind, std::string text,
                        std::initializer_list<int64_t> numbers = {}) {
  TocTextInfos line = LineOf(speaker, VQTEXTINFOTYPE_WORLD, kind, std::move(text));
  for (const int64_t number : numbers) line.systemParams.push_back(std::to_string(number));
  return line;
}

std::string Coloured(const std::string& text) {
  return "<color=#FF9A03>" + text + "</color>";
}

// --- What computer-controlled players say in public, which differs in each `round` ---

// Seeks a member for a team: in every second round one that explores a ruin, else for a dungeon.
std::optional<TocTextInfos> CallForTeam(GameServer& server, const Player& speaker, int32_t round) {
  constexpr int32_t leastLevel = 30;  // for the first dungeon of teams, and the first ruin
  if (LevelOf(speaker) < leastLevel) return {};
  const bool isForRuin = round % 2 == 1;
  const Team team = isForRuin ? ExpeditionOfCaller(server, speaker) : RoomOfCaller(server, speaker);
  // Nobody could join a team that has started or has a password.
  if (team.startTime > 0 || !std::string(team.psw).empty()) return {};
  const std::string& place = isForRuin ? server.tables.yiJiTanXianDatas[team.fubenID].name
                                       : server.tables.fubendata[team.fubenID].name;
  return PublicLine(speaker, ChatLine::TeamCall, Coloured(place) + " 缺一人，速来！",
                    {team.teamID, team.fubenID, /*isAcross=*/1, isForRuin});
}

TocTextInfos CallForHelp(GameServer& server, int32_t round) {
  const auto hunters = BossHunters(server);
  const size_t place = size_t(round) % hunters.size();
  const Player& hunter = hunters[place];
  return PublicLine(hunter, ChatLine::BossCall, "求道友援手！",
                    {hunter.role->ActorID, bossesInNeed[place]});
}

std::optional<TocTextInfos> ShowWeapon(const Player& speaker) {
  const auto& worn = speaker.chars.at(0).equips;
  if (worn.empty()) return {};
  return PublicLine(speaker, ChatLine::ItemLink, "", {worn[0].configID, 1, worn[0].index});
}

TocTextInfos InviteToStars(const Player& speaker, int32_t invitationID) {
  return PublicLine(speaker, ChatLine::StarsCall,
                    Coloured(speaker.props->ActorName + "邀请诸位道友一同观星"),
                    {invitationID, StarsWith::Chosen, /*server=*/1, speaker.role->ActorID, 0});
}

// Returns a greeting by one of four invented players of another server.
TocTextInfos GreetFromAfar(GameServer& server, int32_t round) {
  constexpr const char* names[] = {"沧海客", "望潮生", "渡舟人", "听雪"};
  // They take turns, so every fourth line is by the same player.
  constexpr const char* greetings[] = {
      "别服的道友们，今晚仙道大会见！",     "你们那边的仙府也这么贵吗？",
      "隔着一片海，也祝诸位渡劫顺利。",     "二服今日下雪，诸位那里呢？",
      "昨夜输给贵服一位剑修，心服口服。",   "二服的魔神专挑饭点来，你们的呢？",
      "来二服喝茶，报我的名字，照样付钱。", "雪停了，堆了个雪人，像我们掌门。",
      "谁家的灵鹤飞到二服来了？不肯走。",   "潮水退了，捡到三枚灵石，不知是谁的。",
      "船已靠岸，哪位道友要搭去蓬莱？",     "今日无雪，练剑。"};
  const size_t turn = size_t(round) % std::size(greetings), speaker = turn % std::size(names);
  const Player& face = server.Others()[speaker];
  TocTextInfos line = PublicLine(face, ChatLine::Words, greetings[turn]);
  line.bKuaFu = true;
  // A player's key begins with the number of his server, which is 2 for this invented player.
  line.sendActorKey = fmt::format("2_{}", face.role->ActorID);
  line.sendActorName = names[speaker];
  return line;
}

// Returns a special line, such as a call for help, or nothing. Of ten lines, five are special.
std::optional<TocTextInfos> SpecialLine(GameServer& server, const Player& speaker, int32_t number) {
  const int32_t round = number / 10, lineOfRound = number % 10;
  if (lineOfRound == 2) return CallForTeam(server, speaker, round);
  if (lineOfRound == 4) return CallForHelp(server, round);
  if (lineOfRound == 6) return ShowWeapon(speaker);
  if (lineOfRound == 8) return InviteToStars(speaker, /*invitationID=*/number);  // must be new
  if (lineOfRound == 9) return GreetFromAfar(server, round);
  return {};
}

const Player& Anybody(GameServer& server) {
  const std::vector<Player>& others = server.Others();
  return others[size_t(server.dice.Draw(0, int(others.size())))];
}

// Adds a line to the latest ones. Forgets the oldest if there are more than `most`.
void Keep(std::vector<TocTextInfos>& latest, const TocTextInfos& line, int32_t most) {
  latest.push_back(line);
  if (std::ssize(latest) > most) latest.erase(latest.begin());
}

// Lets a computer-controlled player speak in public. Returns nullptr if the player has muted him.
const TocTextInfos* SpeakNext(const Visit& visit, const Player& speaker) {
  GameServer& server = visit.server;
  WorldTalk& talk = server.World().Of<WorldTalk>();
  talk.saidAt = int32_t(server.now());
  const std::optional<TocTextInfos> special = SpecialLine(server, speaker, ++talk.said);
  TocTextInfos line =
      special ? *special : PublicLine(speaker, ChatLine::Words, WordsOf(speaker, server.dice));
  line.jobFlag = IsCensor(visit.player, line.sendActorID);
  if (IsMuted(visit.player, line.sendActorID)) return nullptr;
  Keep(talk.lines, line, linesKept);
  return &talk.lines.back();
}

// Shows the player a private message that he gets, or one that he has sent himself (to `to`). Each
// needs a different time, because the client uses the time as the message's id.
void SayPrivately(Visit& visit, const Player& from, int32_t to, std::string text) {
  PrivateTalks line = About<PrivateTalks>(from);
  line.recvActorID = to;
  line.content = std::move(text);
  int32_t& last = visit.player.Of<Talking>().toldAt;
  last = std::max(int32_t(visit.server.now()), last + 1);
  line.time = last;
  visit.Push(TocPrivateTalks{.talks = {line}});
}

using Wish = std::function<void(Visit&, const Player&)>;
std::map<std::string, Wish> wishes;                // by the word that the player has to write
std::function<void(Visit&, int32_t)> helpAgainst;  // the boss with this id

// Lets computer-controlled players answer the player's private messages, and fulfill his wishes.
void AnswerLetters(Visit& visit) {
  Talking& talking = visit.player.Of<Talking>();
  if (talking.letters.empty() || visit.server.now() < talking.answersAt) return;
  for (const Letter& letter : std::exchange(talking.letters, {})) {
    const Player& other = visit.PlayerWith(letter.to);
    SayPrivately(visit, other, visit.player.role->ActorID, WordsOf(other, visit.server.dice));
    for (const auto& [word, fulfill] : wishes)
      if (letter.words.find(word) != std::string::npos) fulfill(visit, other);
  }
}

// Lets computer-controlled players help against the bosses for which the player has called them.
void SendHelp(Visit& visit) {
  Talking& talking = visit.player.Of<Talking>();
  if (talking.bosses.empty() || visit.server.now() < talking.helpAt) return;
  for (const int32_t boss : std::exchange(talking.bosses, {})) helpAgainst(visit, boss);
}

// Announces that a computer-controlled player has just reached the realm that he has. They take
// turns, because the same news soon after would be odd.
void ProclaimBreakthrough(GameServer& server, int32_t turn) {
  const std::vector<Player>& others = server.Others();
  const Player& other = others[size_t(turn) % others.size()];
  const JingJieData* realm = server.tables.jingJieData.Find(other.props->JingjieLevel);
  Proclaim(server, Announcement::Breakthrough, {other.props->ActorName, realm ? realm->name : ""});
}

// If nobody has said anything for a while, lets a computer-controlled player speak in public.
void BreakSilence(Visit& visit) {
  GameServer& server = visit.server;
  const WorldTalk& talk = server.World().Of<WorldTalk>();
  if (server.now() < talk.saidAt + secondsBetweenLines) return;
  if (const TocTextInfos* line = SpeakNext(visit, Anybody(server))) server.PushToAll(*line);
  constexpr int32_t linesPerBreakthrough = 4;
  if (talk.said % linesPerBreakthrough == 0)
    ProclaimBreakthrough(server, talk.said / linesPerBreakthrough);
}

void LetOthersTalk(Visit& visit) {
  AnswerLetters(visit);
  SendHelp(visit);
  BreakSilence(visit);
}

// Shows the player his private message, to which the other one answers in a moment.
void HearPrivate(Visit& visit, const TosTextInfos& ask) {
  const Player& player = visit.player;
  visit.PlayerWith(ask.receiveActorID);  // refuses if there is no such player
  SayPrivately(visit, player, ask.receiveActorID, ask.content);
  if (IsBlocked(player, ask.receiveActorID)) return;  // somebody blocked doesn't answer
  Talking& talking = player.Of<Talking>();
  FindOrAdd(talking.letters, &Letter::to, ask.receiveActorID).words += ask.content;
  talking.answersAt = int32_t(visit.server.now()) + 1;
  visit.Later(LetOthersTalk);
}

void HearPublic(Visit& visit, const TosTextInfos& ask) {
  GameServer& server = visit.server;
  const Player& player = visit.player;
  TocTextInfos line = LineOf(player, ask.type, ask.systemType, ask.content);
  for (const int32_t number : ask.params) line.systemParams.push_back(std::to_string(number));
  for (const int64_t number : ask.param64s) line.systemParams.push_back(std::to_string(number));
  line.bKuaFu = ask.bKuaFu;
  line.jobFlag = IsCensor(player, line.sendActorID);  // 1 for a censor, who can mute others
  server.PushToAll(line);
  // Only messages to the whole world are kept for players who log in later, and count for tasks.
  if (ask.type != VQTEXTINFOTYPE_WORLD) return;
  Keep(server.World().Of<WorldTalk>().lines, line, linesKept);
  visit.Count(TaskManner::ShiJieLiaoTianTimes);
}

// Handles a player's chat message. If he calls for help against a boss, others help him later.
void Hear(Visit& visit, const TosTextInfos& ask) {
  constexpr int32_t secondsUntilHelp = 15;
  if (!visit.player.role) throw Refusal{QuorinProto::RET_FAIL};
  if (ask.type == VQTEXTINFOTYPE_PRIVATE) return HearPrivate(visit, ask);
  HearPublic(visit, ask);
  // Such a call has two parameters: the ids of the boss's owner and of the boss.
  if (ask.systemType != ChatLine::BossCall || ask.params.size() != 2) return;
  Talking& talking = visit.player.Of<Talking>();
  talking.bosses.push_back(ask.params[1]);
  talking.helpAt = int32_t(visit.server.now()) + secondsUntilHelp;
}

// Returns the player's equipment or treasure with this index, or nothing if he doesn't have it.
std::optional<EquipInCharData> PieceOf(const Player& owner, int64_t index) {
  for (const CharTotalData& character : owner.chars)
    for (const EquipInCharData& worn : character.equips)
      if (worn.index == index) return worn;
  if (!owner.bags) return {};
  std::optional<EquipInCharData> piece;
  const auto searchIn = [&](const auto& bag) {
    for (const auto& each : bag)
      if (each.index == index) CopySame(each, piece.emplace());
  };
  searchIn(owner.bags->Equips);
  searchIn(owner.bags->MagicWeapons);
  return piece;
}

// Shows a piece of equipment that is linked in the chat. The request doesn't say whose it is. But
// if it belongs to another real player, the piece's number begins with his id.
void ShowPiece(Visit& visit, const TosViewOtherEquipInfo& ask, TocViewOtherEquipInfo& reply) {
  const auto showIfHis = [&](const Player& player) {
    const auto piece = PieceOf(player, ask.equipIndex);
    if (!piece) return;
    reply.info = *piece;
    reply.playerName = player.props->ActorName;
  };
  showIfHis(visit.player);
  for (const Player& other : visit.server.Others()) showIfHis(other);
  const auto idInNumber = int32_t(ask.equipIndex >> 32);
  if (!reply.info)
    visit.server.WithPlayerIfReal(idInNumber, [&](Visit& his) { showIfHis(his.player); });
  if (!reply.info) throw Refusal{QuorinProto::RET_ITEM_CANNOTFINDEQUIP};
}

// Once a day, makes up five messages about prizes that players have won with lots.
void InventPrizes(GameServer& server, int32_t today) {
  WorldTalk& talk = server.World().Of<WorldTalk>();
  if (talk.lotsDay == today) return;
  talk.lotsDay = today;
  for (const int32_t lot : {0, 1, 2, 0, 2}) {
    const ShopItemData& offer = server.tables.shopItemData[Lots::first + lot];
    const int32_t stonesWon = offer.value01 * 3 / 2;  // real draws bring 1 to 3.5 times value01
    Keep(talk.lots, LotLine(Anybody(server), offer, stonesWon), lotsKept);
  }
}

// Sends the player the latest messages. First adds what others did while nobody was online.
void TellLatest(Visit& visit) {
  GameServer& server = visit.server;
  WorldTalk& talk = server.World().Of<WorldTalk>();
  const int32_t missed = (int32_t(server.now()) - talk.saidAt) / secondsBetweenLines;
  for (int32_t i = std::min(missed, linesKept); i > 0; --i) SpeakNext(visit, Anybody(server));
  InventPrizes(server, visit.player.today);
  visit.Push(TocLiaoTianHuanCun{.liaotians = talk.lines, .chouqians = talk.lots});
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
  Keep(server.World().Of<WorldTalk>().lots, line, lotsKept);
  server.PushToAll(line);
}

void WhenHelpIsCalled(std::function<void(Visit&, int32_t)> work) {
  helpAgainst = std::move(work);
}

void WhenTold(const char* word, Wish work) {
  wishes[word] = std::move(work);
}

// Registers the handlers of chat messages.
void AnswerChats(GameServer& server) {
  server.AtLogin(TellLatest);
  server.AfterAnswers(LetOthersTalk);
  server.On(Hear);
  server.On(ShowPiece);
}
