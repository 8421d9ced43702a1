#include "net/error_service.h"

#include "core/ui_tools.h"

ErrorService::ErrorService() {
  On("Error", [this](int, const Json& reply) { HandleError(reply); });
}

ErrorMessageObject ErrorService::HandleError(const Json& error) {
  ErrorMessageObject record;
  error.TryGet("cmdId", record.CmdId);
  error.TryGet("code", record.Code);
  error.TryGet("messageCode", record.MessageCode);
  error.TryGet("message", record.Message);
  error.TryGet("headerKey", record.HeaderKey);
  error.TryGet("languageKey", record.MessageKey);
  error.TryGet("languageKey2", record.MessageKey2);
  error.TryGet("buttonKey", record.ButtonKey);
  record.Color = UITools::HexToColor(error.Get("headerColor", ""), record.Color);
  record.Action = error.Get("action", "none");
  error.TryGet("javaProxy", record.javaProxy);
  OnErrorReceived(record);
  return record;
}
