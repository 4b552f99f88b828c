#include "theme/People.h"

#include <fmt/format.h>

#include "theme/Brush.h"
#include "theme/Drawing.h"
#include "theme/FightPictures.h"
#include "theme/Looks.h"
#include "theme/Palette.h"
#include "theme/Wash.h"

using namespace Palette;

// Paints a drawing of a person with a bright head and darker feet. Returns false if there is none.
static bool PaintPerson(Brush& brush, const std::string& drawing, const Inks& looks, Rect place) {
  if (!PaintDrawing(brush, drawing, place, looks)) return false;
  brush.DarkenTowardsFeet();
  return true;
}

// Bends a person's spine: by so many degrees for each 100 units above the hip, which is at 180,
// 350. He leans forwards, or backwards if it is less than 0.
static void Bend(Inks& looks, int degrees) {
  looks["bend"] = fmt::format("{} 180 350", degrees);
}

// Gives a person another mouth. One with the head of an animal keeps his muzzle.
static void SetMouth(Inks& looks, const char* mouth) {
  const bool hasMuzzle = looks["mouth"] == "none";
  if (!hasMuzzle) looks["mouth"] = mouth;
}

void PaintFigure(Brush& brush, std::string_view name) {
  PaintPerson(brush, "people/dress/{dress}", LooksOf(name), brush.Whole());
}

// Paints a person who waits for an attack. Some look more serious than usual then.
void PaintFighter(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  if (const auto eyes = looks.find("ready"); eyes != looks.end()) looks["eyes"] = eyes->second;
  if (const auto mouth = looks.find("shut"); mouth != looks.end()) looks["mouth"] = mouth->second;
  PaintPerson(brush, "people/fighter", looks, brush.Whole());
}

// Paints a person who rides on a flying sword, with two fingers pointing the way.
void PaintRider(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  looks["held"] = "none";
  looks["grip"] = "seal";
  PaintPerson(brush, "people/rider", looks, brush.Whole());
}

// Paints a person who strikes. How one does that depends on the stance, such as "lunge". If it has
// no such picture, the person stands ready to fight.
void PaintStriker(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  const std::string drawing = "people/strike/" + looks["stance"];
  Bend(looks, 6);
  if (!PaintPerson(brush, drawing, looks, PlaceOfMoving(brush, RoomAt::Right)))
    PaintFighter(brush, name);
}

// Paints a fighter who is thrown back by a blow, with his eyes pressed shut.
void PaintHurtPerson(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  Bend(looks, -12);
  SetMouth(looks, "ouch");
  looks["eyes"] = "pressed";
  looks["shout"] = "#5a1a18";  // the colour of an open mouth, which is only seen below a beard
  PaintPerson(brush, "people/fighter", looks, PlaceOfMoving(brush));
}

// Paints a fighter who rejoices at a victory.
void PaintCheerer(Brush& brush, std::string_view name) {
  Inks looks = LooksOf(name);
  if (const auto joy = looks.find("joy"); joy != looks.end()) looks["stance"] = joy->second;
  Bend(looks, -5);
  SetMouth(looks, "laugh");
  looks["eyes"] = "happy";
  looks["cheers"] = "yes";  // lets the drawings of the stances raise an arm
  PaintPerson(brush, "people/fighter", looks, PlaceOfMoving(brush));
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
  const Color light = Mix(lightPaper, mist, 0.2f), dark = Darker(mist, 0.25f);
  brush.Fill(Everywhere(), Outwards(behindHead, /*radius=*/size.y, light, dark));
  PaintDrawing(brush, "people/portrait", brush.Whole(), LooksOf(name));
  constexpr float frameWidth = 5;
  brush.Fill(Outline(Box(brush.WithinMargin(frameWidth / 2)), frameWidth), Darker(frame, 0.35f));
  brush.Fill(Outline(Box(brush.WithinMargin(frameWidth), /*radius=*/2), /*width=*/1.2f),
             Thin(lightPaper, 0.6f));
}
