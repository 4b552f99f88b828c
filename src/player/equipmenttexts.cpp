#include "config/elixir.h"
#include "config/equipmentrows.h"
#include "core/numbers.h"
#include "engine/Text.h"
#include "player/CharacterData.h"
#include "player/PlayerInfoForSocket.h"
#include "player/decompose.h"
#include "player/itemtexts.h"
#include "player/piecebonuses.h"
#include "player/terms.h"
#include "player/textparts.h"
#include "protocol/gearwork.h"
#include "rules/divinegear.h"
#include "rules/goods.h"
#include "rules/reforging.h"

using namespace itemtext;

namespace {

// Describes the equipment's own stats, which enhancement and a removed seal have increased.
std::string BaseText(const Inventory& kind, float unsealedFactor, float strengthRate) {
  const auto scaled = [&](size_t i) {
    return Truncate(unsealedFactor * ((1 + strengthRate) * float(kind.proNums.at(i))));
  };
  std::string text = "基础属性：";
  const BattleInfoType first = kind.proTypes.empty() ? BattleInfoType::None : kind.proTypes[0];
  if (first == BattleInfoType::AtkMax || first == BattleInfoType::AtkMin) {
    // Such equipment has no other stats. Its highest attack always comes first in proNums.
    const int highest = scaled(0), lowest = scaled(1);
    return text + fmt::format("攻击 {}-{}\n", lowest, highest);
  }
  for (size_t i = 0; i < kind.proTypes.size(); ++i)
    text += fmt::format("{} {}\n", ToolManager::BattleProToString(kind.proTypes[i]), scaled(i));
  return text;
}

// Describes the additional random attributes of the equipment. The id 0 is an empty place.
std::string ExtraText(const InventoryItem& it) {
  std::string text = "附加属性：";
  if (it.extraProIDs.empty()) return text + InColorOf(Quality::White, "无");
  for (size_t i = 0; i < it.extraProIDs.size(); ++i) {
    if (it.extraProIDs[i] == 0) {
      text += InColorOf(Quality::White, "无");
      continue;
    }
    const PassiveSkillData& extra = Passive(it.extraProIDs[i]);
    text += fmt::format("{}+{} ", extra.desc, Value(it.extraProValues.at(i), extra.units));
  }
  return text;
}

std::string GemText(const InventoryItem& it) {
  std::string gems;
  for (int gem : it.holeIDs)
    if (gem != 0) gems += FirstProperty(Kind(gem), "+") + " ";
  return "\n宝石效果：" + (gems.empty() ? "无" : gems) + "\n";
}

// Lists what a suit gives for each number of worn pieces. What the character has reached is green.
std::string SuitText(int suitID, int worn) {
  const EquipSuitData& suit = RowOf(Tables().equipSuitData, suitID);
  if (suit.needNum.empty()) return "";
  std::string text = Colored(ColorMySelf::SkyBlue,
                             fmt::format("\n{}（{}/{}）", suit.name, worn, suit.needNum.back()));
  for (size_t stage = 0; stage < suit.needNum.size(); ++stage)
    text += Colored(
        worn < suit.needNum[stage] ? ColorMySelf::Dark : ColorMySelf::Green,
        fmt::format("\n{}件效果：{}", suit.needNum[stage], Passive(suit.skillIDs.at(stage)).desc));
  return text;
}

// Returns how many pieces of the suit `character` wears. He is null if nobody wears the piece that
// is described. Then the main character counts, and also if `character` wears none of the suit.
int WornPieces(int suitID, const CharacterData* character) {
  const bool wearsSome = character && character->equipSuitDic.contains(suitID);
  const CharacterData* wearer =
      wearsSome ? character : PlayerInfoForSocket::_instance->character01.get();
  if (!wearer || !wearer->equipSuitDic.contains(suitID)) return 0;
  return int(wearer->equipSuitDic.at(suitID).size());
}

// Returns what a blood sacrifice adds to the first stat of the equipment, such as 气血+120.
std::string BloodGain(const Inventory& kind) {
  if (kind.proTypes.empty()) return "";
  // An attack has two numbers, the highest and the lowest. Both gain a share of the lowest.
  const bool isAttack = kind.proTypes[0] == BattleInfoType::AtkMax;
  const int stat = kind.proNums.at(isAttack ? 1 : 0);
  const std::string name = isAttack ? "攻击" : ToolManager::BattleProToString(kind.proTypes[0]);
  return fmt::format("{}+{}", name, Truncate(float(stat) * bloodShare));
}

// Returns a line for each soul in the equipment. Each slot has an element, such as metal (金).
std::string SoulLines(const InventoryItem& it) {
  constexpr const char* elements[] = {"金", "木", "水", "火", "土"};
  const std::string place = ToolManager::EquipTypeProToString(it.invetory->EquipType);
  std::string lines;
  for (size_t slot = 0; slot < it.xueJiArr.size(); ++slot) {
    if (it.xueJiArr[slot] == 0) continue;
    const Inventory& soul = Kind(it.xueJiArr[slot]);
    const char* element = slot < std::size(elements) ? elements[slot] : "";
    lines += "\n" + Colored(ColorMySelf::Blue, fmt::format("{}({})·{}{}", place, element, soul.name,
                                                           FirstProperty(soul, " +")));
  }
  return lines;
}

bool NeedsRealm(const Inventory& kind) {
  return (kind.specialFlag == 1 || kind.specialFlag == 3) && kind.jingJieLv >= 1;
}
bool NeedsLooseImmortal(const Inventory& kind) {
  return kind.specialFlag == 2 && kind.sanxianLv >= 1;
}

// Describes the special effects of equipment whose seal was broken.
std::string EffectsText(const InventoryItem& it) {
  if (it.fengYinFlag != Seal::Broken) return "";
  std::string text;
  for (const int id : it.fengYinSkillIDs) {
    if (id < 1) continue;
    const PassiveSkillData& effect = Passive(id);
    // Special effects are passive (被动): they work by themselves. The tables have no others yet.
    const char* kind = effect.skillType == SkillType::Special ? "被动" : "主动";
    text += Colored(ColorMySelf::Battle_Red,
                    fmt::format("{}：{}(唯一{})\n", effect.name, effect.desc, kind));
  }
  return text;
}

// Describes the stats from reforging, which only count from an enhancement level on.
std::string ReforgedText(const InventoryItem& it) {
  if (it.strengthLevel < Reforging::activeFrom || it.chongzhuExtraProid < 1) return "";
  const auto line = [](int id, const char* note) {
    return fmt::format("{}（重铸 +{} 激活{}）\n", WithValue(id), Reforging::activeFrom, note);
  };
  return "\n" + InColorOf(Quality::Orange, "隐藏属性") + "\n" + line(it.chongzhuExtraProid, "") +
         (it.chongzhuProAddID >= 1 ? line(it.chongzhuProAddID, " 额外追加") : "");
}

// Lists the random skills that a partner's divine weapon has got by enlightenment.
std::string EnlightenmentText(const InventoryItem& it) {
  constexpr int enlightened = 101;  // a value of fengYinFlag, like those for seals
  const bool isForPartners = it.invetory->job == EquipJobType::HuoBan;
  const bool isDivine = TakesEnlightenment(*it.invetory);  // nothing else takes it
  if (!isForPartners || !isDivine || it.fengYinFlag != enlightened) return "";
  std::string text = Colored(ColorMySelf::Red, "\n附加技能\n");
  for (const int id : it.fengYinSkillIDs)
    if (id >= 1) text += Passive(id).name + "\n";
  return text;
}

}  // namespace

