#include "sandbox/partners/partners.h"

#include <algorithm>
#include <map>

#include "config/ability.h"
#include "config/character.h"
#include "config/counted.h"
#include "config/csvmanager.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "config/skill.h"
#include "config/taskrows.h"
#include "player/CharacterData.h"
#include "player/partnergrowth.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/describe.h"
#include "protocol/ids.h"
#include "protocol/operations.h"
#include "protocol/ruins.h"
#include "protocol/treasure.h"
#include "sandbox/GameServer.h"
#include "sandbox/benches/pieces.h"
#include "sandbox/quests/tasks.h"
#include "sandbox/treasures/treasures.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

enum Item : int32_t {
  Card = 19,
  EvolutionPill = 25,
  DragonBlood = 111,
  FatePill = 216,
  MarrowPill = 217,
  SkyPearl = 416,
  MysticStone = 438,
  FirstRebirthCard = 491,
  PhoenixBlood = 801,
  Iron = 1801,
  Wood = 1802,
  Leather = 1803,
  MistBamboo = 1807,
  ColouredStone = 1814
};

const std::vector<std::pair<int32_t, int32_t>> offerings = {
    {MysticStone, 1}, {Iron, 999},         {Wood, 999},         {Leather, 999},
    {MistBamboo, 49}, {ColouredStone, 99}, {DragonBlood, 9999}, {SkyPearl, 29999}};

// What a partner drew last. He keeps what he has until the player agrees.
struct Drawn : wire::Message {
  int32_t charIndex{};
  std::vector<int32_t> ids, values;
  static const wire::Schema schema;
};
MESSAGE(Drawn, REQ(1, charIndex), REP(2, ids), REP(3, values));

// What a partner's levels have cost.
struct PaidLevels : wire::Message {
  int32_t charIndex{};
  int64_t coins{};
  static const wire::Schema schema;
};
MESSAGE(PaidLevels, REQ(1, charIndex), REQ(2, coins));

struct Partners : wire::Message {
  std::vector<int32_t> order;  // of those who fight
  std::vector<Drawn> wombs, marrows;
  std::vector<PaidLevels> levels;
  static const wire::Schema schema;
};
MESSAGE(Partners, REP(1, order), REP(2, wombs), REP(3, marrows), REP(4, levels));

CharTotalData& PartnerOf(Visit& visit, int32_t charIndex) {
  CharTotalData& partner = visit.Character(charIndex);
  if (partner.mainData->configID == CharacterData::mainCharacter) throw Refusal{RET_FAIL};
  return partner;
}

std::vector<ItemInfo> Items(const std::vector<std::pair<int32_t, int32_t>>& counted) {
  std::vector<ItemInfo> items;
  for (const auto& [id, count] : counted) items.push_back({.id = id, .count = count});
  return items;
}

void PushMain(Visit& visit, const CharTotalData& partner) {
  visit.Push(TocActorCharSingle{
      .charIndex = partner.mainData->id, .types = {1}, .mainData = partner.mainData});
}

// The player himself may gain by it.
void PushGrowth(Visit& visit, const CharTotalData& partner) {
  PushMain(visit, partner);
  visit.PushStats(partner);
  visit.PushStats(visit.player.chars.at(0));
}

// --- The line-up ---

// Strange arts reach some places only.
void PushLineUp(Visit& visit, const std::vector<CharTotalData>& changed) {
  visit.Push(TocActorCharData{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE,
                              .chars = changed,
                              .chuzhanCharIDs = LineUp(visit.player)});
  for (const CharTotalData& character : changed) visit.PushStats(character);
}

