#include "features/equipment/EquipInofo.h"

#include "core/TextManager.h"
#include "features/benches/benches.h"
#include "features/equipment/sheettexts.h"
#include "player/InventoryItem.h"
#include "player/OwnedPiece.h"
#include "player/itemtexts.h"
#include "player/sales.h"
#include "protocol/bag.h"
#include "rules/divinegear.h"
#include "rules/quality.h"
#include "rules/stones.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

// A panel where the player improves equipment. This makes the equipment untradable, so if it can
// still be traded, the player must first confirm the text `warning`.
struct EquipInofo::Bench {
  std::string title, warning, panel;
};
const EquipInofo::Bench EquipInofo::strong{
    "锻造", "锻造功能内的操作，会导致装备绑定，是否继续操作？", "EquipStongPanel"};
const EquipInofo::Bench EquipInofo::qianming{
    "签名", "签名功能内的操作，会导致装备绑定，是否继续操作？", "EquipQianmingBg"};
const EquipInofo::Bench EquipInofo::xilian{
    "宝石镶嵌", "宝石镶嵌操作，会导致装备绑定，是否继续操作？", "BaoshiXiangqianPanel"};
const EquipInofo::Bench EquipInofo::chuancheng{
    "装备传承", "装备传承功能的内的操作，会导致装备绑定，是否继续操作？", "EquipChuanChengBg"};
const EquipInofo::Bench EquipInofo::xianlian{
    "仙炼", "仙炼、精炼、强炼，会导致未绑定装备绑定，是否继续操作？", "XianlianPanel"};

// Returns the texts about this piece of equipment: its name, its facts and its attributes.
PieceSheet::Texts EquipInofo::Describe() const {
  const Inventory& row = *it->invetory;
  Texts texts;
  std::string limit;
  ToolManager::SetEquipStr(*it, limit, texts.name);
  texts.facts = {limit,
                 "部位：" + row.equipTypeName,
                 fmt::format("初始评分：{}", it->ComputePower()),
                 TextManager::SetBindText(*it),
                 "强化状态：" + GetStrongMaxText(*it),
                 "宝石孔：" + GetHolesText(*it),
                 fmt::format("售价：{}", SalePrice(row))};
  texts.properties = ToolManager::GetEquipProDescText(*it, character.get(), Player().playerName);
  return texts;
}

// Shows only the buttons that this equipment can have: to sell it, to take it apart (fenjie) or to
// refine it (xianlian). While a character wears it, it can only be refined, and only if it is rare.
void EquipInofo::ShowButtons() {
  const bool isInBag = !character;
  const bool isRare = it->invetory->xiyouIndex == 1;
  const bool isGood = it->invetory->quality >= Quality::Red;
  constexpr int firstMapToSell = 1015;  // beginners get this button when they have come so far
  selloutBtn.SetActive(isInBag && Player().maxMapID >= firstMapToSell);
  fenjieBtn.SetActive(isInBag && isGood);
  xianlianBtn.SetActive(isRare || (isInBag && isGood));
}

void EquipInofo::OpenBench(const Bench& bench) {
  AskBinding(bench.title, bench.warning, [this, &bench] {
    const OwnedPiece piece{it, character};
    Hide();
    ::OpenBench(bench.panel, piece);
  });
}

std::string EquipInofo::AgainstRefining() const {
  return it && it->invetory->noXianLian ? "无法仙炼" : "";
}

std::string EquipInofo::AgainstSelling() const {
  if (!it) return "";
  if (it->isSuoding) return "无法出售，装备已经锁定";
  if (it->chongzhuTimes >= 1) return "该装备具有重铸次数，请先传承走再出售！";
  if (it->strengthLevel >= fullEnhancementCap)
    return fmt::format("该装备淬炼等级达到了{}级，请先传承走再出售！", fullEnhancementCap);
  return it->specialSkillLv >= 1 ? "该装备已经被签名，请先传承走再出售！" : "";
}

// Returns why the equipment can't be taken apart, or an empty text.
std::string EquipInofo::AgainstFenJie() const {
  if (!it) return "";
  if (it->isSuoding) return "已锁定，无法分解";
  if (it->invetory->noFenJie) return "无法分解";
  if (IsAnySet(it->holeIDs)) return "需要先把宝石全部卸下方可分解！";
  // Each rebirth (转) of a divine weapon has used up four others. These come back into the bag.
  const int rebirths = RebirthsOf(*it->invetory), returned = ReturnedWeapons(*it->invetory);
  const bool hasRoom =
      std::ssize(Player().inventoryItemlist) + returned <= Player().inventoryNumMax;
  if (returned == 0 || hasRoom) return "";
  return fmt::format("{}转神兵宝甲分解装备背包需要至少{}个以上的空位！", rebirths, returned);
}

// Sells the equipment. If it is valuable, the player must confirm first.
void EquipInofo::OnSellBtnClick() {
  if (!it) return;
  const Inventory& row = *it->invetory;
  // Equipment that can't be smelted (noRongLian) or has been enhanced counts as valuable, too.
  if (row.quality > Quality::Violet || row.noRongLian || it->strengthLevel >= 1)
    return AskSelling();
  Model().CTosSellEquip({{.index = it->index, .count = 1}});
  Hide();
}

// Asks whether to take the equipment apart. The player must first type a confirmation for a golden
// piece whose enhancement limit is at least fullEnhancementCap, the highest one of new equipment.
void EquipInofo::OnFenjieBtnClick() {
  if (!it) return;
  const auto ask = [this, piece = it] {
    const std::string text =
        fmt::format("分解后可获得：{}。\n一经分解无法再找回，道友请谨慎！确定分解吗？",
                    ToolManager::GetEquipFenJieStr(*piece));
    SureDialoguePanel::Show("确认分解", TextManager::SetSize(text, 22), "equipFenjie",
                            {.it = piece});
    Hide();
  };
  if (it->invetory->quality < Quality::Gold || it->strengthMax < fullEnhancementCap) return ask();
  SureDealPanel::Show("Action", {this, ask},
                      fmt::format("当前装备淬炼上限大于等于{}，确定分解？", fullEnhancementCap));
}

void EquipInofo::Lock() {
  if (!it) return;
  Model().CTosEquipOP(WearerIndex(), *it, VQEQUIPOPPTYPE_SUODING, 0, {});
}
