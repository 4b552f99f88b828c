#include <algorithm>

#include "battle/sides.h"
#include "features/combat/CombatUI.h"

// Where the fighters stand on the stage.

namespace {

// Where a fighter stands on the stage.
struct Spot {
  float fromMiddle;  // how far he is from the middle line, on his own side of it
  float height;      // above the middle of the stage, or below it if this is less than 0
  int row;           // Those in a row with a greater number stand in front of the others.
  float scale = 1;   // by which factor he looks larger than others would there
};
constexpr int frontRow = 2;
constexpr float front = FighterStance::frontHeight, back = FighterStance::backHeight;

// How one side's fighters stand. The first is in front, so far from his opponent that somebody else
// can strike between them. The others are behind him, so high above him that air is left between
// their marks and his head.
struct Formation {
  Spot spots[fightersOfSide];
};
constexpr float companion = 1.13f;  // how much larger somebody behind is, so that one knows him
constexpr Formation formations[] = {
    {{{156, front, frontRow}}},
    {{{142, front, frontRow}, {200, back, 0, companion}}},
    {{{142, front, frontRow}, {84, back, 0, companion}, {224, back, 1, companion}}}};

// Where an enemy stands who faces a party alone. He is larger than usual, so that his side of the
// stage doesn't look empty.
constexpr Spot againstParty{150, front, frontRow, /*scale=*/1.12f};

// Returns where a fighter stands. `firstPos` is the first position of his side, and `fighters` is
// how many are left there. His `number` is 0 if he is the one in front.
const Spot& SpotOf(const CombatInfo& fight, int firstPos, int number, int fighters) {
  const bool isParty = fight.selfIDs.size() > 1;
  if (firstPos == firstOpponent && fighters == 1 && isParty) return againstParty;
  return formations[fighters - 1].spots[number];
}

// By how much enemies stand nearer to the middle: they are broad, and a button is above their back
// row.
constexpr float nearerToMiddle = 27;

// People are equally large in all fights, so that one knows them again. Monsters are larger the
// fewer they are, so that they look dangerous, too. Bosses are the largest.
float HeightOf(const CharData& fighter, int fighters) {
  constexpr float person = 207;
  constexpr float monster[] = {236, 214, 208}, boss[] = {244, 226, 220};
  if (!fighter.IsMonster()) return person;
  return (fighter.monsterType > 0 ? boss : monster)[fighters - 1];
}

}  // namespace

// Returns how far from the middle of the screen a fighter of this height stands, so that all of him
// is on it. `stageScale` is less than 1 if the player has made the stage smaller. The distance
// between both sides stays the same then.
static float FromMiddleOfScreen(const Spot& spot, bool isOwn, float height, float stageScale) {
  constexpr float screenEdge = 320, air = 20;
  const float behindFeet = (isOwn ? 0.5f : 0.6f) * height;  // Many enemies have wings or cloaks.
  const float farthest = screenEdge - air - behindFeet * stageScale;
  return std::min(spot.fromMiddle - (isOwn ? 0 : nearerToMiddle), farthest);
}

// Lets a fighter stand in his spot on the stage. `fighters` is how many there are on his side: the
// fewer monsters, the larger they are.
static void PlaceAt(const Spot& spot, PlayerCharacterUI& unit, int fighters, SceneObject& stage) {
  const float usualHeight = HeightOf(*unit.Fighter(), fighters);
  const float height = usualHeight * spot.scale * FighterStance::ScaleAt(spot.height);
  const bool isOwn = IsOwnSide(unit.pos);
  const float stageScale = stage.Scale();
  const float fromMiddle = FromMiddleOfScreen(spot, isOwn, height, stageScale) / stageScale;
  const float x = isOwn ? -fromMiddle : fromMiddle;  // The player's side is on the left.
  // Who has a greater depth stands in front of the others. In the same row, these are the player's.
  const int depth = 2 * spot.row + (isOwn ? 1 : 0);
  // What belongs to the object "frontRow" is drawn in front of all names and bars. So those of the
  // back rows don't cover the weapons of this row.
  const bool isInFrontRow = spot.row == frontRow;
  unit.body->parentInPlace = &stage.At(isInFrontRow ? "frontRow" : "fighters");
  unit.ScalePlate(/*isStageSmall=*/stageScale < 1, /*isBehind=*/!isInFrontRow);
  unit.StandAt({x, spot.height}, height, depth);
}

