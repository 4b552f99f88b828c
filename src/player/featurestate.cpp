#include <algorithm>
#include <map>

#include "config/ability.h"
#include "config/boss.h"
#include "config/csvmanager.h"
#include "config/guide.h"
#include "config/shop.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/Notifier.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/gameparam.h"
#include "player/records/MailData.h"
#include "player/records/MenPaiInfo.h"
#include "player/records/TianJiZhiZhengInfo.h"
#include "player/records/artsrecords.h"
#include "player/records/dress.h"
#include "player/records/dungeonrecords.h"
#include "player/serverlist.h"
#include "player/state/Find.h"
#include "protocol/arts.h"
#include "protocol/bag.h"
#include "protocol/castle.h"
#include "protocol/friends.h"
#include "protocol/kinds.h"
#include "protocol/partner.h"
#include "protocol/ruins.h"
#include "protocol/sect.h"
#include "protocol/task.h"
#include "protocol/welfare.h"
#include "rules/normalattacks.h"

using namespace GameServerMessage;

// --- Characters ---

// Adds new characters of the player, and brings known ones up to date.
void PlayerInfoForSocket::UpdateCharacterData(const TocActorCharData& l) {
  if (l.Updatetype != VQPACKAGEUPDATETYPE_UPDATE) return;
  ApplyEach(l.chars, "character", [&](const CharTotalData& data) {
    const int hero = data.mainData->configID;
    Shared<CharacterData> character = Find(characterData, hero);
    if (!character) character = std::make_shared<CharacterData>();
    character->SetData(data, /*isNewChar=*/false);
    characterData[hero] = character;
    characterDataIndexForId[character->index] = hero;
  });
  if (!l.chuzhanCharIDs.empty()) chuZhanChars = l.chuzhanCharIDs;
  // Updates all characters, because the new ones may have skills that strengthen the others.
  for (const auto& [hero, character] : characterData) character->EquipSuitDataPro();
  UpdateParty();
  Notifier::Notify(PlayerChange::Title);  // this event also reports changes of the main character
}

void PlayerInfoForSocket::UpdateCharacterData(const TocActorCharSingle& l) {
  const auto hero = characterDataIndexForId.find(l.charIndex);
  if (hero == characterDataIndexForId.end()) return;
  characterData.at(hero->second)->SetCharSingle(l);
  Notifier::Notify(PlayerChange::Title);
}

// Finds the main character and the partners at the places 2 and 3 of the party.
// Some abilities change the normal attack. Then the whole party attacks in this way, whichever
// character has the ability.
void PlayerInfoForSocket::UpdateParty() {
  character01 = character02 = character03 = nullptr;
  normalAttackSkillID = plainAttack;
  for (const auto& [hero, character] : characterData) {
    if (character->IsMainCharacter())
      character01 = character;
    else if (character->pos == 2)
      character02 = character;
    else if (character->pos == 3)
      character03 = character;
    for (const Ability* ability : character->abilityList)
      if (ability->abilityEffectType == AbilityEffectType::ChangeNormalSkillID &&
          ability->effectParam1 > 0)
        normalAttackSkillID = ability->effectParam1;
  }
}

// --- The sect, friends, mail ---

void PlayerInfoForSocket::UpdateMenPaiInfo(const TocUpdateMenPaiInfo& l) {
  menpaiInfo->SetData(*l.info);
  Notifier::Notify(PlayerChange::Sect);
}

void PlayerInfoForSocket::UpdateMenPaiSingleInfo(const TocUpdateMenPaiSingleInfo& l) {
  menpaiInfo->SetData(l);
  Notifier::Notify(PlayerChange::Sect);
}

namespace {

template <class Info, class Key>
void Keep(CmdPackageUpdateType type, Records<int, Info>& records, const std::vector<Info>& infos,
          Key key) {
  if (type != VQPACKAGEUPDATETYPE_UPDATE) return EraseEach(records, infos, key);
  for (const Info& info : infos) records[info.*key] = std::make_shared<Info>(info);
}

}  // namespace

void PlayerInfoForSocket::UpdateFriendList(const TocUpdateFriendList& l) {
  Keep(l.Updatetype, friendInfoDic, l.infos, &FriendInfo::actorID);
  Notifier::Notify(PlayerChange::Friends);
}

