#pragma once

#include <cstdint>

// Ids of the titles that the code refers to, with their names in the game.
namespace Title {
constexpr int32_t beginner = 1001;           // 初出茅庐
constexpr int32_t bambooPupil = 1002;        // 青竹弟子
constexpr int32_t ragpicker = 1003;          // 拾荒者
constexpr int32_t smithsBoy = 1004;          // 铁匠学徒
constexpr int32_t storyteller = 1005;        // 说书人
constexpr int32_t nightWalker = 1006;        // 夜行人
constexpr int32_t herbBoy = 1007;            // 药童
constexpr int32_t richest = 1008;            // 富甲一方
constexpr int32_t veteran = 1009;            // 百战不殆
constexpr int32_t goldenCore = 1010;         // 金丹大道
constexpr int32_t nascentSoul = 1011;        // 破丹成婴
constexpr int32_t thunderSurvivor = 1012;    // 雷下余生
constexpr int32_t banishedImmortal = 1013;   // 谪仙
constexpr int32_t luckyStar = 1014;          // 福星高照
constexpr int32_t masterOfFire = 1015;       // 炼化宗师
constexpr int32_t doubleJoy = 1016;          // 双喜临门
constexpr int32_t headOfSect = 1020;         // 大比魁首
constexpr int32_t elderOfSect = 1026;        // 镇派长老
constexpr int32_t swiftHunter = 1028;        // 疾风斩首
constexpr int32_t hiddenHeir = 1030;         // 隐世传人
constexpr int32_t profiteer = 1033;          // 奸商
constexpr int32_t forBetterOrWorse = 1034;   // 情深不寿
constexpr int32_t wingToWing = 1035;         // 比翼双飞
constexpr int32_t famousMaster = 1036;       // 桃李天下
constexpr int32_t sweetTalker = 1037;        // 情话圣手
constexpr int32_t polymath = 1043;           // 博闻强识
constexpr int32_t landlord = 1048;           // 洞天福地
constexpr int32_t goldMaker = 1049;          // 点石成金
constexpr int32_t goodEyeForBulls = 1050;    // 财源广进
constexpr int32_t pedlar = 1051;             // 行商
constexpr int32_t enlightened = 1052;        // 顿悟者
constexpr int32_t heardByHeaven = 1053;      // 天赐良缘
constexpr int32_t marvellousSmith = 1054;    // 巧夺天工
constexpr int32_t strongArm = 1067;          // 力拔山兮
constexpr int32_t fullOfVigour = 1068;       // 真气浩荡
constexpr int32_t roadBegins = 1069;         // 仙途·初
constexpr int32_t onTheRoad = 1070;          // 仙途·行
constexpr int32_t farDownTheRoad = 1071;     // 仙途·远
constexpr int32_t endOfTheRoad = 1072;       // 仙途·极
constexpr int32_t luckyCarp = 1074;          // 锦鲤
constexpr int32_t safeYears = 1075;          // 岁岁平安
constexpr int32_t richYears = 1076;          // 岁岁有余
constexpr int32_t happyYears = 1077;         // 岁岁如意
constexpr int32_t drinksWithTheMoon = 1078;  // 月下独酌
constexpr int32_t walksWithTheMoon = 1079;   // 月下同行
constexpr int32_t strokeByStroke = 1081;     // 一笔一划
constexpr int32_t guestOfFate = 1120;        // 仙缘贵客
constexpr int32_t swordAndZither = 1121;     // 剑胆琴心
constexpr int32_t drinker = 1122;            // 醉里挑灯
constexpr int32_t wanderer = 1123;           // 云水行者
}  // namespace Title
