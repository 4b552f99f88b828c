#include "login/WebView.h"

#include <algorithm>
#include <charconv>

#include "engine/Files.h"
#include "engine/Layout.h"
#include "engine/Picture.h"
#include "engine/ScrollView.h"
#include "engine/Stage.h"
#include "engine/Text.h"

namespace {

constexpr size_t longestPage = 2'000'000;
constexpr float longestWait = 15;  // in seconds

bool IsOnline(std::string_view address) {
  return address.starts_with("http://") || address.starts_with("https://");
}

std::string Lower(std::string_view text) {
  std::string lower(text);
  for (char& byte : lower)
    if (byte >= 'A' && byte <= 'Z') byte += 'a' - 'A';
  return lower;
}

std::string Character(uint32_t code) {
  std::string text;
  if (code < 0x80) return {static_cast<char>(code)};
  const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  text += static_cast<char>((0xff00 >> (more + 1) & 0xff) | code >> (6 * more));
  for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (code >> (6 * i) & 0x3f));
  return text;
}

// Removes an entity such as "&amp;" from the beginning and returns its character.
std::string TakeEntity(std::string_view& html) {
  static constexpr std::pair<std::string_view, std::string_view> names[] = {
      {"amp", "&"},   {"lt", "＜"},   {"gt", ">"},     {"quot", "\""}, {"apos", "'"}, {"nbsp", " "},
      {"ldquo", "“"}, {"rdquo", "”"}, {"middot", "·"}, {"mdash", "—"}, {"copy", "©"}};
  const size_t end = html.substr(0, 12).find(';');
  if (end != html.npos) {
    const std::string_view name = html.substr(1, end - 1);
    std::string found;
    for (const auto& [known, text] : names)
      if (name == known) found = text;
    if (name.starts_with('#')) {
      const bool isHex = name.starts_with("#x") || name.starts_with("#X");
      uint32_t code = 0;
      std::from_chars(name.data() + 1 + isHex, name.data() + name.size(), code, isHex ? 16 : 10);
      if (code >= 32 && code < 0x110000) found = Character(code);
    }
    if (!found.empty()) {
      html.remove_prefix(end + 1);
      return found;
    }
  }
  html.remove_prefix(1);
  return "&";
}

std::string Attribute(std::string_view tag, std::string_view name) {
  const size_t at = Lower(tag).find(std::string(name) + "=");
  if (at == std::string::npos) return {};
  std::string_view value = tag.substr(at + name.size() + 1);
  const char quote = value.empty() ? ' ' : value[0];
  if (quote == '"' || quote == '\'') value.remove_prefix(1);
  return std::string(value.substr(0, value.find(quote == '"' || quote == '\'' ? quote : ' ')));
}

// Converts an HTML page to a text that the class Text can show, with its tags <size> and <link>.
std::string PageText(std::string_view html) {
  std::string text;
  const auto endsLine = [&] { return text.empty() || text.back() == '\n'; };
  const auto newLine = [&](int lines) {
    while (!text.empty() && text.back() == ' ') text.pop_back();
    if (text.empty()) return;
    for (size_t have = 0; lines > 0; --lines, ++have)
      if (text.size() <= have || text[text.size() - 1 - have] != '\n') text += '\n';
  };
  while (!html.empty()) {
    if (html[0] == '&') {
      text += TakeEntity(html);
      continue;
    }
    if (html[0] != '<') {
      const bool isSpace = static_cast<unsigned char>(html[0]) <= ' ';
      if (!isSpace)
        text += html[0];
      else if (!endsLine() && text.back() != ' ')
        text += ' ';
      html.remove_prefix(1);
      continue;
    }
    if (html.starts_with("<!--")) {
      html.remove_prefix(std::min(html.size(), html.find("-->") + 3));
      continue;
    }
    const std::string_view tag = html.substr(0, html.find('>'));
    html.remove_prefix(std::min(html.size(), tag.size() + 1));
    const std::string name = Lower(tag.substr(1, tag.find_first_of(" \t\r\n/", 2) - 1));
    if (name == "head" || name == "script" || name == "style") {
      const size_t end = Lower(html).find("</" + name);
      html.remove_prefix(std::min(html.size(), end));
    } else if (name == "br") {
      text += '\n';
    } else if (name == "p" || name == "/p" || name == "/ul" || name == "/table") {
      newLine(2);
    } else if (name == "div" || name == "/div" || name == "tr" || name == "/li") {
      newLine(1);
    } else if (name == "li") {
      newLine(1);
      text += "· ";
    } else if (name.size() == 2 && name[0] == 'h' && name[1] >= '1' && name[1] <= '6') {
      newLine(2);
      text += fmt::format("<size={}>", std::max(22, 34 - 4 * (name[1] - '1')));
    } else if (name.size() == 3 && name.starts_with("/h") && name[2] >= '1' && name[2] <= '6') {
      text += "</size>";
      newLine(2);
    } else if (name == "a") {
      text += "<link=" + Attribute(tag, "href") + ">";
    } else if (name == "/a") {
      text += "</link>";
    }
  }
  while (!text.empty() && static_cast<unsigned char>(text.back()) <= ' ') text.pop_back();
  return text;
}

}  // namespace

