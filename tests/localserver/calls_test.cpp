#include "localserver/calls.h"

#include <gtest/gtest.h>

#include <set>

TEST(ServerCalls, EachPathHasOneHandler) {
  std::set<std::string_view> paths;
  for (const CallEntry& entry : ServerTable<CallEntry>::All())
    EXPECT_TRUE(paths.insert(entry.path).second) << entry.path;
  EXPECT_FALSE(paths.empty());
}
