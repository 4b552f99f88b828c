#include "login/DramaStartGame.h"

#include "core/Main.h"
#include "core/WaitServerDataRet.h"
#include "engine/Schedule.h"
#include "net/NetRunTime.h"

namespace {

constexpr const char* lines[] = {
    "我不要...",
    "我不甘心...",
    "百年后灵魂重堕轮回...",
    "然后失去自我重新懵懂开始...",
    "我不要...",
    "不要再...束手无策听天由命...",
    "真是不甘心呢...",
    "赌一把吧...",
    "大不了从此灰飞烟灭\n总好过这红尘中身不由己的永世轮回...",
};

}  // namespace

void DramaStartGame::Show() {
  index = 0;
  btnPanel.SetActive(false);
  SinglePanel::Show();
  ShowLine();
  After(3, {this, [this] { btnPanel.SetActive(true); }});
}

bool DramaStartGame::IsTelling() const {
  return IsShown() && index < std::size(lines);
}

void DramaStartGame::ShowLine() {
  text.SetText(lines[index]);
  text.Object().SetAlpha(0);
  FadeTo(text, 1, 1.2f);
}

// Shows the next line of the story. After the last one, the game begins.
void DramaStartGame::OnBtnClick() {
  if (++index < std::size(lines)) return ShowLine();
  btnPanel.SetActive(false);
  // Without a connection, Main asks the player whether to reconnect, and then begins the game.
  if (!Varne::NetRunTime::Inst->IsConnected()) return;
  Main::m_bSendEnterGame = true;
  WaitServerDataRet::Show();
}
