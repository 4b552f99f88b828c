#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Component.h"
#include "engine/Event.h"

// Shows a web page over the game. On a phone the system's browser does that; here a page is its
// text, with headings and links but without scripts and pictures.
class WebView final : public Component {
 public:
  Event<const std::string&> messaged;  // by a script of the page
  Event<const std::string&> failed;
  Event<const std::string&> loaded;  // with its address

  void SetMargins(int left, int top, int right, int bottom);  // in pixels of the screen
  void SetVisible(bool visible);
  void Load(const std::string& address);  // http://, https:// or file://
  bool CanGoBack() const { return history.size() > 1; }
  void GoBack();

  ~WebView() override;

 protected:
  void OnCreate() override;
  void OnFrame(float seconds) override;

 private:
  struct Request;
  void Open();
  static void Fetch(const std::string& address, Request& request);
  void Show(const std::string& page);
  void OnLink(const std::string& address);

  std::vector<std::string> history;  // the last one is shown
  std::shared_ptr<Request> request;
};

// The text of an HTML page, with the tags of Text.
std::string PageText(std::string_view html);