void AnswerLineUp(GameServer& server) {
  constexpr int32_t places = 3;
  server.On([](Visit& visit, const TosDaoLvShangZhen& ask, TocDaoLvShangZhen&) {
    CharMainData& partner = *PartnerOf(visit, ask.id).mainData;
    std::vector<CharTotalData> changed;
    const auto move = [&](CharTotalData& character, int32_t place) {
      character.mainData->pos = place;
      changed.push_back(character);
    };
    if (ask.pos == 0) {
      const int32_t left = partner.pos;
      if (left == 0) throw Refusal{RET_FAIL};
      std::erase(visit.player.Of<Partners>().order, partner.configID);
      for (CharTotalData& character : visit.player.chars)
        if (const int32_t place = character.mainData->pos; place == left)
          move(character, 0);
        else if (place > left)
          move(character, place - 1);
    } else {
      const auto taken = [&](int32_t place) {
        return std::ranges::any_of(visit.player.chars, [=](const CharTotalData& character) {
          return character.mainData->pos == place;
        });
      };
      if (partner.pos != 0 || ask.pos < 2 || ask.pos > places || taken(ask.pos) ||
          !taken(ask.pos - 1))
        throw Refusal{RET_FAIL};
      move(PartnerOf(visit, ask.id), ask.pos);
    }
    PushLineUp(visit, changed);
  });
  server.On([](Visit& visit, const TosSetChuZhanCharIDs& ask, TocSetChuZhanCharIDs&) {
    if (!std::ranges::is_permutation(ask.chuzhanCharIDs, LineUp(visit.player)))
      throw Refusal{RET_FAIL};
    visit.player.Of<Partners>().order = ask.chuzhanCharIDs;
    PushLineUp(visit, {});
  });
}

// --- Growth ---

bool GoesAlong(const Player& player, int32_t hero) {
  return std::ranges::any_of(
      player.chars, [=](const CharTotalData& each) { return each.mainData->configID == hero; });
}

// Of levels that nobody has paid here, the plain price.
int64_t& PaidFor(Player& player, const CharMainData& partner) {
  std::vector<PaidLevels>& all = player.Of<Partners>().levels;
  auto paid = std::ranges::find(all, partner.id, &PaidLevels::charIndex);
  if (paid == all.end()) {
    paid = all.insert(paid, {.charIndex = partner.id});
    for (int32_t level = 1; level < partner.lv; ++level) paid->coins += LevelCost(level, 0);
  }
  return paid->coins;
}

