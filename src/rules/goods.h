#pragma once

#include <cstdint>

// Items that the rules of the game name: what something costs, gives or needs.
namespace Goods {
constexpr int32_t magicKey = 4;                // 神奇钥匙
constexpr int32_t stoneBag = 5;                // 灵石袋
constexpr int32_t coinBag = 6;                 // 金钱袋
constexpr int32_t heartPill = 12;              // 洗心丹
constexpr int32_t oblivionPill = 13;           // 忘书丹
constexpr int32_t evolutionPill = 25;          // 进化丹
constexpr int32_t dragonBlood = 111;           // 真龙魔血
constexpr int32_t treasureSoul = 112;          // 法宝元魂
constexpr int32_t primalStone = 113;           // 太一秘文石
constexpr int32_t arcaneStone = 114;           // 玄真秘文石
constexpr int32_t firstBloodItem = 115;        // 刹那芳华, and the next three
constexpr int32_t divineEssence = 119;         // 神兵精魄
constexpr int32_t reforgingStone = 198;        // 重铸石
constexpr int32_t divineReforgingStone = 199;  // 天机·重铸石
constexpr int32_t originStone = 200;           // 淬炼归元石
constexpr int32_t lowStone = 201;              // 低级淬炼石, and the next two better ones
constexpr int32_t highStone = 203;             // 高级淬炼石
constexpr int32_t spiritTicket = 205;          // 通灵券
constexpr int32_t lowBead = 206;               // 低级灵珠
constexpr int32_t highBead = 207;              // 高级灵珠
constexpr int32_t soulStone = 211;             // 炼魂石
constexpr int32_t immortalStone = 212;         // 仙炼石
constexpr int32_t strongStone = 213;           // 强炼石
constexpr int32_t fineStone = 214;             // 精炼石
constexpr int32_t urgentCharm = 215;           // 急急如律令
constexpr int32_t returnPill = 216;            // 归劫丹
constexpr int32_t marrowPill = 217;            // 洗髓丹
constexpr int32_t rose = 221;                  // 玫瑰花
constexpr int32_t punchStone = 222;            // 打孔石
constexpr int32_t changingStone = 223;         // 普通重铸改造石
constexpr int32_t fineChangingStone = 224;     // 高级重铸改造石
constexpr int32_t skyCrystal = 401;            // 混元天晶
constexpr int32_t goldMother = 402;            // 乾元金母
constexpr int32_t skyPill = 415;               // 补天丹
constexpr int32_t spiritPearl = 416;           // 天灵珠
constexpr int32_t mysticStone = 438;           // 玄机神石
constexpr int32_t starSand = 439;              // 观星砂
constexpr int32_t ascensionFruit = 440;        // 飞升道果
constexpr int32_t challengeCharm = 441;        // 挑战令
constexpr int32_t fieldCharm = 442;            // 野外挑战令
constexpr int32_t fairTicket = 443;            // 庙会门票
constexpr int32_t snowball = 445;              // 雪球
constexpr int32_t fairVoucher = 446;           // 庙会凭证
constexpr int32_t effectStone = 459;           // 特效传承石
constexpr int32_t sinCharm = 481;              // 渡劫符
constexpr int32_t firstRebirthCard = 491;      // 一转飞升卡, and the next ones
constexpr int32_t wheelCard = 511;             // 转盘重置卡
constexpr int32_t lotSlip = 529;               // 观音签
constexpr int32_t holySoulStone = 571;         // 圣魂石
constexpr int32_t spiritStone = 592;           // 灵石
constexpr int32_t phoenixBlood = 801;          // 凤凰之血
constexpr int32_t spiritGrain = 802;           // 灵谷
constexpr int32_t dew = 1003;                  // 杨枝甘露水
constexpr int32_t creationPill = 1004;         // 生生造化丹
constexpr int32_t bodyPill = 1106;             // 壮体丹
constexpr int32_t bloodStone = 1401;           // 精血石
constexpr int32_t unsealingStone = 1402;       // 解封石
constexpr int32_t addingStone = 1403;          // 重铸追加石
constexpr int32_t divineAddingStone = 1404;    // 天机·重铸追加石
constexpr int32_t spiritSoil = 1411;           // 灵土
constexpr int32_t moonShard = 1418;            // 月影碎片
constexpr int32_t sectPill = 1419;             // 门派丹药份例
constexpr int32_t darkIron = 1801;             // 玄铁
constexpr int32_t sacredWood = 1802;           // 神木
constexpr int32_t leather = 1803;              // 皮革
constexpr int32_t mistBamboo = 1807;           // 金雾竹
constexpr int32_t colouredStone = 1814;        // 五彩神石
constexpr int32_t crystalShard = 7007;         // 仙晶碎片
}  // namespace Goods
