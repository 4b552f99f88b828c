#include <algorithm>
#include <map>

#include "config/ability.h"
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

constexpr PlayerChange mainCharacterChanged = PlayerChange::Title;  // also his name and money

// Adds new characters of the player, and brings known ones up to date.
void PlayerInfoForSocket::UpdateCharacterData(const TocActorCharData& news) {
  if (news.Updatetype != VQPACKAGEUPDATETYPE_UPDATE) return;
  ApplyEach(news.chars, "character", [&](const CharTotalData& data) {
    const int hero = data.mainData->configID;
    Shared<CharacterData> character = Find(characterData, hero);
    if (!character) character = std::make_shared<CharacterData>();
    character->SetData(data, /*isOfOtherPlayer=*/false);
    characterData[hero] = character;
    characterDataIndexForId[character->index] = hero;
  });
  if (!news.chuzhanCharIDs.empty()) chuZhanChars = news.chuzhanCharIDs;
  // Updates all characters, because the new ones may have skills that strengthen the others.
  for (const auto& [hero, character] : characterData) character->EquipSuitDataPro();
  UpdateParty();
  Notifier::Notify(mainCharacterChanged);
}

void PlayerInfoForSocket::UpdateCharacterData(const TocActorCharSingle& news) {
  const auto hero = characterDataIndexForId.find(news.charIndex);
  if (hero == characterDataIndexForId.end()) return;
  characterData.at(hero->second)->SetCharSingle(news);
  Notifier::Notify(mainCharacterChanged);
}

// Finds the main character and the partners at the places 2 and 3 of the party. If one of the
// characters has an ability that changes the normal attack, the whole party attacks in this way.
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

void PlayerInfoForSocket::UpdateMenPaiInfo(const TocUpdateMenPaiInfo& news) {
  menpaiInfo->SetData(*news.info);
  Notifier::Notify(PlayerChange::Sect);
}

