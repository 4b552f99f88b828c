#include <algorithm>

#include "config/ability.h"
#include "config/counted.h"
#include "config/guide.h"
#include "config/item.h"
#include "config/itemnames.h"
#include "config/shentong.h"
#include "config/skill.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/equipment/LingPoPanel.h"
#include "features/mainscreen/PagesAbove.h"
#include "features/quests/HelpPanel.h"
#include "features/skills/SkillInfoDescPanel.h"
#include "features/skills/SkillLine.h"
#include "features/skills/skills.h"
#include "net/Answers.h"
#include "player/CharacterData.h"
#include "player/InventoryItem.h"
#include "protocol/ruins.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/Dropdown.h"
#include "ui/ItemIcon.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

using namespace GameServerMessage;

namespace {

constexpr int topLevel = 16;
constexpr int crystal = 7007, pearl = 416;
enum Operation { Activate = 1, Cultivate, BreakThrough, LearnBook, TellAll };

// One of the two bodies, as it is now. Each has its own columns in the table.
struct Body {
  bool isGolden;
  int level, exp, booksUsed;
  std::vector<int> skills;

  explicit Body(int index) : isGolden(index == 1) {
    const FaShenInfo info = Player().fashenInfo ? *Player().fashenInfo : FaShenInfo();
    level = isGolden ? info.lv02 : info.lv;
    exp = isGolden ? info.exp02 : info.exp;
    booksUsed = isGolden ? info.dashu02Times : info.dashu01Times;
    skills = isGolden ? info.skillIDs02 : info.skillIDs;
  }

  const char* Name() const { return isGolden ? "金身" : "法身"; }
  bool IsAtTop() const { return level >= topLevel; }
  // The first row tells what a body will be that isn't there yet.
  const FaShenData& Row() const { return Tables().fashendata[std::max(level, 1)]; }
  const FaShenData& Next() const { return Tables().fashendata[IsAtTop() ? level : level + 1]; }
  std::vector<std::pair<int, int>> PriceOf(const FaShenData& row) const {
    return Counted(isGolden ? row.tupoItemIDs02 : row.tupoItemIDs,
                   isGolden ? row.topoItemNums02 : row.topoItemNums);
  }
};

// --- What all three pages show of a body ---

// A place for an ability. A tap tells what the ability does.
class FaShenSkillItemUI final : public Component {
 public:
  void SetInfo(int id) {
    skill = Tables().skillData.Find(id);
    if (skill)
      ShowSkill(icon, *skill);
    else
      icon.SetPicture("slot");
    name.SetText(skill ? skill->name : "空");
  }

 private:
  void OnBtnClick() {
    if (skill) SkillInfoDescPanel::Instance().Show(*skill);
  }

  Image icon{this, "icon"};
  Button btn{this, "icon", &FaShenSkillItemUI::OnBtnClick};
  Label name{this, "name"};

  const Skill* skill = nullptr;
};

// Its picture, its level and what the next one asks for.
class BodyHead {
 public:
  explicit BodyHead(Component* panel)
      : icon(panel, "head/icon"),
        title(panel, "head/title"),
        level(panel, "head/level"),
        exp(panel, "head/exp"),
        need(panel, "head/need"),
        slots(panel, "head/slots") {}

  void Show(const Body& body) const {
    const FaShenData& row = body.Row();
    icon.SetPicture(fmt::format("large {}", body.isGolden ? "金" : "法"));
    title.SetText("{} · {}", body.Name(), row.name);
    level.SetText("{}级", row.lv);
    const char* goal = body.level < 1 ? "可激活" : "可突破";
    if (body.IsAtTop()) {
      exp.SetText("（元灵力：{}）", body.exp);
      need.SetText("<color=#00ff1eff>{}等级达到上限</color>", body.Name());
    } else {
      exp.SetText("（元灵力：{}/{}）", body.exp, body.Next().upexp);
      need.SetText("仙元力<color=#00ff1eff>达到{}</color>{}", body.Next().xianyuan, goal);
    }
    slots.SetText("神通：{}/{}", body.skills.size(), row.skillNum);
  }

