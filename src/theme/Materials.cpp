#include "theme/Materials.h"

#include <sstream>

#include "theme/EmblemFiles.h"

namespace {

// The first is for everything that has no word here.
constexpr Material materials[] = {
    // ivory
    {Rgb(0x75624c), Rgb(0xd8c8aa), Rgb(0xfffbee), 0.5f, 1,
     "骨 牙 角 珠 粽 饺子 包子 蛋 卵 月 雪球 羽 翼 翅膀 线 丝 茧 贝 玉兰 古宝通用碎片"},
    // steel
    {Rgb(0x28343c), Rgb(0x8799a3), Rgb(0xf4fbff), 0.9f, 5,
     "剑 刀 戟 枪 矛 镰 斧 锤 铁 箭 甲 铠 盔 秘银 银 针 剑胚 钥匙 磨刀石 重铸石 重铸追加石 "
     "重铸改造石 打孔石 白银宝箱 铁盔 铁骨戒 护腿"},
    // bronze, green where it is old
    {Rgb(0x17332d), Rgb(0x8a7a48), Rgb(0xf7dc98), 0.7f, 1,
     "鼎 钟 铃 镜 炉 壶 铜 铜舌 镜钮 铜扣 锣 铜环戒 罗盘 环 炉 令 令牌 青铜宝箱 首领宝箱 印 "
     "尝草鼎碎片 惊界钟碎片 前尘镜碎片 赁妖壶碎片 撼山令碎片 开天旧斧碎片 鞭炮"},
    // gold
    {Rgb(0x6e3d0c), Rgb(0xd79c2c), Rgb(0xfff3b8), 1, 1,
     "金 冠 戒 戒指 币 元宝 铜钱 金币 金砖 金灵魄 阴金灵魄 乾元金母 黄金宝箱 黄金屋 金鼠碎片 "
     "仙道宝匣 平安锁 金刚丹 造化金丹 星 命运之兽 碑 太一秘文石 链 项链 年兽碎片 年兽卡"},
    // jade
    {Rgb(0x143c30), Rgb(0x5a9b7d), Rgb(0xdcf8e0), 0.8f, 1,
     "玉 佩 玉佩 玉简 玉符 镯 手镯 坠 如意玉 祥云玉 璏 剑璏 玉葫塞 瓶 玄龟丹 丹 丸 散 液 "
     "灵宝通用碎片 碎灵玉 无悔印碎片 玉貔貅 修为丹"},
    // wood
    {Rgb(0x2c170c), Rgb(0x93602f), Rgb(0xe6b97c), 0.3f, 7,
     "木 木剑 竹剑 琴 弓 弩 杖 棍 箱 宝箱 匣 盒 材料宝箱 神木 笠 竹斗笠 牌 葫芦 塔 船 舟 盾 "
     "念珠 佛珠 桃木镯 笛 箫 鼓 伞骨 扇骨 屏风 巢 签 观音签 半弦琴碎片 藏层塔碎片 奇异石 茶 旗杆 "
     "鞋 皮革 革 皮 皮甲 靴 根 参 藤 镜匣 师德牌 好人卡"},
    // paper
    {Rgb(0x7a6340), Rgb(0xe3cf9f), Rgb(0xfffbea), 0.15f, 3,
     "》 书 卷 卷轴 方 丹方 图 图纸 帖 字帖 券 票 凭证 残页 卡 秘籍 地图 扇 伞 灯笼 画轴 阵图 "
     "术 符 江山旧卷 玄真秘文石"},
    // crystal
    {Rgb(0x1b3a55), Rgb(0x6ca4c2), Rgb(0xf4ffff), 1, 1,
     "石 灵石 晶 冰 混元天晶 仙晶碎片 月影碎片 灵珠 天灵珠 玄冰玉 疾风珠 水 露 雨滴 泪痕 孟婆泪 "
     "水灵魄 阴水灵魄 魄 魂 灵魄 精魄 气 灵气 鸿蒙气 尘 砂 沙 珍宝通用碎片 雪 冰魄镯 寒心坠"},
    // amethyst
    {Rgb(0x35204f), Rgb(0x9073ae), Rgb(0xfbeaff), 1, 1,
     "精炼石 特效石 炼魂石 圣魂石 雷 紫电铠 紫电枪 神兵精魄 混沌石 战魂珠 惊雷戒 引电镯 忘书丹 "
     "特效传承石 洗心丹 九转唤魂丹 观星砂"},
    // ruby and fire
    {Rgb(0x5c1412), Rgb(0xc14632), Rgb(0xffe6a8), 0.9f, 1,
     "火 血 精血石 火灵魄 阴火灵魄 赤阳石 火龙珠 仙炼石 火蚕戒 凤凰之血 真龙魔血 龙血丹 赤焰果 "
     "丹心 磐石心 凤羽 玫瑰花 果 桃 仙桃 爆竹 烟花 红包 归劫丹 渡劫符 急急如律令 熔炼药水 "
     "至宝通用碎片 肉 飞升道果 大吉 烛"},
    // silk
    {Rgb(0x3d1322), Rgb(0xa94a55), Rgb(0xffd3c4), 0.35f, 4,
     "衣 袍 衫 法衣 战袍 道袍 羽衣 裙 战裙 裤 巾 袋 囊 礼包 布 绸 锦 素帕 幡 旗 剑穗 扇坠 履 "
     "腰带 披风 斗篷 时装 称号） 礼 福袋 锦囊 结 活结 花 情缘卷轴"},
    // leaves
    {Rgb(0x223a1b), Rgb(0x7f9a50), Rgb(0xeef7b4), 0.4f, 3,
     "草 兰 莲 芝 叶 种子 竹 木灵魄 阴木灵魄 生生木 灵谷 灵土 悟道茶 金雾竹 藕 菇 小苦丹 大苦丹 "
     "生生造化丹"},
    // stone
    {Rgb(0x2b2724), Rgb(0x8f877a), Rgb(0xeee6d6), 0.3f, 1,
     "淬炼石 淬炼归元石 破军石 土灵魄 阴土灵魄 矿 矿石 陨铁 灵尘 余天石碎片 重铸追加石 强炼石 "
     "五彩神石 玄机神石 解封石 碎片"},
};

// Returns the words of all materials, each with the place of its material in the list.
EmblemWords PlacesOfWords() {
  EmblemWords places;
  for (size_t place = 0; place < std::size(materials); ++place) {
    std::istringstream words{std::string(materials[place].words)};
    for (std::string word; words >> word;) places[word] = {std::to_string(place)};
  }
  return places;
}

}  // namespace

const Material& MaterialOf(std::string_view name) {
  static const EmblemWords places = PlacesOfWords();
  const std::string place = FindIcon(places, name);
  return materials[place.empty() ? 0 : std::stoi(place)];
}
