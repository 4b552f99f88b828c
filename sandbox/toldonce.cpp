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

// Removes the rounds of a team's fights. Returns false if the message is about no rewards.
bool ShortenTeamFight(TocFightDuoRenFuBen& told) {
  TocFightFuBen& run = *told.fightInfo;
  for (TocFight& fight : run.fightInfos) fight = {.IsSuccess = fight.IsSuccess};
  return !run.fightRewards.empty() || run.paramRewards;
}

// Removes the rounds of a boss fight. Returns false if the message is about no rewards.
template <class T>
bool ShortenBossFight(T& told) {
  if (!told.fightInfos || !told.fightRewards) return false;
  const TocFight& fight = *told.fightInfos;
  told.fightInfos = TocFight{.IsSuccess = fight.IsSuccess, .curDmg = fight.curDmg};
  return true;
}

// Removes the rounds of fights in a dungeon. Returns false if one of them was lost.
bool ShortenDungeon(TocFightFuBen& told) {
  for (TocFight& fight : told.fightInfos) fight = {.IsSuccess = fight.IsSuccess};
  constexpr int32_t none = -1;
  return told.failIndex == none;
}

// Removes the rounds of a fight in one of the trials. Returns false if it was lost.
template <class T>
bool ShortenTrial(T& told) {
  if (!told.fightInfos || !told.fightInfos->IsSuccess) return false;
  told.fightInfos = TocFight{.IsSuccess = true};
  return true;
}

// The types of messages that the server sends again if the connection broke before they arrived.
// Add only those that the client accepts at any time.
class Messages {
 public:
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
  // Registers a type of message of which a shorter copy is sent again. If `shorten` returns false,
  // nothing is sent again.
  template <class T>
  void AddShortened(bool (*shorten)(T& told)) {
    all[envelopeOf<T>.sub] = [=](const std::string& body) {
      T told = Decode<T>(body);
      return shorten(told) ? std::optional(Encode(told)) : std::nullopt;
    };
  }
  // Registers a type of message that is sent again only if `isNeeded` returns true for it.
  template <class T>
  void AddIf(bool (*isNeeded)(const T&)) {
    all[envelopeOf<T>.sub] = [=](const std::string& body) {
      return isNeeded(Decode<T>(body)) ? std::optional(body) : std::nullopt;
    };
  }
  // Registers types of messages that are sent again unless they report a failure, because then the
  // player has got nothing.
  template <class... T>
  void Add() {
    (AddIf<T>(IsSuccess<T>), ...);
  }
  template <class T>
  static bool IsSuccess(const T& message) {
    const wire::Field* flag = SuccessFlag(T::schema);
    return !flag || reinterpret_cast<const bool*>(&message)[flag->offset];
  }
  template <class... T>
  void AddIfItHasItems() {
    (AddIf<T>([](const T& message) { return !message.items.empty(); }), ...);
  }

  void AddPurchases() {
    Add<TocZhuanPan, TocSuanGua, TocDuShi, TocKeZhan, TocCoinExchange, TocShopBuy, TocShenMiShopBuy,
        TocZhuanYiJiFenBuy, TocBuyPaiMaiHangItem, TocJieSuanJiShouItem, TocSellEquip,
        TocYueKaReward, TocLingQuQingHaoLingShi>();
  }

  // Lists messages about rewards. They are sent again if they were lost with the connection.
  void AddRewards() {
    Add<TocOpTask, TocOpBox, TocActorWorldBossReward, TocRewardMenPaiFengLu, TocOnRewardMenPaiFuLi,
        TocDaTi, TocMoBai, TocQianDao, TocShiTuMoBai, TocQiShuQingJiao, TocJiHuoMa,
        TocMultipleInstanceYiJiPointReward, TocMailOp>();
    AddIfItHasItems<TocChunJieHuoDongReward, TocXianZhiOP, TocRewardShare>();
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
    // The client then names the gift of the day. The time would be wrong when this is sent again.
    AddShortened<TocIsNewDay>([](TocIsNewDay& told) {
      told.serverTime = 0;
      return true;
    });
  }

