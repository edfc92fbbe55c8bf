#include "game/core/analytics/external_ip.h"

#include <algorithm>

#include "engine/record/describe.h"
#include "game/core/app/feature.h"

RECORD(ExternalIPVo, ip, country, cc)

namespace {
std::string WithCommas(std::string ip) {
  std::ranges::replace(ip, '.', ',');
  return ip;
}

const Feature kExternalIp{"external ip", nullptr, [](Scope& game) { game.Bind<ZirnMergeNetworkService>(); }};
}  // namespace

void ZirnMergeNetworkService::OnScopeStart() {
  asked_ = http_.Get(urls_->IpGetRequest, [this](const Http::Answer& answer) {
    if (answer.code == 200) external_ip_ = FromJson<ExternalIPVo>(answer.text);
  });
}

std::string ZirnMergeNetworkService::GetExternalIP() const {
  if (!HasExternalIP()) return {};
  return external_ip_.country + "(" + external_ip_.cc + ")/" + WithCommas(external_ip_.ip);
}

EventParameters ZirnMergeNetworkService::GetExternalIpEvent() const {
  if (!HasExternalIP()) return {};
  return {{external_ip_.country, WithCommas(external_ip_.ip)}};
}
