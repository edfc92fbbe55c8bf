// The internet address and the country of the device, for the analytics.
#pragma once
#include "engine/net/http.h"
#include "engine/record/table.h"
#include "game/core/analytics/analytics.h"
#include "game/core/common/links.h"

struct ExternalIPVo {
  std::string ip, country, cc;  // cc: the country in two letters
};

// Asks an outside service for them, once a session. All values are empty until that service has answered.
class ZirnMergeNetworkService {
 public:
  void OnScopeStart();
  bool HasExternalIP() const { return !external_ip_.ip.empty(); }
  const std::string& GetIp() const { return external_ip_.ip; }
  // "Spain(ES)/1,2,3,4": the address with commas, as analytics services take no points in names.
  std::string GetExternalIP() const;
  EventParameters GetExternalIpEvent() const;

 private:
  Http& http_ = use;
  const Table<UrlSettings>& urls_ = use;
  ExternalIPVo external_ip_;
  Listening asked_;
};
