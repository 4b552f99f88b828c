#include "ui/Pager.h"

#include "core/MessageManger.h"
#include "ui/SetAllActive.h"

void Pager::Turn(bool forward) {
  if (page == (forward ? lastPage : 0)) {
    const std::string& note = forward ? lastNote : firstNote;
    if (!note.empty()) MessageManger::Show(note);
    return;
  }
  forward ? ++page : --page;
  onTurn();
}

void Pager::ShowPageOf(size_t count) {
  lastPage = count == 0 ? 0 : (count - 1) / perPage;
  page = std::min(page, lastPage);
  pageText.SetText("第{}页", page + 1);
  SetAllActive({&lastBtn, &pageText, &nextBtn}, lastPage > 0);
  lastBtn.SetReady(page > 0);
  nextBtn.SetReady(page < lastPage);
}
