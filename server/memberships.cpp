// How many memberships are left to sell.
#include "game/core/memberships/requests.h"
#include "server/server.h"

namespace {
const Answer<GetAvailableMemberships> kMemberships = [](Player& player, const GetAvailableMemberships&) {
  return player.Get<AvailableMembershipsValue>("memberships");
};
}  // namespace
