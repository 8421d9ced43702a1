#include "localserver/backend.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "localserver/calls.h"
#include "localserver/files.h"

namespace {
void Merge(Json& into, const Json& change) {
  for (const auto& [name, value] : change.members()) {
    Json member = into[name];
    if (value.kind() == Json::Kind::Null) into.Remove(name);
    else if (value.IsObject() && member.IsObject()) Merge(member, value);
    else into.Add(name, value.Clone());
  }
}

/// One room's fault ends neither the others' work nor the server.
template <class Function>
void GuardRoom(std::string_view what, Function&& function) {
  try {
    function();
  } catch (const std::exception& fault) {
    LogError(fmt::format("local server: {}: {}", what, fault.what()));
  }
}

std::vector<const ZoneEntry*> ZoneRows(std::string_view zone) {
  std::vector<const ZoneEntry*> rows;
  for (const ZoneEntry& row : ServerTable<ZoneEntry>::All())
    if (row.zone == zone) rows.push_back(&row);
  return rows;
}

Json FindPlayer(const Json& players, const Json& request) {
  for (const auto& [deviceId, player] : players.members())
    if (player.Get<int64_t>("userId") == request.Get<int64_t>("userId", -1) &&
        player.Get("token", "") == request.Get("token", "-"))
      return player;
  return {};
}

/// What else comes with the answer bears no id.
Json AnswerTo(const Json& request, Json element) {
  element.Add("cmdId", request["cmdId"]);
  return element;
}
}  // namespace

std::string ChecksumOf(std::string_view data) {
  static const std::string salt = ChecksumSalt();
  std::string text(data.substr(0, data.rfind(",\"checksum\"")));
  text += '}';
  std::erase(text, ' ');
  std::erase_if(text,
                [](char c) { return (c & 0xC0) == 0x80; });  // of a character, all but one byte
  std::replace_if(text.begin(), text.end(), [](char c) { return c & 0x80; }, '?');
  return Md5(text + salt);
}

Json ErrorElement(const Refusal& refusal) {
  return Json::Object({{"cmd", "Error"},
                       {"code", 1},
                       {"headerKey", "error_title"},
                       {"languageKey", refusal.languageKey},
                       {"buttonKey", "error_ok"},
                       {"headerColor", "#CC4645"},
                       {"action", refusal.action}});
}

Backend::Backend(const Json& kept) : state_(ReadServerJson("seed.json")) {
  for (const std::string& file : ServerFilesIn("seed")) Merge(state_, ReadServerJson(file));
  if (!kept) return;
  AddMissing(kept, state_["kept"]);
  state_.Add("kept", kept);
}

Json Backend::PlayerOf(int64_t userId) const {
  for (const auto& [account, player] : state_["kept"]["players"].members())
    if (player.Get<int64_t>("userId") == userId) return player;
  return {};
}

void Backend::Step(double seconds) {
  now_ += seconds;
  for (const StepEntry& entry : ServerTable<StepEntry>::All())
    GuardRoom("a step", [&] { entry.step(*this, seconds); });
  if (!sent_.empty()) ++changes_;
  if (!state_.Get<bool>("cutLinks")) return;
  state_.Remove("cutLinks");
  for (const auto& [link, zone] : links_) Cut(link);
}

void Backend::Change(const Json& change) {
  std::vector<Json> players{state_["newPlayer"]};
  for (const auto& [deviceId, player] : state_["kept"]["players"].members())
    players.push_back(player);
  for (const auto& [name, value] : change.members()) {
    const Json one = Json::Object({{name, value}});
    bool found = false;
    for (Json& player : players)
      for (Json part : {player["user"], player["gameStats"], player})
        if (part.Has(name)) {
          Merge(part, one);
          found = true;
          break;
        }
    if (!found) Merge(state_, one);
  }
  ++changes_;
}

Backend::Reply Backend::Answer(std::string_view path, std::string_view data) {
  path = path.substr(0, path.find('?'));
  if (path.find("..") != path.npos) return {404, ""};
  if (path == "/lang.csv") return {200, LanguageFile()};
  constexpr std::string_view api = "/api/";
  if (!path.starts_with(api)) {
    const std::string name(path.substr(path.find_last_of('/') + 1));
    const auto file = ReadServerFile("files/" + name);
    return file ? Reply{200, *file} : Reply{404, ""};
  }

  const std::string call(path.substr(api.size()));
  const Json request = Json::Parse(data);
  if (!request.IsObject() || !request.Has("cmdId")) return {400, ""};
  const Json laid = state_["answers"][call];
  if (laid.IsNumber()) return {laid.As<int>(), ""};
  if (laid.IsText()) return {200, laid.As<std::string>()};

  Json elements = Json::List();
  if (laid) {
    elements.Append(AnswerTo(request, laid.Clone()));
  } else if (request.Get("checksum", "") != ChecksumOf(data)) {
    LogError("local server: wrong checksum of " + call);
    elements.Append(AnswerTo(request, ErrorElement({"error_login", "restart"})));
  } else {
    elements = AnswerCall(call, request);
    if (!elements) return {500, ""};
  }
  const Json envelope = Json::Object(
      {{"data",
        Json::Object({{"responseList", elements}, {"time", fmt::format("{:.0f}", now_ * 1000)}})}});
  return {200, envelope.Print()};
}

