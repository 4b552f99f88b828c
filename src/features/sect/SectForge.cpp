// The forge of the sect: nine recipes, seven of which can be made once.

#include "config/magicweapon.h"
#include "core/MessageManger.h"
#include "features/sect/sect.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "protocol/partner.h"
#include "rules/stones.h"
#include "ui/OlderPanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

// What is missing, as the player is told; nothing when it is there.
using Missing = std::string;

Missing Item(int id, int count, const char* toast) {
  return Player().ComputeInventoryNum(id) < count ? toast : "";
}

Missing Coin(int64_t amount) {
  return Player().coin < amount ? "金钱不够，无法打造！" : "";
}

Missing Merit(int amount) {
  return Player().menpaiGongxian < amount ? "门派贡献不足，无法打造！" : "";
}

Missing Treasure(int id, int level) {
  for (const auto& [index, it] : Player().magicWeaponItemList)
    if (it->invetory->id == id && it->magicWeaponItem && it->magicWeaponItem->lv >= level &&
        !it->isSuoding)
      return "";
  return fmt::format("缺少{}级{}法宝", level, Tables().magicWeapon[id].name);
}

// It goes into the fire with all that is in it, so nothing may be. One that will do is enough.
Missing Piece(int id, int level) {
  const std::string& name = Tables().inventory[id].name;
  std::string why = fmt::format("缺少+{}{}", level, name);
  for (const auto& [index, it] : Player().inventoryItemlist) {
    if (it->invetory->id != id || it->strengthLevel < level) continue;
    if (it->isSuoding)
      why = name + "已锁定，需解锁";
    else if (it->specialSkillLv >= 1)
      why = name + "有签名，需传承走";
    else if (IsAnySet(it->holeIDs))
      why = name + "有宝石，需卸下";
    else if (IsAnySet(it->xueJiArr))
      why = name + "有灵魄，需卸下";
    else
      return "";
  }
  return why;
}

Missing Level() {
  constexpr int least = 150;
  const bool isEnough = Player().character01 && Player().character01->lv >= least;
  return isEnough ? "" : "等级未满150，无法打造！";
}

