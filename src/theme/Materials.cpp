#include "theme/Materials.h"

#include <sstream>

#include "theme/EmblemFiles.h"

namespace {

// The first is for everything that has no word here.
constexpr Material materials[] = {
    // ivory
    {Rgb(0x75624c), Rgb(0xd8c8aa), Rgb(0xfffbee),
     "骨 牙 兽牙坠 角 珠 羽 翼 翅膀 丝 线 蛋 卵 月 雪球 古宝通用碎片"},
    // steel
    {Rgb(0x28343c), Rgb(0x8799a3), Rgb(0xf4fbff),
     "剑 剑意 剑胚 刀 戟 枪 矛 镰 斧 锤 箭 甲 铠 盔 护腿 护腕 铁 铁骨戒 银 白银宝箱 钥匙 "
     "打孔石 重铸石 重铸改造石"},
    // bronze, green where it is old
    {Rgb(0x17332d), Rgb(0x8a7a48), Rgb(0xf7dc98),
     "铜 铜环戒 铜扣 铜舌 鼎 钟 铃 镜 镜钮 炉 壶 锣 环 笼 罗盘 令 印 青铜宝箱 首领宝箱 "
     "尝草鼎碎片 惊界钟碎片 前尘镜碎片 赁妖壶碎片 撼山令碎片 开天旧斧碎片"},
    // gold
    {Rgb(0x6e3d0c), Rgb(0xd79c2c), Rgb(0xfff3b8),
     "金 金砖 金币 铜钱 元宝 币 冠 戒 戒指 链 项链 耳环 平安锁 星 华龙引 命运之兽 金灵魄 "
     "乾元金母 黄金宝箱 黄金屋 仙道宝匣 太一秘文石 金刚丹 造化金丹 金鼠碎片 年兽碎片"},
    // jade
    {Rgb(0x143c30), Rgb(0x5a9b7d), Rgb(0xdcf8e0),
     "玉 佩 玉简 玉符 玉貔貅 玉葫塞 剑璏 镯 手镯 坠 瓶 丹 丸 散 液 灵宝通用碎片 无悔印碎片"},
    // wood and leather
    {Rgb(0x2c170c), Rgb(0x93602f), Rgb(0xe6b97c),
     "木 木剑 竹剑 木坠 桃木镯 弓 弩 杖 棍 盾 鞭 索 箱 宝箱 匣 盒 牌 签 笠 好人卡 葫芦 塔 "
     "船 舟 琴 鼓 笛 箫 念珠 佛珠 拂尘 屏风 巢 旗杆 伞骨 扇骨 香 茶 根 参 藤 皮 革 皮甲 靴 "
     "鞋 奇异石 半弦琴碎片 藏层塔碎片"},
    // paper
    {Rgb(0x7a6340), Rgb(0xe3cf9f), Rgb(0xfffbea),
     "》 书 秘籍 卷 卷轴 画轴 方 图 图纸 残页 帖 券 票 凭证 卡 术 符 扇 伞 灯笼 玄真秘文石"},
    // crystal
    {Rgb(0x1b3a55), Rgb(0x6ca4c2), Rgb(0xf4ffff),
     "石 晶 冰 雪 水 露 雨滴 泪 泪痕 沙 砂 尘 气 灵气 魄 魂 灵珠 疾风珠 玄冰玉 冰魄镯 "
     "寒心坠 仙晶碎片 月影碎片 珍宝通用碎片"},
    // amethyst
    {Rgb(0x35204f), Rgb(0x9073ae), Rgb(0xfbeaff),
     "雷 紫电铠 紫电枪 惊雷戒 引电镯 战魂珠 神兵精魄 观星砂 精炼石 炼魂石 圣魂石 混沌石 "
     "特效石 特效传承石 九转唤魂丹 洗心丹 忘书丹"},
    // fire, blood and ruby
    {Rgb(0x5c1412), Rgb(0xc14632), Rgb(0xffe6a8),
     "火 灯 烛 爆竹 烟花 红包 血 肉 果 桃 玫瑰花 大吉 丹心 磐石心 凤羽 火灵魄 阴火灵魄 "
     "火龙珠 火蚕戒 赤珠链 珊瑚镯 赤阳石 精血石 仙炼石 龙血丹 归劫丹 熔炼药水 渡劫符 "
     "急急如律令 至宝通用碎片"},
    // silk
    {Rgb(0x3d1322), Rgb(0xa94a55), Rgb(0xffd3c4),
     "布 绸 锦 素帕 衣 袍 衫 时装 客 裙 裤 巾 履 腰带 披风 斗篷 袋 囊 礼包 礼 幡 旗 花 "
     "剑穗 扇坠 活结 情缘卷轴 称号）"},
    // leaves
    {Rgb(0x223a1b), Rgb(0x7f9a50), Rgb(0xeef7b4),
     "草 兰 莲 芝 叶 藕 竹 菇 种子 灵谷 灵土 木灵魄 阴木灵魄 生生木 小苦丹 大苦丹 "
     "生生造化丹"},
    // stone
    {Rgb(0x2b2724), Rgb(0x8f877a), Rgb(0xeee6d6),
     "碎片 矿 矿石 陨铁 灵尘 土灵魄 阴土灵魄 破军石 淬炼石 淬炼归元石 强炼石 重铸追加石 "
     "解封石 五彩神石 玄机神石"},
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