// Describes the souls in a piece of equipment, and what they give.
std::string ToolManager::GetSoulText(const InventoryItem& it) {
  int energy = 0;
  for (const int soul : it.xueJiArr)
    if (soul != 0) energy += Kind(soul).baseLingQi;
  std::string text =
      Colored(ColorMySelf::Battle_Green, fmt::format("灵气 {}/{}", energy, it.GetLingQiZhi())) +
      Colored(ColorMySelf::Battle_Orange, "\n（血祭）" + BloodGain(*it.invetory)) + SoulLines(it);
  if (const int id = SoulSuitSkill(it); id > 0) {
    const PassiveSkillData& suit = Passive(id);
    text += Colored(ColorMySelf::Violet, fmt::format("\n（激活）{} {}+{}", suit.name, suit.desc,
                                                     Value(suit.value1, suit.units)));
  }
  return text + "\n";
}

std::string ToolManager::GetEquipProDescText(const InventoryItem& it,
                                             const CharacterData* character,
                                             const std::string& playerName) {
  const Inventory& kind = *it.invetory;
  const float unsealed = it.fengYinPro >= 1 ? 1 + float(it.fengYinPro) / 10000 : 1;
  std::string text =
      BaseText(kind, unsealed, StrengthRate(it.strengthLevel)) + ExtraText(it) + GemText(it);
  if (it.xueJiFlag == 1) text += GetSoulText(it);
  text += EffectsText(it);
  if (it.specialSkillLv != 0) text += "\n" + GetQianmingSpecialSkillStr(it, character, playerName);
  if (kind.specialSkill != 0)
    text +=
        "\n" + InColorOf(Quality::Blue, "特殊效果") + "\n" + Passive(kind.specialSkill).desc + "\n";
  text += ReforgedText(it) + EnlightenmentText(it);
  if (kind.suitID != 0) text += SuitText(kind.suitID, WornPieces(kind.suitID, character));
  if (it.fengYinFlag >= Seal::Broken && !it.makerName.empty())
    text += Colored(ColorMySelf::VioletRed, "\n\n制作者：" + PlainText(it.makerName));
  text += Colored(ColorMySelf::Dark, fmt::format("\n灵力：{}", it.GetDuJieLingQiZhi()));
  return text + Colored(ColorMySelf::Battle_Pink,
                        fmt::format("\n玩家灵力：{:.7g}",
                                    PlayerInfoForSocket::_instance->ComputDuJieLingLi()));
}

