#include <map>
#include <utility>

#include "ui/MenuBtn.h"

namespace {

std::map<std::string, Callback<>> open;

}  // namespace

void MenuBtn::AddPanel(const std::string& name, Callback<> close) {
  open[name] = std::move(close);
}

void MenuBtn::RemoveDicActive(const std::string& name) {
  open.erase(name);
}

void MenuBtn::SetFalse() {
  // When a page closes, it may open another page. The second round closes that one, too.
  for (int round = 0; round < 2; ++round)
    for (const auto& [name, close] : std::exchange(open, {})) close();
}
