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
  Hide();  // first, because the retry may fail at once and say so here
  std::exchange(retryAction, {})();
}
