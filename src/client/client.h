#pragma once

#include <functional>
#include <memory>

#include "engine/drawing/screen.h"
#include "engine/network/http.h"
#include "engine/scene/world.h"

/// One run of the game, from its start to its end.
class Client final : public Tracked {
 public:
  using MakeHttp = std::function<std::unique_ptr<Http>()>;

  Client(Screen& screen, const MakeHttp& makeHttp);
  ~Client();  // ends the game as if the player had closed the window

  void Frame(double seconds, bool draw = true);

  World world;

 private:
  Screen& screen_;
  std::unique_ptr<Http> http_;
  bool draw_ = true;
};
