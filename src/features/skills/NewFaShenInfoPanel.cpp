#include "config/ability.h"
#include "config/itemnames.h"
#include "config/shentong.h"
#include "core/TextManager.h"
#include "core/ToolManager.h"
#include "features/skills/dharmabody.h"
#include "features/skills/skills.h"
#include "player/CharacterData.h"
#include "protocol/operations.h"
#include "rules/dharmabody.h"
#include "rules/quality.h"
#include "ui/BaseUI.h"
#include "ui/Cost.h"
#include "ui/MyLauncher.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

bool IsPercentage(BattleInfoType type) {
  return ToolManager::GetProPercentUnit(type) == 1000;
}

std::string Bonus(const std::string& name, BattleInfoType type, int value) {
  return IsPercentage(type) ? fmt::format("{} +{}%", name, value / 10)
                            : fmt::format("{} +{}", name, value);
}

// The slot of a symbol that makes the player's hero stronger, such as the azure dragon.
class SiXiangEquipItemUI final : public Component {
 public:
  void SetInfo(const FashenSixiangData* row) {
    constexpr int azureDragon = 1001;  // the only symbol that players have so far
    icon.SetPicture(row->id == azureDragon
                        ? fmt::format("beast {} {}", int(Quality::Orange), row->name)
                        : "slot " + row->name);
  }

 private:
  Image icon{this, "icon"};
};

std::vector<const FashenSixiangData*> FourSymbols() {
  std::vector<const FashenSixiangData*> rows;
  for (const auto [id, row] : Tables().fashenSixiangData) rows.push_back(row);
  return rows;
}

// The panel of the two spirit bodies that the player trains to strengthen his hero.
class NewFaShenInfoPanel final : public BaseUI {
 private:
  void OnCreate() override { UpdateOn({PlayerChange::DharmaBody}); }

  // Shows one of the player's two further bodies: the dharma body or the golden body.
  void OnUpdateShow(Any, Args) override {
    const Body body(tabs.Chosen());
    head.Show(body);
    FillSkills(cells, body);
    proText.SetText(PropertiesOf(body));
    sixiang.SetActive(!body.isGolden);
    symbols.Fill(FourSymbols(), &SiXiangEquipItemUI::SetInfo);
    const bool isActivated = body.level >= 1;
    jihuoBtn.SetActive(!isActivated);
    xiulianBtn.SetActive(isActivated);
    tupoBtn.SetActive(isActivated && !body.IsAtTop());
  }

  struct Attribute {
    std::string name;
    BattleInfoType type;
    int value;
  };

  // Returns the attributes that the body gives the player's hero at its level.
  static std::vector<Attribute> AttributesOf(const Body& body) {
    const FaShenData& row = body.Row();
    const auto& types = body.isGolden ? row.proTypes02 : row.proTypes;
    const auto& values = body.isGolden ? row.proNums02 : row.proNums;
    std::vector<Attribute> attributes;
    // The golden body begins with the lowest and the highest attack. Only the highest is shown.
    const size_t first = body.isGolden ? 1 : 0;
    for (size_t i = first; i < std::min(types.size(), values.size()); ++i) {
      const bool isAttack = body.isGolden && i == first;
      const std::string name = isAttack ? "攻击" : ToolManager::BattleProToString(types[i]);
      attributes.push_back({name, types[i], values[i]});
    }
    return attributes;
  }

  // The four symbols (四象), such as the azure dragon, raise all that the dharma body gives as a
  // percentage. Returns the note that says so, or an empty text for anything else.
  static std::string NoteOnFourSymbols(const Body& body, BattleInfoType attribute) {
    if (body.isGolden || !IsPercentage(attribute)) return "";
    constexpr const char* purple = "8645E5FF";
    return TextManager::SetColor(fmt::format("（四象额外追加{}%）", DharmaBody::percentOfSymbols),
                                 purple);
  }

  // Describes the attributes and abilities that the body gives the player's hero, one in each line.
  // Some have a note, because the four symbols (四象), such as the azure dragon, raise them
  // further.
  static std::string PropertiesOf(const Body& body) {
    constexpr size_t mainAttributes = 2;  // the first ones; all others are blue
    constexpr const char* blue = "006BFFFF";
    const std::vector<Attribute> attributes = AttributesOf(body);
    std::string text;
    for (size_t i = 0; i < attributes.size(); ++i) {
      const auto& [name, type, value] = attributes[i];
      const std::string bonus = Bonus(name, type, value);
      text += i < mainAttributes ? bonus : TextManager::SetColor(bonus, blue);
      text += NoteOnFourSymbols(body, type) + "\n";
    }
    const FaShenData& row = body.Row();
    for (const int id : body.isGolden ? row.abilityIDs02 : row.abilityIDs)
      if (const Ability* ability = Tables().abilityData.Find(id))
        text += TextManager::SetColor(ability->name, ColorMySelf::Orange) + "\n";
    return text;
  }

