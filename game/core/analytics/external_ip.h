// Where in the world the device goes online, for those who count players.
#pragma once
#include "engine/net/web_socket.h"
#include "engine/record/table.h"
#include "game/core/analytics/analytics.h"
#include "game/core/common/links.h"

struct ExternalIPVo {
  std::string ip, country, cc;  // cc: the country in two letters
};

// Asks a service outside, once a session. Until it has answered, all of this is empty.
class ZirnMergeNetworkService {
 public:
  void OnScopeStart();
  bool HasExternalIP() const { return !external_ip_.ip.empty(); }
  const std::string& GetIp() const { return external_ip_.ip; }
  // "Spain(ES)/1,2,3,4": those who count take no points in names.
  std::string GetExternalIP() const;
  EventParameters GetExternalIpEvent() const;

 private:
  Http& http_ = use;
  const Table<UrlSettings>& urls_ = use;
  ExternalIPVo external_ip_;
  Listening asked_;
};
