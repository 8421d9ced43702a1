#include "net/kept_reply.h"

#include "engine/base/log.h"
#include "engine/data/store.h"

std::string KeptReply::Version() {
  if (!Store::Has(list_)) return "";
  copy_ = Json::Parse(Store::GetText(list_));
  if (HasList(copy_)) return Store::GetText(version_);
  Log(LogLevel::Warning, "the stored " + list_ + " is damaged and will be loaded again");
  Clear();
  return "";
}
void KeptReply::Clear() {
  copy_ = {};
  Store::Delete(list_);
  Store::Delete(version_);
}

Json KeptReply::StoreOrRecall(const Json& reply) {
  const std::string version = reply.Get(version_, "");
  const bool unchanged = copy_ && !version.empty() && version == Store::GetText(version_);
  if (unchanged || !HasList(reply)) return copy_;
  Store::SetText(version_, version);
  Store::SetText(list_, reply.Print());
  Store::Save();
  return copy_ = reply;
}
