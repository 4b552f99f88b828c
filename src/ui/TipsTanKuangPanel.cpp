#include "ui/TipsTanKuangPanel.h"

void TipsTanKuangPanel::Show(TipsShowMethod method, const std::string& title,
                             const std::string& str, Callback<> retryAction) {
  TipsTanKuangPanel& notice = Instance();
  notice.titleText.SetText(title);
  notice.desc.SetText(str);
  notice.retryAction = method == TipsShowMethod::RetryLoad ? std::move(retryAction) : Callback<>();
  notice.Panel::Show();
}

void TipsTanKuangPanel::OnSureBtnClick() {
  Hide();  // before the retry, which may fail at once and show this window again
  std::exchange(retryAction, {})();
}
