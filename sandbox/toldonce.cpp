#include "sandbox/toldonce.h"

#include <functional>
#include <map>

#include "net/refusal.h"
#include "protocol/all.h"
#include "protocol/codec.h"
#include "protocol/envelopes.h"
#include "protocol/fields.h"
#include "protocol/kinds.h"
#include "protocol/operations.h"

using namespace GameServerMessage;

namespace {

// The types of messages that the server sends again if the connection broke before they arrived.
// Add only those that the client accepts at any time.
class Messages {
 public:
  // Lists the messages that are sent again if they were lost with the connection.
  Messages() {
    AddPurchases();
    AddRewards();
    AddWork();
    AddFights();
    AddSects();
    AddHomes();
    AddEventsOfCouples();
  }

  std::optional<std::string> RepetitionOf(uint16_t sub, const std::string& body) const {
    const auto known = all.find(sub);
    return known == all.end() ? std::nullopt : known->second(body);
  }

 private:
  void AddPurchases();
  void AddRewards();
  void AddWork();
  void AddFights();
  void AddSects();
  void AddHomes();
  void AddEventsOfCouples();

  // Registers a type of message that is sent again only if `isNeeded` returns true for it.
  template <class T>
  void AddIf(bool (*isNeeded)(const T&)) {
    all[envelopeOf<T>.sub] = [=](const std::string& body) {
      return isNeeded(Decode<T>(body)) ? std::optional(body) : std::nullopt;
    };
  }
  // Registers types of messages that are sent again if they were lost with the connection. Those
  // that report a failure aren't.
  template <class... T>
  void Add() {
    (AddIf<T>([](const T& message) {
       const wire::Field* flag = SuccessFlag(T::schema);
       return !flag || reinterpret_cast<const bool*>(&message)[flag->offset];
     }),
     ...);
  }
  // Registers types of messages that are sent again only if they contain items.
  template <class... T>
  void AddGivers() {
    (AddIf<T>([](const T& message) { return !message.items.empty(); }), ...);
  }

