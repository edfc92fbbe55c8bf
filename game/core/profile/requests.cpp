#include "game/core/profile/requests.h"

#include "engine/record/describe.h"

RECORD(UserIdByDeviceIdValue, userId, isUnheardOf)
REQUEST(GetUserIdByDeviceId, appId, playedLast)
RECORD(UserInfoValue, email, isAuthorized, refLink, refCode, hasReferrer, nickname, science, membershipId,
       membershipEnd)
REQUEST(GetUserInfo, userId, appId)
RECORD(NicknameValue, nickname)
REQUEST(GetUserNickname, userId, appId)
RECORD(NicknameChangePriceValue, nicknameChangePrice)
REQUEST(GetNicknameChangePrice, userId)
RECORD(ChangeNicknameValue, isNicknameChanged)
REQUEST(ChangeRegistrationNickname, userId, newNickname)
REQUEST(ChangeNickname, userId, newNickname, receipt)

RECORD(CreateRequestToConfirmEmailValue, emailHash)
REQUEST(CreateRequestToConfirmEmail, email, referralCode)
RECORD(ConfirmEmailByCodeValue, passHash)
REQUEST(ConfirmEmailByCode, code, emailHash)
REQUEST(ResendConfirmationMail, email)
RECORD(LoginValue, access_token, expires_in, id_token, refresh_expires_in, refresh_token, token_type, userId)
RECORD_WITH_BASE(SetPasswordValue, LoginValue, scope, session_state)
REQUEST(SetPassword, appId, passwordHash, password, providerId)
REQUEST(Login, appId, deviceId, username, password)
REQUEST(GoogleAuthorize, appId, deviceId, credential, provider)
REQUEST(SendRequestToResetPassword, email)
REQUEST(ResetPassword, userId, password, username, newPassword, receipt)
RECORD(LogOutValue, isSuccess)
REQUEST(LogOut, appId)

RECORD(RetrieveProgressValue, isRemoteSave, userProgress, tutorialProgress, turn, openPurchases)
REQUEST(RetrieveProgress, userId)
REQUEST(SaveUsersProgress, userId, dataObject, turn)
REQUEST(SaveTutorialProgress, userId, dataObject, turn)
