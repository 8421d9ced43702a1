#include "engine/data/store.h"
#include "engine/network/download.h"
#include "engine/scene/class_table.h"

// Tools for developers, to be put into scenes of their own. No template of the client uses them.

namespace {
/// Clears the client's stored data at the start.
class ClearPlayerPrefs : public Component {
 public:
  bool clearPlayerPrefs = false;
  bool clearCache = false;  // the downloaded bundles

 private:
  void OnCreate() override {
    if (clearPlayerPrefs) Store::DeleteAll();
    if (clearCache) Downloads::Clear();
  }
};

/// Throws inside a routine, to check where such an exception is reported.
class VantrelDebugScript : public Component {
 private:
  void OnStart() override { TestFunction(); }
  Routine TestFunction() {
    Log(LogLevel::Info, "Test");
    throw std::runtime_error("hahaha");
    co_return;
  }
};
}  // namespace

template class ClassTable<ClearPlayerPrefs, Field<&ClearPlayerPrefs::clearPlayerPrefs>,
                          Field<&ClearPlayerPrefs::clearCache>>;
template class ClassTable<VantrelDebugScript>;
