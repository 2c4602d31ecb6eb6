/*
 * Logs the player in through the channel's SDK and opens the gameplay scene on success. OnCreated
 * installs the handlers before OnFirstFrame asks for the login, so a result finds them in place.
 * IsLoggedIn on the shared ChannelSdk is the state they keep: a login sets it, and a switch of
 * account or a logout clears it.
 */
#include "Publishing/Channel/FirstIn.h"

#include "Engine/Platform/Log.h"
#include "Publishing/Sdk/SDKManager.h"

using namespace engine;

DESCRIBE(FirstIn)

namespace {

constexpr int kGameplayScene = 1;

void OnLoginSuccess() {
  LogInfo("登录成功,进入游戏...");
  LogInfo("Login successful, enter the game...");
  LoadScene(kGameplayScene);
  ChannelSdk::Instance->IsLoggedIn = true;
}

// Reports the failure and nothing more: the flag stays as it was, no scene is loaded and no new
// attempt is made.
void OnLoginFailure() {
  LogError("登录失败！");
  LogError("Login failed!");
}

void OnInitSuccess() {
  LogInfo("初始化成功，登录游戏");
  LogInfo("SDK Initialization succeeded. Login to the game");
}

void OnInitFailure() {
  LogError("SDK初始化失败！");
  LogError("SDK initialization failed!");
}

// Clearing the flag lets the next FirstIn log in again. Like the logout below, this doesn't leave
// the current scene.
void OnAccountSwitched() {
  LogError("切换账号成功！");
  LogError("Account switching succeeded");
  ChannelSdk::Instance->IsLoggedIn = false;
}

void OnLoggedOut() {
  LogError("登出账号成功！");
  LogError("Account logout succeeded");
  ChannelSdk::Instance->IsLoggedIn = false;
}

}  // namespace

void FirstIn::OnCreated() {
  // The handlers are free functions, so they hold no pointer to this component and remain valid
  // after it is gone.
  ChannelSdk& sdk = *ChannelSdk::Instance;
  sdk.OnLoginSuccess = &OnLoginSuccess;
  sdk.OnLoginFailure = &OnLoginFailure;
  sdk.OnInitSuccess = &OnInitSuccess;
  sdk.OnInitFailure = &OnInitFailure;
  sdk.OnAccountSwitched = &OnAccountSwitched;
  sdk.OnLoggedOut = &OnLoggedOut;
}

void FirstIn::OnFirstFrame() {
  // A player who is already logged in isn't asked again, and the object then isn't kept across
  // scenes.
  if (ChannelSdk::Instance->IsLoggedIn) return;
  SDKManager::Instance->Login();
  KeepAcrossScenes(&GetObject());
}
