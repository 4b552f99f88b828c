#pragma once

#include "theme/Curves.h"
#include "theme/Looks.h"

// All heads look a little to the right. In the sketch of a head, {0, 0} is its middle, and 1 is the
// way from there to the chin.

void PaintHairOnBack(const Sketch& head, const Person& person);  // before the robe
void PaintNeck(const Sketch& head, const Person& person);        // before the collar
void PaintFaceAndHair(const Sketch& head, const Person& person);
void PaintOrnament(const Sketch& head, const Person& person);  // what is worn on the hair
void PaintFoxEars(const Sketch& head, const Person& person);   // before the hair