void AnswerPartnerGrowth(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.On([&tables](Visit& visit, const TosDaoLvJiHuo& ask, TocDaoLvJiHuo&) {
    const CharacterLocalInfo* hero = tables.characterLocalInfo.Find(ask.id);
    if (!hero || GoesAlong(visit.player, ask.id)) throw Refusal{RET_DAOLV_HADACTIVED};
    TakeAll(visit, Items(Counted(hero->inventoryIDs, hero->inventoryNum)));
    Join(visit, ask.id);
  });
  server.On([&tables](Visit& visit, const TosDaoLvShengJi& ask, TocDaoLvShengJi&) {
    CharTotalData& partner = PartnerOf(visit, ask.id);
    CharMainData& main = *partner.mainData;
    const int32_t cap =
        std::min(Described(tables, main).lvMax, visit.player.chars.at(0).mainData->lv);
    if (ask.targetLv <= main.lv || ask.targetLv > cap) throw Refusal{RET_DAOLV_LVLIMIT};
    int64_t price = 0;
    for (int32_t level = main.lv; level < ask.targetLv; ++level)
      price += LevelCost(level, main.zhuanshengLv);
    visit.Pay(VQPROPTYPE_MONEY, price);
    PaidFor(visit.player, main) += price;
    main.skillPoint += ask.targetLv - main.lv;
    main.lv = ask.targetLv;
    PushGrowth(visit, partner);
  });
  server.On([&tables](Visit& visit, const TosDaoLvJinHua& ask, TocDaoLvJinHua&) {
    CharTotalData& partner = PartnerOf(visit, ask.id);
    CharMainData& main = *partner.mainData;
    if (main.jinhuaLv >= EvolutionLimit(main.zhuanshengLv)) throw Refusal{RET_DAOLV_JINHUALIMIT};
    const EvolutionCost cost = EvolutionCostOf(main.jinhuaLv, main.zhuanshengLv);
    const int32_t soul = tables.characterLocalInfo[main.configID].inventoryIDs.at(0);
    TakeAll(visit, Items({{EvolutionPill, cost.pills}, {soul, cost.souls}}));
    ++main.jinhuaLv;
    PushGrowth(visit, partner);
  });

  // Most of what his levels and his evolution took comes back.
  server.On([&tables](Visit& visit, const TosDaoLvChongZhi& ask, TocDaoLvChongZhi& reply) {
    constexpr int32_t leastLevel = 10, percent = 80;
    CharTotalData& partner = PartnerOf(visit, ask.id);
    CharMainData& main = *partner.mainData;
    if (main.lv < leastLevel || visit.player.props->ZhuanshengCharacterId == main.id)
      throw Refusal{RET_OTHER6_LOWLEVELCANNOTCHONGZHI};
    visit.Take(PhoenixBlood);
    const int64_t coins = std::exchange(PaidFor(visit.player, main), 0);
    int64_t pills = 0, souls = 0;
    for (int32_t evolved = 0; evolved < main.jinhuaLv; ++evolved) {
      const EvolutionCost cost = EvolutionCostOf(evolved, evolved / 9);
      pills += cost.pills;
      souls += cost.souls;
    }
    const int32_t soul = tables.characterLocalInfo[main.configID].inventoryIDs.at(0);
    reply.backCoin = coins * percent / 100;
    for (const auto& [id, count] : {std::pair{int32_t(EvolutionPill), pills}, {soul, souls}})
      if (count > 0) reply.backItems.push_back({.id = id, .count = int32_t(count * percent / 100)});
    visit.Gain(VQPROPTYPE_MONEY, reply.backCoin);
    visit.Give(reply.backItems, true);
    main.lv = main.skillPoint = 1;
    main.jinhuaLv = main.zhuanshengLv = 0;
    PushGrowth(visit, partner);
  });

  server.On([&tables](Visit& visit, const TosHaoRenKaHeCheng& ask, TocHaoRenKaHeCheng& reply) {
    const Inventory* kind = tables.inventory.Find(ask.configID);
    const bool isDust = kind && kind->InventoryType == InventoryType::GuBaoLingChen;
    if (!kind || (!isDust && kind->InventoryType != InventoryType::Haorenka) ||
        !tables.inventory.Find(kind->param1))
      throw Refusal{RET_FAIL};
    int64_t price = isDust ? 20'000 : 5'000;
    for (int32_t i = 1; i < kind->lv; ++i) price *= 3;
    reply.UpGradeConfigID = kind->param1;
    Turn(visit, {.id = kind->id, .count = isDust ? 5 : 2},
         {{.id = reply.UpGradeConfigID, .count = 1}}, ask.times, price);
  });
}

// --- Skills ---

void PushSkills(Visit& visit, const CharTotalData& partner, CmdPackageUpdateType type,
                std::vector<CharLearnedSkillData> skills) {
  visit.Push(TocUpdateCharInfo{
      .Updatetype = type, .charIndex = partner.mainData->id, .skills = std::move(skills)});
}

void AnswerPartnerSkills(GameServer& server) {
  server.On([](Visit& visit, const TosSuoDingDaoLvSkill& ask, TocSuoDingDaoLvSkill&) {
    CharTotalData& partner = PartnerOf(visit, ask.index);
    partner.mainData->suodingArray = ask.skillids;
    PushMain(visit, partner);
  });
  server.On([](Visit& visit, const TosDaoLvSkillShangZhen& ask, TocDaoLvSkillShangZhen&) {
    CharTotalData& partner = PartnerOf(visit, ask.index);
    std::vector<CharLearnedSkillData> skills = partner.skills;
    std::vector<int32_t> places;
    for (const DaoLvSkillData& placed : ask.skills) {
      if (placed.pos < 0 || placed.pos >= CharacterData::equipSkillMax ||
          std::ranges::count(places, placed.pos))
        throw Refusal{RET_FAIL};
      places.push_back(placed.pos);
      Find(skills, &CharLearnedSkillData::skillID, placed.configID, RET_SKILL_SKILLNOTLEARNED).pos =
          placed.pos;
    }
    partner.skills = skills;
    PushSkills(visit, partner, VQPACKAGEUPDATETYPE_UPDATE, std::move(skills));
  });
}

