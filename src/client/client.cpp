#include "client/client.h"

#include "engine/input/input.h"

Client::Client(Screen& screen, const MakeHttp& makeHttp) : screen_(screen), http_(makeHttp()) {
  Input::Instance();
  world.OnDraw.Add(this, [this] {
    if (draw_) screen_.Draw();
  });
}
Client::~Client() { world.Quit(); }

void Client::Frame(double seconds, bool draw) {
  draw_ = draw;
  world.Frame(seconds);
}
