#pragma once

#include <memory>
#include <string>

#include "engine/Pictures.h"
#include "engine/SceneObject.h"

// What all effects of a fight are made with.

// Returns a picture for a size in units. It may still be a placeholder, or missing.
std::shared_ptr<const PaintedPicture> PaintedAs(const std::string& name, Vec2 size, Screen& screen);
// Makes an object with its middle at a place on the screen.
SceneObject& MakeAt(SceneObject& parent, Vec2 place, Vec2 size);
// Lets an object fade after `wait` seconds, and destroys it.
void Vanish(SceneObject& object, float wait, float fade);
// Returns a number from 0 to 1 that looks random, but is always the same for the `number` of a
// thing. With each `seed`, from 0 to 2, the thing has another one.
float Chance(int number, int seed);
