#pragma once

#include <fmt/format.h>

#include <deque>
#include <functional>
#include <string>

#include "engine/base/reply.h"
#include "engine/scene/of_world.h"

/// Base of the local stand-ins of outside services. They answer in the next frame and keep what
/// they were asked last. Tests make them fail and read what they heard:
///
///   OfWorld<LocalPush>().failure = "no network";
class LocalService : public Tracked {
 public:
  LocalService() { World::Current().OnAnswers.Add(this, &LocalService::HandOver); }

  std::string failure;            // why every request fails from now on; none: it succeeds
  std::deque<std::string> calls;  // the last ones, as in "Register" or "SetTag level 5"

 protected:
  static constexpr size_t mostHeard = 200;  // that are kept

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
    long asked;  // in this frame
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
