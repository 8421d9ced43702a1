#include "analytics/push_woosh_handler.h"

#include "engine/scene/class_table.h"
#include "platform/push.h"

template class ClassTable<PushWooshHandler>;

void PushWooshHandler::OnCreate() {
  Push::Instance().OnReceived.Add(
      this, [this](const std::string& payload) { payloadData = Json::Parse(payload); });
}