void PlayerInfoForSocket::UpdateMenPaiSingleInfo(const TocUpdateMenPaiSingleInfo& news) {
  menpaiInfo->SetData(news);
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

void PlayerInfoForSocket::UpdateFriendList(const TocUpdateFriendList& news) {
  Keep(news.Updatetype, friendInfoDic, news.infos, &FriendInfo::actorID);
  Notifier::Notify(PlayerChange::Friends);
}

void PlayerInfoForSocket::UpdateHeiMingDanList(const TocUpdateHeiMingDanList& news) {
  Keep(news.Updatetype, heiMingDanInfoDic, news.infos, &HeiMingDanInfo::actorID);
  Notifier::Notify(PlayerChange::Friends);
}

// The server always sends the complete list. A deletion means that no request is left.
void PlayerInfoForSocket::UpdateRequestFriendList(const TocUpdateRequestFriendList& news) {
  requestMakeFriendInfoDic.clear();
  Keep(news.Updatetype, requestMakeFriendInfoDic, news.reqInfos, &RequestMakeFriendInfo::reqID);
  Notifier::Notify(PlayerChange::FriendRequests);
}

void PlayerInfoForSocket::UpdateMailData(const TocActorMailData& news) {
  UpdateEach(news.Updatetype, mailData, news.infos, &MailInfo::index, "mail");
  mailTipsNum = std::ranges::any_of(
      mailData, [](const auto& mail) { return mail.second->cmdState == VQMAILSTATETYPE_UNREAD; });
  Notifier::Notify(PlayerChange::Tips);
}

void PlayerInfoForSocket::UpdateShiTuInfo(const TocUpdateShiTuInfo& news) {
  shituBossNum = int(std::ranges::count_if(
      news.bossInfo, [](const ShiTuBossInfo& boss) { return boss.bossLeftHp >= 1; }));
  tocUpdateShiTuInfo = std::make_shared<TocUpdateShiTuInfo>(news);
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

// Groups the tasks that come from NPCs by the NPC whom the player has to visit next.
static void SortTasksByNpc(PlayerInfoForSocket& player) {
  using enum TaskType;
  constexpr TaskType fromNpcs[] = {LuckyDayly, LuckyWeek, LuckyBranch, LuckyWeekPaoHuan,
                                   PanTaoYuanOverTask};
  player.NpcTaskItemDic.clear();
  for (const auto& [series, item] : player.taskItemDic) {
    const Task& task = *item->task;
    const int nextNpc = item->step == VQTASKSTATUS_UNACTIVE ? task.recNpcID : task.npcID;
    if (std::ranges::count(fromNpcs, task.type) > 0) player.NpcTaskItemDic[nextNpc][series] = item;
  }
}

// Notes for which types of tasks the player can claim a reward.
static void UpdateTaskTips(PlayerInfoForSocket& player) {
  const auto hasReward = [&](TaskType type) {
    return std::ranges::any_of(player.taskItemDic, [=](const auto& entry) {
      return entry.second->task->type == type && entry.second->step == VQTASKSTATUS_FINISH;
    });
  };
  player.achiveTaskTipsNum = hasReward(TaskType::Achieve);
  player.otherTaskTipsNum = hasReward(TaskType::PanTaoYuanDayTask);
  player.taskTipsNum =
      player.achiveTaskTipsNum || player.otherTaskTipsNum || hasReward(TaskType::Dayly);
}

void PlayerInfoForSocket::UpdateTaskItemData(const TocUpdateTask& news) {
  if (news.Updatetype != VQPACKAGEUPDATETYPE_UPDATE) {
    RemoveTasks(*this, news.tasks);
    return Notifier::Notify(PlayerChange::Tasks);
  }
  const auto series = [](const auto& info) { return Tables().taskData[info.taskID].taskItemid; };
  MergeEach(taskItemDic, news.tasks, series, "task");
  SortTasksByNpc(*this);
  UpdateTaskTips(*this);
  Notifier::Notify(PlayerChange::Tasks);
  Notifier::Notify(PlayerChange::Tips);  // a reward may be ready now, or claimed
}

void YinDaoBtrue::setYindaoInfo(const GameServerMessage::YinDaoData& info) {
  auto& guides = PlayerInfoForSocket::_instance->stepBtrue();
  if (const auto guide = guides.find(info.id); guide != guides.end()) guide->second->bTrue = true;
}

bool PlayerInfoForSocket::IsGuideOn() const {
  constexpr int firstGuidedRole = 4;  // id of the time from which roles have a tutorial
  return chushengTime >= GameParamNumber(firstGuidedRole) && !CheckAppStoreShenhe();
}

// Stores which steps of the tutorials (yindao) the player has done.
void PlayerInfoForSocket::UpdateYinDaoStepId(const TocUpdateYinDaoData& news) {
  if (IsGuideOn()) {
    for (const auto& info : news.infos) YinDaoBtrue::setYindaoInfo(info);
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
void PlayerInfoForSocket::UpdateChenghaoItem(const TocUpdataChengHaoData& news) {
  MergeEach(chenghaoItem, news.infos, &DressInfo::id, "title");
  if (dressChenghaoItem && !dressChenghaoItem->isDressd) dressChenghaoItem = nullptr;
  for (const DressInfo& info : news.infos)
    if (info.bDress && chenghaoItem.contains(info.id)) dressChenghaoItem = chenghaoItem.at(info.id);
  // The abilities of titles belong to all characters.
  for (const auto& [hero, character] : characterData) character->EquipSuitDataPro();
  Notifier::Notify(PlayerChange::Characters);
}

void PlayerInfoForSocket::UpdateShizhuangItem(const TocUpdataShiZhuangData& news) {
  MergeEach(shizhuangItem, news.infos, &DressInfo::id, "fashion");
  Notifier::Notify(PlayerChange::Title);
}

void PlayerInfoForSocket::UpdateShopItemData(const TocUpdateShop& news) {
  MergeEach(shopBuyTimesData(), news.shopItems, &ShopInfo::id, "offer");
  Notifier::Notify(PlayerChange::Purchases);
}

void PlayerInfoForSocket::UpdateGetTreasureItemList(const TocUpdateBox& news) {
  MergeEach(getTreasureItemList(), news.boxs, &BoxInfo::id, "chest");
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

void PlayerInfoForSocket::UpdateFubenData(const TocActorSingleInstanceData& news) {
  UpdateEach(news.Updatetype, fubenListData, news.infos, &SingleInstance::fubenID, "dungeon");
  Notifier::Notify(PlayerChange::Fuben);
}

// The difficulties of some dungeons have ids of their own, and a common one. Of those that the
// player has cleared, keeps only the hardest, because his servant sweeps every dungeon of the list.
static std::vector<int> WithoutEasierOnes(const PlayerInfoForSocket& player,
                                          const std::vector<int>& dungeons) {
  std::vector<int> kept;
  // The keys are the common ids. 13013 is 仙界远征, and the table doesn't have 13018 yet.
  std::map<int, int> hardest = {{13013, 0}, {13018, 0}};
  for (const int id : dungeons) {
    const auto known = Find(player.fubenListData, id);
    if (known && known->passFlag && hardest.contains(known->fubendata->commonID)) {
      int& hardestCleared = hardest.at(known->fubendata->commonID);
      hardestCleared = std::max(hardestCleared, id);
    } else {
      kept.push_back(id);
    }
  }
  for (const auto& [commonID, id] : hardest)
    if (id != 0) kept.push_back(id);
  return kept;
}

// Updates the player's progress in dungeons (fuben), and the list of those that are open.
void PlayerInfoForSocket::UpdateFubenData(const TocActorMultipleInstanceData& news) {
  UpdateEach(news.Updatetype, fubenListData, news.infos, &MultipleInstance::fubenID, "dungeon");
  if (news.activeType == DungeonNews::OpenOnes)
    listActiveFuBenIDs = WithoutEasierOnes(*this, news.idLists);
  Notifier::Notify(PlayerChange::Duoren);
}

void PlayerInfoForSocket::UpdateChallengeData(const TocActorChallengeInstanceData& news) {
  UpdateEach(news.Updatetype, challengeServerData, news.infos, &ChallengeInstance::fubenID,
             "tower");
  MergeEach(challengeNumberOneRankInfo, news.ranks, &ChallengeInstanceOtherRankInfo::type,
            "ranking");
  Notifier::Notify(PlayerChange::Challenge);
}

void PlayerInfoForSocket::UpdateBossData(const std::vector<BossInfo>& infos) {
  MergeEach(bossItem, infos, &BossInfo::bossID, "boss");
  for (const BossInfo& info : infos)
    lastChallengTime = std::max(lastChallengTime, info.lastChallengeTime);
  Notifier::Notify(PlayerChange::Bosses);
}

// --- The golden-core gate ---

void PlayerInfoForSocket::UpdateTianJiZhiZhengInfo(const TocUpdateTianJiZhiZhengInfo& news) {
  tianJiZhiZhengInfo->SetData(news);
  chosenDataDic.clear();
  for (const auto& [hero, character] : tianJiZhiZhengInfo->shangzhenChars)
    if (character->tianjiHp > 0) SetChosenDataList(character->id, character->pos);
  Notifier::Notify(PlayerChange::Gate);
}

// Chooses a character for the gate, or removes him if he is chosen. Those behind him then move up.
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

void PlayerInfoForSocket::UpdateKezhanItem(const TocUpdateKeZhanInfo& news) {
  MergeEach(kezhanItem, news.infos, &KeZhanInfoData::id, "hero at the inn");
  Notifier::Notify(PlayerChange::Inn);
}

void PlayerInfoForSocket::UpdateQiShuInfo(const TocUpdateQiShuInfo& news) {
  MergeEach(qiShuItem, news.infos, &GameServerMessage::QiShuData::id, "strange art");
  Notifier::Notify(PlayerChange::StrangeArts);
}

// Stores the questions (timu) of today's quiz.
void PlayerInfoForSocket::UpdateTiMu(const TocUpdateTiMu& news) {
  datiItem.clear();
  int index = 0;
  for (int id : news.timus) {
    if (const QuestionAnswer* question = Tables().questionAnswer.Find(id))
      datiItem.push_back(
          std::make_shared<DatiItem>(DatiItem{.id = id, .index = index, .question = question}));
    else
      Log::Error("the quiz has the unknown question {}", id);
    ++index;  // also for an unknown question, because the answers name the place in this list
  }
  Notifier::Notify(PlayerChange::Quiz);
}

// Stores the player's answers in today's quiz (dati), and how many of them were right.
void PlayerInfoForSocket::UpdateDaTiInfo(const TocUpdateDaTiInfo& news) {
  ApplyEach(news.datiDatas, "answer", [&](const DaTiData& data) {
    const auto item =
        std::ranges::find(datiItem, data.index, [](auto& each) { return each->index; });
    if (item == datiItem.end())
      throw std::out_of_range(fmt::format("the quiz has no question at place {}", data.index));
    (*item)->SetData(data);
  });
  rightNum = news.rightCount;
  datiFinishCount = news.finishCount;
  Notifier::Notify(PlayerChange::Quiz);
}

void PlayerInfoForSocket::UpdateDongFuActiveInfo(const TocUpdateDongFuActiveInfo& news) {
  MergeEach(dongfuDataItem, news.infos, &DongFuData::id, "study");
  Notifier::Notify(PlayerChange::Cave);
}

void PlayerInfoForSocket::UpdateDongFuCanWuInfo(const TocUpdateDongFuCanWuInfo& news) {
  dongFuCanWuInfo->SetData(news);
  Notifier::Notify(PlayerChange::Cave);
}