 private:
  Image icon;
  Label title, level, exp, need, slots;
};

void FillSkills(Rows<FaShenSkillItemUI>& cells, const Body& body) {
  std::vector<int> ids = body.skills;
  ids.resize(size_t(body.Row().skillNum));  // what is empty is 0
  cells.Fill(ids, &FaShenSkillItemUI::SetInfo);
}

// --- Cultivation ---

constexpr const char* mortalPrices =
    "一法，消耗<color=#FF000FFF>200点修为和3个天灵珠</color>修成<color=#00FF41FF>1点元灵力</"
    "color>，灌注入法身。\n\n"
    "七法，直接进行729次一法修炼，需要消耗<color=#FF000FFF>729x200=145800点修为和729x3="
    "2187个天灵珠</color>。直接获得<color=#00FF41FF>729点元灵力</color>，灌注入法身。\n\n"
    "十法，直接进行19683次一法修炼，需要消耗<color=#FF000FFF>19683x200=3936600点修为和19683x3="
    "59049个天灵珠 </color>。直接获得<color=#00FF41FF>19683点元灵力</color>，灌注入法身。";

std::string GoldenPrices() {
  const auto red = [](const char* text) { return TextManager::SetRedColor(text); };
  return "一金，消耗" + red("10万经验") + "和" + red("25万金钱") + "进行融合修成" +
         TextManager::SetColor("1点元灵力", ColorMySelf::Green) +
         "，灌注入金身。\n\n七金，直接进行729次一金修炼，需要消耗" + red("7290万经验") + "和" +
         red("729*25=18225万金钱") + "。直接获得" + red("729点元灵力") +
         "，灌注入金身。\n\n十金，直接进行19683次一金修炼，需要消耗" + red("196830万经验") + "和" +
         red("19683*25=492075万金钱") + "。直接获得" + red("19683点元灵力") + "，灌注入金身。";
}

// Turns what the player has into the essence of a body.
class FaShenXiuLianPanel final : public OlderPanel<FaShenXiuLianPanel> {
 public:
  void ShowFor(int index) {
    chosen = index;
    OlderPanel::Show();
  }

  void UpdateShow() override {
    const Body body(chosen);
    head.Show(body);
    expendDesc.SetText(body.isGolden ? GoldenPrices() : mortalPrices);
    oneBtn.SetText(body.isGolden ? "一金" : "一法");
    sevenBtn.SetText(body.isGolden ? "七金" : "七法");
    tenBtn.SetText(body.isGolden ? "十金" : "十法");
  }

 private:
  void OnCreate() override { UpdateOn({PlayerChange::DharmaBody}); }

  // The server counts the pearls; only for the longest session the player hears it before.
  void Train(int kind) {
    constexpr int64_t points[] = {1, 729, 19683};
    const int64_t times = points[kind - 1];
    const Body body(chosen);
    if (body.level < 1) return;
    Cost cost;
    if (body.isGolden)
      cost.Other("经验", Player().character01->exp, 100'000 * times).Coin(250'000 * times);
    else
      cost.Other("修为", Player().jingjieCurrentXiuwei, 200 * times);
    if (!cost.CanPay("{}不足，无法修炼")) return;
    if (!body.isGolden && kind == 3 && !Cost().Item(pearl, 3 * times).CanPay("道具不足，无法修炼"))
      return;
    if (body.IsAtTop() || body.exp >= body.Next().upexp) return MessageManger::Show("元灵力上限");
    Model().CTosFaShenOp(Cultivate, kind, chosen, 0, 0).ShowMask();
  }

  BodyHead head{this};
  Label expendDesc{this, "expendDesc"};
  Button oneBtn{this, "keys/oneBtn", [this] { Train(1); }};
  Button sevenBtn{this, "keys/sevenBtn", [this] { Train(2); }};
  Button tenBtn{this, "keys/tenBtn", [this] { Train(3); }};
  Button closeBtn{this, "closeBtn", &FaShenXiuLianPanel::Hide};

