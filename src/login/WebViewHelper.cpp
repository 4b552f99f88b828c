/*
 * Manages the single web view that panels share. Open stores the caller's callbacks, creates the
 * view if needed, places it between two corners and loads the page. Pages that don't come from the
 * web are first copied into the data folder. Dispose drops the callbacks and destroys the view, so
 * a panel that opened it must call this when it closes.
 */
#include "login/WebViewHelper.h"

#include "engine/Assets.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/SceneObject.h"
#include "engine/Stage.h"
#include "login/WebView.h"
#include "ui/MyUiManger.h"

namespace {

Ref<WebView> view;
// The view's handlers read these at the moment of an event, so each Open can replace them without
// registering anything again.
WebViewHelper::Heard heard, heardError;

// Creates the view for web pages, and passes on what happens there.
void CreateWebView() {
  // An existing view is used again. Otherwise its handlers would be added twice.
  if (view) return;
  // Questions lie above this layer, so the player can answer them while he reads.
  SceneObject& object = MyUiManger::LayerObject(Layer::Detail).Make("WebView");
  view = &object.Add<WebView>();
  view->loaded.Add(
      {view.Get(), [](const std::string& address) { Log::Info("======>完成加载：{}", address); }});
  view->failed.Add({view.Get(), [](const std::string& reason) {
                      Log::Warning("======>加载失败：{}", reason);
                      if (heardError) heardError(reason);
                    }});
  view->messaged.Add({view.Get(), [](const std::string& message) {
                        if (heard) heard(message);
                      }});
}

// Copies a page out of the packed assets, which a web view can't read. Returns the copy's address.
std::string CopyOut(const std::string& page) {
  // For "help.html" the name is "help", so help.jpg, help.js and help.html are copied, as far as
  // they exist.
  const std::string name = page.substr(0, page.rfind(".html"));
  for (const char* extension : {".jpg", ".js", ".html"})
    if (const auto file = Assets::Read(name + extension))
      Files::Write(Files::DataFolder() + name + extension, *file);
  return "file://" + Files::DataFolder() + page;
}

}  // namespace

void WebViewHelper::Open(const std::string& url, const SceneObject& leftTop,
                         const SceneObject& rightBottom, Heard onJsCall, Heard onErrorCall) {
  // The callbacks must be set before loading, because a page from a file can fail while LoadURL is
  // still running.
  heard = std::move(onJsCall);
  heardError = std::move(onErrorCall);
  CreateWebView();
  const Screen& screen = Stage::Get().screen;
  const Vec2 from = leftTop.ScreenRect().Center(), to = rightBottom.ScreenRect().Center();
  const auto pixels = [&](float units) { return static_cast<int>(units * screen.PixelsPerUnit()); };
  // Heights count from the bottom of the screen, but margins from its edges. On a screen of 1000
  // by 600 units with 2 pixels each, corners at (100, 550) and (900, 50) give 200 pixels left and
  // right, and 100 at the top and bottom.
  view->SetMargins(pixels(from.x), pixels(screen.Size().y - from.y), pixels(screen.Size().x - to.x),
                   pixels(to.y));
  view->SetVisible(true);
  Log::Info("======>开始加载url：{}", url);
  LoadURL(url);
}

void WebViewHelper::LoadURL(const std::string& url) {
  if (!view || url.empty()) return;
  std::string address;
  for (const char letter : url.starts_with("http") ? url : CopyOut(url))
    address += letter == ' ' ? "%20" : std::string(1, letter);
  view->Load(address);
}

bool WebViewHelper::CheckGoBack() {
  if (!view || !view->CanGoBack()) return false;
  view->GoBack();
  return true;
}

void WebViewHelper::Dispose() {
  heard = heardError = {};
  if (view) view->Object().Destroy();
}
