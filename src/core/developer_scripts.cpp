#include "engine/data/store.h"
#include "engine/network/download.h"
#include "engine/scene/class_table.h"

// For developers, who put them into a scene of their own. No template of the client has them.

namespace {
/// Starts with nothing stored.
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

/// Throws inside a routine, to see where that is reported.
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
