/*
 * Draws two linked pages about the way to immortality: one gives advice that depends on the
 * player's realm and age, the other lists rewards with the monsters each requires. A button on the
 * first page opens the second and then asks a question on top of that. The list is built from the
 * configuration table at each update, and its rows keep pointers into that table. The remaining
 * buttons for the player's choices only open a question.
 */
#include "config/cultivationrows.h"
#include "core/Main.h"
#include "core/MessageManger.h"
#include "core/TextManager.h"
#include "features/realm/realm.h"
#include "rules/quality.h"
#include "rules/years.h"
#include "ui/Rows.h"
#include "ui/SinglePanel.h"
#include "ui/SureDialoguePanel.h"
#include "ui/screen.h"

namespace {

// A row with a reward, and how many monsters the player must defeat to get it.
class HuaXingItemUi final : public Component {
 public:
  // Nothing counts the defeated monsters yet, so the progress is 0. Red marks a reward to claim.
  void SetInfo(const DuJieData& row) {
    data = &row;
    // A row that requires no monsters counts as done at once. With monsterNum 5, the row shows 0/5
    // and the green text for unfinished.
    const bool isDone = row.monsterNum < 1;
    icon.SetItem(row.name, Quality::Violet);
    titleName.SetText(row.name);
    desc.SetText(row.desc + TextManager::SetRedColor(fmt::format("0/{}", row.monsterNum)));
    renwuBtn.SetText(isDone ? TextManager::SetRedColor("可领取")
                            : TextManager::SetColor("未完成", ColorMySelf::Green));
  }

 private:
  void OnRenWuBtnClick() {
    // The pointer is null until SetInfo has run, so it is checked before the row is read.
    if (data && data->monsterNum >= 1)
      MessageManger::Show(fmt::format("还需要击败{}个怪物", data->monsterNum));
  }

  // Borrowed from the configuration table, not owned by this item.
  const DuJieData* data = nullptr;

  Image icon{this, "icon"};
  Label titleName{this, "Image (1)/titleName"};
  Label desc{this, "desc"};
  // Gets no caption here because SetInfo chooses one to suit the row.
  Button renwuBtn{this, "renwuBtn", &HuaXingItemUi::OnRenWuBtnClick};
};

class LingGenHuaXingPanel final : public SinglePanel<LingGenHuaXingPanel> {
 public:
  void UpdateShow() override {
    std::vector<const DuJieData*> listData;
    for (const auto [id, row] : Tables().dujiedata) listData.push_back(row);
    listGo.Fill(listData, [](HuaXingItemUi& item, const DuJieData* row) { item.SetInfo(*row); });
  }

 private:
  Rows<HuaXingItemUi> listGo{this, "list"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

constexpr char adviceForOld[] =
    "老丈，我看你耄耋之年才渡劫期，如今只有习得《灵根化形之术》飞升成仙，才可以解决你天人五衰带来的"
    "损伤，可此术早已失传，无人掌握。不过掌门最近募集了一批渡劫期修士，不知道是做什么，您可以前去请"
    "教一下。";
constexpr char adviceForYoung[] =
    "渡劫期，凡人一生修炼的极致。小友，如今仙路已断，唯有习得《灵根化形之术》方可飞升，可此术早已失"
    "传，无人掌握。不过掌门最近募集了一批渡劫期修士，不知道是做什么，你可以前去请教一下。";

// Returns what a button does that only opens a question.
auto Ask(const char* title, const char* text, const char* key) {
  // The copy holds only the pointers, so the texts must outlive the button. String literals do.
  return [=] { SureDialoguePanel::Show(title, text, key); };
}

// A page where a stranger tells the player how to become an immortal. Nothing opens the page yet.
class DuJieFeiShengPanel final : public SinglePanel<DuJieFeiShengPanel> {
 private:
  void OnButtonClick() {
    constexpr int leastRealm = 36, oldAge = 2000 * secondsPerYear;
    // Below realm 36 the player only gets a message, and the text on the page stays as it was.
    if (Player().jingjieLevel < leastRealm)
      return MessageManger::Show("唯有渡劫期修士方可探寻仙路");
    // Both times are in seconds. A player of exactly 2000 years already gets the advice for the
    // old.
    const int age = Main::_instance->GetCurrentTime() - Player().chushengTime;
    text.SetText(age >= oldAge ? adviceForOld : adviceForYoung);
  }
  void OnHuaXingClick() {
    LingGenHuaXingPanel::Instance().Show();
    SureDialoguePanel::Show(
        "灵根化形", "福缘深厚，收集完《灵根化形之术》全卷，你是否立刻修炼此决？", "linggenhuaxing");
  }

  Label text{this, "Image (1)/Text"};
  Button button01{this, "Button01", &DuJieFeiShengPanel::OnButtonClick, "询问仙路"};
  Button button02{this, "Button02", &DuJieFeiShengPanel::OnHuaXingClick, "灵根化形"};
  // Ask runs once, when the page is constructed. The function it returns runs at each tap.
  Button button03{this, "Button03",
                  Ask("渡劫", "“朝闻道，夕死可矣。”小友，天劫将至，是否已经准备完毕？", "dujie"),
                  "渡劫"};
  Button button04{this, "Button04",
                  Ask("飞升", "红尘事扰，情爱了断，你是否准备好飞升成仙？", "feisheng"), "飞升"};
  Button xianyuanBtn{this, "xianyuanBg",
                     Ask("仙缘", "是否愿意献祭一把神兵，获得一缕仙缘？", "xianyuan"), "仙缘"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterAscensionHub() {
  MyLauncher::Add<DuJieFeiShengPanel>("DuJieFeiShengPanel", "指引飞升");
  MyLauncher::Add<LingGenHuaXingPanel>("LingGenHuaXingPanel", "灵根化形");
}