  static std::string WhyNoEssence(const FaShenData& row) {
    const float essence = Player().character01->battleProperty.xianyuanliMax;
    return essence < float(row.xianyuan) ? "仙元力不足，仙境每破一层皆有增长" : "";
  }

  static Cost CostOfNext(const Body& body) {
    Cost cost;
    for (const auto& [id, count] : body.PriceOf(body.Next())) cost.Item(id, count);
    return cost;
  }

  std::string WhyNoActivation() const {
    const Body body(tabs.Chosen());
    const std::string obstacle = WhyNoEssence(body.Next());
    return obstacle.empty() ? CostOfNext(body).Lack("{}不足，无尽炼狱每日可领") : obstacle;
  }

  // Asks whether to activate the chosen body, and tells the price.
  void OnjihuoBtnClick() {
    const Body body(tabs.Chosen());
    const auto activate = [index = tabs.Chosen()] {
      Model().CTosFaShenOp(DharmaOp::Activate, 0, /*body=*/index, 0, 0).ShowMask();
    };
    SureDialoguePanel::Show(
        fmt::format("激活{}", body.Name()),
        fmt::format("确定花费{} 激活{}吗？", ItemNames(body.PriceOf(body.Next())), body.Name()),
        {this, activate});
  }

  std::string WhyNoSkills() const {
    const Body body(tabs.Chosen());
    return body.level < 1 ? fmt::format("{}尚未激活，无法操作！", body.Name()) : "";
  }

  std::string WhyNoBreakThrough() const {
    const Body body(tabs.Chosen());
    const FaShenData& next = body.Next();
    if (body.exp < next.upexp) return "元灵力不足";
    const std::string obstacle = WhyNoEssence(next);
    return obstacle.empty() ? CostOfNext(body).Lack() : obstacle;
  }

  void OnButton_tupoBtnClick() {
    const Body body(tabs.Chosen());
    const FaShenData& next = body.Next();
    SureDialoguePanel::Show(fmt::format("突破{}", body.Name()),
                            fmt::format("是否愿意花费{}突破？", ItemNames(body.PriceOf(next))),
                            "tupofashen", {.parama = tabs.Chosen()});
  }

  Choice tabs{
      this, {{"tabs/fashen", "法身修炼"}, {"tabs/jinshen", "金身修炼"}}, [this] { UpdateShow(); }};
  BodyHead head{this};
  Rows<FaShenSkillItemUI> cells{this, "cells"};
  Group sixiang{this, "sixiang"};
  Rows<SiXiangEquipItemUI> symbols{this, "sixiang/list"};
  Label proText{this, "pro/view/text"};
  Button xiulianBtn{this, "keys/xiulianBtn", [this] { ShowCultivation(tabs.Chosen()); }, "修炼"};
  Button shentongBtn{this, "keys/shentongBtn", [this] { ShowBodySkills(tabs.Chosen()); }, "神通",
                     &NewFaShenInfoPanel::WhyNoSkills};
  Button tupoBtn{this, "keys/tupoBtn", &NewFaShenInfoPanel::OnButton_tupoBtnClick, "突破",
                 &NewFaShenInfoPanel::WhyNoBreakThrough};
  Button jihuoBtn{this, "keys/jihuoBtn", &NewFaShenInfoPanel::OnjihuoBtnClick, "激活",
                  &NewFaShenInfoPanel::WhyNoActivation};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

// A row with one of the four symbols (sixiang) and the attributes that it increases.
class SiXiangItemUI final : public Component {
 public:
  void SetInfo(const FashenSixiangData* row) {
    icon.SetPicture(fmt::format("beast {} {}", int(Quality::Orange), row->name));
    nameText.SetText(row->name);
    std::string text;
    for (size_t i = 0; i < std::min(row->protypes.size(), row->proNums.size()); ++i) {
      const BattleInfoType type = ToolManager::ProType(row->protypes[i]);
      text += Bonus(ToolManager::BattleProToString(type), type, row->proNums[i]) + "\n";
    }
    proText.SetText(text);
  }

 private:
  Image icon{this, "icon"};
  Label nameText{this, "name"};
  Label proText{this, "text"};
};

// The list of the four symbols (sixiang), such as the azure dragon. Nothing opens this list yet.
class FashenSixiangPanel final : public BaseUI {
 private:
  void OnUpdateShow(Any, Args) override { symbols.Fill(FourSymbols(), &SiXiangItemUI::SetInfo); }

  Rows<SiXiangItemUI> symbols{this, "list"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterBodyPage() {
  MyLauncher::Add<NewFaShenInfoPanel>("NewFaShenInfoPanel", "法身");
  MyLauncher::Add<FashenSixiangPanel>("FashenSixiangPanel", "四象");
}
