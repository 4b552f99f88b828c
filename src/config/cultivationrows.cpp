/*
 * Binds the fields of several row types to the columns of their table files. Each ROWS defines the
 * static rowType of one row type, with its key and the function that reads each column. Only the
 * reward numbers need a function of their own, as they depend on another field.
 */
#include "config/cultivationrows.h"

#include "config/columns.h"

using namespace config;

namespace {

// THEN runs this last, since `reward` must already be filled: its size decides how many numbers
// are read. The result still gets one element per piece of the cell, so with two rewards 5#6#7
// gives 5, 6, 0.
void ReadRewardNums(DuJieData& row, const Cells& cells) {
  std::string_view cell = cells["rewardNum"];
  row.rewardNum = FirstInts(cell, row.reward.size());
  row.rewardNum.resize(Split(cell).size());
}

}  // namespace

ROWS(XiuweiData, level,
     COLS(level, name, upExp, leijiExp, spriteName, _str, _int, _agi, _con, inventoryIDs,
          inventoryNums, rewardDesc));
ROWS(JingJieData, lv,
     COLS(lv, name, exp, leijiExp, spriteName, desc, skillMaxNum, nextSkillMaxLv, taskIDs, dujieID,
          desc02, reqXianYuan, lingqi, bigName));
ROWS(SanxianData, lv, COLS(lv, name, exp, leijiExp, spriteName, desc, taskIDs, desc02, dujieID));
ROWS(LingGenData, lv,
     COLS(lv, name, exp, upexp, jingjieRate, zhuanhuaRate, reqJingjieLv, reqLv, num, timesExp,
          timesXiuwei, idArray, numArray, butiandan, xianYuanRate, addXiuLian, addXiuWei));
ROWS(LeiJieData, id,
     COLS(id, name, lingqi, rate, num, xinmoValue, shaqiValue, yeliValue, costXiuWei),
     COL_AS(Lines, desc), COL_AS(Lines, failtips));
ROWS(DuJieData, id, COLS(id, name, mapName, mapid, monsterNum, reward, desc), THEN(ReadRewardNums));
ROWS(ChenghaoData, id, COLS(id, name, spriteName, proTypeArray, proNumArray, passiveSkillIDs),
     COL(lastTime, "leftTime"), COLS(inventoryID), COL(colors, "color"), COLS(desc, extraTips));
ROWS(XiayiData, lv, COLS(lv, expMax, spriteName, name));
