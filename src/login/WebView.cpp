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

// Returns the character with this Unicode number in UTF-8.
std::string Utf8(uint32_t code) {
  if (code < 0x80) return {static_cast<char>(code)};
  // The first byte says how many more follow. Each of these has 6 bits of the number.
  const int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  constexpr uint32_t marks[] = {0xc0, 0xe0, 0xf0};  // for one, two and three more bytes
  std::string text{static_cast<char>(marks[more - 1] | code >> (6 * more))};
  for (int i = more - 1; i >= 0; --i) text += static_cast<char>(0x80 | (code >> (6 * i) & 0x3f));
  return text;
}

// Returns the character that an entity such as "amp", "#8212" or "#x2014" stands for, or "".
std::string EntityText(std::string_view name) {
  static constexpr std::pair<std::string_view, std::string_view> names[] = {
      {"amp", "&"},   {"lt", "<"},    {"gt", ">"},     {"quot", "\""}, {"apos", "'"}, {"nbsp", " "},
      {"ldquo", "“"}, {"rdquo", "”"}, {"middot", "·"}, {"mdash", "—"}, {"copy", "©"}};
  for (const auto& [known, text] : names)
    if (name == known) return std::string(text);
  if (!name.starts_with('#')) return {};
  const bool isHex = name.starts_with("#x") || name.starts_with("#X");
  const std::string_view digits = name.substr(isHex ? 2 : 1);
  uint32_t code = 0;
  std::from_chars(digits.data(), digits.data() + digits.size(), code, isHex ? 16 : 10);
  const bool isVisible = code >= 32 && code < 0x110000;
  return isVisible ? Utf8(code) : "";
}

// Removes an entity such as "&amp;" from the beginning, or else the "&". Returns its character.
std::string TakeEntity(std::string_view& html) {
  constexpr size_t longestEntity = 12;
  const size_t end = html.substr(0, longestEntity).find(';');
  const std::string found = end == html.npos ? "" : EntityText(html.substr(1, end - 1));
  html.remove_prefix(found.empty() ? 1 : end + 1);
  if (found == "<") return "＜";  // the class Text would take "<" for the beginning of a tag
  return found.empty() ? "&" : found;
}

// Returns the value of an HTML tag's attribute. The value may stand in quotes of either kind.
std::string Attribute(std::string_view tag, std::string_view name) {
  const size_t at = Lower(tag).find(std::string(name) + "=");
  if (at == std::string::npos) return {};
  std::string_view value = tag.substr(at + name.size() + 1);
  const bool isQuoted = value.starts_with('"') || value.starts_with('\'');
  const char end = isQuoted ? value[0] : ' ';
  if (isQuoted) value.remove_prefix(1);
  return std::string(value.substr(0, value.find(end)));
}

// Ends the text's last line. `ending` is "\n", or "\n\n" if an empty line should follow.
void EndLine(std::string& text, std::string_view ending) {
  while (text.ends_with(' ')) text.pop_back();
  while (!text.empty() && !text.ends_with(ending)) text += '\n';
}

// Adds a letter. As in a browser, a line doesn't begin with a space, or have two in a row.
void AddLetter(std::string& text, char letter) {
  const bool isSpace = static_cast<unsigned char>(letter) <= ' ';
  if (!isSpace)
    text += letter;
  else if (!text.empty() && !text.ends_with('\n') && !text.ends_with(' '))
    text += ' ';
}

std::string TagName(std::string_view tag) {
  tag.remove_prefix(1);  // the "<"
  // A slash at the beginning belongs to the name, but a later one ends it, as in "<br/>".
  return Lower(tag.substr(0, tag.find_first_of(" \t\r\n/", 1)));
}

// Adds what a tag stands for. `name` is its name in small letters, such as "li" or "/li".
void AddTag(std::string& text, const std::string& name, std::string_view tag) {
  constexpr int headlineSizes[] = {34, 30, 26, 22, 22, 22};  // from h1 to h6
  const auto isHeadline = [&](std::string_view start) {
    return name.size() == start.size() + 1 && name.starts_with(start) && name.back() >= '1' &&
           name.back() <= '6';
  };
  if (name == "br") {
    text += '\n';
  } else if (name == "p" || name == "/p" || name == "/ul" || name == "/table") {
    EndLine(text, "\n\n");
  } else if (name == "div" || name == "/div" || name == "tr" || name == "li" || name == "/li") {
    EndLine(text, "\n");
    if (name == "li") text += "· ";
  } else if (isHeadline("h")) {
    EndLine(text, "\n\n");
    text += fmt::format("<size={}>", headlineSizes[name.back() - '1']);
  } else if (isHeadline("/h")) {
    text += "</size>";
    EndLine(text, "\n\n");
  } else if (name == "a") {
    text += "<link=" + Attribute(tag, "href") + ">";
  } else if (name == "/a") {
    text += "</link>";
  }
}

// Converts an HTML page to a text that the class Text can show, with its tags <size> and <link>.
std::string PageText(std::string_view html) {
  std::string text;
  const auto skip = [&](size_t bytes) { html.remove_prefix(std::min(html.size(), bytes)); };
  while (!html.empty()) {
    if (html[0] == '&') {
      text += TakeEntity(html);
    } else if (html[0] != '<') {
      AddLetter(text, html[0]);
      skip(1);
    } else if (html.starts_with("<!--")) {
      constexpr std::string_view end = "-->";
      skip(html.find(end));  // a comment without an end takes the rest of the page
      skip(end.size());
    } else {
      const std::string_view tag = html.substr(0, html.find('>'));
      skip(tag.size() + 1);
      const std::string name = TagName(tag);
      const bool isInvisible = name == "head" || name == "script" || name == "style";
      if (isInvisible) skip(Lower(html).find("</" + name));
      AddTag(text, name, tag);
    }
  }
  while (!text.empty() && static_cast<unsigned char>(text.back()) <= ' ') text.pop_back();
  return text;
}

// Returns the full address of a link on the page `here`. On "http://host/guide/a.html", the link
// "b.html" leads to "http://host/guide/b.html", and "/b.html" leads to "http://host/b.html".
std::string FullAddress(const std::string& link, std::string here) {
  constexpr std::string_view scheme = "://";
  if (link.find(scheme) != std::string::npos) return link;
  const size_t host = here.find(scheme) + scheme.size();
  const bool hasPath = here.find('/', host) != std::string::npos;
  if (!hasPath) here += '/';
  const size_t root = here.find('/', host), folder = here.rfind('/') + 1;
  return here.substr(0, link.starts_with('/') ? root : folder) + link;
}

}  // namespace

// The page is a text that the player can scroll, with links.
void WebView::OnCreate() {
  Object().Add<Picture>().SetName("sheet");
  constexpr float gap = 24;  // between the text and the edges of the view
  Object().Add<Layout>().Set({.kind = Layout::Kind::Column, .margins = {gap, gap, gap, gap}});
  Object().Add<ScrollView>();
  auto& text = Object().Make("page").Add<Text>();
  text.OnLink({this, &WebView::OnLink});
  SetMargins(0, 0, 0, 0);  // the view fills the screen until WebViewHelper places it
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

// Opens the last address in `history`, from the web or from a file.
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

// Shows the page that has arrived, or says that it can't be opened.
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
  const std::string& here = history.back();
  const std::string target = FullAddress(address, here);
  // Pages from the internet may not open files of the device.
  if (IsOnline(target) || !IsOnline(here)) Load(target);
}
