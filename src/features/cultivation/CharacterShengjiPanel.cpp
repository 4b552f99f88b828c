#include "config/counted.h"
#include "config/cultivationrows.h"
#include "config/equipmentrows.h"
#include "core/MessageManger.h"
#include "features/cultivation/cultivation.h"
#include "features/realm/JingJiePanel.h"
#include "player/CharacterData.h"
#include "protocol/ids.h"
#include "protocol/task.h"
#include "rules/levels.h"
#include "ui/PagesAbove.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"
#include "ui/shared.h"

using namespace GameServerMessage;
using namespace QuorinProto;

namespace {

// The panel where the player levels up, or lets this happen automatically.
class CharacterShengjiPanel final : public SinglePanel<CharacterShengjiPanel> {
 public:
  void Show() override {
    toggle.Set(Player().isAotoUpgrade);
    SinglePanel::Show();
  }
  void Hide() override {
    if (Player().character01 && Character().lv >= firstLevelByHand)
      Model().CTosSetMainCharAutoLevelUp(toggle.IsOn()).InBackground();
    SinglePanel::Hide();
  }
  void UpdateShow() override;

 private:
  static const CharacterData& Character() { return *Player().character01; }
  void OnCreate() override { UpdateOn({PlayerChange::Title}); }
  static std::string WhyNot();
  void OnZhuanShengBtnClick() {
    Hide();
    PagesAbove::Open("CharacterZhuanShengPanel");
  }

  Image photoIcon{this, "Info/InventoryIcon/equipIcon"};
  Label nameText{this, "Info/inventoryName"};
  Label basedText{this, "Info/basedescText"};
  Label zhuanshengValue{this, "Info/basedescText/zhuanshengValue"};
  Button zhuanshengBtn{this, "Info/basedescText/zhuanshengValue/zhuanshengBtn",
                       &CharacterShengjiPanel::OnZhuanShengBtnClick, "转生"};
  Toggle toggle{this, "Info/toggle01",
                [](bool check) { PlayerInfoForSocket::_instance->isAotoUpgrade = check; },
                "自动升级"};
  Label toggleTips{this, "Info/tips"};
  Button shengjiBtn{this, "Info/shengjiBtn",
                    [] {
                      if (!Model().Awaits<TosOPLevelUP>())
                        Model().CTosOPLevelUP(VQPROPTYPE_MAINCHARLEVEL);
                    },
                    "升级", WhyNot};
  Button backBtn{this, "Bg/backBtn", [this] { Hide(); }};
};

// Shows the hero's level. From a certain level on, the player can choose to raise it by hand.
void CharacterShengjiPanel::UpdateShow() {
  const PlayerInfoForSocket& player = Player();
  if (!player.character01) return;
  const CharacterData& character = Character();
  const UpGradeData* row = Tables().upGradeData.Find(character.lv);
  const bool isByHand = character.lv >= firstLevelByHand;
  toggle.SetActive(isByHand);
  toggleTips.SetText(isByHand ? "" : fmt::format("（{}级以后可以设置手动升级）", firstLevelByHand));
  photoIcon.SetPicture("head " + player.GetPlayerIconName());
  nameText.SetText(player.playerName);
  basedText.SetText("等级：{}\n转生：{}转\n升级经验：{}/{}\n世界等级：{}级", character.lv,
                    character.zhuanshengLv, character.exp, row ? row->upExp : 0, player.worldLevel);
  zhuanshengValue.SetText("（转生点数：{}）", character.zhuanshengPoint);
}

std::string CharacterShengjiPanel::WhyNot() {
  if (!Player().character01) return "";
  const UpGradeData* row = Tables().upGradeData.Find(Character().lv);
  if (!row || !Tables().upGradeData.Find(Character().lv + 1)) return "已经达到等级上限";
  return Character().exp < row->upExp ? "经验不足，无法升级" : "";
}

// Returns why the server has refused to raise a level, or an empty text for other errors.
std::string Refusal(int errCode) {
  static const std::map<int, const char*> reasons = {
      {RET_LEVELOP_TASKUNFINISH, "任务未完成，无法突破"},
      {RET_LEVELOP_XIUWEILIMIT, "修为不足，无法突破"},
      {RET_LEVELOP_YUELILIMIT, "阅历不足，无法升级"},
      {RET_LEVELOP_JINGJIEMAXLIMIT, "已经达到境界上限"},
      {RET_LEVELOP_YUELIMAXLIMIT, "已经达到阅历等级上限"}};
  // The server has one code for two things that a player can lack.
  const JingJieData* realm = Tables().jingJieData.Find(Player().jingjieLevel);
  const bool lacksXianYuan =
      realm && Player().character01 && Player().character01->xianYuan < realm->reqXianYuan;
  if (errCode == RET_LEVELOP_XIUWEILIMIT && lacksXianYuan) return "仙元不足，可在洞府仙元池凝聚";
  const auto reason = reasons.find(errCode);
  return reason == reasons.end() ? "" : reason->second;
}

}  // namespace

// The player has reached a new level or a new realm, or the server has refused it.
void LogicModel::STocOPLevelUP(const TocOPLevelUP& reply) {
  if (!reply.bSuccess) {
    if (const std::string why = Refusal(reply.errCode); !why.empty()) MessageManger::Show(why);
    return;
  }
  // The player can gain many levels within seconds, so toasts that still wait are dropped.
  if (reply.type == VQPROPTYPE_LEVEL) DropWaitingNotes();
  // Before some realms, the player must first survive a tribulation: a storm of thunder.
  const bool isThunderNext = reply.type == VQPROPTYPE_JINGJIELV && JingJiePanel::IsDuJiePending();
  MessageManger::Show(isThunderNext ? "火候已足，天劫将至" : "升级成功");
  if (reply.type != VQPROPTYPE_LEVEL) return;
  // The rewards for a new level are in the table row of the level before.
  if (const XiuweiData* row = Tables().xiuweiData.Find(Player().level - 1))
    for (const auto& [id, count] : Counted(row->inventoryIDs, row->inventoryNums))
      MessageManger::ShowAddItem(id, count);
}

void RegisterShengji() {
  MyLauncher::Add<CharacterShengjiPanel>("CharacterShengjiBg", "升级");
}
