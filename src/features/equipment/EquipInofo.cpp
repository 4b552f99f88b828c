#include "features/equipment/EquipInofo.h"

#include <algorithm>

#include "core/Notifier.h"
#include "core/TextManager.h"
#include "features/equipment/EquipChangeList.h"
#include "net/LogicModel.h"
#include "player/CharacterData.h"
#include "player/PlayerChange.h"
#include "player/PlayerInfoForSocket.h"
#include "player/itemtexts.h"
#include "protocol/bag.h"
#include "ui/SureDealPanel.h"
#include "ui/SureDialoguePanel.h"

using namespace GameServerMessage;

// A place where pieces are changed. Using it binds the piece to the player.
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
    "仙炼", "仙炼、精炼、强炼，会导致未绑定装备装备绑定，是否继续操作？", "XianlianPanel"};

namespace {

constexpr int lastMapWithoutSelling = 1014;

const PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

std::string GetStrongMaxText(const InventoryItem& it) {
  if (it.strengthMax == 0) return TextManager::SetRedColor("不可强化");
  if (it.strengthMax < it.strengthLevel)
    return TextManager::SetColor(std::to_string(it.strengthLevel), ColorMySelf::Dark) +
           fmt::format("/{}", it.strengthMax);
  return TextManager::SetQualityColor(fmt::format("{}/{}", it.strengthLevel, it.strengthMax), 1);
}

std::string GetHolesText(const InventoryItem& it) {
  if (it.holes == 0) return TextManager::SetRedColor("不可镶嵌");
  const auto filled = std::ranges::count_if(it.holeIDs, [](int gem) { return gem != 0; });
  return TextManager::SetQualityColor(fmt::format("{}/{}", filled, it.holes), 1);
}

// How much room the parts of a divine weapon need, by the rebirths that it takes to wear it.
int RoomForParts(const Inventory& row) {
  const int id = row.id - (row.EquipType == EquipType::Cloth ? 7'000'000 : 3'000'000);
  for (int rebirths = 1; rebirths <= 3; ++rebirths)
    if (id >= rebirths * 100'000 + 16'060 && id <= rebirths * 100'000 + 66'150) return 4 * rebirths;
  return 0;
}

}  // namespace

void EquipInofo::OnCreate() {
  Notifier::Reg(PlayerChange::Bag, {this, &EquipInofo::Refresh});
  Notifier::Reg(PlayerChange::Characters, {this, &EquipInofo::Refresh});
}

void EquipInofo::Refresh() {
  if (IsShown()) UpdateShow();
}

void EquipInofo::Show(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer) {
  it = piece;
  character = wearer;
  info.ScrollToTop();
  OlderPanel::Show();
}

// The piece as it is now; none when it has gone where it was.
Shared<InventoryItem> EquipInofo::Find() const {
  if (!it) return {};
  if (character) {
    const auto worn = character->equipInCharacterItemData.find(it->index);
    return worn == character->equipInCharacterItemData.end() ? nullptr : worn->second->it;
  }
  const auto owned = Player().inventoryItemlist.find(it->index);
  return owned == Player().inventoryItemlist.end() ? nullptr : owned->second;
}

void EquipInofo::UpdateShow() {
  it = Find();
  if (!it) return Hide();
  const Inventory& row = *it->invetory;
  std::string limit, name;
  ToolManager::SetEquipStr(*it, limit, name);
  equipIcon.Show(*it);
  equipNameText.SetText(name);
  lvText.SetText(limit);
  buweiText.SetText("部位：{}", row.equipTypeName);
  powerText.SetText("初始评分：{}", it->ComputePower());
  bindText.SetText(TextManager::SetBindText(*it));
  strongText.SetText("强化状态：{}", GetStrongMaxText(*it));
  baoshiText.SetText("宝石孔：{}", GetHolesText(*it));
  sellText.SetText("售价：{}", row.salePrice);
  basedescText.SetText("描述：{}", row.des);
  proText.SetText(ToolManager::GetEquipProDescText(*it, character.get(), Player().playerName));
  suodingToggle.Set(it->isSuoding);
  suodingToggle.SetText(it->isSuoding ? TextManager::SetColor("已锁定", ColorMySelf::Orange)
                                      : TextManager::SetColor("未锁定", ColorMySelf::Dark));

  const bool isWorn = character != nullptr, isRare = row.xiyouIndex == 1;
  putonBtn.SetText(isWorn ? "更换" : "装备");
  takeoffBtn.SetActive(isWorn);
  selloutBtn.SetActive(!isWorn && Player().maxMapID > lastMapWithoutSelling);
  fenjieBtn.SetActive(!isWorn && row.quality >= 6);
  xianlianBtn.SetActive(isRare || (!isWorn && row.quality >= 6));
}