  int chosen = 0;
};

// --- Abilities ---

// Teaches a body abilities from books: anywhere, into a new place, or into a chosen one.
class FaShenShenTongPanel final : public OlderPanel<FaShenShenTongPanel> {
 public:
  void ShowFor(int index) {
    choseindex = index;
    SetInfo(nullptr);
    OlderPanel::Show();
    PagesAbove::SetTitle(uiName, "神通");
  }

  void UpdateShow() override {
    const Body body(choseindex);
    head.Show(body);
    FillSkills(cells, body);
    tips04.SetText("当前累计打书次数：{}", body.booksUsed);
    ShowMode(body);
  }

 private:
  enum Mode { Anywhere, NewPlace, ChosenPlace };

  void OnCreate() override { UpdateOn({PlayerChange::DharmaBody, PlayerChange::Bag}); }

  void SetInfo(const Shared<InventoryItem>& book) {
    it = book;
    if (it)
      bookIcon.Show(*it->invetory);
    else
      bookIcon.Clear();
    tips.SetText(it ? it->invetory->name : "请放入神通");
  }

  void ShowMode(const Body& body) {
    const int64_t owned = Player().ComputeInventoryNum(crystal);
    drop.SetActive(modes.Chosen() == ChosenPlace && !body.skills.empty());
    switch (modes.Chosen()) {
      case Anywhere:
        return tips03.SetText(
            "打书模式下，学习技能有可能覆盖原技能。\n如果没有达到神通数量上限，则也有可能打书到新的"
            "格子上。\n每次打书增加一次累计打书次数。");
      case NewPlace:
        return tips03.SetText(
            "开格子模式下，学习技能要么学习到新格子上，要么学习失败。\n如果达到神通数量上限则不可以"
            "使用此模式。\n需要额外消耗25个仙晶碎片，且每次操作额外增加2次累计打书次数。\n（当前仙"
            "晶"
            "碎片：{}）",
            owned);
      default:
        tips03.SetText(
            "指定模式下，学习技能可直接选择打在指定的格子上。\n如果是仙晶碎片x400（当前仙晶碎片：{}"
            "）",
            owned);
    }
    std::vector<std::string> names;
    for (const int id : body.skills) names.push_back(Tables().skillData[id].name);
    const int before = drop.Chosen();
    if (names == offered) return;
    drop.SetOptions(names);
    offered = std::move(names);
    if (before < int(offered.size())) drop.Choose(before);
  }

  void OnButton_chooseBtnClick() {
    const InfoType own = choseindex == 1 ? InfoType::JinShenSkillBook : InfoType::FaShenSkillBook;
    LingPoPanel::Show(
        "神通",
        [own](const Inventory& kind) {
          return kind.InventoryType == InventoryType::SkillBook && !kind.infoTypes.empty() &&
                 (kind.infoTypes[0] == own || kind.infoTypes[0] == InfoType::TongYongSkillBook);
        },
        {this, &FaShenShenTongPanel::SetInfo});
  }

  void OnButton_xuexiBtnClick() {
    if (!it) return MessageManger::Show("请先放入技能书");
    const Body body(choseindex);
    const Inventory& book = *it->invetory;
    const int slot = body.skills.empty() ? -1 : drop.Chosen();
    const Callback<> learn{
        this, [this, body = choseindex, index = it->index, mode = modes.Chosen(), slot] {
          Model().CTosFaShenOp(LearnBook, body, index, mode, slot).ShowMask().Then({this, [this] {
                                                                                      SetInfo(
                                                                                          nullptr);
                                                                                    }});
        }};
    const int taught = book.values.empty() ? 0 : book.values[0];
    if (modes.Chosen() == Anywhere && taught > 0 && std::ranges::count(body.skills, taught))
      return SureDialoguePanel::Show("神通打书", "你已经存在该神通了，确定要继续学习这个神通吗？",
                                     learn);
    learn();
  }

