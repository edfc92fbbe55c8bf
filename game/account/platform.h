// Signing in with the account that the phone knows. A device without such a thing never says that it is ready.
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
