/*
 * Ties the classes of the login panels to names and screen layers, in one straight pass that keeps
 * no state and opens nothing itself. Classes that have headers are added here directly, grouped by
 * layer. The rest is left to functions in other files, which RegisterLogin calls at its end. The
 * reply handlers later reach many of these panels through Instance(), or through _instance if a
 * panel may not exist yet.
 */
#include "login/login.h"

#include "login/AccountInfoPanel.h"
#include "login/BrennicPanel.h"
#include "login/BrennicXieYiPanel.h"
#include "login/ChongZhiMiMaPanel.h"
#include "login/ClientVersionPanel.h"
#include "login/CreateCharacterPanel.h"
#include "login/DramaStartGame.h"
#include "login/EnrollPanel.h"
#include "login/ForgetPassPanel.h"
#include "login/GengXinPanel.h"
#include "login/GonggaoPanel.h"
#include "login/HintPanel.h"
#include "login/InputCodePanel.h"
#include "login/IphoneBindPanel.h"
#include "login/LoadingResPanel.h"
#include "login/LoadingUIBG.h"
#include "login/LoginGongGaoPanel.h"
#include "login/LoginPanel.h"
#include "login/NewRegistePanel.h"
#include "login/NewYinSiPanel.h"
#include "login/QidongPanel.h"
#include "login/RegisterPanel.h"
#include "login/SetaPasswordPanel.h"
#include "login/ShiMingRenZhengPanel.h"
#include "login/WeChatSaoMaPanel.h"
#include "login/WebPanel.h"
#include "login/XieYiPanel.h"
#include "login/YonghuXieyiPanel.h"

// Registers the panels for the login, each with the layer of the screen where it appears.
void RegisterLogin() {
  MyLauncher::Add<LoginPanel>("LoginPanel").On(Layer::Page);
  MyLauncher::Add<LoadingResPanel>("LoadingResPanel").On(Layer::Page);
  MyLauncher::Add<QidongPanel>("QidongPanel").On(Layer::Page);
  MyLauncher::Add<LoadingUIBG>("LoadingUIBG").On(Layer::Page);
  MyLauncher::Add<CreateCharacterPanel>("CreateCharacterPanel").On(Layer::Page);
  MyLauncher::Add<DramaStartGame>("DramaStartGame").On(Layer::Page);

  MyLauncher::Add<NewYinSiPanel>("NewYinSiPanel").On(Layer::Dialog);
  MyLauncher::Add<BrennicPanel>("BrennicPanel").On(Layer::Dialog);
  MyLauncher::Add<NewRegistePanel>("NewRegistePanel").On(Layer::Dialog);
  MyLauncher::Add<ForgetPassPanel>("ForgetPassPanel").On(Layer::Dialog);
  MyLauncher::Add<IphoneBindPanel>("IphoneBindPanel").On(Layer::Dialog);
  MyLauncher::Add<ChongZhiMiMaPanel>("ChongZhiMiMaPanel").On(Layer::Dialog);
  // OnCsmsGet hides EnrollPanel and ChongZhiMiMaPanel before it shows this panel, so the steps on
  // this layer replace each other. After a correct code, OnCsmsVerify hides it too and may go on
  // to SetaPasswordPanel.
  MyLauncher::Add<InputCodePanel>("InputCodePanel").On(Layer::Dialog);
  MyLauncher::Add<EnrollPanel>("EnrollPanel").On(Layer::Dialog);
  MyLauncher::Add<SetaPasswordPanel>("SetaPasswordPanel").On(Layer::Dialog);
  MyLauncher::Add<RegisterPanel>("RegisterPanel").On(Layer::Dialog);
  MyLauncher::Add<AccountInfoPanel>("AccountInfoPanel").On(Layer::Dialog);
  MyLauncher::Add<ClientVersionPanel>("ClientVersionPanel").On(Layer::Dialog);
  MyLauncher::Add<WeChatSaoMaPanel>("WeChatSaoMaPanel").On(Layer::Dialog);
  MyLauncher::Add<LoginGongGaoPanel>("LoginGongGaoPanel").On(Layer::Dialog);
  MyLauncher::Add<GengXinPanel>("GengXinPanel").On(Layer::Dialog);
  MyLauncher::Add<ShiMingRenZhengPanel>("ShiMingRenZhengPanel").On(Layer::Dialog);
  MyLauncher::Add<GonggaoPanel>("GonggaoPanel").On(Layer::Dialog);

  MyLauncher::Add<XieYiPanel>("XieYiPanel").On(Layer::Detail);
  MyLauncher::Add<BrennicXieYiPanel>("BrennicXieYiPanel").On(Layer::Detail);
  MyLauncher::Add<YonghuXieyiPanel>("YonghuXieyiPanel").On(Layer::Detail);
  MyLauncher::Add<WebPanel>("WebPanel").On(Layer::Detail);
  // Has a layer apart from the dialogs, because a hint and a dialog can be up together:
  // OnRegisterInfo shows its hint first and then opens BrennicPanel.
  MyLauncher::Add<HintPanel>("HintPanel").On(Layer::Notice);
  RegisterServerList();
  RegisterGuestTrial();
  RegisterAgeNotice();
  // The classes of these panels are in an unnamed namespace, so only their own file can name them
  // in Add.
  RegisterAgreements();
  // Adds no panels, but the actions that SureDialoguePanel finds by key. EndReconnect, for
  // example, passes "zhuxiaoForDuanWang", so the keys must match on both sides.
  RegisterLeaving();
}
