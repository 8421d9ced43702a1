#pragma once

#include <fmt/format.h>

#include <deque>
#include <functional>
#include <string>

#include "engine/base/reply.h"
#include "engine/scene/of_world.h"

/// The base class of the local stand-ins for outside services. They answer in the next frame and
/// record the last calls. Tests can make them fail and read the calls:
///
///   OfWorld<LocalPush>().failure = "no network";
class LocalService : public Tracked {
 public:
  LocalService() { World::Current().OnAnswers.Add(this, &LocalService::HandOver); }

  std::string failure;            // why every request fails from now on; "" if requests succeed
  std::deque<std::string> calls;  // the last ones, such as "Register" or "SetTag level 5"

 protected:
  static constexpr size_t mostHeard = 200;  // how many calls are kept

  template <class... Args>
  void Heard(std::string_view operation, const Args&... args) {
    std::string call(operation);
    ((call += fmt::format(" {}", args)), ...);
    calls.push_back(std::move(call));
    if (calls.size() > mostHeard) calls.pop_front();
  }
  void AnswerLater(std::function<void()> answer) {
    answers_.push_back({World::Current().frame(), std::move(answer)});
  }

 private:
  struct Answer {
    long asked;  // the frame of the request
    std::function<void()> give;
  };
  void HandOver() {
    while (!answers_.empty() && answers_.front().asked < World::Current().frame()) {
      const Answer answer = std::move(answers_.front());
      answers_.pop_front();
      Guarded(*this, "answer", answer.give);
    }
  }

  std::deque<Answer> answers_;
};
