#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"
#include "http/HttpTransfer.h"

// Shows the text of a web page, without its pictures and scripts.
class WebView final : public Component {
 public:
  Event<const std::string&> messaged;  // for messages of scripts, so it never fires yet
  Event<const std::string&> failed;
  Event<const std::string&> loaded;  // with its address

  void SetMargins(int left, int top, int right, int bottom);  // in pixels of the screen
  void SetVisible(bool visible);
  void Load(const std::string& address);  // http://, https:// or file://
  bool CanGoBack() const { return history.size() > 1; }
  void GoBack();

 protected:
  void OnCreate() override;
  void OnFrame(float seconds) override;

 private:
  void Open();
  void Finish(const std::string& page, const std::string& error);
  void Show(const std::string& text);
  void OnLink(const std::string& address);

  std::vector<std::string> history;        // the last page is visible
  std::unique_ptr<HttpTransfer> transfer;  // while a page is loading
  float waited = 0;
};
