#pragma once

#include <string>
#include <string_view>

#include "engine/Geometry.h"
#include "theme/Drawing.h"

// Everybody looks the same in all pictures. assets/drawings/people.txt says how.
void PaintHead(Brush& brush, std::string_view words);    // a portrait; "3 nan_1" has quality 3
void PaintFigure(Brush& brush, std::string_view name);   // standing
void PaintFighter(Brush& brush, std::string_view name);  // ready to strike, turned to the right
void PaintRider(Brush& brush, std::string_view name);    // on a flying sword
// Strikes. For a stance without such a drawing, it is the same picture as above.
void PaintStriker(Brush& brush, std::string_view name);
void PaintLeaper(Brush& brush, std::string_view name);      // onto his target
void PaintThrower(Brush& brush, std::string_view name);     // while his weapon flies
void PaintCaster(Brush& brush, std::string_view name);      // of a spell
void PaintDodger(Brush& brush, std::string_view name);      // evades a blow
void PaintHurtPerson(Brush& brush, std::string_view name);  // thrown back by a blow
void PaintKneeling(Brush& brush, std::string_view name);    // beaten, on the ground
void PaintCheerer(Brush& brush, std::string_view name);     // after a victory
void PaintMeditating(Brush& brush, std::string_view name);  // under a pine
void PaintSeated(Brush& brush, std::string_view name);      // on a floor
void PaintHermit(Brush& brush);                             // an old man who does the same
void PaintLover(Brush& brush, std::string_view name);       // who smiles at the one before him
void PaintListener(Brush& brush, std::string_view name);    // who sits on a cushion
// Somebody who sits in the grass and looks up at the stars, and one who also points at them.
void PaintStargazer(Brush& brush, std::string_view name);
void PaintPointingStargazer(Brush& brush, std::string_view name);

// One of the player's spirit bodies, such as "golden 40": light fills it up to 40% of its height.
void PaintSpiritBody(Brush& brush, std::string_view words);

// The evening sun, which stands behind somebody and lights a narrow rim of him.
struct SunBehind {
  Vec2 direction;  // from him to the sun, with the length 1
  float widthOfRim;
};
// Paints somebody at a place in a larger picture. `drawing` is his pose, such as "people/fighter".
void PaintBeforeSun(Brush& brush, const std::string& drawing, const Options& looks, Rect place,
                    const SunBehind& sun);