// Lets somebody walk from where he stands to another spot, or leap there.
static void WalkTo(const Spot& spot, PlayerCharacterUI& unit, int fighters, SceneObject& stage,
                   bool leaps = false) {
  FighterBody& body = *unit.body;
  const Vec2 before = body.FeetNow();
  const float heightBefore = body.HeightNow();
  PlaceAt(spot, unit, fighters, stage);
  body.ComeFrom({.point = before, .scale = heightBefore / body.Stance().height}, leaps);
}

// Lets the fighters of one side walk to their places. `firstPos` is the first position of this
// side.
void CombatUI::SendToPlaces(int firstPos) {
  const auto& side = IsOwnSide(firstPos) ? combatinfo->selfIDs : combatinfo->targetIDs;
  const int fighters = std::min(static_cast<int>(side.size()), fightersOfSide);
  for (int i = 0; i < fighters; ++i) {
    PlayerCharacterUI& unit = *units[firstPos + i];
    unit.SetCelebrating(false);
    if (unit.Fighter())
      WalkTo(SpotOf(*combatinfo, firstPos, /*number=*/i, fighters), unit, fighters, Object());
  }
}

// Returns the fighters of one side who haven't fallen. `firstPos` is the first position of this
// side.
std::vector<PlayerCharacterUI*> CombatUI::Standing(int firstPos) const {
  std::vector<PlayerCharacterUI*> standing;
  for (int pos = firstPos; pos < firstPos + fightersOfSide; ++pos)
    if (PlayerCharacterUI& unit = *units[pos]; unit.Fighter() && unit.Hp() > 0)
      standing.push_back(&unit);
  return standing;
}

// If all in front have fallen on one side, lets one of those behind step forward to face his
// opponents. `firstPos` is the first position of this side.
void CombatUI::CloseRanks(int firstPos) {
  const std::vector<PlayerCharacterUI*> standing = Standing(firstPos);
  if (standing.empty()) return;
  const bool isFrontEmpty = std::ranges::none_of(
      standing, [](PlayerCharacterUI* unit) { return unit->body->Stance().IsInFrontRow(); });
  const int fighters = static_cast<int>(standing.size());
  const bool isAlone = fighters == 1;  // Then he has another spot, even if he is already in front.
  if (!isFrontEmpty && !isAlone) return;
  PlayerCharacterUI& next = *standing.front();  // of two, he is nearer to the middle
  // He isn't called back from an attack. If he is already in front, no other movement of his is
  // interrupted either.
  const bool isBusy = isFrontEmpty ? next.body->IsElsewhere() : next.body->IsMoving();
  if (isBusy) return;
  WalkTo(SpotOf(*combatinfo, firstPos, /*number=*/0, fighters), next, fighters, Object());
}

// Lets somebody who was revived stand in his place again. Whoever has taken it returns to his own.
void CombatUI::GiveBackPlace(int pos) {
  if (IsQuick()) return;  // Then all stay in their places.
  const int firstPos = IsOwnSide(pos) ? firstOwn : firstOpponent;
  SendToPlaces(firstPos);
  CloseRanks(firstPos);
}

// After a victory, the party leaps together in the middle of the stage. The player stands in front
// of his companions and is larger. If he has fallen, one of them stands there.
void CombatUI::Assemble() {
  const std::vector<PlayerCharacterUI*> party = Standing(firstOwn);
  constexpr float aside = 166, behindPlayer = front + 22;
  constexpr Spot spots[fightersOfSide] = {
      {.fromMiddle = 0, .height = front - 9, .row = 1, .scale = 1.22f},
      {.fromMiddle = -aside, .height = behindPlayer, .row = 0, .scale = 1.13f},
      {.fromMiddle = aside, .height = behindPlayer, .row = 0, .scale = 1.13f}};
  const int fighters = static_cast<int>(party.size());
  // If the player has only one companion, both move aside, so that the middle is between them.
  const float movedAside = fighters == 2 ? aside / 2 : 0;
  for (int i = 0; i < fighters; ++i) {
    Spot spot = spots[i];
    spot.fromMiddle += movedAside;
    WalkTo(spot, *party[i], fighters, Object(), /*leaps=*/true);
    party[i]->SetCelebrating(true);
  }
}