void PlayerInfoForSocket::UpdateHeiMingDanList(const TocUpdateHeiMingDanList& l) {
  Keep(l.Updatetype, heiMingDanInfoDic, l.infos, &HeiMingDanInfo::actorID);
  Notifier::Notify(PlayerChange::Friends);
}

// The server always sends the complete list. A deletion means that no request is left.
void PlayerInfoForSocket::UpdateRequestFriendList(const TocUpdateRequestFriendList& l) {
  requestMakeFriendInfoDic.clear();
  Keep(l.Updatetype, requestMakeFriendInfoDic, l.reqInfos, &RequestMakeFriendInfo::reqID);
  Notifier::Notify(PlayerChange::FriendRequests);
}

void PlayerInfoForSocket::UpdateMailData(const TocActorMailData& l) {
  UpdateEach(l.Updatetype, mailData, l.infos, &MailInfo::index, "mail");
  mailTipsNum = std::ranges::any_of(
      mailData, [](const auto& mail) { return mail.second->cmdState == VQMAILSTATETYPE_UNREAD; });
  Notifier::Notify(PlayerChange::Tips);
}

void PlayerInfoForSocket::UpdateShiTuInfo(const TocUpdateShiTuInfo& l) {
  shituBossNum = int(std::ranges::count_if(
      l.bossInfo, [](const ShiTuBossInfo& boss) { return boss.bossLeftHp >= 1; }));
  tocUpdateShiTuInfo = std::make_shared<TocUpdateShiTuInfo>(l);
  Notifier::Notify(PlayerChange::ShiTu);
}

// --- Tasks ---

// Removes only the tasks of the peach garden (PanTaoYuan) and of the sect (Menpai). Any other task
// stays in the list until the next task of its series replaces it.
static void RemoveTasks(PlayerInfoForSocket& player, const std::vector<TaskInfo>& tasks) {
  ApplyEach(tasks, "task", [&](const TaskInfo& info) {
    const Task& task = Tables().taskData[info.taskID];
    const int series = task.taskItemid;
    if (task.type == TaskType::PanTaoYuanDayTask || task.type == TaskType::MenpaiFabu)
      player.taskItemDic.erase(series);
  });
}

// Adds, changes or removes tasks of the player.
void PlayerInfoForSocket::UpdateTaskItemData(const TocUpdateTask& l) {
  if (l.Updatetype != VQPACKAGEUPDATETYPE_UPDATE) {
    RemoveTasks(*this, l.tasks);
    Notifier::Notify(PlayerChange::Tasks);
    return;
  }
  const auto seriesOf = [](const TaskInfo& info) {
    return Tables().taskData[info.taskID].taskItemid;
  };
  MergeEach(taskItemDic, l.tasks, seriesOf, "task");

  // Sorts the tasks of NPCs by the one to visit next, and notes which lists have a reward to claim.
  taskTipsNum = achiveTaskTipsNum = otherTaskTipsNum = 0;
  NpcTaskItemDic.clear();
  for (const auto& [series, item] : taskItemDic) {
    switch (const Task& task = *item->task; task.type) {
      using enum TaskType;
      case LuckyDayly:
      case LuckyWeek:
      case LuckyBranch:
      case LuckyWeekPaoHuan:
      case PanTaoYuanOverTask:
        NpcTaskItemDic[item->step == VQTASKSTATUS_UNACTIVE ? task.recNpcID : task.npcID][series] =
            item;
        break;
      case Dayly:
      case Achieve:
      case PanTaoYuanDayTask:
        if (item->step != VQTASKSTATUS_FINISH) break;
        taskTipsNum = 1;
        if (task.type == Achieve) achiveTaskTipsNum = 1;
        if (task.type == PanTaoYuanDayTask) otherTaskTipsNum = 1;
        break;
      default:
        break;
    }
  }
  Notifier::Notify(PlayerChange::Tasks);
  Notifier::Notify(PlayerChange::Tips);  // a reward may be ready now, or claimed
}

void YinDaoBtrue::setYindaoInfo(const GameServerMessage::YinDaoData& l) {
  auto& guides = PlayerInfoForSocket::_instance->stepBtrue();
  if (const auto guide = guides.find(l.id); guide != guides.end()) guide->second->bTrue = true;
}

bool PlayerInfoForSocket::IsGuideOn() const {
  constexpr int firstGuidedRole = 4;  // id of the time from which roles have a tutorial
  return chushengTime >= GameParamNumber(firstGuidedRole) && !CheckAppStoreShenhe();
}

