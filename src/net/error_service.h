#pragma once

#include <string>

#include "engine/drawing/styles.h"
#include "net/base_service.h"

/// An error of the backend, or of the connection to it, as a dialogue shows it.
struct ErrorMessageObject {
  int CmdId = -1;
  int Code = -1;
  int MessageCode = -1;   // replaces "*" in the title
  std::string Message{};  // used if there is no MessageKey
  std::string HeaderKey{};
  std::string MessageKey{};  // a text without a translation is shown as it is
  std::string MessageKey2{};
  std::string ButtonKey{};
  ::Color Color = {204, 70, 69};
  std::string Action{};  // what the button does
  bool javaProxy = false;
  int UnansweredCall = -1;  // the dialogue closes when this call is answered; -1: it stays
};

/// The service for "Error" replies and for errors of real-time rooms. Turns them into records for
/// the error dialogue.
class ErrorService : public BaseService {
 public:
  ErrorService();

  Event<ErrorMessageObject> OnErrorReceived;

  ErrorMessageObject HandleError(const Json& error);
};
