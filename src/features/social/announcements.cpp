#include "core/ToolManager.h"
#include "core/scenes.h"
#include "features/social/DianShiManager.h"
#include "features/social/GonggaoTiaoManager.h"
#include "features/social/social.h"

namespace {

constexpr float lineSeconds = 6;

constexpr const char* strArr[] = {"【快报】燕归尘独守断魂桥，一人一剑退尽来犯之敌！",
                                  "【快报】血影教山门前，掌门竟败于无名散修柳三更之手！",
                                  "【快报】沈星河连斩十人，剑上未沾半点尘埃！",
                                  "【快报】白鹭洲上妖潮退去，众人只见温如酒醉卧船头！"};

// A line with a piece of news, which disappears after lineSeconds.
class DianShiItemUI final : public Component {
 public:
  void Show(const std::string& str) { txt.SetText(str); }

 private:
  void OnFrame(float seconds) override {
    timer += seconds;
    if (timer > lineSeconds) Object().Destroy();
  }

  Label txt{this, "Text"};
  float timer = 0;
};

}  // namespace

// Adds a line with a piece of news. If there are too many, the oldest one makes room.
void DianShiManager::Show(const std::string& str) {
  constexpr size_t mostLines = 5;
  Show();
  SceneObject& lines = parent.Object();
  const auto shown = lines.AllBelow<DianShiItemUI>();
  if (shown.size() >= mostLines) shown[0]->Object().DestroyNow();
  SceneObject& line = lines.Find("line")->Clone(lines);
  line.SetActive(true);
  line.Add<DianShiItemUI>().Show(str);
}

void DianShiManager::TestAdd() {
  Show(strArr[ToolManager::RandomRange(0, int(std::size(strArr)))]);
}

void RegisterAnnouncements() {
  MyLauncher::Add<GonggaoTiaoManager>("GonggaoTiaoManager").On(Layer::Bar).MadeWith(gameScene);
  MyLauncher::Add<DianShiManager>("DianShiManager").On(Layer::Notice).MadeWith(gameScene);
}
