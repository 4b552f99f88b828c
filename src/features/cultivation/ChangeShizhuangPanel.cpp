#include "config/csvmanager.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/cultivation/cultivation.h"
#include "net/LogicModel.h"
#include "player/PlayerInfoForSocket.h"
#include "player/records/dress.h"
#include "protocol/welfare.h"
#include "ui/ModelPreviewItemUI.h"
#include "ui/OlderPanel.h"

using namespace GameServerMessage;

namespace {

PlayerInfoForSocket& Player() {
  return *PlayerInfoForSocket::_instance;
}

// The costumes that the player owns: a ring to leaf through, which begins with the usual one.
class ChangeShizhuangPanel final : public OlderPanel<ChangeShizhuangPanel> {
 public:
  void UpdateShow() override {
    ring.clear();
    for (const auto [id, row] : CsvManager::_instance->shizhuangData)
      if (Player().shizhuangItem.contains(id) || id == ShizhuangItem::standard) ring.push_back(id);
    shown = ShizhuangItem::standard;
    for (const int id : ring)
      if (Owned(id).isDressd) shown = id;
    ShowCostume();
  }

  void ShowCostume() {
    const ShizhuangItem item = Owned(shown);
    const ShizhuangData& row = CsvManager::_instance->shizhuangData[shown];
    const ColorMySelf color = item.isActive ? ColorMySelf::Green : ColorMySelf::Dark;
    std::string effect = row.desc;
    std::ranges::replace(effect, '#', '\n');
    activetext.SetText(TextManager::SetColor(item.isActive ? "已激活" : "未激活", color));
    proText.SetText(TextManager::SetColor("激活效果：\n" + effect, color));
    name.SetText(row.name);
    wear.SetText(item.isDressd ? "脱下" : "穿戴");

    const bool hasModel = row.modelName != "0";
    img.SetActive(!hasModel);
    spine.SetActive(hasModel);
    if (hasModel)
      spine->SetModel(&row);
    else
      img.SetPicture("figure " +
                     PlayerInfoForSocket::GetSexIndexPhotoName(shown, Player().sexIndex));
    titleIcon.SetActive(shown != ShizhuangItem::standard && row.titleIcon != "0");
    titleIcon.SetPicture(row.titleIcon);
  }

 private:
  // The usual one needs no activation.
  static ShizhuangItem Owned(int id) {
    const auto owned = Player().shizhuangItem.find(id);
    if (owned != Player().shizhuangItem.end()) return *owned->second;
    return {.id = id, .isActive = id == ShizhuangItem::standard};
  }

  void Turn(size_t steps) {
    const size_t at = std::ranges::find(ring, shown) - ring.begin();
    shown = ring.at((at + steps) % ring.size());
    ShowCostume();
  }
  void OnRandBtnClick() { Turn(1); }
  void OnLeftBtnClick() { Turn(ring.size() - 1); }

  void OnJihuoBtnClick() {
    if (Owned(shown).isActive) return MessageManger::Show("时装已经激活，无需重复激活");
    const int item = CsvManager::_instance->shizhuangData[shown].inventoryID;
    if (Player().ComputeInventoryNum(item, &Player().daojuItemList) < 1)
      return MessageManger::Show("道具不足，无法激活");
    LogicModel::Instance->CTosShiZhuangOp(shown, VQDRESSOPTYPE_ACTIVE);
  }
  void OnEquipBtnClick() {
    const ShizhuangItem item = Owned(shown);
    if (!item.isActive) return MessageManger::Show("时装尚未激活，无法穿戴");
    LogicModel::Instance->CTosShiZhuangOp(
        shown, item.isDressd ? VQDRESSOPTYPE_DRESSOFF : VQDRESSOPTYPE_DRESSON);
  }

  Label name{this, "name"};
  Label activetext{this, "infoBg/Text"};
  Label proText{this, "Text"};
  Image img{this, "pifuImg"};
  Nested<ModelPreviewItemUI> spine{this, "spine"};
  Image titleIcon{this, "title/titleIcon"};
  Button leftBtn{this, "leftBtn", &ChangeShizhuangPanel::OnLeftBtnClick, "上一件"};
  Button randomBtn{this, "randomBtn", &ChangeShizhuangPanel::OnRandBtnClick, "下一件"};
  Button chuandaiBtn{this, "chuandaiBtn", &ChangeShizhuangPanel::OnEquipBtnClick};
  Label wear{this, "chuandaiBtn/Text"};
  Button jihuoBtn{this, "jihuoBtn", &ChangeShizhuangPanel::OnJihuoBtnClick, "激活"};
  Button closeBtn{this, "closeBtn", &ChangeShizhuangPanel::Hide, "返回"};

  std::vector<int> ring;
  int shown = ShizhuangItem::standard;
};

}  // namespace

void LogicModel::STocShiZhuangOp(const TocShiZhuangOp& reply) {
  const ShizhuangData* row = CsvManager::_instance->shizhuangData.Find(reply.id);
  const std::string name = row ? row->name : "";
  if (!reply.bSuccess) return MessageManger::Show("时装操作错误：" + name);
  const Ref<ChangeShizhuangPanel>& panel = ChangeShizhuangPanel::_instance;
  switch (reply.opType) {
    case VQDRESSOPTYPE_ACTIVE:
      MessageManger::Show(name + " 激活成功");
      break;
    case VQDRESSOPTYPE_DRESSON:
      MessageManger::Show("时装穿戴成功");
      break;
    case VQDRESSOPTYPE_DRESSOFF:
      MessageManger::Show("取消时装穿戴");
      if (panel) panel->UpdateShow();
      return;
    case VQDRESSOPTYPE_UNACTIVE:
      MessageManger::Show("时装 " + name + " 已到期，失效");
      break;
  }
  if (panel) panel->ShowCostume();
}

void RegisterCostumes() {
  MyLauncher::Add<ChangeShizhuangPanel>("ChangeShizhuangPanel", "时装");
}
