/*
 * Appends errors to the text in a box that a button opens and closes; outside test versions,
 * OnCreate hides both box and button.
 */
#include "tools/ErrorTestText.h"

#include "config/NetManager.h"
#include "tools/tools.h"

void ErrorTestText::OnCreate() {
  box.SetActive(NetManager::isTestVersion);
  btn.SetActive(NetManager::isTestVersion);
}

void ErrorTestText::SetError(const std::string& str) {
  testText.SetText(testText.GetText() + str + "\n");
}

void ErrorTestText::OnBtnClick() {
  isOpen = !isOpen;
  box.SetActive(isOpen);
}

void RegisterErrorBox() {
  MyLauncher::Add<ErrorTestText>("ErrorTestText").On(Layer::Notice);
}
