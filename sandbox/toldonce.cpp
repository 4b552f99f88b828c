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
  return told.failIndex == -1;  // no fight was lost
}

// Removes the rounds of a fight in one of the trials. Returns false if it was lost.
template <class T>
bool ShortenTrial(T& told) {
  if (!told.fightInfos || !told.fightInfos->IsSuccess) return false;
  told.fightInfos = TocFight{.IsSuccess = true};
  return true;
}

// At the temple fair, the player has got items or answered a riddle, perhaps wrongly.
bool IsResultAtFair(const TocMiaoHuiOP& told) {
  return told.bSuccess && (told.type == AnswerRiddle || !told.items.empty());
}

bool IsRewardOfNpc(const TocCastleNpcOP& told) {
  using namespace PeopleOp;
  // For these, the client finds the rewards in its tables, so the message has no items.
  const bool hasKnownReward = told.opType == TakeRarePiece || told.opType == EndTask;
  return told.bSuccess && (hasKnownReward || !told.items.empty());
}

bool IsTitleWonOrLost(const TocChengHaoOp& told) {
  return told.bSuccess &&
         (told.opType == VQDRESSOPTYPE_ACTIVE || told.opType == VQDRESSOPTYPE_UNACTIVE);
}

// The types of messages that the server sends again if the connection broke before they arrived.
// Add only those that the client accepts at any time.
class RepeatedMessages {
 public:
  // For each type of message: returns what is sent again, or nothing.
  std::map<uint16_t, std::function<std::optional<std::string>(const std::string& body)>> all;

  RepeatedMessages() {
    AddPurchases();
    AddRewards();
    AddCrafting();
    AddFights();
    AddSects();
    AddGainsAtHome();
    AddNewsOfOthers();
  }

 private:
  // Registers a type of message. Sends a shorter copy again, but only if `shorten` returns true.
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
  // Registers types of messages that are sent again, except for failures, which bring nothing.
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

  // Registers messages to repeat if they get lost: rewards that no page shows later.
  void AddRewards() {
    Add<TocOpTask, TocOpBox, TocActorWorldBossReward, TocRewardMenPaiFengLu, TocOnRewardMenPaiFuLi,
        TocDaTi, TocMoBai, TocQianDao, TocShiTuMoBai, TocQiShuQingJiao, TocJiHuoMa,
        TocMultipleInstanceYiJiPointReward, TocMailOp>();
    AddIfItHasItems<TocChunJieHuoDongReward, TocXianZhiOP, TocRewardShare>();
    // Only a higher level of insight brings items.
    AddIf<TocOPLevelUP>([](auto& told) { return told.bSuccess && told.type == VQPROPTYPE_LEVEL; });
    // The player has picked a fruit from the wishing tree, which may contain an item, or he has
    // taken such items out of its storehouse.
    AddIf<TocXuYuanShuOP>(
        [](auto& told) { return told.type == WishOp::Pick || told.type == WishOp::TakeOut; });
    AddIf(IsResultAtFair);
    AddIf<TocChangeHeDengStep>([](auto& told) { return !told.itemRewards.empty(); });
    // When the player claims mails, only this message says which items were in them.
    AddIf<TocActorMailData>([](auto& told) {
      return !told.infos.empty() && told.infos[0].state == VQMAILSTATETYPE_RECEIVED;
    });
    AddIf(IsTitleWonOrLost);
    AddIf(IsRewardOfNpc);
    // When the client hears that a new day has begun, it names the daily gifts. No page shows them.
    AddShortened<TocIsNewDay>([](auto& told) {
      told.serverTime = 0;  // the client would set its clock to this time, which is wrong later
      return true;
    });
  }

  // Registers messages to repeat if they get lost: results of crafting that no page shows later.
  void AddCrafting() {
    Add<TocUsePackageItem, TocItemFenJie, TocEquipRongLian, TocDaZao, TocDaZaoFuBenEquip,
        TocMenPaiLianQi, TocBaoShiUpgrade, TocHaoRenKaHeCheng, TocDaoLvChongZhi, TocLianHuaLuOP>();
    AddIfItHasItems<TocGubaoOp>();
    AddIf<TocEquipOp>([](auto& told) { return !told.fenjieItems.empty(); });
    AddIf<TocMagicWeaponOp>([](auto& told) {  // a treasure or a part of one was taken apart
      return told.bSuccess && (told.opType == VQMAGICWEAPONOPTYPE_FENJIE ||
                               told.opType == VQMAGICWEAPONOPTYPE_PEIJIANFENJIE);
    });
    // When the player collects his elixirs, he also has to hear if they have failed.
    AddIf<TocLianQi>([](auto& told) {
      return told.type == FurnaceOp::Collect || (told.type == FurnaceOp::Forge && told.bSuccess);
    });
  }

  // Registers messages to repeat if they get lost: results of fights.
  void AddFights() {
    Add<TocLeaveReward, TocQuickFight, TocFightSaoDangFuBen, TocNewSingleInstanceReward>();
    // For a victory over the boss of a map.
    AddIf<TocFightReward>([](auto& told) { return told.IsSuccess; });
    AddIf<TocYiJiOp>(
        [](auto& told) { return told.optype == VisitOp::Leave && !told.items.empty(); });
    AddIf<TocRewardTianJiZhiZheng>([](auto& told) { return bool{told.saodangReward}; });
    AddIf<TocDuJieDeal>([](auto& told) { return told.type == ThunderOp::Fight; });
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
    AddIf<TocActiveMenPaiXianYuan>([](auto& told) { return told.activeType != FateOp::Drop; });
  }

  // Registers messages to repeat if they get lost: gains at home that no page shows later.
  void AddGainsAtHome() {
    Add<TocDongFuFinish, TocDongfuDunWu>();
    AddIfItHasItems<TocYaoYuanOP, TocLingShouOP, TocXunTianJingOP>();
    AddIf<TocJiaYuanOP>([](auto& told) {
      // A rest on the jade bed always brings a gain, which the client computes by itself.
      const bool hasRested = told.type == HomeOp::CollectBed;
      return hasRested || told.yueli > 0 || !told.items.empty();
    });
    AddIf<TocBuildingOP>([](auto& told) { return told.coinNum > 0; });
    AddIf<TocFuDiOP>([](auto& told) { return told.xiuwei > 0; });
  }

  // Registers messages to repeat if they get lost: news of other people that no page shows later.
  void AddNewsOfOthers() {
    Add<TocPrivateTalks, TocResponseInviteGuanXing, TocHuaiYunPeiChan, TocAnswerMakeLoverRelation,
        TocShouTuAnswer, TocAnswerStartFuQiShiWu, TocCancelFuQiShiWu, TocAnswerGuaTongXinSuo>();
    // Watching the stars with a guest brings items, which come with his answer (see above). But the
    // Dreamer, an NPC, doesn't answer. With him, they come with the reply to the invitation.
    AddIf<TocResqInviteGuanXing>([](auto& told) { return told.type == StarsWith::Dreamer; });
    // What a doctor has found. The same message can be about a midwife, but a page shows her.
    AddIf<TocHuaiYunShenQiCheck>([](auto& told) { return told.index != Examination::Midwife; });
    // The end of a birth: the child was lost, or born and named. A page shows the steps before it.
    AddIf<TocHuaiYunShengChanAction>(
        [](auto& told) { return told.bYaoZhe || !told.childName.empty(); });
  }
};

}  // namespace

std::optional<std::string> RepetitionOf(uint16_t sub, const std::string& body) {
  static const RepeatedMessages messages;
  const auto known = messages.all.find(sub);
  return known == messages.all.end() ? std::nullopt : known->second(body);
}
