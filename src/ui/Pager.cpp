#include "ui/Pager.h"

#include "core/MessageManger.h"
#include "ui/SetAllActive.h"

// Goes to the next or to the previous page. At the first and the last one, a toast can say so.
void Pager::Turn(bool forward) {
  if (page == (forward ? lastPage : 0)) {
    const std::string& note = forward ? lastNote : firstNote;
    if (!note.empty()) MessageManger::Show(note);
    return;
  }
  page = forward ? page + 1 : page - 1;
  onTurn();
}

// Shows the page's number, and the buttons if the list of `count` entries has several pages.
void Pager::ShowPageOf(size_t count) {
  lastPage = count == 0 ? 0 : (count - 1) / perPage;
  page = std::min(page, lastPage);
  pageText.SetText("第{}页", page + 1);
  SetAllActive({&lastBtn, &pageText, &nextBtn}, lastPage > 0);
  lastBtn.SetReady(page > 0);
  nextBtn.SetReady(page < lastPage);
}
