#pragma once

#include <fmt/format.h>

#include <deque>
#include <functional>
#include <string>

#include "engine/base/callback.h"
#include "engine/scene/world_singleton.h"

/// The base class of the local stand-ins for outside services. They answer in the next frame and
/// record the last calls. Tests can make them fail and read the calls:
///
///   WorldSingleton<LocalPush>().failure = "no network";
class LocalService : public Tracked {
 public:
  LocalService() { World::Current().OnAnswers.Add(this, &LocalService::DeliverAnswers); }

  std::string failure;            // why every request fails from now on; "" if requests succeed
  std::deque<std::string> calls;  // the last ones, such as "Register" or "SetTag level 5"

 protected:
  static constexpr size_t maxRecordedCalls = 200;  // how many calls are kept

  template <class... Args>
  void RecordCall(std::string_view operation, const Args&... args) {
    std::string call(operation);
    ((call += fmt::format(" {}", args)), ...);
    calls.push_back(std::move(call));
    if (calls.size() > maxRecordedCalls) calls.pop_front();
  }
  void AnswerLater(std::function<void()> answer) {
    answers_.push_back({World::Current().frame(), std::move(answer)});
  }

 private:
  struct Answer {
    long asked;  // the frame of the request
    std::function<void()> give;
  };
  void DeliverAnswers() {
    while (!answers_.empty() && answers_.front().asked < World::Current().frame()) {
      const Answer answer = std::move(answers_.front());
      answers_.pop_front();
      CallGuarded(*this, "answer", answer.give);
    }
  }

  std::deque<Answer> answers_;
};