// --- Training ---

const SkillPosTypeData* TrainingOf(const CsvManager& tables, const Skill& row) {
  const SkillPosTypeData* line = tables.skillPosTypeData.Find(row.skillPosTypeId);
  if (!line || (line->skillPosItemType != SkillPosItemType::ChongwuXiulianBaseSkill &&
                line->skillPosItemType != SkillPosItemType::ChongwuXiulianLockSkill))
    return nullptr;
  return line;
}

// The levels of his base skills.
int32_t TrainingPoints(const CsvManager& tables, const CharTotalData& partner) {
  int32_t points = 0;
  for (const CharLearnedSkillData& learned : partner.skills) {
    const Skill& row = tables.skillData[learned.skillID];
    const SkillPosTypeData* line = TrainingOf(tables, row);
    if (line && line->skillPosItemType == SkillPosItemType::ChongwuXiulianBaseSkill)
      points += row.lv;
  }
  return points;
}

bool HasTrained(const CharTotalData& partner, const CsvManager& tables, int32_t id) {
  const Skill* wanted = id > 0 ? tables.skillData.Find(id) : nullptr;
  return !wanted || std::ranges::any_of(partner.skills, [&](const CharLearnedSkillData& learned) {
    return learned.skillID >= id &&
           tables.skillData[learned.skillID].skillPosTypeId == wanted->skillPosTypeId;
  });
}

void AnswerTraining(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.On([&tables](Visit& visit, const TosSkillLearn& ask, TocSkillLearn&) {
    CharTotalData& partner = PartnerOf(visit, ask.charIndex);
    const Skill* row = tables.skillData.Find(ask.skillID);
    const SkillPosTypeData* line = row ? TrainingOf(tables, *row) : nullptr;
    if (!line) throw Refusal{RET_SKILL_CANNOTLEARN};
    const auto known = std::ranges::find_if(partner.skills, [&](const CharLearnedSkillData& each) {
      return tables.skillData[each.skillID].skillPosTypeId == row->skillPosTypeId;
    });
    const bool isKnown = known != partner.skills.end();
    const int32_t next = isKnown ? tables.skillData[known->skillID].nextSkillID : line->skillID;
    const CharacterXiulianData* opens = tables.characterXiulianData.Find(line->xiulianLvLimitd);
    if (next != row->id || partner.mainData->lv < row->characterLv ||
        visit.player.props->JingjieLevel < row->jingjieLv ||
        !HasTrained(partner, tables, row->upRequiredskillID) ||
        (opens && TrainingPoints(tables, partner) < opens->value))
      throw Refusal{RET_SKILL_CANNOTLEARN};
    const ActorProps& purse = *visit.player.props;
    if (purse.Coin < row->reqCoin) throw Refusal{RET_GOLD_NOT_ENOUGH};
    if (purse.JingjieCurrentXiuwei < row->reqXiuWei) throw Refusal{RET_LEVELOP_XIUWEILIMIT};
    TakeAll(visit, Items(Counted(row->inventoryIDs, row->inventoryNums)));
    visit.Pay(VQPROPTYPE_MONEY, row->reqCoin);
    visit.Pay(VQPROPTYPE_XIUWEI, row->reqXiuWei);
    CharLearnedSkillData learned{.pos = -1, .skillID = row->id};
    if (isKnown)
      *known = learned;
    else
      partner.skills.push_back(learned);
    PushSkills(visit, partner, VQPACKAGEUPDATETYPE_UPDATE, {learned});
    visit.PushStats(visit.player.chars.at(0));
  });

  server.On([&tables](Visit& visit, const TosSkillReset& ask, TocSkillReset&) {
    constexpr int32_t percent = 95;
    CharTotalData& partner = PartnerOf(visit, ask.charIndex);
    std::vector<CharLearnedSkillData> forgotten;
    std::map<int32_t, int64_t> spent;
    for (const CharLearnedSkillData& learned : partner.skills) {
      const SkillPosTypeData* line = TrainingOf(tables, tables.skillData[learned.skillID]);
      if (!line) continue;
      forgotten.push_back(learned);
      for (int32_t id = line->skillID; id <= learned.skillID; ++id)
        for (const auto& [item, count] :
             Counted(tables.skillData[id].inventoryIDs, tables.skillData[id].inventoryNums))
          spent[item] += count;
    }
    if (forgotten.empty()) throw Refusal{RET_FAIL};
    std::erase_if(partner.skills, [&](const CharLearnedSkillData& learned) {
      return TrainingOf(tables, tables.skillData[learned.skillID]);
    });
    std::vector<ItemInfo> back;
    for (const auto& [item, count] : spent)
      back.push_back({.id = item, .count = int32_t(count * percent / 100)});
    visit.Give(back, true);
    PushSkills(visit, partner, VQPACKAGEUPDATETYPE_DEL, std::move(forgotten));
    visit.PushStats(visit.player.chars.at(0));
  });
}