  std::map<uint16_t, std::function<std::optional<std::string>(const std::string& body)>> all;
};

// Returns a copy of this message about a team's fight, without the rounds. The server sends the
// copy if the connection broke before the message arrived. Returns nothing if there are no rewards.
std::optional<std::string> EndOfFight(const std::string& body) {
  auto told = Decode<TocFightDuoRenFuBen>(body);
  if (told.fightInfo->fightRewards.empty() && !told.fightInfo->paramRewards) return {};
  for (TocFight& fight : told.fightInfo->fightInfos) fight = {.IsSuccess = fight.IsSuccess};
  return Encode(told);
}

// Returns a copy of this message about a boss fight, without the rounds. The server sends the copy
// if the connection broke before the message arrived. Returns nothing if there are no rewards.
template <class T>
std::optional<std::string> EndOfBossFight(const std::string& body) {
  auto told = Decode<T>(body);
  if (!told.fightInfos || !told.fightRewards) return {};
  const TocFight& fight = *told.fightInfos;
  told.fightInfos = TocFight{.IsSuccess = fight.IsSuccess, .curDmg = fight.curDmg};
  return Encode(told);
}

// Returns a copy of this message about fights in a dungeon, without the rounds. Returns nothing
// after a defeat.
std::optional<std::string> EndOfFloor(const std::string& body) {
  auto told = Decode<TocFightFuBen>(body);
  constexpr int32_t none = -1;
  if (told.failIndex != none) return {};
  for (TocFight& fight : told.fightInfos) fight = {.IsSuccess = fight.IsSuccess};
  return Encode(told);
}

// The same for a fight in the endless trial or at the golden-core gate.
template <class T>
std::optional<std::string> EndOfTrial(const std::string& body) {
  auto told = Decode<T>(body);
  if (!told.fightInfos || !told.fightInfos->IsSuccess) return {};
  told.fightInfos = TocFight{.IsSuccess = true};
  return Encode(told);
}

// The client names the gift of the day when it hears that a new day has begun. The copy of this
// message leaves out the time, which would be wrong by then.
std::optional<std::string> BeginningOfDay(const std::string&) {
  return Encode(TocIsNewDay{});
}

void Messages::AddPurchases() {
  Add<TocZhuanPan, TocSuanGua, TocDuShi, TocKeZhan, TocCoinExchange, TocShopBuy, TocShenMiShopBuy,
      TocZhuanYiJiFenBuy, TocBuyPaiMaiHangItem, TocJieSuanJiShouItem, TocSellEquip, TocYueKaReward,
      TocLingQuQingHaoLingShi>();
}

// Messages about rewards. The client shows them once, so they are repeated if they were lost with
// the connection.
void Messages::AddRewards() {
  Add<TocOpTask, TocOpBox, TocActorWorldBossReward, TocRewardMenPaiFengLu, TocOnRewardMenPaiFuLi,
      TocDaTi, TocMoBai, TocQianDao, TocShiTuMoBai, TocQiShuQingJiao, TocJiHuoMa,
      TocMultipleInstanceYiJiPointReward, TocMailOp>();
  AddGivers<TocChunJieHuoDongReward, TocXianZhiOP, TocRewardShare>();
  // Only a higher level of insight brings items.
  AddIf<TocOPLevelUP>(
      [](const TocOPLevelUP& told) { return told.bSuccess && told.type == VQPROPTYPE_LEVEL; });
  AddIf<TocXuYuanShuOP>([](const TocXuYuanShuOP& told) { return told.type == WishOp::Pick; });
  AddIf<TocMiaoHuiOP>([](const TocMiaoHuiOP& told) {
    return told.bSuccess && (told.type == AnswerRiddle || !told.items.empty());
  });
  AddIf<TocChangeHeDengStep>(
      [](const TocChangeHeDengStep& told) { return !told.itemRewards.empty(); });
  // The reply names only the mails, so the client needs them again to know what was in them.
  AddIf<TocActorMailData>([](const TocActorMailData& told) {
    return !told.infos.empty() && told.infos[0].state == VQMAILSTATETYPE_RECEIVED;
  });
  AddIf<TocChengHaoOp>([](const TocChengHaoOp& told) {
    return told.bSuccess &&
           (told.opType == VQDRESSOPTYPE_ACTIVE || told.opType == VQDRESSOPTYPE_UNACTIVE);
  });
  all[envelopeOf<TocIsNewDay>.sub] = BeginningOfDay;
}

// What the player gets when he makes items or takes them apart. The client shows these messages
// once, so they are repeated if they were lost with the connection.
void Messages::AddWork() {
  Add<TocUsePackageItem, TocItemFenJie, TocEquipRongLian, TocDaZao, TocDaZaoFuBenEquip,
      TocMenPaiLianQi, TocBaoShiUpgrade, TocHaoRenKaHeCheng, TocDaoLvChongZhi, TocLianHuaLuOP>();
  AddGivers<TocGubaoOp>();
  AddIf<TocEquipOp>([](const TocEquipOp& told) { return !told.fenjieItems.empty(); });
  AddIf<TocMagicWeaponOp>([](const TocMagicWeaponOp& told) {
    return told.bSuccess && (told.opType == VQMAGICWEAPONOPTYPE_FENJIE ||
                             told.opType == VQMAGICWEAPONOPTYPE_PEIJIANFENJIE);
  });
  AddIf<TocCastleNpcOP>([](const TocCastleNpcOP& told) {
    using namespace PeopleOp;
    return told.bSuccess &&
           (!told.items.empty() || told.opType == TakeRarePiece || told.opType == EndTask);
  });
  AddIf<TocLianQi>([](const TocLianQi& told) {
    return told.type == FurnaceOp::Collect || (told.type == FurnaceOp::Forge && told.bSuccess);
  });
}

// Messages about the results of fights. The client shows them once, so they are repeated if they
// were lost with the connection.
void Messages::AddFights() {
  Add<TocLeaveReward, TocQuickFight, TocFightSaoDangFuBen, TocNewSingleInstanceReward>();
  // For a victory over the boss of a map.
  AddIf<TocFightReward>([](const TocFightReward& told) { return told.IsSuccess; });
  AddIf<TocYiJiOp>(
      [](const TocYiJiOp& told) { return told.optype == VisitOp::Leave && !told.items.empty(); });
  AddIf<TocRewardTianJiZhiZheng>(
      [](const TocRewardTianJiZhiZheng& told) { return bool{told.saodangReward}; });
  AddIf<TocDuJieDeal>([](const TocDuJieDeal& told) { return told.type == ThunderOp::Fight; });
  all[envelopeOf<TocFightDuoRenFuBen>.sub] = EndOfFight;
  all[envelopeOf<TocChallengeBoss>.sub] = EndOfBossFight<TocChallengeBoss>;
  all[envelopeOf<TocFightYuanZhuBoss>.sub] = EndOfBossFight<TocFightYuanZhuBoss>;
  all[envelopeOf<TocFightShiTuBoss>.sub] = EndOfBossFight<TocFightShiTuBoss>;
  all[envelopeOf<TocFightTongXinSuoBoss>.sub] = EndOfBossFight<TocFightTongXinSuoBoss>;
  all[envelopeOf<TocFightFuBen>.sub] = EndOfFloor;
  all[envelopeOf<TocFightWuJinShiLian>.sub] = EndOfTrial<TocFightWuJinShiLian>;
  all[envelopeOf<TocFightTianJiZhiZheng>.sub] = EndOfTrial<TocFightTianJiZhiZheng>;
}

void Messages::AddSects() {
  Add<TocJoinMenPai, TocLeaveMenPai, TocCancelMenPaiShiWu, TocFinishMenPaiShiWu>();
  // This message also invites the player to a sect. Only that must be told again.
  AddIf<TocActiveMenPaiXianYuan>(
      [](const TocActiveMenPaiXianYuan& told) { return told.activeType != FateOp::Drop; });
}

// What the player gains in his home, his cave abode and his palace. The client shows these messages
// once, so they are repeated if they were lost with the connection.
void Messages::AddHomes() {
  Add<TocDongFuFinish, TocDongfuDunWu>();
  AddGivers<TocYaoYuanOP, TocLingShouOP, TocXunTianJingOP>();
  AddIf<TocJiaYuanOP>([](const TocJiaYuanOP& told) {
    return told.yueli > 0 || !told.items.empty() || told.type == HomeOp::CollectBed;
  });
  AddIf<TocBuildingOP>([](const TocBuildingOP& told) { return told.coinNum > 0; });
  AddIf<TocFuDiOP>([](const TocFuDiOP& told) { return told.xiuwei > 0; });
}

// Events between two players. The client shows these messages once, so they are repeated if they
// were lost with the connection.
void Messages::AddEventsOfCouples() {
  Add<TocPrivateTalks, TocResponseInviteGuanXing, TocHuaiYunPeiChan, TocAnswerMakeLoverRelation,
      TocShouTuAnswer, TocAnswerStartFuQiShiWu, TocCancelFuQiShiWu, TocAnswerGuaTongXinSuo>();
  // The dreamer comes at once, so the reply has the gains. Others bring them with their answer.
  AddIf<TocResqInviteGuanXing>(
      [](const TocResqInviteGuanXing& told) { return told.type == StarsWith::Dreamer; });
  // The result of an examination is shown once. That a midwife was hired can be seen later, too.
  AddIf<TocHuaiYunShenQiCheck>(
      [](const TocHuaiYunShenQiCheck& told) { return told.index != Examination::Midwife; });
  AddIf<TocHuaiYunShengChanAction>([](const TocHuaiYunShengChanAction& told) {
    const bool isLost = told.bYaoZhe, isBorn = !told.childName.empty();
    return isLost || isBorn;
  });
}

}  // namespace

std::optional<std::string> RepetitionOf(uint16_t sub, const std::string& body) {
  static const Messages messages;
  return messages.RepetitionOf(sub, body);
}
