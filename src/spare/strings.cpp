/*
 * Strips every "(Clone)" from names.
 */
#include "spare/strings.h"

#include "engine/SceneObject.h"

std::string StringUtil::RemoveClone(std::string goName) {
  constexpr std::string_view mark = "(Clone)";
  // Each search restarts at the front, so "(Clo(Clone)ne)" ends up empty.
  for (size_t at; (at = goName.find(mark)) != goName.npos;) goName.erase(at, mark.size());
  return goName;
}

void StringUtil::RemoveClone(SceneObject* go) {
  if (go) go->SetName(RemoveClone(go->Name()));
}
