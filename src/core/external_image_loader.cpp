#include "core/external_image_loader.h"

#include "engine/base/text.h"
#include "engine/data/files.h"
#include "engine/network/http.h"
#include "engine/scene/class_table.h"

template class ClassTable<ExternalImageLoader>;

namespace {
const std::string folder = "pictures/";

std::string NameOf(const std::string& url, const std::string& saveName) {
  return saveName.empty() ? FileNameOfAddress(url) : PlainFileName(saveName);
}
}  // namespace

void ExternalImageLoader::LoadImageFromWWWOrCache(const std::string& url, LoadImage onComplete,
                                                  const std::string& saveName, bool noCache) {
  const std::string name = NameOf(url, saveName);
  const auto known = textureLib_.find(name);
  if (known != textureLib_.end()) onComplete(known->second);
  else Load(url, std::move(onComplete), name, noCache);
}

void ExternalImageLoader::DisposeImage(const std::string& url) {
  textureLib_.erase(NameOf(url, ""));
}

Routine ExternalImageLoader::Load(std::string url, LoadImage onComplete, std::string name,
                                  bool noCache) {
  const std::string file = folder + name, address = SanitizeUrl(url);
  const bool isOnDisk = !noCache && Files::Exists(file);
  std::string bytes;
  if (!isOnDisk && !address.empty()) {
    const Shared<HttpCall> call = Http::Send({.url = address}, this);
    co_await Until([call] { return call->IsOver(); });
    if (call->IsSuccess()) bytes = call->body;
  } else {
    co_await NextFrame();
    if (isOnDisk) bytes = Files::Read(file).value_or("");
  }
  const Shared<Picture> picture = Picture::Decode(bytes);
  if (picture) textureLib_.emplace(name, picture);
  if (picture && !isOnDisk && !noCache) Files::Write(file, bytes);
  if (!picture && isOnDisk) Files::Delete(file);
  onComplete(picture);
}