void WebView::OnCreate() {
  Object().Add<Picture>().SetName("card");
  Object().Add<Layout>().Set({Layout::Kind::Column, 0, {24, 24, 24, 24}, 1});
  Object().Add<ScrollView>();
  auto& text = Object().Make("page").Add<Text>();
  text.OnLink({this, &WebView::OnLink});
  SetMargins(0, 0, 0, 0);
}

void WebView::SetMargins(int left, int top, int right, int bottom) {
  const float unit = 1 / Stage::Get().screen.PixelsPerUnit();
  Placement placement{{0, 0}, {1, 1}};
  placement.size = Vec2{-1.0f * (left + right), -1.0f * (top + bottom)} * unit;
  placement.position = Vec2{0.5f * (left - right), 0.5f * (bottom - top)} * unit;
  Object().SetPlacement(placement);
}

void WebView::SetVisible(bool visible) {
  Object().SetActive(visible);
  if (visible) Object().SetIndex(std::numeric_limits<int>::max());
}

void WebView::Load(const std::string& address) {
  history.push_back(address);
  Open();
}

void WebView::GoBack() {
  if (!CanGoBack()) return;
  history.pop_back();
  Open();
}

void WebView::Open() {
  Show("…");
  transfer.reset();
  const std::string& address = history.back();
  if (IsOnline(address)) {
    transfer = std::make_unique<HttpTransfer>(address, longestPage);
    waited = 0;
    return;
  }
  const auto file = Files::Read(address.substr(std::string_view("file://").size()));
  Finish(file.value_or(""), file ? "" : "there is no such page");
}

void WebView::OnFrame(float seconds) {
  if (!transfer) return;
  waited += seconds;
  if (!transfer->IsDone() && waited < longestWait) return;
  const auto done = std::move(transfer);
  Finish(done->TakeBody(), done->IsDone() ? done->Error() : "the server does not answer");
}

void WebView::Finish(const std::string& page, const std::string& error) {
  if (error.empty()) {
    Show(PageText(page));
    loaded.Fire(history.back());
  } else {
    Show("页面无法打开");
    failed.Fire(error);
  }
}

void WebView::Show(const std::string& text) {
  Object().At("page").Get<Text>()->Set(text);
  Object().Get<ScrollView>()->ScrollToTop();
}

void WebView::OnLink(const std::string& address) {
  std::string here = history.back();
  if (IsOnline(here) && here.find('/', here.find("://") + 3) == std::string::npos) here += '/';
  std::string target = address;
  // A link without "://" is relative to the address of the present page.
  if (address.find("://") == std::string::npos) {
    const size_t host = here.find('/', here.find("://") + 3);
    const size_t folder = address.starts_with('/') ? host : std::max(host, here.rfind('/') + 1);
    target = here.substr(0, folder) + address;
  }
  // Pages from the internet may not open files of the device.
  if (IsOnline(target) || !IsOnline(here)) Load(target);
}
