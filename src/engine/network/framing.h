#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/data/json.h"

constexpr int realtimePort = 9933;

/// What travels over a real-time link, in either direction.
struct Message {
  enum class Kind {
    // to the server
    Login,    // name: the zone
    Request,  // name: the command; room: "" for the zone
    // to the client
    LoggedIn,
    LoginError,  // text
    LoggedOut,
    RoomJoined,     // room
    RoomRemoved,    // room
    UserLeft,       // room; parameters: "isMe"
    Response,       // name: the command
    PublicMessage,  // room, text
    AdminMessage,   // text
    ObjectMessage,  // room
    Closing,        // text: why the server is about to close, such as "idle"
  };

  Kind kind = Kind::Request;
  std::string name = {};
  std::string room = {};
  std::string text = {};
  Json parameters = {};  // an object of numbers, bools and texts, in their order
};

constexpr size_t longestFrame = 1024 * 1024;

/// A message as its frame: four bytes of length, the highest first, and JSON.
std::string Frame(const Message& message);

/// Cuts what arrives into messages.
class FrameReader {
 public:
  void Add(std::string_view bytes) {
    bytes_.erase(0, std::exchange(read_, 0));
    bytes_ += bytes;
  }
  /// The next whole message, if it is there. Throws what is wrong with a malformed one; the
  /// connection is of no use then.
  std::optional<Message> Next();
  bool InsideFrame() const { return read_ < bytes_.size(); }

 private:
  std::string bytes_;
  size_t read_ = 0;  // of them
};