  BodyHead head{this};
  Rows<FaShenSkillItemUI> cells{this, "cells"};
  ItemIcon bookIcon{this, "book/icon", &FaShenShenTongPanel::OnButton_chooseBtnClick};
  Label tips{this, "book/tips"};
  Button xuexiBtn{this, "book/xuexiBtn", &FaShenShenTongPanel::OnButton_xuexiBtnClick, "学习"};
  Choice modes{
      this,
      {{"modes/toggle01", "打书"}, {"modes/toggle02", "开格子"}, {"modes/toggle03", "指定"}},
      [this] { UpdateShow(); }};
  Label tips03{this, "tips03"};
  Dropdown drop{this, "drop"};
  Label tips04{this, "tips04"};
  Button helpBtn{this, "helpBtn",
                 [] {
                   HelpPanel::Instance().Show("保底次数公示", "fashenbaodi",
                                              HelpTextLoadType::HelpTextPath);
                 },
                 "规则"};
  Button closeBtn{this, "closeBtn", &FaShenShenTongPanel::Hide};

  int choseindex = 0;
  Shared<InventoryItem> it;  // the book
  std::vector<std::string> offered;
};

// --- The page ---

// One piece of the four symbols, or an empty place.
class SiXiangEquipItemUI final : public Component {
 public:
  void SetInfo(int id) {
    const FashenSixiangData* row = Tables().fashenSixiangData.Find(id);
    if (row)
      icon.SetItem(row->name, 5);
    else
      icon.SetPicture("slot");
  }

