#include "net/www_request.h"

#include "engine/base/text.h"

std::string WWWRequest::getStatusInfoString(bool trimmedInfo) const {
  const std::string& url = www->request.url;
  const std::string prefix =
      trimmedInfo ? "" : "url =" + url + " formatCorrect" + BoolText(IsWebAddress(url)) + " ";
  switch (www->state) {
    case HttpState::Finished:
      if (www->IsSuccess() && !isUnusable) return prefix + "Request Finished Successfully!";
      return prefix + "Service error: " + std::to_string(www->status);
    case HttpState::Error:
      if (www->message.empty()) return prefix + "No Exception";
      return prefix + www->message + (trimmedInfo ? "" : "\n" + www->details);
    case HttpState::Aborted:
      return prefix + "Request Aborted!";
    case HttpState::ConnectionTimedOut:
      return prefix + "Connection Timed Out!";
    case HttpState::TimedOut:
      return prefix + "Processing the request Timed Out!";
    default:
      return prefix;
  }
}
