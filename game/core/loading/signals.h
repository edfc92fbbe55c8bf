// What the loading asks of the player.
#pragma once

struct SignalShowPrivacyPolicy {};
struct SignalPrivacyPolicyAgreement {};
struct SignalShowTechnicalWorks {};