// Describes a kind of equipment. Each piece gets random additional stats, so these are unknown.
std::string ToolManager::GetEquipProDescTextForCfg(int id) {
  const Inventory& kind = Kind(id);
  std::string text = BaseText(kind, /*unsealedFactor=*/1, /*strengthRate=*/0) + "附加属性：未知" +
                     "\n宝石效果：无\n";
  if (kind.specialSkill != 0)
    text +=
        "\n" + InColorOf(Quality::Blue, "特殊属性") + "\n" + Passive(kind.specialSkill).desc + "\n";
  if (kind.suitID != 0) text += SuitText(kind.suitID, /*worn=*/0);
  return text;
}

bool ToolManager::MeetsWearLimit(const Inventory& kind, int jingjieLevel, int sanxianLv) {
  constexpr int looseImmortal = 40;
  if (NeedsRealm(kind)) return jingjieLevel >= kind.jingJieLv;
  return !NeedsLooseImmortal(kind) || jingjieLevel != looseImmortal || sanxianLv >= kind.sanxianLv;
}

// Sets the texts for the item's name and for what its wearer needs: a realm, the rank of a loose
// immortal (sanxian), or only a level. Only in the last case, the level is also part of the name.
void ToolManager::SetEquipStr(const InventoryItem& it, std::string& xianzhiStr,
                              std::string& nameStr) {
  const Inventory& kind = *it.invetory;
  const PlayerInfoForSocket& player = *PlayerInfoForSocket::_instance;
  std::string name =
      kind.name + (it.strengthLevel >= 1 ? fmt::format("+{}", it.GetCurStrenghLv()) : "");
  const int color =
      MeetsWearLimit(kind, player.jingjieLevel, player.sanxianLv) ? Quality::White : Quality::Red;
  if (NeedsRealm(kind)) {
    xianzhiStr = "穿戴限制：" + InColorOf(color, GetBigJingJieStr(kind.jingJieLv) + "期");
  } else if (NeedsLooseImmortal(kind)) {
    xianzhiStr = "穿戴限制：" + InColorOf(color, GetNumCN(kind.sanxianLv) + "劫散仙");
  } else {
    xianzhiStr = fmt::format("装备等级：{}", kind.lv);
    name = fmt::format("{}级 {}", kind.lv, name);
  }
  nameStr = InColorOf(kind.quality, name);
}

