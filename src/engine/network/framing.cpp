#include "engine/network/framing.h"

#include <stdexcept>

#include "engine/base/bytes.h"
#include "engine/base/enum.h"

namespace {
constexpr size_t headSize = 4;  // the length field

Message ParseMessage(std::string_view text) {
  const Json json = Json::Parse(text);
  const auto kind = ParseEnum<Message::Kind>(json.Get<std::string>("kind"));
  if (!kind) throw std::runtime_error("a frame holds no message");
  return {.kind = *kind,
          .name = json.Get<std::string>("name"),
          .room = json.Get<std::string>("room"),
          .text = json.Get<std::string>("text"),
          .parameters = json["parameters"]};
}
}  // namespace

std::string EncodeFrame(const Message& message) {
  Json json = Json::Object({{"kind", EnumName(message.kind)}});
  if (!message.name.empty()) json.Put("name", message.name);
  if (!message.room.empty()) json.Put("room", message.room);
  if (!message.text.empty()) json.Put("text", message.text);
  if (message.parameters) json.Put("parameters", message.parameters);
  const std::string text = json.Print();
  if (text.size() > maxFrameSize) throw std::runtime_error("a message is too long to be sent");
  return ToBigEndian(text.size()) + text;
}

std::optional<Message> FrameReader::Next() {
  const std::string_view rest = std::string_view(bytes_).substr(read_);
  if (rest.size() < headSize) return {};
  const size_t length = FromBigEndian(rest.substr(0, headSize));
  if (length > maxFrameSize) throw std::runtime_error("a frame is too long");
  if (rest.size() < headSize + length) return {};
  read_ += headSize + length;
  return ParseMessage(rest.substr(headSize, length));
}
