#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/local_service.h"

struct FacebookResult {
  std::string error{};  // "" if there is none
  bool cancelled = false;
  std::string raw{};  // JSON

  bool IsDone() const { return error.empty() && !cancelled; }
};

struct FacebookToken {
  std::string text;  // "" if nobody is logged in
  std::vector<std::string> permissions;
};

class Facebook {
 public:
  using Fields = std::vector<std::pair<std::string, std::string>>;
  using Done = Callback<FacebookResult>;
  struct File {
    std::string field, name, bytes;
  };
  struct Payment {
    std::string product, action;
    int quantity = 1, least = 0, most = 0;  // 0: no limit for `least` and `most`
    std::string requestId;
  };

  static Facebook& Instance();
  virtual bool available() const = 0;  // on this device

  /// `hide` gets false when a page of Facebook covers the game, and true when that is closed.
  virtual void Init(Callback<> done, Callback<bool> hide) = 0;
  virtual bool initialized() const = 0;
  virtual bool loggedIn() const = 0;
  virtual void Activate() = 0;
  virtual void SetApplicationIndex(int index) = 0;

  virtual void LogInToRead(const std::vector<std::string>& permissions, Done done) = 0;
  virtual void LogInToPublish(const std::vector<std::string>& permissions, Done done) = 0;
  virtual void LogOut() = 0;
  virtual FacebookToken token() const = 0;

  virtual void Get(const std::string& path, const Fields& fields, Done done) = 0;
  virtual void Post(const std::string& path, const Fields& fields, const File& file, Done done) = 0;

  /// Without recipients, the player chooses them from all friends except the excluded ones.
  struct AppRequest {
    std::string title, message, data;
    std::vector<std::string> recipients, excluded;
  };
  virtual void RequestApp(const AppRequest& request, Done done) = 0;
  virtual void InviteToApp(const std::string& link, const std::string& picture, Done done) = 0;
  virtual void ShareLink(const std::string& link, const std::string& title,
                         const std::string& description, const std::string& picture, Done done) = 0;
  virtual void Pay(const Payment& payment, Done done) = 0;
  virtual void LogPurchase(double amount, const std::string& currency) = 0;
};