// --- Rebirth ---

// What the next rebirth asks of the partner or his master.
bool MayBeReborn(const Player& player, const CharMainData& partner) {
  constexpr int32_t leastLevel = 105, golden = 91, greatGolden = 109;
  const int32_t realm = player.props->JingjieLevel;
  if (partner.lv < leastLevel) return false;
  switch (partner.zhuanshengLv) {
    case 0:
      return true;
    case 1:
      return partner.feiShengFlag == 1;
    case 2:
      return realm >= golden;
    case 3:
      return realm >= greatGolden;
    default:
      return false;
  }
}

void SetReborn(Visit& visit, int32_t charIndex) {
  visit.player.props->ZhuanshengCharacterId = charIndex;
  visit.PushProps({VQPROPTYPE_ZHUANSHENGCHARACTERID});
}

void DrawWomb(const CsvManager& tables, const CharMainData& partner, Drawn& drawn) {
  CharacterData described = Described(tables, partner);
  described.PrudceShenTongGuiJie();
  drawn = {.charIndex = partner.id, .ids = {}, .values = described.daotaiProNums};
  for (const PassiveSkillData* kind : described.daotaiProIds) drawn.ids.push_back(kind->id);
  // What the player has fixed for a place stands there.
  for (size_t i = 0; i < drawn.ids.size() && i < partner.daotaiDingZhiIds.size(); ++i) {
    const int32_t wish = partner.daotaiDingZhiIds[i];
    if (wish < 1 || drawn.ids[i] == wish) continue;
    const auto elsewhere = std::ranges::find(drawn.ids, wish);
    if (elsewhere != drawn.ids.end()) {
      std::swap(drawn.values[i], drawn.values[size_t(elsewhere - drawn.ids.begin())]);
      *elsewhere = drawn.ids[i];
    } else {
      drawn.values[i] = tables.passiveSkillData[wish].value1;
    }
    drawn.ids[i] = wish;
  }
}