// The stones and spirits that each treasure takes.
Missing TreasureStuff() {
  const Missing stones = Item(201, 10'000, "淬炼宝石不够，无法打造！");
  return stones.empty() ? Item(112, 10, "法宝元魂不够，无法打造！") : stones;
}

struct Recipe {
  int button;
  CmdMenPaiLianQiType type;
  int param;
  const char* text;
  int (*made)();  // none for what can be made again
  std::vector<Missing> (*check)();
  const char* question;  // asked first
};

const Recipe recipes[] = {
    {1, VQMenPaiLianQiType_BTN01, 0, "重铸石，2000个低级淬炼石，1000万金钱可打造。", nullptr,
     [] {
       return std::vector{Item(201, 2000, "低级淬炼石不够，无法打造！"), Coin(10'000'000)};
     },
     "确定消耗2000个低级淬炼石，金钱1000万打造1个重铸石吗？"},
    {2, VQMenPaiLianQiType_BTN02, 0, "天机·重铸石，500个炼魂石，5000万金钱可打造。", nullptr,
     [] {
       return std::vector{Item(211, 500, "炼魂石不够，无法打造！"), Coin(50'000'000)};
     },
     "确定消耗500个炼魂石，金钱5000万打造1个天机·重铸石吗？"},
    {3, VQMenPaiLianQiType_BTN03, 0,
     "乾坤扇，山河扇25级1个，七星剑25级1个，10000个低级淬炼石，法宝元魂10个可打造。",
     [] { return Player().dazaoqiankunshan; },
     [] {
       return std::vector{Treasure(50007, 25), Treasure(50008, 25), TreasureStuff()};
     },
     nullptr},
    {4, VQMenPaiLianQiType_BTN04, 0,
     "真·混沌手镯，150级可打造，需消耗+31真·帝俊手镯x1，乾元金母x10，门派贡献3000点可打造。",
     [] { return Player().dazaozhenshouzhuo; },
     [] {
       return std::vector{Level(), Piece(5036135, 31), Item(402, 10, "乾元金母不足，无法打造！"),
                          Merit(3000)};
     },
     nullptr},
    {5, VQMenPaiLianQiType_BTN05, 0,
     "真·混沌戒指，150级可打造，需消耗+31真·帝俊戒指x1，乾元金母x10，门派贡献3000点可打造。",
     [] { return Player().dazaozhenjiezhi; },
     [] {
       return std::vector{Level(), Piece(5046135, 31), Item(402, 10, "乾元金母不足，无法打造！"),
                          Merit(3000)};
     },
     nullptr},
    {6, VQMenPaiLianQiType_BTN06, 0,
     "真·混沌之剑，150级可打造，需消耗+40真·帝俊之剑x1，混元天晶x240，门派贡献20000点可打造。",
     [] { return Player().dazaozhenwuqi; },
     [] {
       return std::vector{Level(), Piece(5016135, 40), Item(401, 240, "混元天晶不足，无法打造！"),
                          Merit(20'000)};
     },
     nullptr},
    {8, VQMenPaiLianQiType_BTN03, 1,
     "泪痕，彩虹35级1个，阴阳镜35级1个，10000个低级淬炼石，法宝元魂10个可打造。",
     [] { return Player().dazaoleihen; },
     [] {
       return std::vector{Treasure(50010, 35), Treasure(50006, 35), TreasureStuff()};
     },
     nullptr},
    {9, VQMenPaiLianQiType_BTN03, 2,
     "天魔幡，四灵幡35级1个，五行环35级1个，10000个低级淬炼石，法宝元魂10个可打造。",
     [] { return Player().dazaoTianMoPan; },
     [] {
       return std::vector{Treasure(50009, 35), Treasure(50005, 35), TreasureStuff()};
     },
     nullptr},
    {11, VQMenPaiLianQiType_BTN03, 3,
     "斩仙飞刀，轩辕剑40级1个，阴阳镜40级1个，10000个低级淬炼石，法宝元魂10个可打造。",
     [] { return Player().dazaoZhanxianFeiDao; },
     [] {
       return std::vector{Treasure(50015, 40), Treasure(50006, 40), TreasureStuff()};
     },
     nullptr}};

// All recipes, with a key for each.
class MenpaiLianqiGepanel final : public OlderPanel<MenpaiLianqiGepanel> {
 public:
  void UpdateShow() override;

 private:
  void OnCreate() override;
  static std::string Refusal(const Recipe& recipe);  // none when it can be made
  static void Make(const Recipe& recipe);
  void OnAscensionClick();

  std::vector<Button> buttons;
  std::vector<Label> texts;
  Button btn07{this, "list/btn07/btn", &MenpaiLianqiGepanel::OnAscensionClick, "法宝飞升"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

void MenpaiLianqiGepanel::OnCreate() {
  for (const Recipe& recipe : recipes) {
    const std::string row = fmt::format("list/btn{:02}", recipe.button);
    texts.emplace_back(this, row + "/text");
    const auto ask = [&recipe] {
      if (!recipe.question) return Make(recipe);
      SureDialoguePanel::Show("炼器阁", recipe.question, {&Model(), [&recipe] { Make(recipe); }});
    };
    buttons.emplace_back(this, row + "/btn", ask, "打造", [&recipe] { return Refusal(recipe); });
  }
  UpdateOn({PlayerChange::Bag, VQPROPTYPE_DAZAOQIANKUNSHAN, VQPROPTYPE_DAZAOZHENSHOUZHUO,
            VQPROPTYPE_DAZAOZHENJIEZHI, VQPROPTYPE_DAZAOZHENWUQI, PropCouple::dazaoleihen,
            PropCouple::dazaoTianMoPan, PropCouple::dazaoZhanxianFeiDao});
}

void MenpaiLianqiGepanel::UpdateShow() {
  for (size_t i = 0; i < texts.size(); ++i) {
    std::string text = recipes[i].text;
    if (recipes[i].made)
      text += recipes[i].made() < 1 ? "\n（打造限制：0/1）" : "\n（打造限制：1/1）";
    texts[i].SetText(text);
  }
}

std::string MenpaiLianqiGepanel::Refusal(const Recipe& recipe) {
  if (recipe.made && recipe.made() >= 1) return "您已经打造过了，无法再重新打造";
  for (const Missing& missing : recipe.check())
    if (!missing.empty()) return missing;
  return "";
}

void MenpaiLianqiGepanel::Make(const Recipe& recipe) {
  Model().CTosMenPaiLianQi(recipe.type, recipe.param).ShowMask();
}

void MenpaiLianqiGepanel::OnAscensionClick() {
  MyLauncher::BaseCreatorShow("FeiShengPanel");
  Hide();
}

}  // namespace

void LogicModel::STocMenPaiLianQi(const TocMenPaiLianQi& reply) {
  if (!reply.bSuccess) return;
  if (reply.type <= VQMenPaiLianQiType_BTN03) MessageManger::Show("打造成功");
  constexpr const char* treasures[] = {"乾坤扇", "泪痕", "天魔幡", "斩仙飞刀"};
  switch (reply.type) {
    case VQMenPaiLianQiType_BTN01:
      return MessageManger::Show("获得 重铸石x1");
    case VQMenPaiLianQiType_BTN02:
      return MessageManger::Show("获得 天机·重铸石x1");
    case VQMenPaiLianQiType_BTN03:
      if (reply.param >= 0 && reply.param < std::ssize(treasures))
        MessageManger::Show(fmt::format("获得法宝 {}x1", treasures[reply.param]));
      return;
    case VQMenPaiLianQiType_BTN04:
      return MessageManger::Show("获得法宝 真·混沌手镯x1");
    case VQMenPaiLianQiType_BTN05:
      return MessageManger::Show("获得法宝 真·混沌戒指x1");
    case VQMenPaiLianQiType_BTN06:
      return MessageManger::Show("获得法宝 真·混沌之剑x1");
  }
}

void RegisterSectForge() {
  MyLauncher::Add<MenpaiLianqiGepanel>("NewMenpaiLianbaogePanel", "炼器阁")
      .Alias("MenpaiLianbaogePanel");
}
