#include "net/error_service.h"

#include "core/ui_tools.h"

ErrorService::ErrorService() {
  On("Error", [this](int, const Json& reply) { HandleError(reply); });
}

ErrorMessageObject ErrorService::HandleError(const Json& error) {
  ErrorMessageObject record;
  error.Take("cmdId", record.CmdId);
  error.Take("code", record.Code);
  error.Take("messageCode", record.MessageCode);
  error.Take("message", record.Message);
  error.Take("headerKey", record.HeaderKey);
  error.Take("languageKey", record.MessageKey);
  error.Take("languageKey2", record.MessageKey2);
  error.Take("buttonKey", record.ButtonKey);
  record.Color = UITools::HexToColor(error.Get("headerColor", ""), record.Color);
  record.Action = error.Get("action", "none");
  error.Take("javaProxy", record.javaProxy);
  OnErrorReceived(record);
  return record;
}