  // Lists messages about making items and taking them apart. They are sent again if they were lost.
  void AddWork() {
    Add<TocUsePackageItem, TocItemFenJie, TocEquipRongLian, TocDaZao, TocDaZaoFuBenEquip,
        TocMenPaiLianQi, TocBaoShiUpgrade, TocHaoRenKaHeCheng, TocDaoLvChongZhi, TocLianHuaLuOP>();
    AddIfItHasItems<TocGubaoOp>();
    AddIf<TocEquipOp>([](const TocEquipOp& told) { return !told.fenjieItems.empty(); });
    AddIf<TocMagicWeaponOp>([](const TocMagicWeaponOp& told) {
      return told.bSuccess && (told.opType == VQMAGICWEAPONOPTYPE_FENJIE ||
                               told.opType == VQMAGICWEAPONOPTYPE_PEIJIANFENJIE);
    });
    AddIf<TocCastleNpcOP>([](const TocCastleNpcOP& told) {
      using namespace PeopleOp;
      // For these, the client finds the rewards in its tables, so the message has no items.
      const bool hasKnownReward = told.opType == TakeRarePiece || told.opType == EndTask;
      return told.bSuccess && (hasKnownReward || !told.items.empty());
    });
    AddIf<TocLianQi>([](const TocLianQi& told) {
      return told.type == FurnaceOp::Collect || (told.type == FurnaceOp::Forge && told.bSuccess);
    });
  }

  // Lists messages about the results of fights. They are sent again if they were lost.
  void AddFights() {
    Add<TocLeaveReward, TocQuickFight, TocFightSaoDangFuBen, TocNewSingleInstanceReward>();
    // For a victory over the boss of a map.
    AddIf<TocFightReward>([](const TocFightReward& told) { return told.IsSuccess; });
    AddIf<TocYiJiOp>(
        [](const TocYiJiOp& told) { return told.optype == VisitOp::Leave && !told.items.empty(); });
    AddIf<TocRewardTianJiZhiZheng>(
        [](const TocRewardTianJiZhiZheng& told) { return bool{told.saodangReward}; });
    AddIf<TocDuJieDeal>([](const TocDuJieDeal& told) { return told.type == ThunderOp::Fight; });
    // These messages contain whole fights, but only the results are sent again.
    AddShortened(ShortenTeamFight);
    AddShortened(ShortenBossFight<TocChallengeBoss>);
    AddShortened(ShortenBossFight<TocFightYuanZhuBoss>);
    AddShortened(ShortenBossFight<TocFightShiTuBoss>);
    AddShortened(ShortenBossFight<TocFightTongXinSuoBoss>);
    AddShortened(ShortenDungeon);
    AddShortened(ShortenTrial<TocFightWuJinShiLian>);
    AddShortened(ShortenTrial<TocFightTianJiZhiZheng>);
  }

  void AddSects() {
    Add<TocJoinMenPai, TocLeaveMenPai, TocCancelMenPaiShiWu, TocFinishMenPaiShiWu>();
    // This message also invites the player to a sect. Only that must be told again.
    AddIf<TocActiveMenPaiXianYuan>(
        [](const TocActiveMenPaiXianYuan& told) { return told.activeType != FateOp::Drop; });
  }

  // Lists messages about gains at home and in the palace. They are sent again if they were lost.
  void AddHomes() {
    Add<TocDongFuFinish, TocDongfuDunWu>();
    AddIfItHasItems<TocYaoYuanOP, TocLingShouOP, TocXunTianJingOP>();
    AddIf<TocJiaYuanOP>([](const TocJiaYuanOP& told) {
      return told.yueli > 0 || !told.items.empty() || told.type == HomeOp::CollectBed;
    });
    AddIf<TocBuildingOP>([](const TocBuildingOP& told) { return told.coinNum > 0; });
    AddIf<TocFuDiOP>([](const TocFuDiOP& told) { return told.xiuwei > 0; });
  }

  // Lists messages about events between two players. They are sent again if they were lost.
  void AddEventsOfCouples() {
    Add<TocPrivateTalks, TocResponseInviteGuanXing, TocHuaiYunPeiChan, TocAnswerMakeLoverRelation,
        TocShouTuAnswer, TocAnswerStartFuQiShiWu, TocCancelFuQiShiWu, TocAnswerGuaTongXinSuo>();
    // This reply only lists gains if the guest comes at once, as the Dreamer does. For others, the
    // gains come with TocResponseInviteGuanXing.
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

  std::map<uint16_t, std::function<std::optional<std::string>(const std::string& body)>> all;
};

}  // namespace

std::optional<std::string> RepetitionOf(uint16_t sub, const std::string& body) {
  static const Messages messages;
  return messages.RepetitionOf(sub, body);
}
