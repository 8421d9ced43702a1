#include "localserver/calls.h"

#include <algorithm>

const CallEntry* FindCall(std::string_view path) {
  const auto& calls = ServerTable<CallEntry>::All();
  const auto found = std::ranges::find(calls, path, &CallEntry::path);
  return found == calls.end() ? nullptr : &*found;
}
int64_t NextId(Backend& backend, const char* name) {
  Json kept = backend.state()["kept"];
  const int64_t next = kept.Get<int64_t>(name) + 1;
  kept.Add(name, next);
  return next;
}
void AddMissing(Json state, const Json& from) {
  for (const auto& [name, value] : from.members())
    if (!state.Has(name)) state.Add(name, value.Clone());
    else if (state[name].IsObject()) AddMissing(state[name], value);
}
