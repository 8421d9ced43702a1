#include "client/client.h"

#include "core/launch.h"
#include "engine/input/input.h"
#include "platform/local.h"

Client::Client(Screen& screen, const MakeHttp& makeHttp) : screen_(screen), http_(makeHttp()) {
  Input::Instance();
  WorldSingleton<LocalFacebook>().server = launch.server;
  world.OnDraw.Add(this, [this] {
    if (draw_) screen_.Draw();
  });
}
Client::~Client() { world.Quit(); }

void Client::Frame(double seconds, bool draw) {
  draw_ = draw;
  world.Frame(seconds);
}