// Returns the label on the icon of worn equipment: what its wearer needs, and the stars of its
// inscription.
std::string ToolManager::GetEquipedIconName(const InventoryItem& it) {
  const Inventory& kind = *it.invetory;
  std::string label = NeedsRealm(kind)           ? GetBigJingJieStr(kind.jingJieLv) + "期"
                      : NeedsLooseImmortal(kind) ? GetNumCN(kind.sanxianLv) + "劫"
                                                 : fmt::format("{}级", kind.lv);
  if (it.specialSkillLv > 0) label += fmt::format("•{}星签名", it.specialSkillLv);
  return label;
}

static bool CanBeForged(const Inventory& kind) {
  for (const auto [id, recipe] : Tables().peifangdata)
    if (recipe->resultIDs == kind.id) return true;
  return false;
}

// Some equipment brings effect stones when the player takes it apart. `stones` has their name and
// number. Adds a small note that says which pieces of this kind bring more than one.
static std::string EffectStonesText(const Inventory& kind, const std::string& stones) {
  constexpr int fontSize = 18;
  const char* note =
      CanBeForged(kind) ? "<满强化打造可得2个，特效装分解可得5个>" : "<特效装分解可得5个>";
  return InColorOf(Quality::Gold, stones) + TextManager::SetSize(note, fontSize);
}

// For each rebirth of divine equipment, the player gave up other pieces, which he gets back. They
// have the enhancement limit (淬炼上限) that a rebirth needs.
static std::string ReturnedPiecesText(int id, int64_t count) {
  return InColorOf(Quality::Gold,
                   fmt::format("淬炼上限{}<{}>x{}", leastCapForRebirth, Kind(id).name, count));
}

// Returns the text for one thing that the player gets when he takes equipment of this kind apart,
// such as 低级灵珠x3.
static std::string PartText(const Inventory& kind, int id, int64_t count) {
  // The common materials have fixed colours here, not those of their quality.
  if (id == Goods::lowBead) return InColorOf(Quality::Blue, fmt::format("低级灵珠x{}", count));
  if (id == Goods::highBead) return InColorOf(Quality::Violet, fmt::format("高级灵珠x{}", count));
  if (id == Goods::skyCrystal) return InColorOf(Quality::Blue, fmt::format("混元天晶x{}", count));
  if (id == Goods::goldMother) return InColorOf(Quality::Blue, fmt::format("乾元金母x{}", count));
  if (id == KindBeforeRebirths(kind)) return ReturnedPiecesText(id, count);
  const std::string text = fmt::format("{}x{}", Kind(id).name, count);
  const int effectStone = kind.param1;  // the item that adds special effects to this equipment
  return id == effectStone ? EffectStonesText(kind, text) : InColorOf(Kind(id).quality, text);
}

std::string ToolManager::GetEquipFenJieStr(const InventoryItem& it) {
  std::string text;
  for (const auto& [id, count] : GetFenJieGain(it))
    text += (text.empty() ? "" : "、") + PartText(*it.invetory, id, count);
  return text;
}

// Describes the bonus for gems in all holes of the equipment. lowLv is the lowest of their levels.
std::string ToolManager::GetBaoShiTaoZhuangLvStr(const InventoryItem& it, int lowLv) {
  using enum EquipType;
  constexpr std::pair<EquipType, const char*> labels[] = {
      {Weapon, "穿透+"},    {Ring, "暴击+"},     {Bracelet, "命中+"}, {Necklace, "爆伤增加+"},
      {Cloth, "伤害减免+"}, {Trousers, "抗暴+"}, {Shoes, "闪避+"},    {Helm, "爆伤减免+"}};
  const EquipType type = it.invetory->EquipType;
  const float bonus = GemSetBonus(type, lowLv);
  if (type == Shenbing) return fmt::format("穿透、命中+{:.1f}%", bonus);
  for (const auto& [place, label] : labels)
    if (place == type) return fmt::format("{}{}%", label, bonus);
  return "";
}

int ToolManager::GetXueJiSuitRate(int xuejiLv) {
  constexpr int rates[] = {0, 1, 2, 4, 6, 10, 20, 30, 45, 60, 80};
  return xuejiLv >= 1 && xuejiLv <= 10 ? rates[xuejiLv] : 0;
}

std::string TextManager::SetBindText(const InventoryItem& it) {
  return it.IsBound() ? SetColor("已绑定", ColorMySelf::Battle_Orange)
                      : SetColor("未绑定", ColorMySelf::Battle_Green);
}
