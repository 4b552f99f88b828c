#include "config/columns.h"
#include "config/csvmanager.h"
#include "config/helptexts.h"
#include "config/interface.h"
#include "features/combat/CombatPanel.h"
#include "features/welfare/welfare.h"
#include "player/LocalCacheData.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"

namespace {

struct Advice {
  std::string title, page;
};

// Reads the titles of all advice from the table gameparam, and the names of the help texts.
std::vector<Advice> AllAdvice() {
  std::vector<Advice> all;
  constexpr int rowOfAdvice = 3;
  const GameParam* row = Tables().gameparam.Find(rowOfAdvice);
  if (!row) return all;
  const auto titles = config::Split(row->name, '#'), pages = config::Split(row->param1, '#');
  for (size_t i = 0; i < std::min(titles.size(), pages.size()); ++i)
    all.push_back({std::string(titles[i]), std::string(pages[i])});
  return all;
}

class AdviceTitle final : public Component {
 public:
  void Set(const std::string& title, bool isOpen) {
    text.SetText(title);
    mark.SetActive(isOpen);
  }

 private:
  Label text{this, "Text"};
  Image mark{this, "mark"};
};

// The panel with advice for beginners, and a toggle to hide the button that opens this panel.
class MengXinGongLvePanel final : public SinglePanel<MengXinGongLvePanel> {
 public:
  void Show() override {
    open = 0;
    SinglePanel::Show();
  }

  // Lists the titles of all advice for beginners, and shows the text of the open one.
  void UpdateShow() override {
    const std::vector<Advice> all = AllAdvice();
    int index = 0;
    titles.Fill(all, [&](AdviceTitle& row, const Advice& advice) {
      row.Set(advice.title, index++ == open);
    });
    content.SetText(all.empty() ? "" : GetHelpTextExist(all.at(open).page));
    showsButton.Set(!LocalCacheData::Is_CloseMengXinBtn);
  }

 private:
  void OnTitleClick(int index) {
    open = index;
    UpdateShow();
    view.ScrollToTop();
  }

  void OnToggleClick(bool isOn) {
    LocalCacheData::Is_CloseMengXinBtn = !isOn;
    LocalCacheData::SaveAccountInfo();
    if (CombatPanel::_instance) CombatPanel::_instance->CloseMengXinBtn(!isOn);
  }

  Button closeBtn{this, "Bg/#closeBtn", [this] { Hide(); }};
  Rows<AdviceTitle> titles{this, "titles", &MengXinGongLvePanel::OnTitleClick};
  Group view{this, "Scroll View"};
  Label content{this, "Scroll View/Viewport/#Content"};
  Toggle showsButton{this, "#Toggle", &MengXinGongLvePanel::OnToggleClick, "在历练中显示“新手”"};
  int open = 0;
};

}  // namespace

void RegisterAdvice() {
  MyLauncher::Add<MengXinGongLvePanel>("MengXinGongLvePanel", "新手攻略");
}
