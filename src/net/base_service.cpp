#include "net/base_service.h"

#include "net/external_communicator.h"

BaseService::BaseService() {
  ExternalCommunicator::Instance().OnSMFResponds.Add(this, &BaseService::OnReply);
}

int BaseService::Call(const std::string& path, Fields fields, const CallRules& rules) {
  std::erase_if(fields, [](const auto& field) { return !field.second; });
  return ExternalCommunicator::Instance().CallApi(path, Json::Object(std::move(fields)), rules);
}

void BaseService::On(const std::string& cmd, Event<Json>& event) {
  On(cmd, [&](int, const Json& reply) { event(reply); });
}
void BaseService::On(const std::string& cmd, Event<int, Json>& event) {
  On(cmd, [&](int cmdId, const Json& reply) { event(cmdId, reply); });
}
void BaseService::On(const std::string& cmd, Event<Json, int>& event) {
  On(cmd, [&](int cmdId, const Json& reply) { event(reply, cmdId); });
}
void BaseService::On(const std::string& cmd, std::function<void(int, const Json&)> handler) {
  handlers_[cmd] = std::move(handler);
}

void BaseService::OnReply(const Json& reply) {
  const auto handler = handlers_.find(reply.Get("cmd", ""));
  if (handler != handlers_.end()) handler->second(reply.Get("cmdId", -1), reply);
}