// Stores which steps of the tutorials (yindao) the player has done.
void PlayerInfoForSocket::UpdateYinDaoStepId(const TocUpdateYinDaoData& l) {
  if (IsGuideOn()) {
    for (const auto& info : l.infos) YinDaoBtrue::setYindaoInfo(info);
    updateYindaoDataOver = true;
  } else {
    // Without tutorials, all their steps count as done.
    for (const auto& [id, step] : stepBtrue()) step->bTrue = true;
  }
  Notifier::Notify(PlayerChange::YinDao);
}

void PlayerInfoForSocket::CheckSendYinDaoStep(int stepID) {
  if (!stepBtrue().at(stepID)->bTrue) LogicModel::Instance->CtosFinishYinDao(stepID).InBackground();
}

// --- What the player wears and owns ---

// Stores which titles (chenghao) the player has, and which one he shows.
void PlayerInfoForSocket::UpdateChenghaoItem(const TocUpdataChengHaoData& l) {
  MergeEach(chenghaoItem, l.infos, &DressInfo::id, "title");
  if (dressChenghaoItem && !dressChenghaoItem->isDressd) dressChenghaoItem = nullptr;
  for (const DressInfo& info : l.infos)
    if (info.bDress && chenghaoItem.contains(info.id)) dressChenghaoItem = chenghaoItem.at(info.id);
  // The abilities of titles belong to all characters.
  for (const auto& [hero, character] : characterData) character->EquipSuitDataPro();
  Notifier::Notify(PlayerChange::Characters);
}

void PlayerInfoForSocket::UpdateShizhuangItem(const TocUpdataShiZhuangData& l) {
  MergeEach(shizhuangItem, l.infos, &DressInfo::id, "fashion");
  Notifier::Notify(PlayerChange::Title);
}

void PlayerInfoForSocket::UpdateShopItemData(const TocUpdateShop& l) {
  MergeEach(shopBuyTimesData(), l.shopItems, &ShopInfo::id, "offer");
  Notifier::Notify(PlayerChange::Purchases);
}

void PlayerInfoForSocket::UpdateGetTreasureItemList(const TocUpdateBox& l) {
  MergeEach(getTreasureItemList(), l.boxs, &BoxInfo::id, "chest");
  Notifier::Notify(PlayerChange::Chests);
}

void PlayerInfoForSocket::UpdateEquipSellSetData(
    const std::vector<EquipSellSetData>& equipSellSetDataList) {
  for (const EquipSellSetData& set : equipSellSetDataList)
    equipSellSetDataDic[set.quality] = set.bAuto;
  // Equipment of the two best qualities is never sold automatically, whatever the server sends.
  equipSellSetDataDic[7] = equipSellSetDataDic[8] = false;
}

// --- Dungeons, towers, bosses ---

void PlayerInfoForSocket::UpdateFubenData(const TocActorSingleInstanceData& l) {
  UpdateEach(l.Updatetype, fubenListData, l.infos, &SingleInstance::fubenID, "dungeon");
  Notifier::Notify(PlayerChange::Fuben);
}

// Updates the player's progress in dungeons (fuben), and the list of those that are open.
void PlayerInfoForSocket::UpdateFubenData(const TocActorMultipleInstanceData& l) {
  UpdateEach(l.Updatetype, fubenListData, l.infos, &MultipleInstance::fubenID, "dungeon");
  if (l.activeType == DungeonNews::OpenOnes) {
    listActiveFuBenIDs.clear();  // the message names all open dungeons
    // The series 13013 is one dungeon in several difficulties, and so is the series 13018. From
    // each of these two series, the list gets only the hardest dungeon that the player has cleared,
    // and all that he hasn't cleared.
    std::map<int, int> hardest = {{13013, 0}, {13018, 0}};
    for (const int id : l.idLists) {
      const auto known = Find(fubenListData, id);
      const bool isCleared = known && known->passFlag;
      const auto series = hardest.find(isCleared ? known->fubendata->commonID : 0);
      if (series != hardest.end())
        series->second = std::max(series->second, id);
      else
        listActiveFuBenIDs.push_back(id);
    }
    for (const auto& [series, id] : hardest)
      if (id != 0) listActiveFuBenIDs.push_back(id);
  }
  Notifier::Notify(PlayerChange::Duoren);
}

