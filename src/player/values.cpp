#include <algorithm>

#include "config/csvmanager.h"
#include "config/taskrows.h"
#include "config/vip.h"
#include "core/Bootstrap.h"
#include "core/MessageManger.h"
#include "core/Notifier.h"
#include "core/ToolManager.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/bagsatlogin.h"
#include "player/gameparam.h"
#include "player/records/palacerecords.h"
#include "protocol/bag.h"
#include "protocol/codec.h"
#include "protocol/fight.h"
#include "protocol/marriage.h"
#include "protocol/role.h"
#include "rules/parameters.h"

using namespace GameServerMessage;

namespace {

using Player = PlayerInfoForSocket;

// `store` copies a value from a server's message to the player, and `tell` copies it back.
struct Ways {
  void (*store)(Player& player, const ActorProps& props);
  void (*tell)(const Player& player, ActorProps& props) = nullptr;
};

template <auto from, auto to>
constexpr Ways Copy{[](Player& player, const ActorProps& props) { player.*to = props.*from; },
                    [](const Player& player, ActorProps& props) { props.*from = player.*to; }};

// Limits a number of slots from the server, because panels create a widget for each slot.
int LimitedSlots(int sent) {
  constexpr int most = 10'000;
  return std::clamp(sent, 0, most);
}

struct Property {
  CmdPropType type;
  Ways ways;
};
// Connects the values in the server's messages (ActorProps) with the player's fields.
constexpr Property properties[] = {
    {VQPROPTYPE_NAME,
     [](Player& player, const ActorProps& props) {
       player.playerName = ToolManager::GetUTF8Str(props.ActorName);
       if (player.character01) player.character01->name = player.playerName;
     }},
    {VQPROPTYPE_SEX, Copy<&ActorProps::SexIndex, &Player::sexIndex>},
    {VQPROPTYPE_EXP, Copy<&ActorProps::Exp, &Player::exp>},
    {VQPROPTYPE_LEVEL, Copy<&ActorProps::ActorLevel, &Player::level>},
    {VQPROPTYPE_MONEY, Copy<&ActorProps::Coin, &Player::coin>},
    {VQPROPTYPE_MAPID, Copy<&ActorProps::MapID, &Player::mapID>},
    {VQPROPTYPE_INVENTORYMAX,
     [](Player& player, const ActorProps& props) {
       player.inventoryNumMax = LimitedSlots(props.InventoryNumMax);
     }},
    {VQPROPTYPE_SHENBINGDROPRATE,
     Copy<&ActorProps::ShenbingDropRatePro, &Player::shenbingDropRatePro>},
    {VQPROPTYPE_XIYOUDROPRATE, Copy<&ActorProps::XiyouDropRatePro, &Player::xiyouDropRatePro>},
    {VQPROPTYPE_GONGXIAN, Copy<&ActorProps::MenpaiGongxian, &Player::menpaiGongxian>},
    {VQPROPTYPE_XIUWEI, Copy<&ActorProps::JingjieCurrentXiuwei, &Player::jingjieCurrentXiuwei>},
    {VQPROPTYPE_JINGJIELV, Copy<&ActorProps::JingjieLevel, &Player::jingjieLevel>},
    {VQPROPTYPE_VIPLV, Copy<&ActorProps::VipLevel, &Player::vipLevel>},
    {VQPROPTYPE_DIAMOND, Copy<&ActorProps::Diamond, &Player::diamond>},
    {VQPROPTYPE_TODAYREDEQUIPNUM, Copy<&ActorProps::TodayRedEquipNum, &Player::todayRedEquipNum>},
    {VQPROPTYPE_LEFTYUEKATIMES, Copy<&ActorProps::YuekaLeftDays, &Player::yuekaLeftDays>},
    {VQPROPTYPE_LIANHUAVALUE, Copy<&ActorProps::LianhuaValue, &Player::lianhuaValue>},
    {VQPROPTYPE_XIAYIVALUE, Copy<&ActorProps::XiayiValue, &Player::xiayiValue>},
    {VQPROPTYPE_SAODANGBUYTIMES, Copy<&ActorProps::SaodangBuyTimes, &Player::saodangBuyTimes>},
    {VQPROPTYPE_XIAYILEVEL,
     [](Player& player, const ActorProps& props) { player.xiayiLv = std::max(1, props.XiayiLv); }},
    {VQPROPTYPE_POWER, Copy<&ActorProps::Power, &Player::power>},
    {VQPROPTYPE_CHONGZHIZUANSHI, Copy<&ActorProps::Chongzhizuanshi, &Player::chongzhizuanshi>},
    {VQPROPTYPE_TIAOZHANTEQUAN, Copy<&ActorProps::TiaozhanTequan, &Player::tiaozhanTequan>},
    {VQPROPTYPE_BOSSTEQUAN, Copy<&ActorProps::Bosstequan, &Player::bosstequan>},
    {VQPROPTYPE_ADDHUIHE, Copy<&ActorProps::AddHuihe, &Player::addHuihe>},
    {VQPROPTYPE_ADDSPEED, Copy<&ActorProps::AddSpeed, &Player::addSpeed>},
    {VQPROPTYPE_KUAISUTIAOZHANTEQUAN,
     Copy<&ActorProps::KuaisuTiaozhanTequan, &Player::kuaisuTiaozhanTequan>},
    {VQPROPTYPE_MINGSHENGVALUE, Copy<&ActorProps::MingshengValue, &Player::mingshengValue>},
    {VQPROPTYPE_VIPEXP, Copy<&ActorProps::VipExp, &Player::vipExp>},
    {VQPROPTYPE_ZHANHUN, Copy<&ActorProps::ZhanHun, &Player::zhanhunPoint>},
    {VQPROPTYPE_FUHUOTIMES, Copy<&ActorProps::FuHuoTimes, &Player::fuhuoTimes>},
    {VQPROPTYPE_TEAMID, Copy<&ActorProps::teamID, &Player::teamID>},
    {VQPROPTYPE_LEIJIDENGLUDAYS, Copy<&ActorProps::LeijidengluDays, &Player::leijidengluDays>},
    {VQPROPTYPE_CHONGZHIZUANSHIDAILY,
     Copy<&ActorProps::ChongzhizuanshiDaily, &Player::chongzhizuanshiDayly>},
    {VQPROPTYPE_WENCAIVALUE, Copy<&ActorProps::WencaiValue, &Player::wencaiValue>},
    {VQPROPTYPE_JIYUANVALUE, Copy<&ActorProps::Jiyuan, &Player::jiyuan>},
    {VQPROPTYPE_LIANXUQIANDAO, Copy<&ActorProps::LianxuqiandaoDays, &Player::lianxuqiandaoDays>},
    {VQPROPTYPE_LEIJIQIANDAO, Copy<&ActorProps::LeijiqiandaoDays, &Player::leijiqiandaoDays>},
    {VQPROPTYPE_ISTODAYQIANDAO, Copy<&ActorProps::IsTodayQiandao, &Player::isTodayQiandao>},
    {VQPROPTYPE_ISTODAYMOBAI, Copy<&ActorProps::IsTodayMobai, &Player::isTodayMobai>},
    {VQPROPTYPE_LEFTYUEKAREWARDTIMES,
     Copy<&ActorProps::YuekaLeftRewardTimes, &Player::yuekaLeftRewardTimes>},
    {VQPROPTYPE_SELFBOSSATKTIMES, Copy<&ActorProps::SelfBossAtkTimes, &Player::selfBossAtkTimes>},
    {VQPROPTYPE_SELFBOSSBUYTIMES, Copy<&ActorProps::SelfBossBuyTimes, &Player::selfBossBuyTimes>},
    {VQPROPTYPE_KEZHANFREETIMES, Copy<&ActorProps::KezhanFreeTimes, &Player::kezhanFreeTimes>},
    {VQPROPTYPE_ZHUANPANINDEX, Copy<&ActorProps::ZhuanpanIndex, &Player::zhuanpanIndex>},
    {VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES,
     Copy<&ActorProps::YeWaiBossTiaoZhanTimes, &Player::yewaiBossAtkTimes>},
    {VQPROPTYPE_YUANZHUBOSSTIAOZHANTIMES, Copy<&ActorProps::YuanzhuTimes, &Player::yuanzhuTimes>},
    {VQPROPTYPE_YEWAIBOSSBUYTIMES,
     Copy<&ActorProps::YeWaiBossBuyTimes, &Player::yewaiBossBuyTimes>},
    {VQPROPTYPE_CURDIANJINNUM, Copy<&ActorProps::CurrentdianjinNum, &Player::currentdianjinNum>},
    {VQPROPTYPE_CURCHOUQIANNUM, Copy<&ActorProps::CurChouQianNum, &Player::todayChouqianTimes>},
    {VQPROPTYPE_ZHUZAIBOSSATKTIMES,
     Copy<&ActorProps::ZhuzaiTiaozhanTimes, &Player::zhuzaiTiaozhanTimes>},
    {VQPROPTYPE_CURZHUZAIBOSSID, Copy<&ActorProps::CurrentZhuzaiId, &Player::currentZhuzaiId>},
    {VQPROPTYPE_MAXMAPID, Copy<&ActorProps::MaxMapID, &Player::maxMapID>},
    {VQPROPTYPE_DRAMAID, Copy<&ActorProps::DramaId, &Player::dramaId>},
    {VQPROPTYPE_TODAYDAGUAINUM, Copy<&ActorProps::TodayDaguaiNum, &Player::todayDaguaiNum>},
    {VQPROPTYPE_FREEDAZAOTIMES,
     Copy<&ActorProps::DazaoFreeShuaxinTimes, &Player::dazaoFreeShuaxinTimes>},
    {VQPROPTYPE_MENPAIMEETNUM, Copy<&ActorProps::MenpaiMeetNum, &Player::menpaiMeetNum>},
    {VQPROPTYPE_MENPAIID, Copy<&ActorProps::MenpaiId, &Player::menpaiId>},
    {VQPROPTYPE_MENPAIJOBINDEX, Copy<&ActorProps::MenpaiJobIndex, &Player::menpaiJobIndex>},
    {VQPROPTYPE_MENPAIWEIWANG, Copy<&ActorProps::MenpaiWeiwang, &Player::menpaiWeiwang>},
    {VQPROPTYPE_MENPAISHIWUID, Copy<&ActorProps::MenPaiShiWuID, &Player::menpaishiwuid>},
    {VQPROPTYPE_MENPAIPARMA, Copy<&ActorProps::MenPaiShiWuParam, &Player::menpaishiwujindu>},
    {VQPROPTYPE_CHUANSONGMAPID, Copy<&ActorProps::ChuansongMapID, &Player::chuansongMapID>},
    {VQPROPTYPE_CHONGZHIJIFEN, Copy<&ActorProps::ChongZhiJiFen, &Player::chongzhijifen>},
    {VQPROPTYPE_RUMENGTIMES, Copy<&ActorProps::RumengTimes, &Player::rumengTimes>},
    {VQPROPTYPE_NIANLING, Copy<&ActorProps::NianLing, &Player::nianling>},
    {VQPROPTYPE_ZHUANSHENGCHARACTERID,
     Copy<&ActorProps::ZhuanshengCharacterId, &Player::zhuanshengCharacterId>},
    {VQPROPTYPE_TIAOZHANBUYTIMES, Copy<&ActorProps::TiaozhanBuyTimes, &Player::tiaozhanBuyTimes>},
    {VQPROPTYPE_DAZAOQIANKUNSHAN, Copy<&ActorProps::DaZaoQianKunShan, &Player::dazaoqiankunshan>},
    {VQPROPTYPE_DAZAOZHENSHOUZHUO,
     Copy<&ActorProps::DaZaoZhenShouZhuo, &Player::dazaozhenshouzhuo>},
    {VQPROPTYPE_DAZAOZHENJIEZHI, Copy<&ActorProps::DaZaoZhenJieZhi, &Player::dazaozhenjiezhi>},
    {VQPROPTYPE_DAZAOZHENWUQI, Copy<&ActorProps::DaZaoZhenWuQi, &Player::dazaozhenwuqi>},
    {VQPROPTYPE_QISHU01TIMES, Copy<&ActorProps::Qishu01times, &Player::qishu01times>},
    {VQPROPTYPE_QISHU02TIMES, Copy<&ActorProps::Qishu02times, &Player::qishu02times>},
    {VQPROPTYPE_QISHU03TIMES, Copy<&ActorProps::Qishu03times, &Player::qishu03times>},
    {VQPROPTYPE_QISHU04TIMES, Copy<&ActorProps::Qishu04times, &Player::qishu04times>},
    {VQPROPTYPE_QISHU05TIMES, Copy<&ActorProps::Qishu05times, &Player::qishu05times>},
    {VQPROPTYPE_QISHUINDEX,
     [](Player& player,
        const ActorProps& props) { player.qishuIndex = std::max(1, props.QishuIndex); }},
    {VQPROPTYPE_QISHUYINSHIPRO, Copy<&ActorProps::QishuyinshiPro, &Player::qishuyinshiPro>},
    {VQPROPTYPE_SERVEREXPRATE, Copy<&ActorProps::ServerExpRate, &Player::totalExpRate>},
    {VQPROPTYPE_SERVERCOINRATE, Copy<&ActorProps::ServerCoinRate, &Player::totalCoinRate>},
    {VQPROPTYPE_SERVEREQUIPRATE, Copy<&ActorProps::ServerEquipRate, &Player::totalEquipRate>},
    {VQPROPTYPE_WORLDLEVEL, Copy<&ActorProps::WorldLevel, &Player::worldLevel>},
    {VQPROPTYPE_DUSHITIMES,
     [](Player& player, const ActorProps& props) {
       const int all = GameParamNumber(Parameter::AppraisalsADay);
       player.leftDushiTimes = all - props.LeftDushiTimes;
     }},
    {VQPROPTYPE_LEFTTIANJIZHIZHENGTIMES,
     Copy<&ActorProps::LeftTianJiZhiZhengTimes, &Player::tianjiChongzhiTimes>},
    {VQPROPTYPE_ACTORCREATETIME, Copy<&ActorProps::ActorCreateTime, &Player::chushengTime>},
    {VQPROPTYPE_MENPAIJOBCHANGEID,
     Copy<&ActorProps::MenPaiJobChangeID, &Player::menpaiJobchanggeID>},
    {VQPROPTYPE_ZHUANYIJIFEN, Copy<&ActorProps::ZhuanYiJiFen, &Player::zhuanyiedu>},
    {VQPROPTYPE_FUBENBUYTIMES, Copy<&ActorProps::FubenBuyTimes, &Player::fubenBuyTimes>},
    {VQPROPTYPE_GMFLAG, Copy<&ActorProps::GMFlag, &Player::gmFlag>},
    {VQPROPTYPE_CANLINGQUZHUANYIJIFEN,
     Copy<&ActorProps::CanLingQuZhuanYiJiFen, &Player::canLingQuZhuanYiJiFen>},
    {VQPROPTYPE_ZHUANYIJIFENFLAG, Copy<&ActorProps::ZhuanYiJiFenFlag, &Player::zhuanYiJiFenFlag>},
    {VQPROPTYPE_MAINCHARAUTOLEVELUPFLAG, Copy<&ActorProps::IsAotoUpgrade, &Player::isAotoUpgrade>},
    {VQPROPTYPE_REWARDSHAREFLAG, Copy<&ActorProps::RewardShareFlag, &Player::fenxiangReward>},
    {VQPROPTYPE_KUAISUBOSSTEQUAN, Copy<&ActorProps::KuaiSuBossTeQuan, &Player::kuaisubosstequan>},
    {VQPROPTYPE_SHIDE, Copy<&ActorProps::ShiDe, &Player::shideValue>},
    {VQPROPTYPE_LEIJISHIDE, Copy<&ActorProps::LeiJiShiDe, &Player::shideLeijiValue>},
    {VQPROPTYPE_SHITUVALUE, Copy<&ActorProps::ShiTuValue, &Player::shituValue>},
    {VQPROPTYPE_SHITUMINGSHENGVALUE,
     Copy<&ActorProps::ShiTuMingShengValue, &Player::shitumingshengLv>},
    {VQPROPTYPE_TAOLIVALUE, Copy<&ActorProps::TaoLiValue, &Player::taoliValue>},
    {VQPROPTYPE_SHITUMOBAITIMES, Copy<&ActorProps::ShiTuMoBaiTimes, &Player::shiTuMoBaiTimes>},
    {VQPROPTYPE_SHITUCHUSHIBOSS, Copy<&ActorProps::ShiTuChuShiBoss, &Player::shiTuChuShiBoss>},
    {VQPROPTYPE_SHITUBOSSINDEX, Copy<&ActorProps::ShiTuBossIndex, &Player::shituBossIndex>},
    {VQPROPTYPE_MENPAIDABIFLAG, Copy<&ActorProps::MenPaiDaBiFlag, &Player::menpaidabiFlag>},
};

// The server sends some values together with their type. This table has the field for each type.
struct Pair {
  PropCouple type;
  int Player::*value;
};
constexpr Pair pairs[] = {
#define PAIR(type, value) {PropCouple{type}, &Player::value},
#include "player/state/pairs.inc"
#undef PAIR
};

// When one of these values changes, PlayerChange::Title redraws the status bar and other panels.
constexpr CmdPropType titleTypes[] = {VQPROPTYPE_NAME,      VQPROPTYPE_SEX,    VQPROPTYPE_EXP,
                                      VQPROPTYPE_LEVEL,     VQPROPTYPE_MONEY,  VQPROPTYPE_XIUWEI,
                                      VQPROPTYPE_JINGJIELV, VQPROPTYPE_DIAMOND};

// Tasks of the sect (Menpai) and of the peach garden (PanTaoYuan) may have ended while the
// connection was lost. Removes all of them, because the server sends again those that remain.
void RemoveTasksThatMayHaveEnded(PlayerInfoForSocket& player) {
  for (auto task = player.taskItemDic.begin(); task != player.taskItemDic.end();) {
    const TaskType type = task->second->task->type;
    const bool mayHaveEnded = type == TaskType::MenpaiFabu || type == TaskType::PanTaoYuanDayTask;
    task = mayHaveEnded ? player.taskItemDic.erase(task) : std::next(task);
  }
}

// Clears what the server sends again after a login, or when the player opens the page for it.
// Otherwise things that ended during a lost connection would stay.
void ClearWhatIsSentAgain(PlayerInfoForSocket& player) {
  for (PlayerBags::Bag* storehouse :
       {&player.daojuchuwuguiList, &player.baoshichuwuguiList, &player.equipchuwuguiList,
        &player.magicWeaponchuwuguiList, &player.skillchuwuguiList})
    storehouse->clear();
  player.isChuWuUpdate = false;
  player.LocalSmallWorldInfos.clear();
  player.mailData.clear();
  player.mailTipsNum = 0;  // the server sends no list when there are no mails
  player.friendInfoDic.clear();
  player.heiMingDanInfoDic.clear();
  player.listActiveFuBenIDs.clear();
  RemoveTasksThatMayHaveEnded(player);
}

// Stores a value that the server has sent as a pair of a type and a number.
void StorePair(PlayerInfoForSocket& player, const PropCoupleInfo& info) {
  const PropCouple type{info.proType};
  const bool isForSlots =
      type == PropCouple::CangKuMaxGrid || type == PropCouple::yijipackAgeNumMax;
  const int value = isForSlots ? LimitedSlots(info.proNum) : info.proNum;
  constexpr int firstTrial = int(PropCouple::trialFloors), trials = 4;
  if (const auto pair = std::ranges::find(pairs, type, &Pair::type); pair != std::end(pairs))
    player.*pair->value = value;
  else if (type == PropCouple::menPaiFenglu)
    player.bGetMenPaiFenglu = value == 1;
  else if (type == PropCouple::trialReward)
    player.wujinlianyuRewardFlag = value == 1;
  else if (info.proType >= firstTrial && info.proType < firstTrial + trials)
    player.wujinlianyufloors[info.proType - firstTrial] = value;
  else
    player.otherPairs[type] = value;
}

// Stores the values that the server sends only at the login.
void StoreLoginValues(Player& player, const RoleInfo& info) {
  player.actorID = info.ActorID;
  player.userID = info.UserID;
  player.biguanTime = info.BiguanTime;
  player.age = info.Age;
  player.hardIndex = info.HardIndex;
  player.baoguiIndex = info.BaoguiIndex;
  player.chushengIndex = info.ChushengIndex;
  player.lianhuaToRedAddRate = info.LianhuaToRedAddRate;
  player.shifouChongzhi = info.ShifouChongzhi;
  player.finalZhuanpanNum = info.FinalZhuanpanNum;
  player.leftSuanguaTimes = info.LeftSuanguaTimes;
  player.isGetxinshouCDKEY = info.IsGetxinshouCDKEY;
  player.zstiaozhanTimes = info.ZstiaozhanTimes;
  player.serverVersion = info.ServerVersion;
  player.doubleDropRate = info.DoubleDropRate;
  player.tumoLingjiangTimes = info.TumoLingjiangTimes;
  player.chushengTime = info.CreateTime;
}

// Stores the values that can also change later. The login message doesn't contain all of them, so
// `props` is first filled with the current ones. Otherwise the missing ones would become 0.
void StoreProperties(Player& player, const RoleInfo& info) {
  ActorProps props;
  for (const Property& property : properties)
    if (property.ways.tell) property.ways.tell(player, props);
  CopySame(info, props);
  for (const Property& property : properties) property.ways.store(player, props);
}

// Tells the publisher's server if the player's name, realm or VIP level has changed.
void ReportToPublisher(const Player& player, const std::vector<CmdPropType>& changed) {
  for (const CmdPropType type : changed) {
    if (type == VQPROPTYPE_NAME) Bootstrap::SetZelphuPlayerInfo("nick", player.playerName);
    if (type == VQPROPTYPE_JINGJIELV)
      Bootstrap::SetZelphuPlayerInfo("jj_level", std::to_string(player.jingjieLevel));
    if (type == VQPROPTYPE_VIPLV)
      Bootstrap::SetZelphuPlayerInfo("vip", std::to_string(player.vipLevel));
  }
}

}  // namespace

