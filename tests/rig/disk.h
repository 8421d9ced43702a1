#pragma once

#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <string>

#include "engine/data/files.h"

/// A data folder on the disk for one test.
struct Folder {
  const std::filesystem::path path =
      std::filesystem::temp_directory_path() / ("dustvale-test-" + std::to_string(getpid()));

  Folder() { Files::SetFolder(path); }
  ~Folder() {
    Files::SetFolder("");
    std::filesystem::remove_all(path);
  }
};

/// While this exists, no file can grow beyond the given size, as on a full disk.
class FullDisk {
 public:
  explicit FullDisk(rlim_t bytes) {
    getrlimit(RLIMIT_FSIZE, &before_);
    const rlimit full{bytes, before_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &before_);
    std::signal(SIGXFSZ, handler_);
  }

 private:
  void (*const handler_)(int) = std::signal(SIGXFSZ, SIG_IGN);
  rlimit before_{};
};