void PlayerInfoForSocket::UpdateChallengeData(const TocActorChallengeInstanceData& l) {
  UpdateEach(l.Updatetype, challengeServerData, l.infos, &ChallengeInstance::fubenID, "tower");
  MergeEach(challengeNumberOneRankInfo, l.ranks, &ChallengeInstanceOtherRankInfo::type, "ranking");
  Notifier::Notify(PlayerChange::Challenge);
}

void PlayerInfoForSocket::UpdateBossData(const std::vector<BossInfo>& infos) {
  MergeEach(bossItem, infos, &BossInfo::bossID, "boss");
  for (const BossInfo& info : infos)
    lastChallengTime = std::max(lastChallengTime, info.lastChallengeTime);
  Notifier::Notify(PlayerChange::Bosses);
}

// --- The golden-core gate ---

void PlayerInfoForSocket::UpdateTianJiZhiZhengInfo(const TocUpdateTianJiZhiZhengInfo& l) {
  tianJiZhiZhengInfo->SetData(l);
  chosenDataDic.clear();
  for (const auto& [hero, character] : tianJiZhiZhengInfo->shangzhenChars)
    if (character->tianjiHp > 0) SetChosenDataList(character->id, character->pos);
  Notifier::Notify(PlayerChange::Gate);
}

// Chooses a character for the gate at the place `pos`. If he was chosen already, he is removed, and
// those behind him move up.
void PlayerInfoForSocket::SetChosenDataList(int index, int pos) {
  const auto chosen = chosenDataDic.find(index);
  if (chosen == chosenDataDic.end()) {
    chosenDataDic[index] =
        std::make_shared<TianJiCharData>(TianJiCharData{.charIndex = index, .pos = pos});
    return;
  }
  const int left = chosen->second->pos;
  chosenDataDic.erase(index);
  for (const auto& [other, data] : chosenDataDic)
    if (data->pos > left) --data->pos;
}

// --- Inn, arts, quiz, cave ---

void PlayerInfoForSocket::UpdateKezhanItem(const TocUpdateKeZhanInfo& l) {
  MergeEach(kezhanItem, l.infos, &KeZhanInfoData::id, "hero at the inn");
  Notifier::Notify(PlayerChange::Inn);
}

void PlayerInfoForSocket::UpdateQiShuInfo(const TocUpdateQiShuInfo& l) {
  MergeEach(qiShuItem, l.infos, &GameServerMessage::QiShuData::id, "strange art");
  Notifier::Notify(PlayerChange::StrangeArts);
}

// Stores the questions (timu) of today's quiz.
void PlayerInfoForSocket::UpdateTiMu(const TocUpdateTiMu& l) {
  datiItem.clear();
  int index = 0;
  for (int id : l.timus) {
    const QuestionAnswer* question = CsvManager::_instance->questionAnswer.Find(id);
    if (question)
      datiItem.push_back(
          std::make_shared<DatiItem>(DatiItem{.id = id, .index = index, .question = question}));
    else
      Log::Error("the quiz has the unknown question {}", id);
    ++index;  // also for an unknown question, because the answers name the place in this list
  }
  Notifier::Notify(PlayerChange::Quiz);
}

// Stores the player's answers in today's quiz (dati), and how many of them were right.
void PlayerInfoForSocket::UpdateDaTiInfo(const TocUpdateDaTiInfo& l) {
  ApplyEach(l.datiDatas, "answer", [&](const DaTiData& data) {
    const auto item =
        std::ranges::find(datiItem, data.index, [](auto& each) { return each->index; });
    if (item == datiItem.end())
      throw std::out_of_range(fmt::format("the quiz has no question at place {}", data.index));
    (*item)->SetData(data);
  });
  rightNum = l.rightCount;
  datiFinishCount = l.finishCount;
  Notifier::Notify(PlayerChange::Quiz);
}

void PlayerInfoForSocket::UpdateDongFuActiveInfo(const TocUpdateDongFuActiveInfo& l) {
  MergeEach(dongfuDataItem, l.infos, &DongFuData::id, "study");
  Notifier::Notify(PlayerChange::Cave);
}

void PlayerInfoForSocket::UpdateDongFuCanWuInfo(const TocUpdateDongFuCanWuInfo& l) {
  dongFuCanWuInfo->SetData(l);
  Notifier::Notify(PlayerChange::Cave);
}
