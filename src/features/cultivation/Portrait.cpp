#include "features/cultivation/Portrait.h"

#include "config/item.h"
#include "player/records/dress.h"
#include "rules/realms.h"
#include "ui/screen.h"

namespace {

int WornCostume() {
  int worn = 0;
  for (const auto& [id, costume] : Player().shizhuangItem)
    if (costume->isDressd && (worn == 0 || id == ShizhuangItem::standard)) worn = id;
  return worn;
}

std::string InCostume(const ShizhuangData* row, int costume, int sex) {
  return row ? "figure " + PlayerInfoForSocket::GetSexIndexPhotoName(costume, sex)
             : Portrait::OfSex(sex);
}

// Returns the name of a picture that shows the player in his costume, such as "rider nan_1".
std::string PlayerAs(const std::string& kind) {
  const std::string standing = Portrait::OfPlayer();  // such as "figure nan_1"
  return kind + standing.substr(standing.find(' '));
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
    still.SetPicture(InCostume(row, costume, sex));
  const bool hasTitle = row && costume != ShizhuangItem::standard && row->titleIcon != none;
  title.SetActive(hasTitle);
  if (hasTitle) title.SetPicture(row->titleIcon);
}

void Portrait::ShowPlayer() {
  Show(WornCostume(), Player().sexIndex);
}

std::string Portrait::OfPlayer() {
  const int worn = WornCostume();
  return InCostume(Tables().shizhuangData.Find(worn), worn, Player().sexIndex);
}

std::string Portrait::OfPlayerOnSword() {
  return PlayerAs("rider");
}

std::string Portrait::OfPlayerMeditating() {
  return PlayerAs("meditating");
}

void Portrait::ShowPartner(const std::string& name) {
  still.SetActive(true);
  spine.SetActive(false);
  title.SetActive(false);
  still.SetPicture("figure " + name);
}

std::string Portrait::TerraceOf(int realm) {
  return realm > lastMortalRealm ? "heaven-terrace" : "moon-terrace";
}

std::string Portrait::OfSex(int sex) {
  return sex == 0 ? "figure nan_1" : sex == 1 ? "figure nv_1" : "figure dramanv001";
}
