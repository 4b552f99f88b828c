#include "battle/sides.h"
#include "features/combat/CombatUI.h"

// Where the fighters stand on the stage.

namespace {

// Where a fighter stands: how far he is from the stage's middle line, on his own side of it, how
// high above its middle, and in which row. Those in a later row stand in front of the others.
struct Spot {
  float toSide, up;
  int row;
  float larger = 1;  // than somebody usually looks there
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
constexpr Spot againstParty{150, front, frontRow, /*larger=*/1.12f};

// Returns where a fighter stands. `first` is the first position of his side, where so many fighters
// are left. His `number` is 0 if he is the one in front.
const Spot& SpotOf(const CombatInfo& fight, int first, int number, int fighters) {
  const bool isParty = fight.selfIDs.size() > 1;
  if (first == firstOpponent && fighters == 1 && isParty) return againstParty;
  return formations[fighters - 1].spots[number];
}

// Enemies stand so much nearer to the middle: they are broad, and a button is above the back row.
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
// is on it. `scale` is that of the stage, which the player can make smaller. The distance between
// both sides stays the same then.
static float FromMiddleOfScreen(const Spot& spot, bool isOwn, float height, float scale) {
  constexpr float screenEdge = 320, air = 20;
  const float behindFeet = (isOwn ? 0.5f : 0.6f) * height;  // Many enemies have wings or cloaks.
  const float farthest = screenEdge - air - behindFeet * scale;
  return std::min(spot.toSide - (isOwn ? 0 : nearerToMiddle), farthest);
}

// Lets a fighter stand in his spot on the stage. `fighters` is how many there are on his side: the
// fewer monsters, the larger they are.
static void PlaceAt(const Spot& spot, PlayerCharacterUI& unit, int fighters, SceneObject& stage) {
  const auto& [toSide, up, row, larger] = spot;
  const float height = larger * HeightOf(*unit.Fighter(), fighters) * FighterStance::ScaleAt(up);
  const bool isOwn = IsOwnSide(unit.pos);
  const float scale = stage.Scale();
  const float fromMiddle = FromMiddleOfScreen(spot, isOwn, height, scale) / scale;
  const float x = isOwn ? -fromMiddle : fromMiddle;  // The player's side is on the left.
  // Who has a greater depth stands in front of the others. In the same row, these are the player's.
  const int depth = 2 * row + (isOwn ? 1 : 0);
  // The names and bars of the back rows are behind the front row, or they would cover its weapons.
  unit.body->row = &stage.At(row == frontRow ? "frontRow" : "fighters");
  unit.ScalePlate(/*isStageSmall=*/scale < 1, /*isBehind=*/row != frontRow);
  unit.StandAt({x, up}, height, depth);
}

// Lets somebody walk from where he stands to another spot, or leap there.
static void WalkTo(const Spot& spot, PlayerCharacterUI& unit, int fighters, SceneObject& stage,
                   bool leaps = false) {
  FighterBody& body = *unit.body;
  const Vec2 before = body.FeetNow();
  const float heightBefore = body.HeightNow();
  PlaceAt(spot, unit, fighters, stage);
  body.ComeFrom({before, heightBefore / body.Stance().height}, leaps);
}

// Places one side's fighters on the ground. `first` is the position of the first of them.
void CombatUI::Place(int first, int count) {
  const int fighters = std::clamp(count, 1, fightersOfSide);
  for (int i = 0; i < fighters; ++i) {
    PlayerCharacterUI& unit = *units[first + i];
    unit.SetCelebrating(false);
    if (unit.Fighter()) WalkTo(SpotOf(*combatinfo, first, i, fighters), unit, fighters, Object());
  }
}

// If all in front have fallen on one side, lets one of those behind step forward to face his
// opponents. `first` is the first position of this side.
void CombatUI::CloseRanks(int first) {
  std::vector<PlayerCharacterUI*> standing;
  for (int pos = first; pos < first + fightersOfSide; ++pos)
    if (PlayerCharacterUI& unit = *units[pos]; unit.Fighter() && unit.Hp() > 0)
      standing.push_back(&unit);
  if (standing.empty()) return;
  const bool isFrontEmpty = std::ranges::none_of(
      standing, [](PlayerCharacterUI* unit) { return unit->body->Stance().IsInFrontRow(); });
  const int fighters = static_cast<int>(standing.size());
  const bool isAlone = fighters == 1;  // Then he has another spot, even if he is already in front.
  if (!isFrontEmpty && !isAlone) return;
  PlayerCharacterUI& next = *standing.front();  // of two, he is nearer to the middle
  const bool isBusy = isFrontEmpty ? next.body->IsElsewhere() : next.body->IsMoving();
  if (!isBusy) WalkTo(SpotOf(*combatinfo, first, /*number=*/0, fighters), next, fighters, Object());
}

// After a victory, the party leaps together in the middle of the stage. The player stands in front
// of his companions and is larger. If he has fallen, one of them stands there.
void CombatUI::Assemble() {
  std::vector<PlayerCharacterUI*> party;
  for (const int pos : {1, 2, 3})
    if (PlayerCharacterUI& unit = *units[pos]; unit.Fighter() && unit.Hp() > 0)
      party.push_back(&unit);
  constexpr float aside = 166, behindPlayer = front + 22;
  constexpr Spot spots[fightersOfSide] = {
      {.toSide = 0, .up = front - 9, .row = 1, .larger = 1.22f},
      {.toSide = -aside, .up = behindPlayer, .row = 0, .larger = 1.13f},
      {.toSide = aside, .up = behindPlayer, .row = 0, .larger = 1.13f}};
  const int fighters = static_cast<int>(party.size());
  // If the player has only one companion, both move aside, so that the middle is between them.
  const float moved = fighters == 2 ? aside / 2 : 0;
  for (int i = 0; i < fighters; ++i) {
    Spot spot = spots[i];
    spot.toSide += moved;
    WalkTo(spot, *party[i], fighters, Object(), /*leaps=*/true);
    party[i]->SetCelebrating(true);
  }
}
