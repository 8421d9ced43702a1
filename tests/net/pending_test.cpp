#include "net/pending.h"

#include <gtest/gtest.h>

TEST(Pending, GivesWhatWasAskedOnceAndOnlyForItsCall) {
  Pending<std::string> asked;
  asked.Add(5, "hat");
  asked.Add(-1, "refused");
  EXPECT_FALSE(asked.Take(4));
  EXPECT_EQ(asked.Take(5), "hat");
  EXPECT_FALSE(asked.Take(5));
  EXPECT_TRUE(asked.empty());
}