int EquipInofo::WearerIndex() const {
  return character ? character->index : 0;
}

void EquipInofo::AskBinding(const std::string& title, const std::string& text,
                            std::function<void()> action) {
  if (it->IsBound()) return action();
  SureDialoguePanel::Show(title, text, {this, std::move(action)});
}

void EquipInofo::OpenBench(const Bench& bench) {
  if (&bench == &xianlian && it->invetory->noXianLian) return MessageManger::Show("无法仙炼");
  AskBinding(bench.title, bench.warning, [&bench] { MyLauncher::Show(bench.panel); });
}

void EquipInofo::OnPutonBtnClick() {
  if (character) {
    Hide();
    return EquipChangeList::Instance().Show(it->invetory->EquipType, character);
  }
  AskBinding("穿戴装备", "穿戴未绑定的装备，会导致装备绑定，是否继续操作？",
             [this, piece = it] { PutOn(*piece); });
}

// What the bag holds is for the main character.
void EquipInofo::PutOn(const InventoryItem& piece) {
  const CharacterData& hero = *Player().character01;
  const Inventory& row = *piece.invetory;
  if (row.lv > hero.lv + 10)
    MessageManger::Show("无法装备超过角色等级10级的装备");
  else
    LogicModel::Instance->CTosCharEquip(piece.index, hero.index, true,
                                        static_cast<int>(row.EquipType));
  Hide();
}

void EquipInofo::OnTakeoffBtnClick() {
  if (!character) return;
  LogicModel::Instance->CTosCharEquip(it->index, character->index, false,
                                      static_cast<int>(it->invetory->EquipType));
  Hide();
}

void EquipInofo::OnSellBtnClick() {
  const Inventory& row = *it->invetory;
  if (it->isSuoding) return MessageManger::Show("无法出售，装备已经锁定");
  if (it->chongzhuTimes >= 1) return MessageManger::Show("该装备具有重铸次数，请先传承走再出售！");
  if (it->strengthLevel >= 30)
    return MessageManger::Show("该装备淬炼等级达到了30级，请先传承走再出售！");
  if (it->specialSkillLv >= 1) return MessageManger::Show("该装备已经被签名，请先传承走再出售！");
  if (row.quality > 4 || row.noRongLian || it->strengthLevel >= 1)
    SureDialoguePanel::Show("确认出售", "确认要出售该道具吗？出售后，可找不回哦，道友谨慎啊！",
                            "daojuSell", {.it = it});
  else
    LogicModel::Instance->CTosSellEquip({{.index = it->index, .count = 1}});
  Hide();
}

void EquipInofo::OnFenjieBtnClick() {
  const Inventory& row = *it->invetory;
  if (it->isSuoding) return MessageManger::Show("已锁定，无法分解");
  if (row.noFenJie) return MessageManger::Show("无法分解");
  if (std::ranges::any_of(it->holeIDs, [](int gem) { return gem != 0; }))
    return MessageManger::Show("需要先把宝石全部卸下方可分解！");
  const int room = RoomForParts(row);
  if (room && std::ssize(Player().inventoryItemlist) + room > Player().inventoryNumMax)
    return MessageManger::Show(
        fmt::format("{}转神兵宝甲分解装备背包需要至少{}个以上的空位！", room / 4, room));

  const auto ask = [this, piece = it] {
    SureDialoguePanel::Show(
        "确认分解",
        TextManager::SetSize(
            fmt::format("分解后可获得：{}。\n一经分解无法再找回，道友请谨慎！确定分解吗？",
                        ToolManager::GetEquipFenJieStr(*piece)),
            22),
        "equipFenjie", {.it = piece});
    Hide();
  };
  if (row.quality < 7 || it->strengthMax < 30) return ask();
  SureDealPanel::Show("Action", {this, ask}, "当前装备淬炼上限大于等于30，确定分解？");
}

// The server turns the lock round; until it has, the box shows what was.
void EquipInofo::OnSuodingChange() {
  suodingToggle.Set(it->isSuoding);
  LogicModel::Instance->CTosEquipOP(WearerIndex(), *it, VQEQUIPOPPTYPE_SUODING, 0, {});
}
