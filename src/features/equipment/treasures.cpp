/*
 * Provides the details sheets of treasures and of their parts. A shared base class locks the item,
 * leaves for the page where it is changed and asks before it is taken apart, while the two sheets
 * supply texts and buttons. Taking apart goes in stages: AskFenJie opens a question and hides the
 * sheet, and the server's later reply reaches OnTakenApart, which lists the gains.
 * RegisterTreasureSheets connects the sheets and that handler to the rest of the program.
 */
#include "features/treasures/treasures.h"

#include "config/cultivationrows.h"
#include "config/magicweapon.h"
#include "core/TextManager.h"
#include "features/benches/benches.h"
#include "features/equipment/PieceSheet.h"
#include "features/equipment/equipment.h"
#include "features/treasures/TreasureBench.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/OwnedPiece.h"
#include "player/decompose.h"
#include "player/itemtexts.h"
#include "protocol/bag.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

std::string Need(const std::string& what, bool isMet) {
  return isMet ? what : TextManager::SetRedColor(what);
}

// What the sheets of treasures and of their parts have in common.
class TreasureSheet : public PieceSheet {
 protected:
  void Lock() override {
    Model().CTosMagicWeaponOp(WearerIndex(), *it, VQMAGICWEAPONOPTYPE_SUODING, {});
  }
  // The page where it is changed brings the sheet back.
  void GoTo(const char* bench) {
    // Item and wearer are copied before Hide, so the page gets them whatever hiding does to the
    // sheet's own fields.
    const OwnedPiece piece{it, character};
    Hide();
    OpenTreasureBench(bench, piece);
  }
  // A set `character` means that the item is worn; then only a message appears and the sheet stays
  // open. Otherwise the question carries the item along, since the sheet is hidden before the
  // player answers. `methodName` is the key of the action that runs on OK, so it must match the
  // one given to SureDialoguePanel::AddAction.
  void AskFenJie(const std::string& title, const std::string& what, const std::string& methodName) {
    if (character) return MessageManger::Show("请卸下后再进行分解操作");
    SureDialoguePanel::Show(title,
                            fmt::format("确认要分解该{}吗？分解后，可找不回哦，道友谨慎啊！", what),
                            methodName, {.it = it});
    Hide();
  }
};

class FabaoInfo final : public OlderPanel<FabaoInfo, TreasureSheet> {
 private:
  Texts Describe() const override;

  Button juqiBtn{this, "btnList/juqiBtn", [this] { GoTo("FabaoJuqiPanel"); }, "聚气"};
  Button guanmoBtn{this, "btnList/guanmoBtn", [this] { GoTo("FabaoGuanmoPanel"); }, "灌魔"};
  Button xuelianBtn{this, "btnList/xuelianBtn", [this] { GoTo("FabaoXuelianPanel"); }, "血炼"};
  Button chuanchengBtn{this, "btnList/chuanchengBtn", [this] { GoTo("FaBaoChuanChengPanel"); },
                       "传承"};
  Button fenjieBtn{this, "btnList/fenjieBtn",
                   [this] { AskFenJie("法宝分解", "法宝", "fabaofenjie"); }, "分解"};
};

// Needs an item whose magicWeaponItem is set. The wearer may be nullptr, which is passed on to the
// property texts as it is.
PieceSheet::Texts FabaoInfo::Describe() const {
  constexpr std::string_view qualities[] = {"垃圾", "宝器", "仙品", "神品", "天品"};
  const MagicWeaopnItem& treasure = *it->magicWeaponItem;
  const MagicWeapon& row = *treasure.magicWeapon;
  // A realm that isn't in the table reads 无, but its number is still compared with the player's
  // realm.
  const JingJieData* realm = Tables().jingJieData.Find(row.requiredJingejieLv);
  const int quality = row.quality, direction = treasure.xiangxingIndex;

  std::string growth = "未知";
  // Directions count from 1 and property names from 0, so direction 1 shows 攻击. Below 1 the text
  // stays 未知.
  if (direction >= 1)
    growth = TextManager::SetColor(PropertyName(size_t(direction) - 1), ColorMySelf::Orange);
  Texts texts{
      TreasureName(*it),
      {"法宝主人：" + treasure.playerName, TextManager::SetBindText(*it),
       fmt::format("法宝等级：{}", treasure.lv), fmt::format("当前成长度：{}", treasure.exp),
       Need(fmt::format("等级要求：{}", row.requiredLv),
            Player().character01->lv >= row.requiredLv),
       Need("境界要求：" + (realm ? realm->name : "无"),
            Player().jingjieLevel >= row.requiredJingejieLv),
       "血炼方向：" + growth, fmt::format("售价：{}", it->invetory->salePrice)},
      ToolManager::GetFabaoProDescText(*it, character.get())};
  // Only qualities 1 to 5 have a name; for others the facts end with the price.
  if (quality >= 1 && quality <= std::ssize(qualities))
    texts.facts.push_back(fmt::format("法宝品质：{}", qualities[quality - 1]));
  return texts;
}