void AnswerRebirth(GameServer& server) {
  constexpr int32_t withCard = 101, price = 100'000;
  const auto chosen = [](Visit& visit) -> CharTotalData& {
    return PartnerOf(visit, visit.player.props->ZhuanshengCharacterId);
  };
  server.On([&server](Visit& visit, const TosDaoLvStartZhuanSheng& ask, TocDaoLvStartZhuanSheng&) {
    const CharMainData& partner = *PartnerOf(visit, ask.id).mainData;
    if (visit.player.props->ZhuanshengCharacterId != 0 || !MayBeReborn(visit.player, partner))
      throw Refusal{RET_DAOLV_HAVEZHUANSHENGCHARID};
    SetReborn(visit, partner.id);
    const auto wanted = RebirthTasks(partner.configID, partner.zhuanshengLv);
    TocUpdateTask push{.Updatetype = VQPACKAGEUPDATETYPE_UPDATE};
    for (TaskInfo& task : visit.player.Of<Tasks>().all) {
      if (!std::ranges::count(wanted, task.taskID)) continue;
      // Achievements count for every partner. The rest was done for the one before him.
      if (server.tables.taskData[task.taskID].type == TaskType::Zhuansheng)
        task = {.taskID = task.taskID, .status = VQTASKSTATUS_ACTIVE};
      push.tasks.push_back(task);
    }
    visit.Push(push);
  });
  server.On(
      [=, &server](Visit& visit, const TosDaoLvFinishZhuanSheng& ask, TocDaoLvFinishZhuanSheng&) {
        CharTotalData& partner = chosen(visit);
        CharMainData& main = *partner.mainData;
        const bool isDone = HasDone(visit.player, RebirthTasks(main.configID, main.zhuanshengLv));
        if ((ask.extraType == withCard) == isDone)  // a card is for whoever has something left
          throw Refusal{isDone ? RET_FAIL : RET_TASK_UNFINISH};
        if (!isDone) visit.Take(FirstRebirthCard + main.zhuanshengLv);
        ++main.zhuanshengLv;
        if (main.daotaiProIds.empty()) {
          Drawn first;
          DrawWomb(server.tables, main, first);
          main.daotaiProIds = first.ids;
          main.daotaiProNums = first.values;
        }
        SetReborn(visit, 0);
        PushGrowth(visit, partner);
      });
  server.On([=](Visit& visit, const TosDaoLvCancelZhuanSheng&, TocDaoLvCancelZhuanSheng&) {
    chosen(visit);
    visit.Pay(VQPROPTYPE_XIUWEI, price);
    SetReborn(visit, 0);
  });

  server.On(
      &TosDaoLvSpecialOP::type, PartnerOp::Ascend,
      [](Visit& visit, const TosDaoLvSpecialOP& ask, TocDaoLvSpecialOP&) {
        constexpr int32_t leastEvolution = 16, breath = 303'000;
        CharTotalData& partner = PartnerOf(visit, ask.charIndex);
        CharMainData& main = *partner.mainData;
        const TaskInfo& task = Find(visit.player.Of<Tasks>().all, &TaskInfo::taskID,
                                    breath + main.configID, RET_TASK_CANNOTFIND);
        if (main.feiShengFlag == 1 || main.zhuanshengLv != 1 || main.jinhuaLv < leastEvolution)
          throw Refusal{RET_FAIL};
        if (task.status < VQTASKSTATUS_FINISH) throw Refusal{RET_TASK_UNFINISH};
        TakeAll(visit, Items(offerings));
        main.feiShengFlag = 1;
        PushGrowth(visit, partner);
      });
}

// --- Aptitudes ---

Drawn TakeDrawn(std::vector<Drawn>& all, int32_t charIndex) {
  Drawn drawn = Find(all, &Drawn::charIndex, charIndex, RET_FAIL);
  std::erase_if(all, [=](const Drawn& each) { return each.charIndex == charIndex; });
  return drawn;
}

