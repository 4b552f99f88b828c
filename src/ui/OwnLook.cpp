/*
 * Builds a named template under a component's object.
 */
#include "ui/OwnLook.h"

#include "engine/SceneObject.h"
#include "ui/Template.h"

OwnLook::OwnLook(Component* piece, const std::string& name) {
  SceneObject& object = piece->Object();
  // If the name is found already, nothing is built twice.
  if (!object.Find(name)) Template::Build(object.Make(name), name);
}
