#pragma once

#include <cstdint>
#include <string_view>

// Defines an enumeration, and TextOf, from which the codec reads the names of its members.
#define PROTOCOL_ENUM(name, ...)            \
  enum name : int32_t { __VA_ARGS__ };      \
  constexpr std::string_view TextOf(name) { \
    return #name " " #__VA_ARGS__;          \
  }

namespace GameServerMessage {

PROTOCOL_ENUM(CmdPackageUpdateType, VQPACKAGEUPDATETYPE_UPDATE = 1, VQPACKAGEUPDATETYPE_DEL = 2);

// What a bag holds: items, gems (baoshi), equipment, treasures (magic weapons) or skill books.
PROTOCOL_ENUM(CmdPackageType, VQPACKAGETYPE_ITEM = 1, VQPACKAGETYPE_BAOSHI = 2,
              VQPACKAGETYPE_EQUIP = 3, VQPACKAGETYPE_MAGICWEAPON = 4, VQPACKAGETYPE_SKILLBOOK = 5);

PROTOCOL_ENUM(CmdEquipPosType, VQEQUIPTYPE_WEAPON = 0, VQEQUIPTYPE_RING = 1,
              VQEQUIPTYPE_BRACELET = 2, VQEQUIPTYPE_NECKLACE = 3, VQEQUIPTYPE_CLOTH = 4,
              VQEQUIPTYPE_TROUSERS = 5, VQEQUIPTYPE_SHOES = 6, VQEQUIPTYPE_HELM = 7,
              VQEQUIPTYPE_MAGICWEAPON = 8, VQEQUIPTYPE_MAGICWEAPONPART01 = 9,
              VQEQUIPTYPE_MAGICWEAPONPART02 = 10, VQEQUIPTYPE_SHENBING = 11);

// The fields of ActorProps. player/values.cpp says which field of the player each of them sets.
PROTOCOL_ENUM(
    CmdPropType, VQPROPTYPE_NAME = 1, VQPROPTYPE_SEX = 2, VQPROPTYPE_EXP = 3, VQPROPTYPE_LEVEL = 4,
    VQPROPTYPE_MONEY = 5, VQPROPTYPE_MAPID = 6, VQPROPTYPE_INVENTORYMAX = 7,
    VQPROPTYPE_SHENBINGDROPRATE = 8, VQPROPTYPE_XIYOUDROPRATE = 9, VQPROPTYPE_GONGXIAN = 10,
    VQPROPTYPE_XIUWEI = 11, VQPROPTYPE_JINGJIELV = 12, VQPROPTYPE_VIPLV = 13,
    VQPROPTYPE_DIAMOND = 14, VQPROPTYPE_LIANHUATOREDADDRATE = 15, VQPROPTYPE_TODAYREDEQUIPNUM = 16,
    VQPROPTYPE_TODAYCHENGHEHONGTIMES = 17, VQPROPTYPE_LEFTYUEKATIMES = 18,
    VQPROPTYPE_LIANHUAVALUE = 19, VQPROPTYPE_XIAYIVALUE = 20, VQPROPTYPE_SAODANGBUYTIMES = 21,
    VQPROPTYPE_XIAYILEVEL = 22, VQPROPTYPE_POWER = 23, VQPROPTYPE_CHONGZHIZUANSHI = 24,
    VQPROPTYPE_TIAOZHANTEQUAN = 26, VQPROPTYPE_BOSSTEQUAN = 27, VQPROPTYPE_ADDHUIHE = 28,
    VQPROPTYPE_ADDSPEED = 29, VQPROPTYPE_KUAISUTIAOZHANTEQUAN = 30, VQPROPTYPE_MINGSHENGVALUE = 31,
    VQPROPTYPE_VIPEXP = 32, VQPROPTYPE_ZHANHUN = 33, VQPROPTYPE_FUHUOTIMES = 34,
    VQPROPTYPE_TEAMID = 35, VQPROPTYPE_LEIJIDENGLUDAYS = 36, VQPROPTYPE_CHONGZHIZUANSHIDAILY = 37,
    VQPROPTYPE_WENCAIVALUE = 38, VQPROPTYPE_JIYUANVALUE = 39, VQPROPTYPE_LIANXUQIANDAO = 40,
    VQPROPTYPE_LEIJIQIANDAO = 41, VQPROPTYPE_ISTODAYQIANDAO = 42, VQPROPTYPE_ISTODAYMOBAI = 43,
    VQPROPTYPE_LEFTYUEKAREWARDTIMES = 44, VQPROPTYPE_SELFBOSSATKTIMES = 45,
    VQPROPTYPE_SELFBOSSBUYTIMES = 46, VQPROPTYPE_KEZHANFREETIMES = 47,
    VQPROPTYPE_ZHUANPANINDEX = 48, VQPROPTYPE_YEWAIBOSSTIAOZHANTIMES = 49,
    VQPROPTYPE_YUANZHUBOSSTIAOZHANTIMES = 50, VQPROPTYPE_YEWAIBOSSBUYTIMES = 51,
    VQPROPTYPE_CURDIANJINNUM = 52, VQPROPTYPE_CURCHOUQIANNUM = 53,
    VQPROPTYPE_ZHUZAIBOSSATKTIMES = 54, VQPROPTYPE_CURZHUZAIBOSSID = 55, VQPROPTYPE_MAXMAPID = 56,
    VQPROPTYPE_DRAMAID = 57, VQPROPTYPE_TODAYDAGUAINUM = 58, VQPROPTYPE_FREEDAZAOTIMES = 59,
    VQPROPTYPE_MENPAIMEETNUM = 60, VQPROPTYPE_MENPAIID = 61, VQPROPTYPE_MENPAIJOBINDEX = 62,
    VQPROPTYPE_MENPAIWEIWANG = 63, VQPROPTYPE_MENPAISHIWUID = 64, VQPROPTYPE_MENPAIPARMA = 65,
    VQPROPTYPE_CHUANSONGMAPID = 66, VQPROPTYPE_CHONGZHIJIFEN = 67, VQPROPTYPE_RUMENGTIMES = 68,
    VQPROPTYPE_NIANLING = 69, VQPROPTYPE_ZHUANSHENGCHARACTERID = 70,
    VQPROPTYPE_TIAOZHANBUYTIMES = 71, VQPROPTYPE_DAZAOQIANKUNSHAN = 72,
    VQPROPTYPE_DAZAOZHENSHOUZHUO = 73, VQPROPTYPE_DAZAOZHENJIEZHI = 74,
    VQPROPTYPE_DAZAOZHENWUQI = 75, VQPROPTYPE_QISHU01TIMES = 76, VQPROPTYPE_QISHU02TIMES = 77,
    VQPROPTYPE_QISHU03TIMES = 78, VQPROPTYPE_QISHU04TIMES = 79, VQPROPTYPE_QISHU05TIMES = 80,
    VQPROPTYPE_QISHUINDEX = 81, VQPROPTYPE_QISHUYINSHIPRO = 82, VQPROPTYPE_SERVEREXPRATE = 83,
    VQPROPTYPE_SERVERCOINRATE = 84, VQPROPTYPE_SERVEREQUIPRATE = 85, VQPROPTYPE_WORLDLEVEL = 86,
    VQPROPTYPE_DUSHITIMES = 87, VQPROPTYPE_LEFTTIANJIZHIZHENGTIMES = 88,
    VQPROPTYPE_ACTORCREATETIME = 89, VQPROPTYPE_MENPAIJOBCHANGEID = 90,
    VQPROPTYPE_ZHUANYIJIFEN = 91, VQPROPTYPE_FUBENBUYTIMES = 92, VQPROPTYPE_GMFLAG = 93,
    VQPROPTYPE_CANLINGQUZHUANYIJIFEN = 94, VQPROPTYPE_ZHUANYIJIFENFLAG = 95,
    VQPROPTYPE_MAINCHARLEVEL = 96, VQPROPTYPE_MAINCHARAUTOLEVELUPFLAG = 97,
    VQPROPTYPE_REWARDSHAREFLAG = 98, VQPROPTYPE_KUAISUBOSSTEQUAN = 99, VQPROPTYPE_SHIDE = 100,
    VQPROPTYPE_LEIJISHIDE = 101, VQPROPTYPE_SHITUVALUE = 102, VQPROPTYPE_SHITUMINGSHENGVALUE = 103,
    VQPROPTYPE_TAOLIVALUE = 104, VQPROPTYPE_SHITUMOBAITIMES = 105, VQPROPTYPE_SHITUCHUSHIBOSS = 106,
    VQPROPTYPE_SHITUBOSSINDEX = 107, VQPROPTYPE_MENPAIDABIFLAG = 108);

// The result of one attack, see CombatReultType.
PROTOCOL_ENUM(CmdCombatReultType, VQCOMBATREULTTYPE_NORMALATTACK = 1, VQCOMBATREULTTYPE_NOHIT = 2,
              VQCOMBATREULTTYPE_CRITCAL = 3, VQCOMBATREULTTYPE_MIANYI = 4,
              VQCOMBATREULTTYPE_HUNSHUI = 5, VQCOMBATREULTTYPE_XUANYUN = 6);

// The fields of ActorCombatProps.
PROTOCOL_ENUM(
    CmdCombatPropertyType, VQCOMBATPROPERTYTYPE_Str = 1, VQCOMBATPROPERTYTYPE_Agi = 2,
    VQCOMBATPROPERTYTYPE_Int = 3, VQCOMBATPROPERTYTYPE_Con = 4, VQCOMBATPROPERTYTYPE_Jinm = 5,
    VQCOMBATPROPERTYTYPE_Gangq = 6, VQCOMBATPROPERTYTYPE_Speed = 100,
    VQCOMBATPROPERTYTYPE_AtkMax = 101, VQCOMBATPROPERTYTYPE_AtkMin = 102,
    VQCOMBATPROPERTYTYPE_Crdt = 103, VQCOMBATPROPERTYTYPE_MagicResist = 104,
    VQCOMBATPROPERTYTYPE_Hp = 105, VQCOMBATPROPERTYTYPE_HpMax = 106,
    VQCOMBATPROPERTYTYPE_CritRate = 107, VQCOMBATPROPERTYTYPE_ToughRate = 108,
    VQCOMBATPROPERTYTYPE_CritDamageUp = 109, VQCOMBATPROPERTYTYPE_CritDamageDown = 110,
    VQCOMBATPROPERTYTYPE_HitRate = 111, VQCOMBATPROPERTYTYPE_DodgeRate = 112,
    VQCOMBATPROPERTYTYPE_Thorns = 113, VQCOMBATPROPERTYTYPE_BlockValue = 114,
    VQCOMBATPROPERTYTYPE_BlockRate = 115, VQCOMBATPROPERTYTYPE_PhysicalDamageDown = 116,
    VQCOMBATPROPERTYTYPE_MagicDamageDown = 117, VQCOMBATPROPERTYTYPE_DamageDeepen = 118,
    VQCOMBATPROPERTYTYPE_Relife = 119, VQCOMBATPROPERTYTYPE_SuckBlood = 120,
    VQCOMBATPROPERTYTYPE_KillRelife = 121, VQCOMBATPROPERTYTYPE_HitrRelife = 122,
    VQCOMBATPROPERTYTYPE_MediciRelifeUp = 123, VQCOMBATPROPERTYTYPE_Magic = 124,
    VQCOMBATPROPERTYTYPE_MagicMax = 125, VQCOMBATPROPERTYTYPE_Remagic = 126,
    VQCOMBATPROPERTYTYPE_KillRemagic = 127, VQCOMBATPROPERTYTYPE_HitrRemagic = 128,
    VQCOMBATPROPERTYTYPE_MediciRemagicUp = 129, VQCOMBATPROPERTYTYPE_Lucky = 130,
    VQCOMBATPROPERTYTYPE_ExpUp = 131, VQCOMBATPROPERTYTYPE_KillExpAdd = 132,
    VQCOMBATPROPERTYTYPE_CoinUp = 133, VQCOMBATPROPERTYTYPE_KillCoinAdd = 134,
    VQCOMBATPROPERTYTYPE_fanjirate = 135, VQCOMBATPROPERTYTYPE_XianYuanLiMax = 136,
    VQCOMBATPROPERTYTYPE_ReXianYuan = 137, VQCOMBATPROPERTYTYPE_XianYuanLi = 138,
    VQCOMBATPROPERTYTYPE_WuxingAtkMax_Jin = 140, VQCOMBATPROPERTYTYPE_WuxingAtkMax_Mu = 141,
    VQCOMBATPROPERTYTYPE_WuxingAtkMax_Shui = 142, VQCOMBATPROPERTYTYPE_WuxingAtkMax_Huo = 143,
    VQCOMBATPROPERTYTYPE_WuxingAtkMax_Tu = 144, VQCOMBATPROPERTYTYPE_WuxingKangXing_Jin = 145,
    VQCOMBATPROPERTYTYPE_WuxingKangXing_Mu = 146, VQCOMBATPROPERTYTYPE_WuxingKangXing_Shui = 147,
    VQCOMBATPROPERTYTYPE_WuxingKangXing_Huo = 148, VQCOMBATPROPERTYTYPE_WuxingKangXing_Tu = 149,
    VQCOMBATPROPERTYTYPE_XuanyunKangxing = 201, VQCOMBATPROPERTYTYPE_XuruoKangxing = 202,
    VQCOMBATPROPERTYTYPE_MeihuoKangxing = 203, VQCOMBATPROPERTYTYPE_HunshuiKangxing = 204,
    VQCOMBATPROPERTYTYPE_JinfaKangxing = 205, VQCOMBATPROPERTYTYPE_XuanyunValue = 211,
    VQCOMBATPROPERTYTYPE_XuruoValue = 212, VQCOMBATPROPERTYTYPE_MeihuoValue = 213,
    VQCOMBATPROPERTYTYPE_HunshuiValue = 214, VQCOMBATPROPERTYTYPE_JinfaValue = 215,
    VQCOMBATPROPERTYTYPE_finalHitRate = 301, VQCOMBATPROPERTYTYPE_finalDodgeRate = 302,
    VQCOMBATPROPERTYTYPE_finalCriteRate = 303, VQCOMBATPROPERTYTYPE_finalToughRate = 304,
    VQCOMBATPROPERTYTYPE_finalBlockRate = 305, VQCOMBATPROPERTYTYPE_All = 1000);

// Fights that the server has refused. With Reward, the fight took place, but had no reward. The
// pinyin names mean: a dungeon, for one player or for several (DuoRen); another player's boss,
// against whom one helps (YuanZhu); a place where a charm has taken the player (ChuanSong); the
// golden-core gate (TianJiZhiZheng); a boss for pupils (ShiTu); the contest for a sect's offices
// (MenPaiDaBi).
PROTOCOL_ENUM(CmdCommonFightFailType, VQCommonFightFail_NormalMap = 1,
              VQCommonFightFail_NormalMapReward = 2, VQCommonFightFail_FuBen = 3,
              VQCommonFightFail_DuoRenFuBen = 4, VQCommonFightFail_ChallengeBoss = 5,
              VQCommonFightFail_YuanZhuBoss = 6, VQCommonFightFail_ChuanSongMapReward = 7,
              VQCommonFightFail_TianJiZhiZheng = 8, VQCommonFightFail_ShiTuBoss = 9,
              VQCommonFightFail_MenPaiDaBi = 10);

// SINGLE and MULTIPLE are dungeons for one player and for several, CHALLENGE is a tower.
PROTOCOL_ENUM(CmdInstanceType, VQINSTANCETYPE_SINGLE = 1, VQINSTANCETYPE_MULTIPLE = 2,
              VQINSTANCETYPE_CHALLENGE = 3, VQINSTANCETYPE_SELFBOSS = 4,
              VQINSTANCETYPE_WORLDBOSS = 5);

PROTOCOL_ENUM(CmdBossType, VQBOSSTYPE_SINGLE = 1, VQBOSSTYPE_ZHUZAI = 2, VQBOSSTYPE_WORLD = 3,
              VQBOSSTYPE_YEWAI = 4, VQBOSSTYPE_YUANZHU = 5);

// Not used.
PROTOCOL_ENUM(CmdChuanSongMapFightType, VQChuanSongMapFightType_MenPaiDaGuai = 1);

// What a player can do with equipment, in this order: inscribe it, feed the inscription with
// crystals, pass values on to another piece, reforge, enhance, undo the enhancement (or replace
// attributes), add gems, take them out, lock or unlock it, take it apart, refine it (or drill a
// hole).
PROTOCOL_ENUM(CmdEquipOpType, VQEQUIPOPPTYPE_QIANMING = 1, VQEQUIPOPPTYPE_XISHOU = 2,
              VQEQUIPOPPTYPE_CHUANCHENG = 3, VQEQUIPOPPTYPE_CHONGZHU = 4,
              VQEQUIPOPPTYPE_CUILIAN = 5, VQEQUIPOPPTYPE_GUIYUAN = 6, VQEQUIPOPPTYPE_XIANGQIAN = 7,
              VQEQUIPOPPTYPE_XIEXIA = 8, VQEQUIPOPPTYPE_SUODING = 9, VQEQUIPOPPTYPE_FENJIE = 10,
              VQEQUIPOPPTYPE_XIANLIAN = 11);

// What a player can do with a treasure: raise it with dragon blood (JUQI), change its skills
// (GUANMO), refine it with blood (XUELIAN), take it apart (FENJIE), lock or unlock it (SUODING),
// pass values on (CHUANCHENG). PEIJIAN are the parts of treasures, with the same work as for
// equipment.
PROTOCOL_ENUM(CmdMagicWeaponOpType, VQMAGICWEAPONOPTYPE_JUQI = 1, VQMAGICWEAPONOPTYPE_GUANMO = 2,
              VQMAGICWEAPONOPTYPE_XUELIAN = 3, VQMAGICWEAPONOPTYPE_FENJIE = 4,
              VQMAGICWEAPONOPTYPE_PEIJIANQIANGHUA = 5, VQMAGICWEAPONOPTYPE_PEIJIANFENJIE = 6,
              VQMAGICWEAPONOPTYPE_PEIJIANGUIYUAN = 7, VQMAGICWEAPONOPTYPE_PEIJIANCHONGZHU = 8,
              VQMAGICWEAPONOPTYPE_SUODING = 9, VQMAGICWEAPONOPTYPE_ADDCHONGZHU = 10,
              VQMAGICWEAPONOPTYPE_CHUANCHENG = 11);

// Titles and costumes: UNACTIVE means that one has expired.
PROTOCOL_ENUM(CmdDressOpType, VQDRESSOPTYPE_ACTIVE = 1, VQDRESSOPTYPE_DRESSON = 2,
              VQDRESSOPTYPE_DRESSOFF = 3, VQDRESSOPTYPE_UNACTIVE = 4);

PROTOCOL_ENUM(CmdModifyUserInfoType, VQMODIFYUSERINFOTYPE_NAME = 1, VQMODIFYUSERINFOTYPE_HEAD = 2);

PROTOCOL_ENUM(CmdMailStateType, VQMAILSTATETYPE_UNREAD = 1, VQMAILSTATETYPE_READ = 2,
              VQMAILSTATETYPE_RECEIVED = 3);

PROTOCOL_ENUM(CmdMailOpType, VQMAILOPTYPE_READ = 1, VQMAILOPTYPE_REWARD = 2, VQMAILOPTYPE_DEL = 3);

// CHOUQIAN is news about who has drawn a fortune lot, TANCHUANG a call, for example for a team.
PROTOCOL_ENUM(CmdTextInfoType, VQTEXTINFOTYPE_WORLD = 1, VQTEXTINFOTYPE_TEAM = 2,
              VQTEXTINFOTYPE_PRIVATE = 3, VQTEXTINFOTYPE_SYSTEMNOTICE = 4,
              VQTEXTINFOTYPE_CHOUQIAN = 5, VQTEXTINFOTYPE_TANCHUANG = 6);

// An UNACTIVE task is offered, but not accepted yet. REWARD means that the reward was claimed.
PROTOCOL_ENUM(CmdTaskStatus, VQTASKSTATUS_UNACTIVE = 0, VQTASKSTATUS_ACTIVE = 1,
              VQTASKSTATUS_FINISH = 2, VQTASKSTATUS_REWARD = 3);

PROTOCOL_ENUM(CmdTaskOpType, VQTASKOPTYPE_REWARD = 1, VQTASKOPTYPE_DEL = 2, VQTASKOPTYPE_RECV = 3);

PROTOCOL_ENUM(CmdTeamOpType, VQTeamOpTYPE_ENTER = 1, VQTeamOpTYPE_LEAVE = 2, VQTeamOpTYPE_DEL = 3,
              VQTeamOpTYPE_KICK = 4, VQTeamOpTYPE_INVITE = 5, VQTeamOpTYPE_MODIFY = 6);

PROTOCOL_ENUM(CmdTeamUnactiveType, VQTEAMUNACTIVETYPE_KICKED = 1, VQTEAMUNACTIVETYPE_LEAVE = 2,
              VQTEAMUNACTIVETYPE_DEL = 3);

// What a ranking compares. JINGJIE is the realm, COIN the farthest map (not coins), DIAMOND the
// spirit stones. The others are about towers.
PROTOCOL_ENUM(CmdRankType, VQRANKTYPE_POWER = 1, VQRANKTYPE_LEVEL = 2, VQRANKTYPE_JINGJIE = 3,
              VQRANKTYPE_COIN = 4, VQRANKTYPE_DIAMOND = 5, VQRANKTYPE_CHALLENGE1 = 6,
              VQRANKTYPE_CHALLENGE2 = 7, VQRANKTYPE_CHALLENGE3 = 8, VQRANKTYPE_CHALLENGE4 = 9,
              VQRANKTYPE_CHALLENGE5 = 10, VQRANKTYPE_CHALLENGE6 = 11, VQRANKTYPE_CHALLENGE7 = 12);

// A pupil joins his master, leaves him, or graduates (chushi).
PROTOCOL_ENUM(CmdShiTuOpType, VQShiTuOpTYPE_JOIN = 1, VQShiTuOpTYPE_LEAVE = 2,
              VQShiTuOpTYPE_CHUSHI = 3);

// What a sect has in store: grain, wood, stone, cloth, iron ore, refined iron, spirit stones, raw
// medicine, herbs, fire stones, water, morning dew. From 41 on, what the sect makes of them:
// defence, spirit energy, tidiness, elixirs, forging, safety, incense, salaries.
PROTOCOL_ENUM(CmdMenPaiSourceType, VQMenPaiSourceType_liangshi = 1, VQMenPaiSourceType_mucai = 2,
              VQMenPaiSourceType_shiliao = 3, VQMenPaiSourceType_buliao = 4,
              VQMenPaiSourceType_tiekuang = 5, VQMenPaiSourceType_jingjintie = 6,
              VQMenPaiSourceType_lingshi = 7, VQMenPaiSourceType_yuanyao = 8,
              VQMenPaiSourceType_yaocai = 9, VQMenPaiSourceType_huoshi = 10,
              VQMenPaiSourceType_shui = 11, VQMenPaiSourceType_chenlu = 12,
              VQMenPaiSourceType_fanghudu = 41, VQMenPaiSourceType_lingqidu = 42,
              VQMenPaiSourceType_zhengjiedu = 43, VQMenPaiSourceType_danyaodu = 44,
              VQMenPaiSourceType_lianqidu = 45, VQMenPaiSourceType_zhiandu = 46,
              VQMenPaiSourceType_xianghuodu = 47, VQMenPaiSourceType_fengludu = 48,
              VQMenPaiSourceType_max = 50);

// Not used.
PROTOCOL_ENUM(CmdMenPaiMemberType, VQMenPaiMemberType_ZaYi = 1, VQMenPaiMemberType_WaiMenDiZi = 2,
              VQMenPaiMemberType_ChuanJiaoDiZi = 3, VQMenPaiMemberType_RuShiDiZi = 4,
              VQMenPaiMemberType_QinChuanDiZi = 5, VQMenPaiMemberType_ShouXiDiZi = 6,
              VQMenPaiMemberType_ZhangLao = 7, VQMenPaiMemberType_HuFa = 8,
              VQMenPaiMemberType_ZhiShiZhangLao = 9, VQMenPaiMemberType_ZhangMen = 10,
              VQMenPaiMemberType_TaiShangZhangLao = 11);

PROTOCOL_ENUM(CmdMenPaiInfoType, VQMenPaiInfoType_LvInfo = 1, VQMenPaiInfoType_Source = 2,
              VQMenPaiInfoType_Task = 3, VQMenPaiInfoType_Member = 4, VQMenPaiInfoType_ZhuShou = 5,
              VQMenPaiInfoType_GongGao = 6, VQMenPaiInfoType_MiKu = 7);

// A sect's buildings: the library, the treasury, the forge and the place for cultivation.
PROTOCOL_ENUM(CmdMenPaiLevelInfoType, VQMenPaiLevelInfoType_Skill = 1,
              VQMenPaiLevelInfoType_MiKu = 2, VQMenPaiLevelInfoType_LianQi = 3,
              VQMenPaiLevelInfoType_HouShan = 4);

// The buttons of a sect's forge. SectRecipeFor says what each of them makes.
PROTOCOL_ENUM(CmdMenPaiLianQiType, VQMenPaiLianQiType_BTN01 = 1, VQMenPaiLianQiType_BTN02 = 2,
              VQMenPaiLianQiType_BTN03 = 3, VQMenPaiLianQiType_BTN04 = 4,
              VQMenPaiLianQiType_BTN05 = 5, VQMenPaiLianQiType_BTN06 = 6);

// How a player fights for an office in his sect: against its holder, or in the weekly contest.
PROTOCOL_ENUM(CmdMenPaiBiShiType, VQMenPaiBiShiTYPE_ZHIJIETIAOZHAN = 1,
              VQMenPaiBiShiTYPE_MENPAIDABI = 2);

PROTOCOL_ENUM(CmdKickedType, VQKickedType_OTHERLOGIN = 1, VQKickedType_BEKICKED = 2,
              VQKickedType_GMFORBID = 3);

PROTOCOL_ENUM(CmdLoginFailType, VQLoginFail_ACCONLINE = 1);

PROTOCOL_ENUM(CmdGMOpType, VQGMOPTYPE_ITEM = 1, VQGMOPTYPE_COIN = 2, VQGMOPTYPE_DIAMOND = 3,
              VQGMOPTYPE_ZHUANSHENG = 4, VQGMOPTYPE_TODAYCHONGZHI = 5, VQGMOPTYPE_SETJINGJIELV = 6,
              VQGMOPTYPE_ADDMAINCHARLV = 7, VQGMOPTYPE_ADDYUELILV = 8, VQGMOPTYPE_QUERYONLINE = 9,
              VQGMOPTYPE_ADDMENPAITASK = 10, VQGMOPTYPE_KICKACTOR = 11, VQGMOPTYPE_FORBID = 12,
              VQGMOPTYPE_ZHUANYIPAY = 13, VQGMOPTYPE_ZHUANYIPAYQUERY = 14,
              VQGMOPTYPE_MENPAIGONGGAO = 15, VQGMOPTYPE_TESTACTION = 16);

// Whom a player asks about strange arts: the immortal Lü Dongbin, the present master, or (DaLi) all
// masters at once.
PROTOCOL_ENUM(CmdQiShuQingJiaoType, VQQiShuQingJiao_LvDongBin = 1, VQQiShuQingJiao_PuTong = 2,
              VQQiShuQingJiao_DaLi = 3);

// An exchange of a master's advice for the next master's advice, which is better.
PROTOCOL_ENUM(CmdQiShuDuiHuanType, VQQiShuDuiHuanTYPE_1To2 = 1, VQQiShuDuiHuanTYPE_2To3 = 2,
              VQQiShuDuiHuanTYPE_3To4 = 3, VQQiShuDuiHuanTYPE_4To5 = 4);

// How often a player helps at the inn. For appraisals, TenTimes means all of them.
PROTOCOL_ENUM(CmdDuShiKeZhanType, VQDuShiKeZhan_OneTimes = 1, VQDuShiKeZhan_TenTimes = 2);

}  // namespace GameServerMessage
