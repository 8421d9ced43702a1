#pragma once

#include <fmt/format.h>

#include "engine/base/log.h"
#include "engine/data/files.h"
#include "engine/data/store.h"

/// Starts with nothing stored and without using the disk. Only errors are printed.
inline void StartBench() {
  SetLogSink([](LogLevel level, std::string_view line) {
    if (level == LogLevel::Error) fmt::print("{}\n", line);
  });
  Files::SetFolder("");
  Store::Reopen();
}
