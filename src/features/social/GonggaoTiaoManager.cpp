#include "features/social/GonggaoTiaoManager.h"

#include "config/csvmanager.h"
#include "config/interface.h"
#include "core/Bootstrap.h"
#include "core/TextManager.h"

namespace {

constexpr float speed = 40;  // in units per second
constexpr int serverCloses = 4;

int PriorityOf(const GonggaoTiaoManager::Line& line) {
  const PaoMaDengData* row = Tables().paoMaDengData.Find(line.systemType);
  return row ? std::max(row->index, 0) : 0;
}

}  // namespace

void GonggaoTiaoManager::Announce(const Line& line) {
  if (!_instance) return;
  if (PriorityOf(line) == serverCloses)
    _instance->CloseServerShow(TextManager::GetColorTocTextInfos(line));
  else
    _instance->Add(line);
}

void GonggaoTiaoManager::OnCreate() {
  Bootstrap::SetWindowHeight(Object(), 1);
  closeBtn.SetActive(false);
}

// Adds an announcement at the end. If it is more urgent than the last one there, it overtakes that
// one, but no others, because they have waited longer.
void GonggaoTiaoManager::Add(const Line& line) {
  const auto end = textInfoList.end();
  const bool overtakesLast =
      !textInfoList.empty() && PriorityOf(line) > PriorityOf(textInfoList.back());
  textInfoList.insert(overtakesLast ? end - 1 : end, line);
  Show();
}

void GonggaoTiaoManager::Show(const std::string& word) {
  strList.push_back(word);
  if (strList.size() == 1) ResetShow();
  Show();
}

// Shows the warning that the server is about to close, before all announcements that are waiting.
void GonggaoTiaoManager::CloseServerShow(const std::string& word) {
  strList.insert(strList.begin() + (strList.empty() ? 0 : 1), word);
  if (strList.size() == 1) ResetShow();
  Show();
}

// Places the next announcement at the right edge, from where it scrolls to the left.
void GonggaoTiaoManager::ResetShow() {
  showText.SetText(strList.front());
  showText.SetSize({showText.PreferredWidth(), showText.Object().Size().y});
  showText.Object().SetPosition({frame.Object().Size().x, 0});
}

// Moves the current announcement to the left. When it has left the screen, the next one begins.
void GonggaoTiaoManager::OnFrame(float seconds) {
  // strList contains the texts that are shown now, textInfoList the announcements that still wait.
  if (!strList.empty()) {
    const Vec2 at = showText.Object().GetPlacement().position;
    showText.Object().SetPosition({at.x - speed * seconds, at.y});
    if (at.x > -showText.Object().Size().x) return;  // the text is still visible
    strList.pop_front();
    if (!strList.empty()) return ResetShow();
  }
  if (textInfoList.empty()) return Hide();
  const std::string next = TextManager::GetColorTocTextInfos(textInfoList.front());
  textInfoList.erase(textInfoList.begin());
  Show(next);
}

void GonggaoTiaoManager::OnCloseBtnClick() {
  strList.clear();
  Hide();
}