void AnswerAptitudes(GameServer& server) {
  const CsvManager& tables = server.tables;
  server.On([&tables](Visit& visit, const TosNewShenTongGuiJie& ask, TocNewShenTongGuiJie& reply) {
    constexpr int32_t thresholds[] = {10, 200, 500, 1500, 5000, 12000, 25000};
    CharTotalData& partner = PartnerOf(visit, ask.charIndex);
    CharMainData& main = *partner.mainData;
    const size_t grade = size_t(std::max(1, main.daotaiGuijieLv));
    if (main.zhuanshengLv < 1) throw Refusal{RET_SHENTONG_DAOLVHAVENOTZHUANSHENG};
    int32_t times = 1;
    if (ask.shengjiFlag) {
      if (grade > std::size(thresholds)) throw Refusal{RET_FAIL};
      times = std::max(1, thresholds[grade - 1] - main.daotaiGuijieTimes);
    }
    visit.Take(FatePill, times);
    main.daotaiGuijieTimes += times;
    main.daotaiGuijieLv = 1 + int32_t(std::ranges::count_if(thresholds, [&](int32_t t) {
                            return t <= main.daotaiGuijieTimes;
                          }));
    PushMain(visit, partner);
    Drawn& drawn = FindOrAdd(visit.player.Of<Partners>().wombs, &Drawn::charIndex, main.id);
    DrawWomb(tables, main, drawn);
    reply.ids = drawn.ids;
    reply.values = drawn.values;
  });
  server.On([](Visit& visit, const TosShenTongGuiJieConfirm& ask, TocShenTongGuiJieConfirm&) {
    CharTotalData& partner = PartnerOf(visit, ask.charIndex);
    Partners& partners = visit.player.Of<Partners>();
    const Drawn drawn = TakeDrawn(partners.wombs, ask.charIndex);
    partner.mainData->daotaiProIds = drawn.ids;
    partner.mainData->daotaiProNums = drawn.values;
    // What was washed belonged to the others.
    std::erase_if(partners.marrows, [&](auto& each) { return each.charIndex == ask.charIndex; });
    PushGrowth(visit, partner);
  });

  server.On([&tables](Visit& visit, const TosShenTongLianXin& ask, TocShenTongLianXin& reply) {
    constexpr int32_t expPerPill = 30;
    CharTotalData& partner = PartnerOf(visit, ask.charIndex);
    CharMainData& main = *partner.mainData;
    if ((ask.times != 1 && ask.times != 10) || main.daotaiProIds.empty()) throw Refusal{RET_FAIL};
    if (main.daotaiFanhuiLingqi >= ask.times) {
      main.daotaiFanhuiLingqi -= ask.times;
    } else {
      visit.Take(MarrowPill, ask.times);
      main.daotaiExp += expPerPill * ask.times;
    }
    main.daotaiLingqi += ask.times;
    PushMain(visit, partner);
    Drawn& drawn = FindOrAdd(visit.player.Of<Partners>().marrows, &Drawn::charIndex, main.id);
    drawn.values = Described(tables, main).ShenTongRndProNumValue(ask.times);
    for (int32_t& value : drawn.values) value = std::max(value, 0);
    reply.values = drawn.values;
  });
  server.On([](Visit& visit, const TosShenTongLianXinConfirm& ask, TocShenTongLianXinConfirm&) {
    CharTotalData& partner = PartnerOf(visit, ask.charIndex);
    partner.mainData->daotaiProNums =
        TakeDrawn(visit.player.Of<Partners>().marrows, ask.charIndex).values;
    PushGrowth(visit, partner);
  });
}

// Enough of an item in the bag where it belongs.
void Own(const CsvManager& tables, Player& player, int32_t id, int32_t count) {
  const Inventory* kind = tables.inventory.Find(id);
  if (!kind) return;
  auto& bag =
      kind->InventoryType == InventoryType::Herbs ? player.bags->skillBooks : player.bags->Items;
  const auto stack = std::ranges::find(bag, id, &PackageItemInfo::configID);
  if (stack == bag.end())
    bag.push_back({.index = ++player.lastItem, .configID = id, .count = count});
  else
    stack->count = std::max(stack->count, count);
}

}  // namespace

CharacterData Described(const CsvManager& tables, const CharMainData& main) {
  CharacterData partner;
  partner.id = main.configID;
  partner.jinhuaLv = main.jinhuaLv;
  partner.pos = main.pos;
  partner.daotaiLv = main.daotaiLv;
  partner.daotaiGuijieLv = main.daotaiGuijieLv;
  partner.daotaiShentongIds = main.daotaiShentongIds;
  partner.InitLevelData();
  for (size_t i = 0; i < main.daotaiProIds.size() && i < main.daotaiProNums.size(); ++i) {
    partner.daotaiProIds.push_back(&tables.passiveSkillData[main.daotaiProIds[i]]);
    partner.daotaiProNums.push_back(main.daotaiProNums[i]);
  }
  return partner;
}

