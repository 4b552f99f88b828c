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

class Messages {
 public:
  Messages();

  std::optional<std::string> Again(uint16_t sub, const std::string& body) const {
    const auto known = all.find(sub);
    return known == all.end() ? std::nullopt : known->second(body);
  }

 private:
  template <class T>
  void Add(bool (*isMeant)(const T&)) {
    all[envelopeOf<T>.sub] = [=](const std::string& body) {
      return isMeant(Decode<T>(body)) ? std::optional(body) : std::nullopt;
    };
  }
  // Registers types of messages that the server sends again if the connection broke before they
  // arrived. Messages that report a failure aren't sent again.
  template <class... T>
  void Add() {
    (Add<T>([](const T& message) {
       const wire::Field* flag = SuccessFlag(T::schema);
       return !flag || reinterpret_cast<const bool*>(&message)[flag->offset];
     }),
     ...);
  }
  // Registers types of messages. If the connection breaks before such a message arrives, the server
  // sends it again, but only if it contains items.
  template <class... T>
  void AddGivers() {
    (Add<T>([](const T& message) { return !message.items.empty(); }), ...);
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

// If the connection breaks before the player gets the result of a dungeon fight, the server sends
// it again later. Returns this second message, which leaves out the rounds of the fight. Returns
// nothing after a defeat.
std::optional<std::string> EndOfFloor(const std::string& body) {
  auto told = Decode<TocFightFuBen>(body);
  if (told.failIndex != -1) return {};
  for (TocFight& fight : told.fightInfos) fight = {.IsSuccess = fight.IsSuccess};
  return Encode(told);
}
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

// If the connection breaks before one of these messages arrives, the server sends it again later.
// So add only messages that the client accepts at any time.
Messages::Messages() {
  // These messages are sent again if they are lost, because no other message tells the player what
  // he has won or bought.
  Add<TocZhuanPan, TocSuanGua, TocDuShi, TocKeZhan, TocCoinExchange, TocShopBuy, TocShenMiShopBuy,
      TocZhuanYiJiFenBuy, TocBuyPaiMaiHangItem, TocJieSuanJiShouItem, TocSellEquip, TocYueKaReward,
      TocLingQuQingHaoLingShi>();
  Add<TocOPLevelUP>(
      [](const TocOPLevelUP& told) { return told.bSuccess && told.type == VQPROPTYPE_LEVEL; });
  Add<TocOpTask, TocOpBox, TocActorWorldBossReward, TocRewardMenPaiFengLu, TocOnRewardMenPaiFuLi>();
  Add<TocUsePackageItem, TocItemFenJie, TocEquipRongLian, TocDaZao, TocDaZaoFuBenEquip,
      TocMenPaiLianQi, TocBaoShiUpgrade, TocHaoRenKaHeCheng, TocDaoLvChongZhi>();
  Add<TocEquipOp>([](const TocEquipOp& told) { return !told.fenjieItems.empty(); });
  Add<TocMagicWeaponOp>([](const TocMagicWeaponOp& told) {
    return told.bSuccess && (told.opType == VQMAGICWEAPONOPTYPE_FENJIE ||
                             told.opType == VQMAGICWEAPONOPTYPE_PEIJIANFENJIE);
  });
  Add<TocCastleNpcOP>([](const TocCastleNpcOP& told) {
    using namespace PeopleOp;
    return told.bSuccess &&
           (!told.items.empty() || told.opType == TakeRarePiece || told.opType == EndTask);
  });
  Add<TocLianQi>([](const TocLianQi& told) {
    return told.type == FurnaceOp::Collect || (told.type == FurnaceOp::Forge && told.bSuccess);
  });
  Add<TocLianHuaLuOP, TocDaTi, TocMoBai, TocQianDao, TocShiTuMoBai, TocQiShuQingJiao>();
  Add<TocJiHuoMa, TocMultipleInstanceYiJiPointReward>();
  Add<TocXuYuanShuOP>([](const TocXuYuanShuOP& told) { return told.type == WishOp::Pick; });
  Add<TocMiaoHuiOP>([](const TocMiaoHuiOP& told) {
    return told.bSuccess && (told.type == AnswerRiddle || !told.items.empty());
  });
  Add<TocChangeHeDengStep>(
      [](const TocChangeHeDengStep& told) { return !told.itemRewards.empty(); });
  AddGivers<TocChunJieHuoDongReward, TocXianZhiOP, TocRewardShare, TocYaoYuanOP, TocGubaoOp>();
  Add<TocMailOp>();
  // The reply names only the mails, so the client needs them again to know what was in them.
  Add<TocActorMailData>([](const TocActorMailData& told) {
    return !told.infos.empty() && told.infos[0].state == VQMAILSTATETYPE_RECEIVED;
  });

  Add<TocLeaveReward, TocQuickFight, TocFightSaoDangFuBen, TocNewSingleInstanceReward,
      TocDongFuFinish, TocDongfuDunWu>();
  // For a victory over the boss of a map.
  Add<TocFightReward>([](const TocFightReward& told) { return told.IsSuccess; });
  Add<TocYiJiOp>(
      [](const TocYiJiOp& told) { return told.optype == VisitOp::Leave && !told.items.empty(); });
  Add<TocRewardTianJiZhiZheng>(
      [](const TocRewardTianJiZhiZheng& told) { return bool{told.saodangReward}; });
  all[envelopeOf<TocFightDuoRenFuBen>.sub] = EndOfFight;
  all[envelopeOf<TocChallengeBoss>.sub] = EndOfBossFight<TocChallengeBoss>;
  all[envelopeOf<TocFightYuanZhuBoss>.sub] = EndOfBossFight<TocFightYuanZhuBoss>;
  all[envelopeOf<TocFightShiTuBoss>.sub] = EndOfBossFight<TocFightShiTuBoss>;
  all[envelopeOf<TocFightTongXinSuoBoss>.sub] = EndOfBossFight<TocFightTongXinSuoBoss>;
  all[envelopeOf<TocFightFuBen>.sub] = EndOfFloor;
  all[envelopeOf<TocFightWuJinShiLian>.sub] = EndOfTrial<TocFightWuJinShiLian>;
  all[envelopeOf<TocFightTianJiZhiZheng>.sub] = EndOfTrial<TocFightTianJiZhiZheng>;
  all[envelopeOf<TocIsNewDay>.sub] = BeginningOfDay;
  Add<TocChengHaoOp>([](const TocChengHaoOp& told) {
    return told.bSuccess &&
           (told.opType == VQDRESSOPTYPE_ACTIVE || told.opType == VQDRESSOPTYPE_UNACTIVE);
  });
  Add<TocJoinMenPai, TocLeaveMenPai, TocCancelMenPaiShiWu, TocFinishMenPaiShiWu>();
  Add<TocActiveMenPaiXianYuan>(
      [](const TocActiveMenPaiXianYuan& told) { return told.activeType != FateOp::Drop; });
  Add<TocJiaYuanOP>([](const TocJiaYuanOP& told) {
    return told.yueli > 0 || !told.items.empty() || told.type == HomeOp::CollectBed;
  });
  AddGivers<TocLingShouOP, TocXunTianJingOP>();
  Add<TocBuildingOP>([](const TocBuildingOP& told) { return told.coinNum > 0; });
  Add<TocFuDiOP>([](const TocFuDiOP& told) { return told.xiuwei > 0; });
  Add<TocDuJieDeal>([](const TocDuJieDeal& told) { return told.type == ThunderOp::Fight; });

  // Events between two players.
  Add<TocPrivateTalks, TocResponseInviteGuanXing, TocHuaiYunPeiChan>();
  Add<TocAnswerMakeLoverRelation, TocShouTuAnswer>();
  Add<TocAnswerStartFuQiShiWu, TocCancelFuQiShiWu, TocAnswerGuaTongXinSuo>();
  Add<TocResqInviteGuanXing>(
      [](const TocResqInviteGuanXing& told) { return told.type == StarsWith::Dreamer; });
  Add<TocHuaiYunShenQiCheck>(
      [](const TocHuaiYunShenQiCheck& told) { return told.index != Examination::Midwife; });
  Add<TocHuaiYunShengChanAction>([](const TocHuaiYunShengChanAction& told) {
    return told.bYaoZhe || !told.childName.empty();  // the child is lost, or born
  });
}

}  // namespace

std::optional<std::string> ToldAgain(uint16_t sub, const std::string& body) {
  static const Messages messages;
  return messages.Again(sub, body);
}