 private:
  Image icon{this, "icon"};
};

// The two bodies beside the mortal one: how strong they are, and the ways to raise them.
class NewFaShenInfoPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::DharmaBody}); }
  void OnShow(Any, Any, Args) override {
    PagesAbove::SetTitle("NewFaShenInfoPanel", "法身");
    UpdateShow();
  }

  void OnUpdateShow(Any, Args) override {
    const Body body(tabs.Chosen());
    head.Show(body);
    FillSkills(cells, body);
    proText.SetText(PropertiesOf(body));
    sixiang.SetActive(!body.isGolden);
    constexpr int azureDragon = 1001;
    symbols.Fill(std::vector{azureDragon, 0, 0, 0}, &SiXiangEquipItemUI::SetInfo);
    const bool isThere = body.level >= 1;
    jihuoBtn.SetActive(!isThere);
    xiulianBtn.SetActive(isThere);
    tupoBtn.SetActive(isThere && !body.IsAtTop());
  }

  std::string PropertiesOf(const Body& body) const {
    const FaShenData& row = body.Row();
    const auto& types = body.isGolden ? row.proTypes02 : row.proTypes;
    const auto& nums = body.isGolden ? row.proNums02 : row.proNums;
    std::string text;
    for (size_t i = 0; i < std::min(types.size(), nums.size()); ++i) {
      if (body.isGolden && i == 0) continue;  // the lower bound of the attack
      const std::string name =
          body.isGolden && i == 1 ? "攻击" : ToolManager::BattleProToString(types[i]);
      const bool isShare = ToolManager::GetProPercentUnit(types[i]) == 1000;
      const std::string value =
          isShare ? fmt::format("{}%", nums[i] / 10) : std::to_string(nums[i]);
      const bool isMain = i < (body.isGolden ? 3u : 2u);
      const std::string line = fmt::format("{} +{}", name, value);
      text += isMain ? line : "<color=#006BFFFF>" + line + "</color>";
      if (isShare && !body.isGolden)
        text += TextManager::SetColor("（四象额外追加50%）", "8645E5FF");
      text += "\n";
    }
    for (const int id : body.isGolden ? row.abilityIDs02 : row.abilityIDs)
      if (const Ability* ability = Tables().abilityData.Find(id))
        text += TextManager::SetColor(ability->name, ColorMySelf::Orange) + "\n";
    return text;
  }

  void OnjihuoBtnClick() {
    const Body body(tabs.Chosen());
    const auto price = body.PriceOf(Tables().fashendata[1]);
    if (price.empty()) return;
    SureDialoguePanel::Show(fmt::format("激活{}", body.Name()),
                            fmt::format("确定花费{}x{} 激活{}吗？", ItemName(price[0].first),
                                        price[0].second, body.Name()),
                            {this, [this, index = tabs.Chosen()] {
                               Model().CTosFaShenOp(Activate, 0, index, 0, 0).ShowMask();
                             }});
  }

  void OnButton_shentongBtnClick() {
    const Body body(tabs.Chosen());
    if (body.level < 1)
      return MessageManger::Show(fmt::format("{}尚未激活，无法操作！", body.Name()));
    FaShenShenTongPanel::Instance().ShowFor(tabs.Chosen());
  }

  void OnButton_tupoBtnClick() {
    const Body body(tabs.Chosen());
    const FaShenData& next = body.Next();
    if (body.exp < next.upexp) return MessageManger::Show("元灵力不足");
    if (Player().character01->battleProperty.xianyuanliMax < float(next.xianyuan))
      return MessageManger::Show("仙元力不足");
    std::string cost;
    for (const auto& [id, count] : body.PriceOf(next))
      cost += fmt::format("{}{}x{}", cost.empty() ? "" : "、", ItemName(id), count);
    SureDialoguePanel::Show(fmt::format("突破{}", body.Name()),
                            fmt::format("是否愿意花费{}突破？", cost), "tupofashen",
                            {.parama = tabs.Chosen()});
  }

  Choice tabs{
      this, {{"tabs/fashen", "法身修炼"}, {"tabs/jinshen", "金身修炼"}}, [this] { UpdateShow(); }};
  BodyHead head{this};
  Rows<FaShenSkillItemUI> cells{this, "cells"};
  Group sixiang{this, "sixiang"};
  Rows<SiXiangEquipItemUI> symbols{this, "sixiang/list"};
  Label proText{this, "pro/view/text"};
  Button xiulianBtn{this, "keys/xiulianBtn",
                    [this] { FaShenXiuLianPanel::Instance().ShowFor(tabs.Chosen()); }, "修炼"};
  Button shentongBtn{this, "keys/shentongBtn", &NewFaShenInfoPanel::OnButton_shentongBtnClick,
                     "神通"};
  Button tupoBtn{this, "keys/tupoBtn", &NewFaShenInfoPanel::OnButton_tupoBtnClick, "突破"};
  Button jihuoBtn{this, "keys/jihuoBtn", &NewFaShenInfoPanel::OnjihuoBtnClick, "激活"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// The four symbols that a body may carry. What they need is not decided yet.
class FashenSixiangPanel final : public BaseUI {
 private:
  void OnUpdateShow(Any, Args) override {
    std::vector<int> ids;
    for (const auto& [id, row] : Tables().fashenSixiangData) ids.push_back(id);
    symbols.Fill(ids, &SiXiangEquipItemUI::SetInfo);
  }

  Rows<SiXiangEquipItemUI> symbols{this, "list", 4};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

void OnAnswer(const TocFaShenOp& reply) {
  if (!reply.bSuccess) {
    constexpr const char* refusals[] = {"激活失败", "修炼失败", "突破失败", "打书失败",
                                        "请求法身信息失败"};
    return MessageManger::Show(refusals[reply.opType - 1]);
  }
  Notifier::Notify(PlayerChange::DharmaBody);
  const bool isLearned = reply.param3 != 1 || reply.dashuresult;
  switch (reply.opType) {
    case Activate:
      return MessageManger::Show("激活成功");
    case Cultivate:
      return MessageManger::Show("修炼成功");
    case BreakThrough:
      return MessageManger::Show("突破成功");
    case LearnBook:
      return MessageManger::Show(reply.param3 > 1 ? "替换成功"
                                 : isLearned      ? "打书成功"
                                                  : "打书失败");
    default:
      return;
  }
}

}  // namespace

void RegisterDharmaBody() {
  MyLauncher::Add<NewFaShenInfoPanel>("NewFaShenInfoPanel", "法身");
  MyLauncher::Add<FaShenXiuLianPanel>("FaShenXiuLianPanel", "修炼");
  MyLauncher::Add<FaShenShenTongPanel>("FaShenShenTongPanel", "神通");
  MyLauncher::Add<FashenSixiangPanel>("FashenSixiangPanel", "四象");
  Answers<TocFaShenOp>::On(Activate, TellAll, OnAnswer);
}
