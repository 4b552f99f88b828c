#include <algorithm>
#include <optional>
#include <set>

#include "config/csvmanager.h"
#include "config/item.h"
#include "player/records/dress.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/bosses/bosses.h"
#include "sandbox/items/bags.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns the item that pays for a new name or sex, or for the costume or title with the id `look`.
int32_t CardFor(const CsvManager& tables, InfoType use, std::optional<int32_t> look = {}) {
  for (const auto [id, item] : tables.inventory) {
    const bool hasUse = !item->infoTypes.empty() && item->infoTypes[0] == use;
    const bool isForLook = !look || (!item->values.empty() && item->values[0] == *look);
    if (hasUse && isForLook) return id;
  }
  throw Refusal{RET_FAIL};
}

// What differs between costumes and titles.
struct LookKind {
  InfoType card;                  // the type of the items that activate such a look
  int32_t isActive, isNotActive;  // error codes
};
constexpr LookKind costumeKind{InfoType::Shizhuang, RET_SHIZHUANG_ACTIVED, RET_SHIZHUANG_UNACTIVED};
constexpr LookKind titleKind{InfoType::Chenghao, RET_CHENGHAO_ACTIVED, RET_CHENGHAO_UNACTIVED};

void Activate(Visit& visit, std::vector<DressInfo>& owned, int32_t id, InfoType card) {
  visit.Take(CardFor(visit.server.tables, card, id));
  DressInfo& look = FindOrAdd(owned, &DressInfo::id, id);
  look.bActive = true;
  look.activeTime = static_cast<int32_t>(visit.server.now());
}

// Activates, puts on, takes off or gives up the costume or title with this id.
void ChangeLook(Visit& visit, std::vector<DressInfo>& owned, const LookKind& kind, int32_t id,
                CmdDressOpType operation) {
  const auto look = std::ranges::find(owned, id, &DressInfo::id);
  const bool isActive = look != owned.end() && look->bActive;
  if (operation == VQDRESSOPTYPE_ACTIVE) {
    if (isActive) throw Refusal{kind.isActive};
    return Activate(visit, owned, id, kind.card);
  }
  if (!isActive) throw Refusal{kind.isNotActive};
  if (operation == VQDRESSOPTYPE_UNACTIVE) {
    look->bActive = look->bDress = false;  // if he wears another one, he keeps it on
    return;
  }
  for (DressInfo& each : owned) each.bDress = false;
  look->bDress = operation == VQDRESSOPTYPE_DRESSON;
}

void ChangeCostume(Visit& visit, const TosShiZhuangOp& ask, TocShiZhuangOp&) {
  auto& costumes = visit.player.Of<TocUpdataShiZhuangData>();
  ChangeLook(visit, costumes.infos, costumeKind, ask.id, ask.opType);
  visit.Push(costumes);
  visit.PushStats(visit.MainCharacter());
}

void ChangeTitle(Visit& visit, const TosChengHaoOp& ask, TocChengHaoOp&) {
  auto& titles = visit.player.Of<TocUpdataChengHaoData>();
  ChangeLook(visit, titles.infos, titleKind, ask.id, ask.opType);
  visit.Push(titles);
  visit.PushStats(visit.MainCharacter());
}

// Gives a new player the standard costume. Near the end of the game, he has all costumes.
void GiveCostumes(const CsvManager& tables, Player& player, Progress progress) {
  for (const auto [id, row] : tables.shizhuangData)
    if (id == ShizhuangItem::standard || progress == Progress::End)
      player.Of<TocUpdataShiZhuangData>().infos.push_back({.id = id, .bActive = true});
}

// Gives a new player some titles. One has expired, so that his page of titles shows both kinds.
void GiveTitles(GameServer& server, Player& player) {
  constexpr int32_t expired = Title::luckyCarp;
  const int32_t now = int32_t(server.now());
  for (const int32_t id : {Title::veteran, Title::goldenCore, Title::onTheRoad,
                           Title::swordAndZither, Title::drinker, Title::wanderer, expired})
    if (server.tables.chenghaoData.Find(id))
      player.Of<TocUpdataChengHaoData>().infos.push_back(
          {.id = id, .bActive = id != expired, .activeTime = now});
}

// Replaces the owner's name in all treasures that show the former one. Returns these treasures.
template <class Piece>
std::vector<Piece> RenameOwner(std::vector<Piece>& pieces, const std::string& former,
                               const std::string& name) {
  std::vector<Piece> renamed;
  for (Piece& piece : pieces) {
    if (piece.playerName != former) continue;
    piece.playerName = name;
    renamed.push_back(piece);
  }
  return renamed;
}

// Replaces the player's former name on the treasures in his bag and on those that his party wears.
void RenameTreasures(Visit& visit, const std::string& former) {
  const std::string& name = visit.player.props->ActorName;
  const auto inBag = RenameOwner(visit.player.bags->MagicWeapons, former, name);
  PushPieces(visit, inBag, /*from=*/0, &TocUpdatePackageMul::MagicWeapons);
  for (CharTotalData& character : visit.player.chars)
    if (auto worn = RenameOwner(character.equips, former, name); !worn.empty())
      visit.Push(TocUpdateCharInfo{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                   .charIndex = character.mainData->id,
                                   .equips = std::move(worn)});
}

void ChangeName(Visit& visit, const std::string& name) {
  std::set<std::string>& taken = visit.server.names;
  if (name.empty()) throw Refusal{RET_MODIFYUSERINFO_NAMETOOSHORT};
  if (taken.contains(name)) throw Refusal{RET_MODIFYUSERINFO_NAMEEXIST};
  visit.Take(CardFor(visit.server.tables, InfoType::ChangeName));
  const std::string former = std::exchange(visit.player.props->ActorName, name);
  taken.erase(former);
  taken.insert(name);
  RenameTreasures(visit, former);
  RenameInRankings(visit.server, visit.player);
  visit.PushProps({VQPROPTYPE_NAME});
}

void ChangeSex(Visit& visit, int32_t sex) {
  constexpr int32_t sexes = 3;  // male, female and neither
  ActorProps& props = *visit.player.props;
  if (sex < 0 || sex >= sexes || sex == props.SexIndex) throw Refusal{RET_FAIL};
  visit.Take(CardFor(visit.server.tables, InfoType::ChangeSex));
  props.SexIndex = sex;
  visit.PushProps({VQPROPTYPE_SEX});
}

void ChangeNameOrSex(Visit& visit, const TosModifyUserInfo& ask, TocModifyUserInfo&) {
  if (ask.type == VQMODIFYUSERINFOTYPE_HEAD) return ChangeSex(visit, ask.head);
  ChangeName(visit, ask.name);
}

}  // namespace

// Registers all that the server does about costumes, titles and names.
void AnswerLooks(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    GiveCostumes(server.tables, player, progress);
    if (progress != Progress::Beginner) GiveTitles(server, player);  // beginners must earn them
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(visit.player.Of<TocUpdataShiZhuangData>());
    visit.Push(visit.player.Of<TocUpdataChengHaoData>());
  });
  server.On(ChangeCostume);
  server.On(ChangeTitle);
  server.On(&TosModifyUserInfo::otherType, Renamed::Player, ChangeNameOrSex);
}