// An auxiliary part, or a secret manual.
class FabaoPartInfo final : public OlderPanel<FabaoPartInfo, TreasureSheet> {
 private:
  Texts Describe() const override;
  // A worn part can't be sold from here, so the button shows only without a wearer.
  void ShowKeys() override { selloutBtn.SetActive(!character); }
  void OnFukeBtnClick();

  // Hides the base class's GoTo, because these pages are opened with OpenBench instead of
  // OpenTreasureBench.
  void GoTo(const char* bench) {
    const OwnedPiece piece{it, character};
    Hide();
    OpenBench(bench, piece);
  }

  Button strongBtn{this, "btnList/strongBtn", [this] { GoTo("EquipStongPanel"); }, "淬炼"};
  Button fukeBtn{this, "btnList/fukeBtn", &FabaoPartInfo::OnFukeBtnClick, "复刻"};
  Button chuanchengBtn{this, "btnList/chuanchengBtn", [this] { GoTo("EquipChuanChengBg"); },
                       "传承"};
  Button fenjieBtn{this, "btnList/fenjieBtn",
                   [this] { AskFenJie("配件分解", "法宝配件", "peiJianfenjie"); }, "分解"};
  Button selloutBtn{this, "btnList/selloutBtn", [this] { AskSelling(); }, "卖出"};
};

PieceSheet::Texts FabaoPartInfo::Describe() const {
  const MagicWeaponPart& part = *it->magicWeaponPartItem->magicweaponPart;
  std::string name = it->invetory->name;
  if (it->strengthLevel >= 1)
    name = TextManager::SetQualityColor(fmt::format("{}（淬炼+{}）", name, it->strengthLevel), 3);
  return {name,
          {part.pos == 1 ? "法宝辅件" : "法宝秘笈", TextManager::SetBindText(*it),
           Need(fmt::format("等级要求：{}", part.requiredLv),
                Player().character01->lv >= part.requiredLv),
           fmt::format("售价：{}", it->invetory->salePrice)},
          ToolManager::GetMagicWeaponProDescText(*it, character.get())};
}

// Level 19 is refused with a message and leaves the sheet open; level 20 passes. The base class is
// named explicitly because FuKePanel is opened with OpenTreasureBench, which this class's own GoTo
// doesn't use.
void FabaoPartInfo::OnFukeBtnClick() {
  if (it->strengthLevel <= 19) return MessageManger::Show("装备淬炼等级小于20级");
  TreasureSheet::GoTo("FuKePanel");
}

// params[0] is the inventory table id of the item taken apart. The gains aren't read from the
// reply but worked out from the tables for one such item. A reply without params shows nothing.
void OnTakenApart(const TocMagicWeaponOp& reply) {
  if (reply.params.empty()) return;
  MessageManger::Show("分解成功");
  for (const auto& [id, count] : GetFenJieGain(Tables().inventory[reply.params[0]], 1).items)
    MessageManger::Show(fmt::format("获得 {}x{}", Tables().inventory[id].name, count));
}

}  // namespace

void RegisterTreasureSheets() {
  MyLauncher::Add<FabaoInfo>("FabaoInfoBg").LooksLike("EquipInofo");
  MyLauncher::Add<FabaoPartInfo>("FabaoPartInfoBg").LooksLike("EquipInofo");
  // Both operations share one handler, as it needs only the id to find the gains.
  Answers<TocMagicWeaponOp>::On({VQMAGICWEAPONOPTYPE_FENJIE, VQMAGICWEAPONOPTYPE_PEIJIANFENJIE},
                                OnTakenApart);
}
