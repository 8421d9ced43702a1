#include "engine/network/download.h"

#include <fmt/format.h>

#include <string_view>
#include <vector>

#include "engine/base/device_clock.h"
#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/data/json.h"
#include "engine/network/http.h"
#include "engine/scene/world_singleton.h"

namespace {
constexpr double downloadTimeout = 300;
constexpr size_t maxBundleSize = 256 * 1024 * 1024;
const std::string folder = "bundles/", indexName = folder + "index.json";

/// The downloaded bundles. The index has the version of each address and when it was last used.
class Cache final : public Tracked {
 public:
  Cache() : index_(Json::Parse(Files::Read(indexName).value_or("{}"))) {
    if (!index_.IsObject()) index_ = Json::Object();
    World::Current().OnAnswers.Add(this, &Cache::Step);
    DeleteUnused();
  }

  bool Has(const std::string& url, int version) const {
    return index_[url].Has("version") && index_[url].Get<int>("version") == version &&
           Files::Exists(PathOf(url));
  }
  Shared<Download> Load(const std::string& url, int version) {
    const auto download = MakeShared<Download>();
    activeDownloads_.push_back({url, version, download, World::Current().frame(), {}});
    return download;
  }
  void SetExpiry(double seconds) {
    expiry_ = seconds;
    DeleteUnused();
  }
  void Clear() {
    for (const auto& [url, entry] : index_.members()) Files::Delete(PathOf(url));
    index_ = Json::Object();
    WriteIndex();
  }

 private:
  struct Loading {
    std::string url;
    int version;
    Shared<Download> download;
    long frame;             // in which it was requested
    Shared<HttpCall> call;  // empty until the data folder was searched

    bool IsWanted() const { return download.record().use_count() > 1; }
  };

  static std::string PathOf(const std::string& url) { return folder + Md5(url); }
  void WriteIndex() { Files::Write(indexName, index_.Print()); }
  void Forget(const std::string& url) {
    Files::Delete(PathOf(url));
    index_.Remove(url);
  }
  void DeleteUnused() {
    const auto entries = index_.members();
    for (const auto& [url, entry] : entries)
      if (entry.Get<double>("used") < DeviceClock::Seconds() - expiry_) Forget(url);
    if (entries.size() != index_.size()) WriteIndex();
  }

  void Step() {
    for (Loading& loading : activeDownloads_) {
      if (loading.IsWanted() && loading.frame < World::Current().frame()) Advance(loading);
      if (!loading.IsWanted() && loading.call) Http::Abort(*loading.call);
    }
    std::erase_if(activeDownloads_, [](const Loading& loading) {
      return loading.download->isOver || !loading.IsWanted();
    });
  }
  void Advance(Loading& loading) {
    Download& download = *loading.download;
    if (!loading.call) {
      if (Has(loading.url, loading.version))
        FinishWithBundle(loading, Files::Read(PathOf(loading.url)).value_or(""));
      if (!download.isOver)
        loading.call = Http::Send(
            {.url = loading.url, .seconds = downloadTimeout, .maxBytes = maxBundleSize}, this);
      return;
    }
    const HttpCall& call = *loading.call;
    download.progress = call.progress;
    if (!call.IsOver()) return;
    if (call.IsSuccess()) {
      // Otherwise, if writing fails, the old version would be taken for the new one.
      Forget(loading.url);
      Files::Write(PathOf(loading.url), call.body);
      FinishWithBundle(loading, call.body);
    } else {
      download.error = call.message.empty() ? fmt::format("status {}", call.status) : call.message;
    }
    download.progress = 1;
    download.isOver = true;
  }
  /// Ends the download with the bundle that the bytes contain. If they are damaged, only sets the
  /// error and deletes the file.
  void FinishWithBundle(Loading& loading, std::string_view bytes) {
    Download& download = *loading.download;
    try {
      download.bundle = MakeShared<Bundle>(bytes);
    } catch (const std::exception& fault) {
      download.error = fault.what();
      return Forget(loading.url);
    }
    download = {.progress = 1, .isOver = true, .bundle = download.bundle, .error = ""};
    index_.Add(loading.url,
               Json::Object({{"version", loading.version}, {"used", DeviceClock::Seconds()}}));
    WriteIndex();
  }

  Json index_;
  std::vector<Loading> activeDownloads_;
  double expiry_ = 604'800;
};
}  // namespace

bool Downloads::IsReady() { return true; }
bool Downloads::Has(const std::string& url, int version) {
  return WorldSingleton<Cache>().Has(url, version);
}
Shared<Download> Downloads::Load(const std::string& url, int version) {
  return WorldSingleton<Cache>().Load(url, version);
}
void Downloads::SetExpiry(double seconds) { WorldSingleton<Cache>().SetExpiry(seconds); }
void Downloads::Clear() { WorldSingleton<Cache>().Clear(); }
