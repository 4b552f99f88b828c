/*
 * Lets the player leaf through his costumes and asks the server to activate one, put it on or take
 * it off. The id in `shown` links everything: leafing changes it, the display is drawn from it,
 * and the buttons send it. A click changes no costume record here; the server's answer arrives in
 * LogicModel::STocShiZhuangOp, which reports it and can move the panel back to the worn costume.
 */
#include "config/columns.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/cultivation/Portrait.h"
#include "features/cultivation/cultivation.h"
#include "player/records/dress.h"
#include "protocol/welfare.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"
#include "ui/uses.h"

using namespace GameServerMessage;

namespace {

// The panel where the player activates costumes, which give him attributes, and puts them on.
class ChangeShizhuangPanel final : public SinglePanel<ChangeShizhuangPanel> {
 public:
  void Show() override {
    ChooseWorn();
    SinglePanel::Show();
  }
  // Shows what the player wears now, unless he is already looking at another costume.
  void OnTakenOff(int id) {
    if (shown == id) ChooseWorn();
  }
  // Shows the chosen costume (时装), its bonuses, and whether the player has unlocked it.
  void UpdateShow() override {
    const ShizhuangItem item = Owned(shown);
    const ShizhuangData& row = Tables().shizhuangData[shown];
    const ColorMySelf color = item.isActive ? ColorMySelf::Green : ColorMySelf::Dark;
    activetext.SetText(TextManager::SetColor(item.isActive ? "已激活" : "未激活", color));
    proText.SetText(TextManager::SetColor("激活效果：\n" + config::Lines(row.desc), color));
    name.SetText(row.name);
    chuandaiBtn.SetText(item.isDressd ? "脱下" : "穿戴");
    moon.SetPicture("framed " + Portrait::TerraceOf(Player().jingjieLevel));
    portrait->Show(shown, Player().sexIndex);
  }

 private:
  // Falls back to the standard costume if no record is marked as worn. It only sets the field and
  // leaves the drawing to a later UpdateShow.
  void ChooseWorn() {
    shown = ShizhuangItem::standard;
    for (const auto& [id, costume] : Player().shizhuangItem)
      if (costume->isDressd) shown = id;
  }
  // Every player has the standard costume, even if the server hasn't sent it.
  static ShizhuangItem Owned(int id) {
    // A costume without a record gets a made-up one, active only for the standard id, so callers
    // needn't handle a missing entry.
    const auto owned = Player().shizhuangItem.find(id);
    if (owned != Player().shizhuangItem.end()) return *owned->second;
    return {.id = id, .isActive = id == ShizhuangItem::standard};
  }
  void OnCreate() override { UpdateOn({PlayerChange::Title}); }

  // Keeps the table's order, which is the order of leafing. A costume with a record is included
  // even if it isn't active yet, so that the player can activate it here.
  static std::vector<int> Wardrobe() {
    std::vector<int> ring;
    for (const auto [id, row] : Tables().shizhuangData)
      if (Player().shizhuangItem.contains(id) || id == ShizhuangItem::standard) ring.push_back(id);
    return ring;
  }
  void Turn(int steps) {
    const std::vector<int> ring = Wardrobe();
    const auto at = std::ranges::find(ring, shown) - ring.begin();
    // Adding the size keeps a step back from going below zero: with 3 costumes, -1 from position 0
    // gives (0 - 1 + 3) % 3 = 2, the last one. If `shown` has left the ring, `at` equals the size,
    // which counts like position 0.
    shown = ring.at((at + steps + ring.size()) % ring.size());
    // Leafing changes no player data, so the panel must redraw itself.
    UpdateShow();
  }
  static std::string WhyNoOther() { return Wardrobe().size() < 2 ? "尚无别的时装" : ""; }

  std::string WhyNoActivation() const {
    // Tested before the item count, so that a player who has used up his item doesn't read that he
    // lacks one.
    if (Owned(shown).isActive) return "时装已经激活，无需重复激活";
    const int item = Tables().shizhuangData[shown].inventoryID;
    return Player().ComputeInventoryNum(item, &Player().daojuItemList) < 1 ? "道具不足，无法激活"
                                                                           : "";
  }
  void OnEquipBtnClick() {
    // Reads the same flag as the button's caption in UpdateShow; the two must agree.
    Model().CTosShiZhuangOp(shown,
                            Owned(shown).isDressd ? VQDRESSOPTYPE_DRESSOFF : VQDRESSOPTYPE_DRESSON);
  }

  Label name{this, "name"};
  Label activetext{this, "infoBg/Text"};
  Label proText{this, "Text"};
  Image moon{this, "moon"};  // the place where he stands
  Nested<Portrait> portrait{this, "place/portrait"};
  Button leftBtn{this, "leftBtn", [this] { Turn(-1); }, "上一件", WhyNoOther};
  Button randomBtn{this, "randomBtn", [this] { Turn(1); }, "下一件", WhyNoOther};
  Button chuandaiBtn{this, "chuandaiBtn", &ChangeShizhuangPanel::OnEquipBtnClick, "穿戴",
                     [this] { return Owned(shown).isActive ? "" : "时装尚未激活，无法穿戴"; }};
  Button jihuoBtn{this, "jihuoBtn",
                  [this] { Model().CTosShiZhuangOp(shown, VQDRESSOPTYPE_ACTIVE); }, "激活",
                  &ChangeShizhuangPanel::WhyNoActivation};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  int shown = ShizhuangItem::standard;
};

}  // namespace

// A costume (时装) has been unlocked, put on or taken off, or its time is over.
void LogicModel::STocShiZhuangOp(const TocShiZhuangOp& reply) {
  const ShizhuangData* row = Tables().shizhuangData.Find(reply.id);
  const std::string name = row ? row->name : "";
  if (!reply.bSuccess) return MessageManger::Show("时装操作错误：" + name);
  switch (reply.opType) {
    case VQDRESSOPTYPE_ACTIVE:
      return MessageManger::Show(name + " 激活成功");
    case VQDRESSOPTYPE_DRESSON:
      return MessageManger::Show("时装穿戴成功");
    case VQDRESSOPTYPE_DRESSOFF:
      // The panel may not exist when the answer comes; the message appears anyway.
      if (const auto& panel = ChangeShizhuangPanel::_instance) panel->OnTakenOff(reply.id);
      return MessageManger::Show("取消时装穿戴");
    case VQDRESSOPTYPE_UNACTIVE:
      return MessageManger::Show("时装 " + name + " 已到期，失效");
  }
}

void RegisterCostumes() {
  MyLauncher::Add<ChangeShizhuangPanel>("ChangeShizhuangPanel", "时装");
  // Reports the use as done without looking at the answer, which STocShiZhuangOp handles.
  OnItemUse(InfoType::Shizhuang, [](const auto& it) {
    Model().CTosShiZhuangOp(ValueOf(*it->invetory), VQDRESSOPTYPE_ACTIVE);
    return ItemUsed::Done;
  });
}
