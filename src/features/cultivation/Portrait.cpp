/*
 * Chooses between an animated model, a still picture and a title plate, and builds the names of
 * the pictures. Show and ShowPartner set the visibility of all three widgets, so nothing remains
 * from the figure shown before. The static methods need no portrait and serve windows that have
 * pictures of their own.
 */
#include "features/cultivation/Portrait.h"

#include "config/item.h"
#include "player/records/dress.h"
#include "rules/realms.h"
#include "ui/screen.h"

namespace {

int WornCostume() {
  int worn = 0;
  // The first worn costume found counts, but the standard one replaces it wherever it comes in the
  // order. The result is 0 if none is worn.
  for (const auto& [id, costume] : Player().shizhuangItem)
    if (costume->isDressd && (worn == 0 || id == ShizhuangItem::standard)) worn = id;
  return worn;
}

}  // namespace

// Shows a character in this costume: animated if the costume has a model, or else a still picture.
void Portrait::Show(int costume, int sex) {
  const ShizhuangData* row = Tables().shizhuangData.Find(costume);
  constexpr char none[] = "0";  // what the table says for a missing model or title
  const bool isAnimated = row && row->modelName != none;
  still.SetActive(!isAnimated);
  spine.SetActive(isAnimated);
  if (isAnimated)
    spine->SetModel(row);
  else
    still.SetPicture("figure " + Looks(costume, sex));
  const bool hasTitle = row && costume != ShizhuangItem::standard && row->titleIcon != none;
  title.SetActive(hasTitle);
  if (hasTitle) title.SetPicture(row->titleIcon);
}

void Portrait::ShowPlayer() {
  Show(WornCostume(), Player().sexIndex);
}

std::string Portrait::Looks(int costume, int sex) {
  if (Tables().shizhuangData.Find(costume))
    return PlayerInfoForSocket::GetSexIndexPhotoName(costume, sex);
  return sex == 0 ? "nan_1" : sex == 1 ? "nv_1" : "dramanv001";
}

std::string Portrait::LooksOfPlayer() {
  return Looks(WornCostume(), Player().sexIndex);
}

std::string Portrait::OfPlayer() {
  // Names the still picture even if ShowPlayer would show the worn costume as a model.
  return "figure " + LooksOfPlayer();
}

void Portrait::ShowPartner(const std::string& name) {
  still.SetActive(true);
  spine.SetActive(false);
  title.SetActive(false);
  still.SetPicture("figure " + name);
}

std::string Portrait::TerraceOf(int realm) {
  // The last mortal realm itself still has the moon terrace.
  return realm > lastMortalRealm ? "heaven-terrace" : "moon-terrace";
}

std::string Portrait::OfSex(int sex) {
  return "figure " + Looks(/*costume=*/0, sex);
}
