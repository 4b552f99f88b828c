/*
 * Turns progress from 0 to 1 into a bar and a caption, for downloading and unpacking alike.
 */
#include "login/LoadingResPanel.h"

#include "core/ToolManager.h"
#include "login/LoginPanel.h"

void LoadingResPanel::OnCreate() {
  (ToolManager::CheckAppStore() ? logo01 : logo02).SetActive(false);
}

void LoadingResPanel::SetLoadingPercentage(float displayProgress, int64_t max) {
  // For 0.5 and 52428800 bytes this gives 50.00% and 50.0M: the size is the total, not the part
  // done.
  SetProgress(displayProgress, fmt::format("更新资源{:.2f}%，大小{:.1f}M", displayProgress * 100,
                                           static_cast<double>(max) / 1048576));
}

void LoadingResPanel::SetZipingPercentage(float displayProgress) {
  SetProgress(displayProgress, fmt::format("正在开启仙界大门中{:.2f}%", displayProgress * 100));
}

// Shows how much of the resources is ready. The login waits until all are.
void LoadingResPanel::SetProgress(float part, std::string text) {
  // Later reports find the panel open and just update it.
  if (!IsShown()) {
    if (LoginPanel::_instance) LoginPanel::_instance->Hide();
    Show();
  }
  sliderjindu.Set(part);
  jinduText.SetText(std::move(text));
}
