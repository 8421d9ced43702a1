#pragma once

#include <string>

/// Reports of errors, each with a trail of what happened before it.
class CrashReports {
 public:
  static CrashReports& Instance();

  /// `breadcrumbs` is the length of the trail, which keeps the newest ones.
  virtual void Start(const std::string& key, size_t breadcrumbs, const std::string& version) = 0;
  virtual void LeaveBreadcrumb(const std::string& text) = 0;
  virtual void Report(const std::string& text) = 0;  // an error after which the game goes on
  virtual void SetUser(const std::string& id, const std::string& name,
                       const std::string& email) = 0;
  virtual void SetMetadata(const std::string& section, const std::string& key,
                           const std::string& text) = 0;
};