Json Backend::AnswerCall(const std::string& path, const Json& request) {
  // A command that comes again changes nothing more.
  Answered* before = nullptr;
  const std::string token = request.Get("token", ""), checksum = request.Get("checksum", "");
  if (const Json player = FindPlayer(state_["kept"]["players"], request)) {
    before = &answered_[player.Get<int64_t>("userId")];
    if (before->token != token) *before = {token, {}};
    const auto known = before->answers.find(checksum);
    if (known != before->answers.end()) return known->second;
  }

  Json elements = Json::List();
  const CallEntry* entry = FindCall(path);
  if (!before && !(entry && entry->beforeLogin)) {
    elements.Append(AnswerTo(request, ErrorElement({"error_login", "restart"})));
  } else if (entry) {
    const Json answer = Do(*entry, request);
    if (!answer) return {};
    elements.Append(AnswerTo(request, answer));
  } else if (const auto file = ReadServerFile("replies/" + path)) {
    elements.Append(AnswerTo(request, Json::Parse(*file)));
  } else {
    LogError("local server: unknown call " + path);
  }
  for (const Json& notice : state_["notices"].items()) elements.Append(notice);
  state_.Add("notices", Json::List());

  if (before) before->answers[checksum] = elements;
  return elements;
}

/// The call works on a copy of what is kept, which counts only when it returns.
Json Backend::Do(const CallEntry& entry, const Json& request) {
  const Json kept = state_["kept"];
  state_.Add("kept", kept.Clone());
  Json answer;
  try {
    answer = entry.call(*this, FindPlayer(state_["kept"]["players"], request), request);
    ++changes_;
    return answer;
  } catch (const Refusal& refusal) {
    answer = ErrorElement(refusal);
  } catch (const std::exception& fault) {
    LogError(fmt::format("local server: {} broke off: {}", entry.path, fault.what()));
  }
  state_.Add("kept", kept);
  return answer;
}

void Backend::Receive(int link, const Message& message) {
  static constexpr std::string_view zones[] = {"Vavavevur", "Blackjackzone", "SocialLayerZone"};
  if (message.kind == Message::Kind::Login) {
    const auto userId = message.parameters.Get<int64_t>("userId");
    if (!PlayerOf(userId) || std::ranges::find(zones, message.name) == std::end(zones))
      return Send(link, {.kind = Message::Kind::LoginError, .text = "unknown player or zone"});
    links_[link] = {message.name, userId, {}};
    return Send(link, {.kind = Message::Kind::LoggedIn});
  }

  const auto found = links_.find(link);
  if (found == links_.end() || message.kind != Message::Kind::Request) return;
  const std::vector<std::string>& rooms = found->second.rooms;
  if (!message.room.empty() && std::ranges::find(rooms, message.room) == rooms.end())
    return LogError("local server: " + message.name + " from outside the room " + message.room);

  if (message.name == "joinRoom") {
    GuardRoom(message.name, [&] { Join(link, message.parameters.Get("roomId", "")); });
  } else if (message.name == "updatePingPongRequest") {
    Send(link, {.kind = Message::Kind::Response,
                .name = "pingPongResponds",
                .room = message.room,
                .parameters = Json::Object({{"clientTime", message.parameters["clientTime"]},
                                            {"serverTime", now_ * 1000},
                                            {"tokenUpdated", true}})});
  } else {
    GuardRoom(message.name, [&] { AskRooms(link, message); });
  }
}

void Backend::Join(int number, const std::string& room) {
  Link& link = links_.at(number);
  const Json player = PlayerOf(link.userId);
  const auto rows = ZoneRows(link.zone);
  for (const ZoneEntry* row : rows)
    if (row->mayJoin && !row->mayJoin(*this, player, room))
      return Log(LogLevel::Warning, "local server: a player may not join the room " + room);
  ++changes_;
  link.rooms.push_back(room);
  Send(number, {.kind = Message::Kind::RoomJoined, .room = room});
  for (const ZoneEntry* row : rows)
    if (row->joined) row->joined(*this, player, number, room);
}

void Backend::AskRooms(int number, const Message& message) {
  const Link link = links_.at(number);
  ++changes_;
  try {
    for (const ZoneEntry* row : ZoneRows(link.zone))
      if (row->request && row->request(*this, PlayerOf(link.userId), number, message)) return;
    LogError("local server: unknown request " + message.name);
  } catch (const Refusal& refusal) {
    Send(number, {.kind = Message::Kind::Response,
                  .name = "Error",
                  .room = message.room,
                  .parameters = ErrorElement(refusal)});
  }
}

void Backend::Closed(int number) {
  const auto link = links_.find(number);
  if (link == links_.end()) return;
  for (const ZoneEntry* row : ZoneRows(link->second.zone))
    if (row->closed)
      GuardRoom("a closed link",
                [&] { row->closed(*this, PlayerOf(link->second.userId), number); });
  links_.erase(link);
  ++changes_;
}
