#include "theme/People.h"

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/FightPictures.h"
#include "theme/Looks.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

void PaintFigure(Brush& brush, std::string_view name) {
  PaintDrawing(brush, "people/dress/{dress}", brush.Whole(), LooksOf(name));
  brush.LightUp();
}

// Paints a person who waits for an attack. Some look more serious than usual then.
void PaintFighter(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  if (const auto eyes = looks.find("ready"); eyes != looks.end()) looks["eyes"] = eyes->second;
  if (const auto mouth = looks.find("shut"); mouth != looks.end()) looks["mouth"] = mouth->second;
  PaintDrawing(brush, "people/fighter", brush.Whole(), looks);
  brush.LightUp();
}

// Paints a person who rides on a flying sword, with two fingers pointing the way.
void PaintRider(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  looks["held"] = "none";
  looks["grip"] = "seal";
  PaintDrawing(brush, "people/rider", brush.Whole(), looks);
  brush.LightUp();
}

// Paints a person who strikes. How one does that depends on the stance, such as "lunge". If it has
// no such picture, the person stands ready to fight.
void PaintStriker(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  const auto stance = looks.find("stance");
  // His spine bends forwards: by 6 degrees for each 100 units above the point 150, 370.
  looks["bend"] = "6 150 370";
  const bool isPainted =
      stance != looks.end() && PaintDrawing(brush, "people/strike/" + stance->second,
                                            PlaceOfMoving(brush, RoomAt::Right), looks);
  if (!isPainted) return PaintFighter(brush, name);
  brush.LightUp();
}

// Paints a fighter who is thrown back by a blow, with his eyes pressed shut.
void PaintHurtPerson(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  // His spine bends backwards: by 12 degrees for each 100 units above the point 180, 350.
  looks["bend"] = "-12 180 350";
  looks["eyes"] = "pressed";
  looks["shout"] = "#5a1a18";  // his mouth below a beard
  const bool hasMuzzle = looks["mouth"] == "none";
  if (!hasMuzzle) looks["mouth"] = "ouch";
  PaintDrawing(brush, "people/fighter", PlaceOfMoving(brush), looks);
  brush.LightUp();
}

// Paints a fighter who rejoices at a victory.
void PaintCheerer(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  const auto joy = looks.find("joy");  // some have a stance for this
  if (joy != looks.end()) looks["stance"] = joy->second;
  looks["cheers"] = "yes";  // lets the drawings of the stances raise an arm
  // His spine bends backwards: by 5 degrees for each 100 units above the point 180, 350.
  looks["bend"] = "-5 180 350";
  looks["eyes"] = "happy";
  const bool hasMuzzle = looks["mouth"] == "none";
  if (!hasMuzzle) looks["mouth"] = "laugh";
  PaintDrawing(brush, "people/fighter", PlaceOfMoving(brush), looks);
  brush.LightUp();
}

void PaintHermit(Brush& brush) {
  PaintDrawing(brush, "people/hermit", brush.Whole(), LooksOf("师父"));
}

// Paints a portrait in a frame.
void PaintHead(Brush& brush, std::string_view name) {
  Color frame = Rgb(0x6b5a48), mist = Rgb(0x5f7a78);
  // A quality may stand before the name, as in "4 王老".
  const bool hasQuality = name.size() > 2 && name[1] == ' ' && name[0] >= '0' && name[0] <= '9';
  if (hasQuality) {
    frame = mist = PigmentOf(name);
    name.remove_prefix(2);
  }
  const Vec2 size = brush.Size(), behindHead = size * Vec2{0.55f, 0.4f};
  brush.Fill(Everywhere(), Outwards(behindHead, /*radius=*/size.y, Mix(lightPaper, mist, 0.2f),
                                    Darker(mist, 0.25f)));
  PaintDrawing(brush, "people/portrait", brush.Whole(), LooksOf(name));
  constexpr float frameWidth = 5;
  const auto inside = Box(brush.Whole(frameWidth), /*radius=*/2);
  const auto around = [=](float x, float y) { return -inside(x, y); };
  brush.Fill(around, Darker(frame, 0.35f));
  brush.Fill(Outline(Box(brush.Whole(frameWidth + 0.5f), /*radius=*/3), /*width=*/1.2f),
             Thin(lightPaper, 0.6f));
}
