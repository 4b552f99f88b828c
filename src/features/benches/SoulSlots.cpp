#include "features/benches/SoulSlots.h"

#include <algorithm>

#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/equipment/LingPoPanel.h"
#include "features/equipment/equipment.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "ui/screen.h"

namespace {

const Inventory* SoulRow(int id) {
  return id > 0 ? Tables().inventory.Find(id) : nullptr;
}

// Equipment can hold souls only after a blood sacrifice (血祭).
bool HadBloodSacrifice(const InventoryItem& equipment) {
  return equipment.xueJiFlag >= 1;
}
constexpr const char* needsBloodSacrifice = "装备尚未血祭，无法镶嵌灵魄";

}  // namespace

// The souls in xueJiArr aren't sorted by their elements, so this searches all of them.
const Inventory* SoulAt(const InventoryItem& piece, size_t element) {
  for (const int id : piece.xueJiArr)
    if (const Inventory* soul = SoulRow(id); soul && soul->param2 == static_cast<int>(element))
      return soul;
  return nullptr;
}

// Shows the places for souls, one for each element, and the spirit (灵气) that the souls use up.
void SoulSlots::Show(const OwnedPiece& shown) {
  piece = shown;
  equipment = piece.Find();
  const std::vector elements{0, 1, 2, 3, 4};  // metal, wood, water, fire and earth
  cells.Fill(elements, [this](BenchCell& cell, int element) { ShowCell(cell, element); });
  const int spirit = equipment ? equipment->GetLingQiZhi() : 0;
  spiritText.SetText("灵气上限：{}　剩余灵气值：{}", spirit, LeftSpirit());
  if (chosen && !Player().baoshiItemList.contains(chosen->index)) chosen = {};
  ShowBox();
}

// Shows the equipment's soul for this element, or the element's name if there is none.
void SoulSlots::ShowCell(BenchCell& cell, int element) const {
  const Inventory* soul = equipment ? SoulAt(*equipment, static_cast<size_t>(element)) : nullptr;
  if (!soul) {
    cell.Icon().Clear("灵魄");
    return cell.Set(TextManager::SetColor(ElementName(element), ColorMySelf::Dark));
  }
  // The frame's colour shows the equipment's quality, and the name's colour the soul's quality.
  cell.Icon().SetItem(ElementName(element), equipment->invetory->quality);
  // All names here end with 灵魄 (soul), so the cell shows them without it.
  const std::string name = soul->name.substr(0, soul->name.rfind("灵魄"));
  cell.Set(TextManager::SetQualityColor(name, soul->quality));
}

// Shows the soul that the player has chosen, but not put into the equipment yet.
void SoulSlots::ShowBox() const {
  if (!chosen) {
    boxIcon.Clear("灵魄");
    return boxText.SetText(TextManager::SetColor("点此放入灵魄", ColorMySelf::Dark));
  }
  const Inventory& soul = *chosen->invetory;
  // The frame's colour shows the equipment's quality, and the name's colour the soul's quality.
  const int frameQuality = equipment ? equipment->invetory->quality : soul.quality;
  boxIcon.SetItem(ElementName(/*element=*/soul.param2), frameQuality);
  boxText.SetText(TextManager::SetQualityColor(soul.name, soul.quality) +
                  fmt::format("　灵气：{}", soul.baseLingQi));
}

int SoulSlots::LeftSpirit() const {
  if (!equipment) return 0;
  int left = equipment->GetLingQiZhi();
  for (const int id : equipment->xueJiArr)
    if (const Inventory* soul = SoulRow(id)) left -= soul->baseLingQi;
  return left;
}

// Takes the soul out of the tapped cell. If the cell is empty, opens a list of the souls that fit.
void SoulSlots::OnCellClick(int element) {
  if (!equipment) return MessageManger::Show("请先选择一件装备");
  if (!HadBloodSacrifice(*equipment)) return MessageManger::Show(needsBloodSacrifice);
  if (const Inventory* soul = SoulAt(*equipment, element)) {
    Model().CTosSpecialEquipOp(piece.WearerIndex(), *equipment, GearOp::TakeSoul, {soul->id});
    return;
  }
  const auto fits = [element](const Inventory& kind) {
    return IsSoul(kind) && kind.param2 == element;
  };
  const auto setIn = [this](const Shared<InventoryItem>& soul) {
    Choose(soul);
    SetIn();
  };
  LingPoPanel::Show("灵魄", fits, {this, setIn});
}

void SoulSlots::OnBoxClick() {
  if (!equipment) return MessageManger::Show("请先选择装备！");
  if (!HadBloodSacrifice(*equipment)) return MessageManger::Show(needsBloodSacrifice);
  LingPoPanel::Show("灵魄", IsSoul, {this, &SoulSlots::Choose});
}

void SoulSlots::Choose(const Shared<InventoryItem>& soul) {
  chosen = soul;
  Show(piece);
}

// Equipment can hold one soul for each element, as long as its spirit (灵气) is enough for them.
std::string SoulSlots::WhyNotSettable() const {
  if (!equipment) return "请先选择装备！";
  if (!HadBloodSacrifice(*equipment)) return needsBloodSacrifice;
  if (!chosen) return "请先放入灵魄";
  const Inventory& soul = *chosen->invetory;
  const int element = soul.param2;
  if (SoulAt(*equipment, element)) return "已镶嵌同类型道具";
  return LeftSpirit() < soul.baseLingQi ? "当前灵气值不足" : "";
}

void SoulSlots::SetIn() {
  if (const std::string why = WhyNotSettable(); !why.empty()) return MessageManger::Show(why);
  AskBinding(*equipment, "灵魄镶嵌", "灵魄镶嵌，会导致未绑定装备绑定，是否继续操作？",
             {this, &SoulSlots::Send});
}

void SoulSlots::Send() {
  if (!WhyNotSettable().empty()) return;
  const Inventory& soul = *chosen->invetory;
  Model().CTosSpecialEquipOp(piece.WearerIndex(), *equipment, GearOp::SetSoul,
                             {soul.param2, soul.id});
  Choose({});
}
