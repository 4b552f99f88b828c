#include <fmt/ranges.h>

#include "config/counted.h"
#include "config/home.h"
#include "config/item.h"
#include "features/palace/JianZaoPanel.h"
#include "features/palace/grounds.h"
#include "protocol/operations.h"
#include "ui/Cost.h"
#include "ui/ItemRows.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// A building that the player can still build. `cost` is the spiritual energy that it needs.
class GongDianTuZhiItem final : public Component {
 public:
  void SetInfo(const JIanZaoData* row) {
    icon.SetPicture("GongDian/" + row->Icon);
    name.SetText(row->name);
    cost.SetText("灵气{}", row->animaValue);
  }

 private:
  Image icon{this, "icon"};
  Label name{this, "name"};
  Label cost{this, "cost"};
};

// Returns which items and spirit stones the player lacks for a building, or an empty text.
std::string MissingFor(const JIanZaoData& row) {
  std::vector<std::string> missing;
  for (auto [id, count] : Counted(row.ids, row.nums))
    if (Player().ComputeInventoryNum(id) < count)
      missing.push_back(fmt::format("{}道具不足{}", Tables().inventory[id].name, count));
  if (Player().diamond < row.diamond) missing.push_back(fmt::format("灵石不足{}", row.diamond));
  return fmt::format("{}", fmt::join(missing, "、"));
}

// The page where the player chooses a new building for his palace.
class GongDianTuZhiPanel final : public BaseUI {
  using Row = const JIanZaoData*;

  void OnCreate() override { UpdateOn({PlayerChange::Palace}); }
  // Lists the buildings that the player hasn't built yet.
  void OnUpdateShow(Any, Args) override {
    std::vector<Row> rows;
    for (const auto [id, row] : Tables().jianzaodata) {
      const bool isBlueprint = row->lv == 1 && row->Icon != "0";  // others can't be built
      if (isBlueprint && !Player().palace->JianZaoInfos.contains(id)) rows.push_back(row);
    }
    items.Fill(rows, &GongDianTuZhiItem::SetInfo);
    noneText.SetActive(rows.empty());
  }
  void OnItemClick(Row row);
  void Build(const JIanZaoData& row);

  Label tileName{this, "#tileName"};
  ItemRows<GongDianTuZhiItem, Row> items{this, "items", &GongDianTuZhiPanel::OnItemClick, 4};
  Label noneText{this, "noneText"};
  Button closeBtn{this, "#closeBtn", [this] { Hide(); }};
};

// Asks whether to build this building, or says what the player lacks.
void GongDianTuZhiPanel::OnItemClick(Row row) {
  if (Player().daochangAnima < row->animaValue)
    return MessageManger::Show(fmt::format("道场灵气不足{}", row->animaValue));
  if (const std::string missing = MissingFor(*row); !missing.empty())
    return MessageManger::Show(missing);
  SureDialoguePanel::Show(
      "建造宫殿", "是否愿意消耗" + Cost().Items(row->ids, row->nums).Diamond(row->diamond).Line(),
      {this, [this, row] { Build(*row); }});
}

// Some buildings have a fixed place. For the others, the player chooses one on the map first.
void GongDianTuZhiPanel::Build(const JIanZaoData& row) {
  Hide();
  if (Building::IsFixed(row.id))
    Model().CtosBuildingOP(BuildingOp::Build, row.id, /*actorID=*/0, {0, 0}).ShowMask();
  else if (JianZaoPanel::_instance && JianZaoPanel::_instance->IsShown())
    JianZaoPanel::_instance->JianZaoGongDian(row);
}

}  // namespace

void RegisterBlueprints() {
  MyLauncher::Add<GongDianTuZhiPanel>("GongDianTuZhiPanel", "宫殿图纸");
}
