#pragma once

#include <algorithm>
#include <span>
#include <vector>

#include "ui/Widgets.h"

// Divides a list into pages, with buttons to turn them:
//
//   Pager pages{this, 10, "lastBtn", "pageText", "nextBtn", &RankPanel::UpdateShow};
//   rows.Fill(pages.Of(entries), &RankItemUI::SetInfo);
class Pager {
 public:
  template <class Owner, HandlerOf<Owner> Handler>
  Pager(Owner* panel, size_t perPage, std::string_view lastPath, std::string_view textPath,
        std::string_view nextPath, Handler onTurn)
      : perPage(perPage),
        lastBtn(
            panel, lastPath, [this] { Turn(false); }, "上一页"),
        pageText(panel, textPath),
        nextBtn(
            panel, nextPath, [this] { Turn(true); }, "下一页"),
        onTurn(panel, onTurn) {}
  // Draws the panel anew after each turn, and shows `list` from its top.
  template <class Owner>
  Pager(Owner* panel, size_t perPage, std::string_view lastPath, std::string_view textPath,
        std::string_view nextPath, const Group& list)
      : Pager(panel, perPage, lastPath, textPath, nextPath, [panel, &list] {
          list.ScrollToTop();
          panel->UpdateShow();
        }) {}
  Pager(const Pager&) = delete;

  // Sets the toasts for attempts to turn back on the first page, or forward on the last.
  void SayAtEnds(std::string atFirst, std::string atLast) {
    firstNote = std::move(atFirst);
    lastNote = std::move(atLast);
  }

  void ToFirst() { page = 0; }
  void ToLast() { page = lastPage; }
  void ToItem(size_t index) { page = index / perPage; }

  size_t Number() const { return page + 1; }
  size_t Count() const { return lastPage + 1; }

  template <class Item>
  std::span<const Item> Of(const std::vector<Item>& items) {
    ShowPageOf(items.size());
    const size_t begin = page * perPage;
    return std::span(items).subspan(begin, std::min(perPage, items.size() - begin));
  }

 private:
  void Turn(bool forward);
  void ShowPageOf(size_t count);

  size_t perPage, page = 0, lastPage = 0;
  Button lastBtn;
  Label pageText;
  Button nextBtn;
  Callback<> onTurn;
  std::string firstNote, lastNote = "已经是最后一页";
};
