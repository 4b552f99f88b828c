#include "config/character.h"
#include "config/equipmentrows.h"
#include "config/item.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/realm/JingJieTaskItemUI.h"
#include "features/realm/realm.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "protocol/partner.h"
#include "rules/partnerrebirth.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/Rows.h"
#include "ui/screen.h"

namespace {

// The tab with the hero's level and the tasks before his rebirth.
class CharacterZhuanShengInfo01 final : public Component {
 public:
  void Show() {
    if (!Player().character01) return;
    const CharacterData& hero = *Player().character01;
    const UpGradeData* row = Tables().upGradeData.Find(hero.lv);
    Text_basedescText.SetText("等级：{}\n转生：{}转\n升级经验：{}/{}\n世界等级：{}级", hero.lv,
                              hero.zhuanshengLv, hero.exp, row ? row->upExp : 0,
                              Player().worldLevel);
    Image_equipIcon.SetPicture("head " + Player().GetPlayerIconName());
    Text_proText.SetText("转生等级+1、转生点数+1");
    Text_zhuanshengPoint01.SetText("（转生点数：{}）", hero.zhuanshengPoint);
    const std::string wait = ToolManager::GetTimeExpireStr(Player().lastZhuanShengTime);
    Text_lengqueTime.SetText(wait.empty() ? "" : "下次转生等待时间：" + wait);
    const ZhuanshengData* rebirth = Tables().zhuanshengData.Find(hero.zhuanshengLv);
    const auto own = rebirth ? OwnTasks(rebirth->taskIDs) : std::vector<Shared<TaskItem>>{};
    tasks.Fill(own, &JingJieTaskItemUI::SetInfo);
  }

 private:
  Image Image_equipIcon{this, "InventoryIcon/#equipIcon"};
  Label Text_basedescText{this, "#basedescText"};
  Label Text_zhuanshengPoint01{this, "#basedescText/#zhuanshengPoint01"};
  Label Text_proText{this, "proInfo/#proText"};
  Label Text_lengqueTime{this, "conditionInfo/ListBg/#lengqueTime"};
  Rows<JingJieTaskItemUI> tasks{this, "conditionInfo/ListBg/list"};
};

// Shows what a rebirth would bring the player's own hero. The game doesn't offer it yet.
class CharacterZhuanShengPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Tasks, PlayerChange::Title}); }
  void OnShow(Any, Any, Args) override {
    menuBtnList.Choose(Rebirth);
    ShowPage();
  }
  void OnUpdateShow(Any, Args) override { info01->Show(); }
  void ShowPage() {
    const int tab = menuBtnList.Chosen();
    info01.SetActive(tab == Rebirth);
    info03.SetActive(tab == Points);
    info02.SetActive(tab == Rules);
    if (tab == Rebirth) info01->Show();
  }

  enum Tab { Rebirth, Points, Rules };
  Choice menuBtnList{this,
                     {{"menu/menuBtnList/btn1", "转生"},
                      {"menu/menuBtnList/btn2", "点数"},
                      {"menu/menuBtnList/btn3", "说明"}},
                     &CharacterZhuanShengPanel::ShowPage};
  Nested<CharacterZhuanShengInfo01> info01{this, "CharacterZhuanShengInfo01"};
  Group info02{this, "info02"};
  Group info03{this, "info03"};
  Button Button_backBtn{this, "Bg/#backBtn", [this] { Hide(); }};
};

// The dialog where the player uses a card to complete a partner's rebirth at once.
class KuaiSuZhuanShengPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::Tasks, PlayerChange::Bag}); }
  void OnShow(Any param1, Any, Args args) override {
    character = Param<Shared<CharacterData>>(param1);
    OnUpdateShow({}, args);
  }

  // Returns the tasks for the partner's rebirth, including those that are done.
  std::vector<Shared<TaskItem>> AllTasks() const {
    return OwnTasks(RebirthTasks(character->id, character->zhuanshengLv));
  }

  // Shows the tasks for the partner's rebirth, and the card that completes it without them.
  void OnUpdateShow(Any, Args) override {
    if (!character) return;
    // Closes the page after the rebirth. The server's reply does the same, but can get lost.
    if (Player().GetZhuanshengCharacterId() != character->id) return BaseUI::Hide();
    const int reborn = character->zhuanshengLv;
    // Only partners who have ascended to the immortal world can be reborn more than once.
    const bool hasTasks =
        reborn == 0 || (reborn < PartnerRebirth::last && character->feishengFlag == 1);
    const auto listed = hasTasks ? AllTasks() : std::vector<Shared<TaskItem>>{};
    tasks.Fill(listed, &JingJieTaskItemUI::SetInfo);
    const Inventory& card = Tables().inventory[Card()];
    Text_cost.SetText("消耗：{}（当前拥有：{}）",
                      TextManager::SetQualityColor(card.name + "x1", card.quality),
                      Player().ComputeInventoryNum(card.id));
    Text_name01.SetText(character->name + (reborn > 0 ? fmt::format("{}转", reborn) : ""));
    Text_name02.SetText("{}{}转", character->name, reborn + 1);
  }

  // Returns the item that completes the next rebirth, or the first one if none is left.
  int Card() const {
    const int reborn = character->zhuanshengLv;
    return PartnerRebirth::CardFor(reborn < PartnerRebirth::last ? reborn : 0);
  }
  std::string WhyNoUseOfCard() const {
    if (!character) return "请先选择道侣";
    if (std::ranges::all_of(AllTasks(), [](const auto& item) { return item->PanduanWancheng(); }))
      return "任务已全部完成，不需要使用快捷转生卡";
    return Cost().Item(Card(), 1).Lack();
  }

  Shared<CharacterData> character;  // the partner

  Label Text_name01{this, "Info/Image01/#name01"};
  Label Text_name02{this, "Info/Image02/#name02"};
  Rows<JingJieTaskItemUI> tasks{this, "list"};
  Label Text_cost{this, "#cost"};
  Button Button_sureBtn{this, "#sureBtn",
                        [] { Model().CTosDaoLvFinishZhuanSheng(RebirthBy::Card).ShowMask(); },
                        "转生", &KuaiSuZhuanShengPanel::WhyNoUseOfCard};
  Button Button_backBtn{this, "Bg/#backBtn", [this] { Hide(); }};
};

}  // namespace

// A partner was reborn, either by a card or because the player has done all tasks.
void LogicModel::STocDaoLvFinishZhuanSheng(const TocDaoLvFinishZhuanSheng& reply) {
  if (!reply.bSuccess) return;
  const bool isByCard = reply.extraType == RebirthBy::Card;
  MessageManger::Show(isByCard ? "快捷转生成功！" : "转生成功！");
  MyUiManger::CloseBtnClick(isByCard ? "KuaiSuZhuanShengPanel" : "ZhuanShengPanel");
}

void RegisterRebirth() {
  MyLauncher::Add<CharacterZhuanShengPanel>("CharacterZhuanShengPanel", "转生");
  MyLauncher::Add<KuaiSuZhuanShengPanel>("KuaiSuZhuanShengPanel", "快捷转生");
}
