// Signs in with the account of the phone's platform. On a device without one, Ready stays false.
#pragma once
#include "engine/device/services.h"
#include "engine/scope/scope.h"
#include "engine/time/observable.h"

class WebSockets;

class GoogleAuthService {
 public:
  Observable<bool> Ready;
  void SignIn();
  void SignOut();
  void OnScopeStart();

 private:
  PlatformSignIn& platform_ = use;
  WebSockets& server_ = use;
  Listenings listens_;
};
