#include "localserver/line.h"

#include <gtest/gtest.h>

TEST(Line, DeliversTheMessagesOfEachLinkInTheirOrder) {
  Line line;
  line.SetLatency({.min = 0.3, .max = 2, .maxPause = 5});
  constexpr int count = 3000;
  int sent = 0, received[2] = {0, 0};
  double longestGap = 0, last = 0;
  for (double now = 0; now < 310; now += 0.1) {
    if (sent < count) {
      std::vector<Backend::Sent> messages;
      for (const int link : {0, 1})
        messages.push_back(
            {link, Message{.kind = Message::Kind::AdminMessage, .text = std::to_string(sent)}});
      line.SendMessages(std::move(messages), now);
      ++sent;
    }
    for (const auto& [link, message] : line.TakeArrived(now)) {
      EXPECT_EQ(message->text, std::to_string(received[link]++));
      longestGap = std::max(longestGap, now - std::exchange(last, now));
    }
  }
  EXPECT_EQ(received[0], count);
  EXPECT_EQ(received[1], count);
  EXPECT_GT(longestGap, 2) << "there are pauses";
  EXPECT_LT(longestGap, 7.2);
}

TEST(Line, LetsAnswersOvertakeEachOther) {
  Line line;
  line.SetLatency({.min = 0.3, .max = 2});
  int overtaking = 0;
  double before = 0;
  for (int i = 0; i < 100; ++i) {
    const double arrival = line.SendAnswer(10);
    EXPECT_GE(arrival, 10.3);
    EXPECT_LE(arrival, 12);
    overtaking += arrival < std::exchange(before, arrival);
  }
  EXPECT_GT(overtaking, 20);
  EXPECT_TRUE(line.IsBusy(10));
  EXPECT_FALSE(line.IsBusy(12));
}
