#pragma once

#include <string>

#include "accounts/login_reply.h"
#include "localserver/backend.h"
#include "net/rest_rig.h"
#include "net/user_game_info.h"
#include "shop/shop_controller.h"

/// A client that is logged in at a local server. The server outlives it, as it would outlive a
/// restart. Answers can get lost or come late.
class ServedRig : public RestRig {
 public:
  explicit ServedRig(Backend& newServer) : server(newServer) {
    rest.userService().OnUserLoggedIn.Add(this, [](const Json& reply) {
      ApplyLogin(reply);
      UserInfoDataProccessor::Instance().InitiateDataLoading(Json::Object(), "EN");
    });
    rest.userService().DoLogin("0f3a5c7e9b1d2f4a6c8e0b2d4f6a8c0e", "guest", "d", false, {}, "", "");
    Run(20);
    ShopController::Instance().UpdateItemsAndDiscount();
    Run(20);
    EndStartUp();
    Run(20);
  }

  /// Runs the client. Calls are answered as soon as they are sent, or after `delay` frames.
  void Run(int frames, double seconds = 1.0 / 60) {
    LogIn();  // keeps the token from expiring
    for (int frame = 0; frame < frames; ++frame) {
      while (!backend.open.empty() && frame >= delay) {
        const HttpRequest& request = backend.open.at(0)->request;
        const std::string path = request.url.substr(std::string("http://127.0.0.1").size());
        const Backend::Reply reply =
            server.Answer(path, request.fields.empty() ? "" : request.fields[0].second);
        if (answersToLose > 0 && answersToLose--) backend.End(0, HttpState::Error);
        else backend.End(0, HttpState::Finished, reply.status, reply.body);
      }
      world.Frame(seconds);
    }
  }

  Backend& server;
  UserGameInfo& player = UserGameInfo::Instance();
  int answersToLose = 0;  // number of answers that will get lost
  int delay = 0;          // frames until an answer comes
};
