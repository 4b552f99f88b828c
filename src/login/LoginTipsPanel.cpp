/*
 * Makes a separate object on the notice layer for each message; it fades between 2.5 and 3
 * seconds, and is then destroyed.
 */
#include "login/LoginTipsPanel.h"

#include "engine/SceneObject.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "ui/MyUiManger.h"
#include "ui/Template.h"

void LoginTipsPanel::Show(const std::string& text) {
  SceneObject& toast = MyUiManger::LayerObject(Layer::Notice).Make("LoginTips");
  Template::Build(toast, "LoginTips");
  toast.GetBelow<Text>()->Set(text);
  FadeTo(toast, 0, 0.5f).SetDelay(2.5f).Then({&toast, &SceneObject::Destroy});
}
