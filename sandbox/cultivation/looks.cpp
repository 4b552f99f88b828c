#include <algorithm>

#include "config/csvmanager.h"
#include "config/item.h"
#include "player/records/dress.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/welfare.h"
#include "rules/titles.h"
#include "sandbox/GameServer.h"
#include "sandbox/items/bags.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// Returns the item that pays for a new costume, title, name or sex. For a costume or title, `value`
// is its id.
int32_t CardFor(const CsvManager& tables, InfoType use, int32_t value = 0) {
  for (const auto [id, item] : tables.inventory)
    if (!item->infoTypes.empty() && item->infoTypes[0] == use &&
        (!value || (!item->values.empty() && item->values[0] == value)))
      return id;
  throw Refusal{RET_FAIL};
}

// Activates, puts on or takes off a costume or title. To activate it, the player must use up an
// item.
void Dress(const CsvManager& tables, Visit& visit, std::vector<DressInfo>& owned, int32_t id,
           CmdDressOpType op, InfoType cards, time_t now) {
  auto info = std::ranges::find(owned, id, &DressInfo::id);
  const bool isActive = info != owned.end() && info->bActive;
  const bool isTitle = cards == InfoType::Chenghao;
  if (isActive && op == VQDRESSOPTYPE_ACTIVE)
    throw Refusal{isTitle ? RET_CHENGHAO_ACTIVED : RET_SHIZHUANG_ACTIVED};
  if (!isActive && op != VQDRESSOPTYPE_ACTIVE)
    throw Refusal{isTitle ? RET_CHENGHAO_UNACTIVED : RET_SHIZHUANG_UNACTIVED};
  if (op == VQDRESSOPTYPE_ACTIVE) {
    if (id < 1) throw Refusal{RET_FAIL};  // id 0 would accept any card
    visit.Take(CardFor(tables, cards, id));
    DressInfo& look = FindOrAdd(owned, &DressInfo::id, id);
    look.bActive = true;
    look.activeTime = static_cast<int32_t>(now);
    return;
  }
  if (op == VQDRESSOPTYPE_UNACTIVE) {
    info->bActive = info->bDress = false;  // another one that he wears stays on
    return;
  }
  for (DressInfo& each : owned) each.bDress = false;
  info->bDress = op == VQDRESSOPTYPE_DRESSON;
}

// Renames the player. His treasures show their owner's name, so they change, too.
void CallAnew(Visit& visit, const std::string& name) {
  const std::string former = std::exchange(visit.player.props->ActorName, name);
  const auto renamed = [&](auto& pieces) {
    std::decay_t<decltype(pieces)> changed;
    for (auto& piece : pieces)
      if (piece.playerName == former) {
        piece.playerName = name;
        changed.push_back(piece);
      }
    return changed;
  };
  PushPieces(visit, renamed(visit.player.bags->MagicWeapons), 0,
             &TocUpdatePackageMul::MagicWeapons);
  for (CharTotalData& character : visit.player.chars)
    if (auto worn = renamed(character.equips); !worn.empty())
      visit.Push(TocUpdateCharInfo{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                                   .charIndex = character.mainData->id,
                                   .equips = std::move(worn)});
  visit.PushProps({VQPROPTYPE_NAME});
}

}  // namespace

void AnswerLooks(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    for (const auto [id, costume] : server.tables.shizhuangData)
      if (id == ShizhuangItem::standard || progress == Progress::End)
        player.Of<TocUpdataShiZhuangData>().infos.push_back({.id = id, .bActive = true});
    if (progress == Progress::Beginner) return;
    // Tests can begin with an experienced player, who already has some titles. One of these titles
    // has expired.
    const int32_t now = int32_t(server.now());
    for (const int32_t id :
         {Title::veteran, Title::goldenCore, Title::onTheRoad, Title::swordAndZither,
          Title::drinker, Title::wanderer, Title::luckyCarp})
      if (server.tables.chenghaoData.Find(id))
        player.Of<TocUpdataChengHaoData>().infos.push_back(
            {.id = id, .bActive = id != Title::luckyCarp, .activeTime = now});
  });
  server.AtLogin([](Visit& visit) {
    visit.Push(visit.player.Of<TocUpdataShiZhuangData>());
    visit.Push(visit.player.Of<TocUpdataChengHaoData>());
  });
  server.On([&server](Visit& visit, const TosModifyUserInfo& ask, TocModifyUserInfo&) {
    ActorProps& props = *visit.player.props;
    if (ask.otherType != Renamed::Player) throw Refusal{RET_FAIL};
    if (ask.type == VQMODIFYUSERINFOTYPE_HEAD) {
      if (ask.head < 0 || ask.head > 2 || ask.head == props.SexIndex) throw Refusal{RET_FAIL};
      visit.Take(CardFor(server.tables, InfoType::ChangeSex));
      props.SexIndex = ask.head;
      return visit.PushProps({VQPROPTYPE_SEX});
    }
    if (ask.name.empty()) throw Refusal{RET_MODIFYUSERINFO_NAMETOOSHORT};
    if (server.names.contains(ask.name)) throw Refusal{RET_MODIFYUSERINFO_NAMEEXIST};
    visit.Take(CardFor(server.tables, InfoType::ChangeName));
    server.names.erase(props.ActorName);
    server.names.insert(ask.name);
    CallAnew(visit, ask.name);
  });
  server.On([&server](Visit& visit, const TosShiZhuangOp& ask, TocShiZhuangOp&) {
    auto& costumes = visit.player.Of<TocUpdataShiZhuangData>();
    Dress(server.tables, visit, costumes.infos, ask.id, ask.opType, InfoType::Shizhuang,
          server.now());
    visit.Push(costumes);
    visit.PushStats(visit.Character(1));
  });
  server.On([&server](Visit& visit, const TosChengHaoOp& ask, TocChengHaoOp&) {
    auto& titles = visit.player.Of<TocUpdataChengHaoData>();
    Dress(server.tables, visit, titles.infos, ask.id, ask.opType, InfoType::Chenghao, server.now());
    visit.Push(titles);
    visit.PushStats(visit.Character(1));
  });
}
