#include "game/core/app/feature.h"
#include "game/core/economy/requests.h"
#include "game/core/loading/message_listener.h"
#include "game/core/loading/process.h"
#include "game/core/profile/profile.h"
#include "game/core/profile/requests.h"

namespace {
// Sends all requests at once. The first failure ends the step, and later answers change nothing.
class UpdateDataProcess : public IProcess {
 protected:
  void Do() override { Send(EMessageListenerType::Default); }
  void Send(EMessageListenerType type) {
    left_ = 0;
    for (const IMessageListener* listener : listeners_) {
      if (listener->type != type) continue;
      ++left_;
      waits_ += listener->SendRequest(server_, [this](bool success) {
        if (!success) return Fail();
        if (--left_ == 0) Complete();
      });
    }
    if (left_ == 0) Complete();
  }

 private:
  std::vector<IMessageListener*> listeners_ = use;
  int left_ = 0;
};

class UpdateAuthorizedDataProcess : public UpdateDataProcess {
  void Do() override { profile_.Has<Authorized>() ? Send(EMessageListenerType::Authorized) : Complete(); }
  const PlayerProfileContext& profile_ = use;
};

const Feature kUpdateData{"loading data", [](Scope& project) {
                            project.Bind<UpdateDataProcess>().As<IProcess>();
                            project.Bind<UpdateAuthorizedDataProcess>().As<IProcess>();
                            LoadWith<GetUserInfo>(project);
                            LoadWith<GetHardPrice>(project);
                            LoadWith<GetMyBalancesWithRounding>(project, EMessageListenerType::Authorized);
                          }};
}  // namespace