bool Join(Visit& visit, int32_t hero) {
  if (GoesAlong(visit.player, hero)) return false;
  CharTotalData partner = NewCharacter(visit.server.tables, visit.player, hero, 1);
  partner.mainData->pos = 0;
  visit.PushCharacter(visit.player.chars.emplace_back(std::move(partner)));
  return true;
}

std::vector<int32_t> LineUp(const Player& player) {
  std::vector<std::pair<int32_t, int32_t>> fighting;  // places and heroes
  for (const CharTotalData& character : player.chars)
    if (character.mainData->pos > 0)
      fighting.emplace_back(character.mainData->pos, character.mainData->configID);
  std::ranges::sort(fighting);
  std::vector<int32_t> heroes;
  for (const auto& [place, hero] : fighting) heroes.push_back(hero);
  // Who joined since the player ordered them stands behind.
  const std::vector<int32_t>& order = player.Of<Partners>().order;
  std::ranges::stable_sort(
      heroes, {}, [&](int32_t hero) { return std::ranges::find(order, hero) - order.begin(); });
  return heroes;
}

int64_t GiftOf(const CsvManager& tables, const CharTotalData& partner) {
  const CharMainData& main = *partner.mainData;
  if (main.configID == CharacterData::mainCharacter) return 0;
  std::vector<const Ability*> abilities;
  CharacterData grown;
  grown.jinhuaLv = main.jinhuaLv;
  grown.zhuanshengLv = main.zhuanshengLv;
  for (const int32_t place : tables.characterLocalInfo[main.configID].abilityArray)
    abilities.push_back(grown.TalentAbility(place));
  for (const CharLearnedSkillData& learned : partner.skills)
    if (const Skill* row = tables.skillData.Find(learned.skillID);
        row && row->activeSkillType == ActiveSkillType::AbilitySkill)
      for (const int32_t id : row->effectAbilityIDs)
        abilities.push_back(tables.abilityData.Find(id));
  int64_t share = 0;
  for (const Ability* ability : abilities)
    if (ability && ability->abilityEffectType == AbilityEffectType::HuobanAddAllProToChar01)
      share += ability->effectParam1;
  return share;
}

void AddGifts(const CsvManager& tables, const Player& player, BattleProperty& stats) {
  for (const CharTotalData& partner : player.chars) {
    const int64_t share = GiftOf(tables, partner);
    if (share == 0) continue;
    const BattleProperty own = StatsOf(tables, player, partner);
    using enum BattleInfoType;
    for (const BattleInfoType type : {Str, Agi, Int, Con, Jinm, Gangq})
      stats.ChangeCharacterPro(type, int(own.GetCharacterProValue(type) * float(share) / 10000));
  }
}

void AnswerPartners(GameServer& server) {
  server.AtStart([&server](Player& player, Progress progress) {
    // Enough for the first friend, and for whoever is about to ascend.
    constexpr int32_t firstFriend = 103, breath = 303'000;
    if (progress == Progress::Beginner) {
      const CharacterLocalInfo& hero = server.tables.characterLocalInfo[firstFriend];
      for (size_t i = 0; i < hero.inventoryIDs.size(); ++i)
        Own(server.tables, player, hero.inventoryIDs[i], hero.inventoryNum.at(i));
    }
    if (progress != Progress::End) return;
    for (const auto& [id, count] : offerings) Own(server.tables, player, id, count);
    for (const CharTotalData& character : player.chars)
      for (TaskInfo& task : player.Of<Tasks>().all)
        if (character.mainData->zhuanshengLv == 1 &&
            task.taskID == breath + character.mainData->configID)
          task.status = VQTASKSTATUS_FINISH;
  });
  AnswerLineUp(server);
  AnswerPartnerGrowth(server);
  AnswerPartnerSkills(server);
  AnswerTraining(server);
  AnswerRebirth(server);
  AnswerAptitudes(server);
}
