#include "config/taskrows.h"
#include "core/MessageManger.h"
#include "engine/Tween.h"
#include "features/skills/SkillInfoShowPanel.h"
#include "features/skills/skills.h"
#include "player/LocalCacheData.h"
#include "player/state/Find.h"
#include "ui/SinglePanel.h"
#include "ui/screen.h"

namespace {

// A heavenly book (tianshu) with skills. A chain of tasks must be completed to read it.
struct Book {
  TianShuType type;
  int chain, beforeLast;  // the ids of its first task and of its last but one
  const char *name, *refusal;

  // The book opens when the player has claimed the reward for the last task of the chain. It is
  // also open if the server has sent no task of this chain.
  bool IsOpen() const {
    const auto task = Find(Player().taskItemDic, chain);
    return !task || (task->step > 2 && task->taskId > beforeLast);
  }
};

constexpr Book books[] = {{TianShuType::Ren, 2004, 2007, "人书", "尚未完成人书任务"},
                          {TianShuType::Di, 3121, 3124, "地书", "尚未完成地书任务"},
                          {TianShuType::Tian, 4001, 4007, "天书", "尚未完成天书任务"}};

// The buttons that open the heavenly books (tianshu), from which the player learns skills.
class ChoosePanel final : public Component {
 public:
  void Show() {
    Object().SetActive(true);
    const Image* const pictures[] = {&renMask, &diMask, &tianMask};
    for (size_t i = 0; i < std::size(books); ++i)
      pictures[i]->Object().SetAlpha(books[i].IsOpen() ? 1 : 0.6f);
  }
  void Hide() { Object().SetActive(false); }

 private:
  void Open(const Book& book) {
    if (!book.IsOpen()) return MessageManger::Show(book.refusal);
    ShowBook(book.type, book.name);
  }

  Image renMask{this, "renBtn"};
  Image diMask{this, "diBtn"};
  Image tianMask{this, "tianBtn"};
  Button renBtn{this, "renBtn", [this] { Open(books[0]); }};
  Button diBtn{this, "diBtn", [this] { Open(books[1]); }};
  Button tianBtn{this, "tianBtn", [this] { Open(books[2]); }};
};

// The panel of the heavenly books (tianshu), which teach skills. It begins with an introduction.
class TianShuPanel final : public SinglePanel<TianShuPanel> {
 public:
  void Show() override {
    SinglePanel::Show();
    if (LocalCacheData::Is_OpenTianShu)
      OnSkipBtnClick();
    else
      PingPongBtnClick();
  }
  void UpdateShow() override {
    if (bskip && !skipBtn.IsActive()) choose->Show();
  }

 private:
  static constexpr float secondsOfStory = 10;  // duration of the introduction, in seconds

  void OnCreate() override { UpdateOn({PlayerChange::Tasks}); }

  void OnFrame(float seconds) override {
    if (bskip || (timer += seconds) <= secondsOfStory) return;
    bskip = true;
    if (!std::exchange(LocalCacheData::Is_OpenTianShu, true)) LocalCacheData::SaveAccountInfo();
    pingpongBtn.SetActive(true);
    skipBtn.SetActive(true);
  }

  void OnSkipBtnClick() {
    bskip = true;
    intro.SetActive(false);
    skipBtn.SetActive(false);
    pingpongBtn.SetActive(true);
    choose->Show();
  }

  // Tells the story of the three books from its beginning.
  void PingPongBtnClick() {
    bskip = false;
    timer = 0;
    pingpongBtn.SetActive(false);
    skipBtn.SetActive(false);
    choose->Hide();
    intro.SetActive(true);
    constexpr const char* story =
        "天地初开，先有字，后有道。\n\n字落在人间，是人书：\n先学做人，再学做仙。\n\n"
        "字沉入泥土，是地书：\n厚德载物，大地不语。\n\n字挂在云上，是天书：\n天若有情，都写在里头。"
        "\n\n三卷皆无定本，\n谁读，便是谁的。";
    text.SetText("");
    constexpr float secondsToReadEnd = 1;
    TypeText(*text.Object().Get<Text>(), story, secondsOfStory - secondsToReadEnd);
  }

  Group intro{this, "intro"};
  Label text{this, "intro/text"};
  Nested<ChoosePanel> choose{this, "choose"};
  Button skipBtn{this, "skipBtn", &TianShuPanel::OnSkipBtnClick, "翻开天书"};
  Button pingpongBtn{this, "pingpongBtn", &TianShuPanel::PingPongBtnClick, "重温"};
  Button closeBtn{this, "closeBtn", [this] { Hide(); }};

  bool bskip = false;  // the introduction is over
  float timer = 0;
};

}  // namespace

void RegisterHeavenlyBooks() {
  MyLauncher::Add<TianShuPanel>("TianShuPanel", "天书");
}
