#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/data/json.h"

constexpr int realtimePort = 9933;

/// A message on a real-time link, in either direction.
struct Message {
  enum class Kind {
    // to the server
    Login,    // name: the zone
    Request,  // name: the command; room: "" for the zone
    // to the client
    LoggedIn,
    LoginError,     // text
    LoggedOut,      // ignored
    RoomJoined,     // room
    RoomRemoved,    // room
    UserLeft,       // room; parameters: "isMe"
    Response,       // name: the command
    PublicMessage,  // ignored
    AdminMessage,   // text
    ObjectMessage,  // ignored
    Closing,        // text: why the server is about to close, such as "idle"
  };

  Kind kind = Kind::Request;
  std::string name = {};
  std::string room = {};
  std::string text = {};
  Json parameters = {};  // an object with numbers, bools and texts
};

constexpr size_t maxFrameSize = 1024 * 1024;

/// Returns the frame of a message: the length in four bytes (big-endian), then JSON.
std::string EncodeFrame(const Message& message);

/// Splits the received bytes into messages.
class FrameReader {
 public:
  void Add(std::string_view bytes) {
    bytes_.erase(0, std::exchange(read_, 0));
    bytes_ += bytes;
  }
  /// Returns the next message if it has arrived completely. Throws if it is malformed; the
  /// connection can't be used any further then.
  std::optional<Message> Next();
  bool InsideFrame() const { return read_ < bytes_.size(); }

 private:
  std::string bytes_;
  size_t read_ = 0;  // how many of the bytes were read
};
