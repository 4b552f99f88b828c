#include <sstream>

#include "config/NetManager.h"
#include "config/helptexts.h"
#include "config/inscription.h"
#include "features/mainscreen/MainTitlePanel.h"
#include "features/quests/quests.h"
#include "ui/BaseUI.h"
#include "ui/Rows.h"
#include "ui/screen.h"
#include "ui/shared.h"

namespace {

class ShelfBtn final : public Component {
 public:
  void Set(const CangShuGeData* shelf) { label.SetText(shelf->name); }
  void SetChosen(bool isChosen) { chosen.SetActive(isChosen); }

 private:
  Label label{this, "name"};
  Image chosen{this, "chosen"};
};

// Returns the title of a book as it stands on its cover: 《毒经·序》 is 毒经序 there.
std::string WithoutMarks(std::string title) {
  for (const std::string_view mark : {"《", "》", "·", "#"})
    if (const size_t at = title.find(mark); at != title.npos) title.erase(at, mark.size());
  return title;
}

// A book on the chosen shelf. A tap opens it.
class BookBtn final : public Component {
 public:
  void Set(int id) { cover.SetPicture("book " + WithoutMarks(Tables().shubenData[id].name)); }

 private:
  Image cover{this, "cover"};
};

// The page of the book pavilion (cangshuge), where the player can read books.
class CangShuGePanel final : public BaseUI {
 private:
  // Shows the shelves of the library, and the books on the first one.
  void OnShow(Any, Any, Args) override {
    wordGo.SetActive(false);
    shubenGo.SetActive(true);
    shelves.clear();
    for (const auto [id, shelf] : Tables().cangshugeData) shelves.push_back(shelf);
    lanMuItems.Fill(shelves, &ShelfBtn::Set);
    OnShelfTap(0);
  }
  void OnShelfTap(int index);
  void OnBookTap(int index);
  void OnButton_closeBtnClick();

  std::vector<const CangShuGeData*> shelves;
  const CangShuGeData* chosen = nullptr;

  Group shubenGo{this, "shubenGo"};
  Rows<ShelfBtn> lanMuItems{this, "shubenGo/lanmuParent", &CangShuGePanel::OnShelfTap};
  Rows<BookBtn> shuBenItems{this, "shubenGo/shubenParent", &CangShuGePanel::OnBookTap, 3};
  Group wordGo{this, "wordBg"};
  Label wordTitle{this, "wordBg/#title"};
  Group wordView{this, "wordBg/ScrollView"};
  Label wordInfo{this, "wordBg/ScrollView/Viewport/#content"};
  Button Button_closeBtn{this, "#closeBtn", &CangShuGePanel::OnButton_closeBtnClick};
};

void CangShuGePanel::OnShelfTap(int index) {
  chosen = shelves.at(index);
  for (size_t i = 0; i < lanMuItems.Count(); ++i)
    lanMuItems[i].SetChosen(i == static_cast<size_t>(index));
  shuBenItems.Fill(chosen->param1, &BookBtn::Set);
}

// Opens a book from the chosen shelf.
void CangShuGePanel::OnBookTap(int index) {
  const ShuBenData& book = Tables().shubenData[chosen->param1.at(index)];
  wordTitle.SetText(book.title);
  wordInfo.SetText(GetHelpTextExist(book.word));
  wordGo.SetActive(true);
  shubenGo.SetActive(false);
  wordView.ScrollToTop();
}

// Closes the open book. If none is open, returns to the market.
void CangShuGePanel::OnButton_closeBtnClick() {
  if (wordGo.IsActive()) {  // back to the shelves
    wordGo.SetActive(false);
    return shubenGo.SetActive(true);
  }
  Hide();
  MainTitlePanel::ChangeTitleName("坊市");
  MyLauncher::Show("ShopPanel");
}

// A page with the text of a single book. Nothing opens it yet.
class HelpScreenPanel final : public BaseUI {
 private:
  void OnShow(Any param1, Any param2, Args args) override {
    _data = Param<const ShuBenData*>(param1);
    BaseUI::OnShow(param1, param2, args);
  }
  void OnUpdateShow(Any, Args) override {
    Text_title.SetText(_data ? _data->title : "");
    Text_content.SetText(_data ? GetHelpTextExist(_data->word) : "");
  }

  const ShuBenData* _data = nullptr;

  Label Text_title{this, "Bg/#title"};
  Label Text_content{this, "Bg/Scroll View/Viewport/#content"};
  Button Button_backBtn{this, "#backBtn", [this] { Hide(); }, "返回"};
};

// The page with hints for playing (gongnue), and with links to forums of the players.
class GongNuePanel final : public SinglePanel<GongNuePanel> {
 public:
  void UpdateShow() override {
    buluoBtn.SetActive(!Player().CheckAppStoreShenhe());
    if (!isRead) UpdateShowTextInfo();
    isRead = true;
  }

 private:
  // Shows the guide to the game. In the file, each line ends with #, and the first is the title.
  void UpdateShowTextInfo() {
    std::istringstream text(Tables().ReadLocalStr("gongnueText"));
    std::string title, body;
    std::getline(text, title, '#');
    for (std::string line; std::getline(text, line, '#');) body += line + '\n';
    titleText.SetText(title);
    proText.SetText(body);
  }

  bool isRead = false;

  Label titleText{this, "TitleText"};
  Label proText{this, "Scroll View/Viewport/proText"};
  Button buluoBtn{this, "buluoBtn", [] { OpenPage(NetManager::_instance->buluoUrl); }, "部落"};
  Button tiebaBtn{this, "tiebaBtn", [] { OpenPage(NetManager::_instance->tiebaUrl); }, "贴吧"};
  Button sureBtn{this, "sureBtn", [this] { Hide(); }, "知道了"};
  Button backBtn{this, "backBtn", [this] { Hide(); }};
};

}  // namespace

void RegisterReading() {
  MyLauncher::Add<CangShuGePanel>("CangShuGePanel", "藏书阁");
  MyLauncher::Add<HelpScreenPanel>("HelpScreenPanel", "书");
  MyLauncher::Add<GongNuePanel>("GongnuePanel", "攻略");
}