// Takes over the player's values when he enters the game.
void PlayerInfoForSocket::SetPlayerInfo(const TocEnterGame& message) {
  StoreLoginValues(*this, *message.Info);
  StoreProperties(*this, *message.Info);
  SetVipData();  // the level may have risen while the player was away

  BeginBags(*this);  // later, EndBags removes items that he no longer has
  ClearWhatIsSentAgain(*this);
  for (const Property& property : properties) Notifier::Notify(property.type);
  Notifier::Notify(PlayerChange::Title);
}

// Stores those of the player's values that have changed. propTypes names them.
void PlayerInfoForSocket::UpdateProValue(const TocUpdateProps& message) {
  const ActorProps& props = *message.props;
  const auto& types = props.propTypes;
  for (const CmdPropType type : types) {
    const auto property = std::ranges::find(properties, type, &Property::type);
    if (property != std::end(properties)) property->ways.store(*this, props);
  }
  if (std::ranges::count(types, VQPROPTYPE_VIPLV) > 0) SetVipData();
  // The spirit energy for the player's palace depends on his realm.
  if (std::ranges::count(types, VQPROPTYPE_JINGJIELV) > 0) DaoChangAnima();
  // Only now, when all values are stored, because a panel that gets an event may read any of them.
  for (const CmdPropType type : types) Notifier::Notify(type);
  if (Bootstrap::bZelphu) ReportToPublisher(*this, types);  // bZelphu is the publisher's build
  if (std::ranges::find_first_of(types, titleTypes) != types.end())
    Notifier::Notify(PlayerChange::Title);
}

// Stores pairs of a type and a value. Tells the player when his misfortune (eyun) begins or ends.
void PlayerInfoForSocket::UpdatePropCoupleInfo(const TocUpdatePropCoupleInfo& l) {
  for (const PropCoupleInfo& info : l.infos) {
    const bool isMisfortune = info.proType == int(PropCouple::eyunFlag);
    if (isMisfortune && info.proNum != eyunFlag)
      MessageManger::Show(info.proNum == 1 ? "厄运来临！" : "厄运解除！");
    StorePair(*this, info);
  }
  for (const PropCoupleInfo& info : l.infos) Notifier::Notify(PropCouple(info.proType));
}

// The player's VIP level decides how fast his fights run, and how often he can do some things.
void PlayerInfoForSocket::SetVipData() {
  const VipData* row = CsvManager::_instance->vipData.Find(vipLevel);
  if (!row) return Log::Error("no VIP level {}", vipLevel);
  combatSpeed = row->combatSpeed;
  waitTime = row->waitTime;
  fubenTimesLimit = row->fubenTimes;
  saodangTimesLimit = row->saodangTimes;
}
