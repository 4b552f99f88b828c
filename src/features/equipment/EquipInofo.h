#pragma once

#include "ui/ItemIcon.h"
#include "ui/OlderPanel.h"

class CharacterData;

// The sheet of one piece of equipment, with all that can be done with it.
class EquipInofo final : public OlderPanel<EquipInofo> {
 public:
  using OlderPanel::Show;
  // One of the bag, or one that a character wears.
  void Show(const Shared<InventoryItem>& piece, const Shared<CharacterData>& wearer = {});
  void UpdateShow() override;

 private:
  struct Bench;

  void OnCreate() override;
  void Refresh();
  Shared<InventoryItem> Find() const;
  int WearerIndex() const;
  void AskBinding(const std::string& title, const std::string& text, std::function<void()> action);
  void OpenBench(const Bench& bench);
  void OnPutonBtnClick();
  void PutOn(const InventoryItem& piece);
  void OnTakeoffBtnClick();
  void OnSellBtnClick();
  void OnFenjieBtnClick();
  void OnSuodingChange();

  static const Bench strong, qianming, xilian, chuancheng, xianlian;

  Button backBtn{this, "backBtn", &EquipInofo::Hide};
  ItemIcon equipIcon{this, "equipIcon"};
  Label equipNameText{this, "equipNameText"};
  Label lvText{this, "facts/lvText"};
  Label buweiText{this, "facts/buweiText"};
  Label powerText{this, "facts/powerText"};
  Label bindText{this, "facts/bindText"};
  Label strongText{this, "facts/strongText"};
  Label baoshiText{this, "facts/baoshiText"};
  Label sellText{this, "facts/sellText"};
  Group info{this, "info"};
  Label basedescText{this, "info/basedescText"};
  Label proText{this, "info/proText"};
  Toggle suodingToggle{this, "suodingToggle", &EquipInofo::OnSuodingChange, "未锁定"};
  Button putonBtn{this, "btnList/putonBtn", &EquipInofo::OnPutonBtnClick, "装备"};
  Button takeoffBtn{this, "btnList/takeoffBtn", &EquipInofo::OnTakeoffBtnClick, "卸下"};
  Button strongBtn{this, "btnList/strongBtn", [this] { OpenBench(strong); }, "锻造"};
  Button qianmingBtn{this, "btnList/qianmingBtn", [this] { OpenBench(qianming); }, "签名"};
  Button xilianBtn{this, "btnList/xilianBtn", [this] { OpenBench(xilian); }, "镶嵌"};
  Button chuanchengBtn{this, "btnList/chuanchengBtn", [this] { OpenBench(chuancheng); }, "传承"};
  Button xianlianBtn{this, "btnList/xianlianBtn", [this] { OpenBench(xianlian); }, "仙炼"};
  Button fenjieBtn{this, "btnList/fenjieBtn", &EquipInofo::OnFenjieBtnClick, "分解"};
  Button selloutBtn{this, "btnList/selloutBtn", &EquipInofo::OnSellBtnClick, "出售"};

  Shared<InventoryItem> it;
  Shared<CharacterData> character;  // who wears it; none for a piece of the bag
};
