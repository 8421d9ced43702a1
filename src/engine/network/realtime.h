#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/shared.h"
#include "engine/network/framing.h"

/// A connection to a real-time server. What happens on it waits until the owner asks for it with
/// Deliver(). Letting go of the last reference closes it and raises nothing.
class RealtimeLink : public Tracked {
 public:
  /// A new link over TCP, or of the kind that was set.
  static Shared<RealtimeLink> Make();
  static void SetKind(std::function<Shared<RealtimeLink>()> make);  // none: TCP
  virtual ~RealtimeLink() = default;

  void Connect(const std::string& host, int port = realtimePort);
  void Disconnect();  // the loss is told with the reason "manual"; harmless when not connected
  bool IsConnected() const { return state_ == State::Connected; }
  bool IsConnecting() const { return state_ == State::Connecting; }
  void SetHttpFallback(bool) {}  // there is none

  // Dropped silently while not connected.
  void Login(const std::string& zone, Json parameters);
  void Request(const std::string& command, Json parameters, const std::string& room = "");
  bool IsInRoom(std::string_view name) const;

  /// Raises the events of what has happened, in its order. To be called on each fixed step.
  void Deliver();

  Event<bool, std::string> OnConnection;  // whether it succeeded, and the message if not
  Event<std::string> OnConnectionLost;    // reason
  Event<> OnLogin;
  Event<std::string> OnLoginError;  // message
  Event<> OnLogout;
  Event<std::string> OnRoomJoined;  // room
  Event<std::string> OnRoomRemoved;
  Event<std::string, bool> OnUserLeftRoom;       // room; whether it is this player
  Event<std::string, Json> OnExtensionResponse;  // command, parameters
  Event<> OnRetry;
  Event<std::string> OnResume;               // reason
  Event<std::string, Json> OnPublicMessage;  // text, parameters
  Event<std::string> OnAdminMessage;
  Event<Json> OnObjectMessage;
  void RemoveAllListeners();

 protected:
  // What a kind of link does.
  virtual void Open(const std::string& host, int port) = 0;
  virtual void Close() = 0;
  virtual void Send(const Message& message) = 0;
  virtual void Poll() {}  // at each Deliver

  // What it reports.
  void Opened();
  void Failed(std::string message);  // could not connect
  void Received(Message message);
  void Lost(std::string reason);
  void Retrying();
  void Resumed(std::string reason);

 private:
  enum class State { Closed, Connecting, Connected };

  void Raise(const Message& message);
  void Queue(std::function<void()> raise) { waiting_.push_back(std::move(raise)); }

  State state_ = State::Closed;
  std::vector<std::string> rooms_;
  std::vector<std::function<void()>> waiting_;
};

/// A link whose other end is the test.
class HandLink : public RealtimeLink {
 public:
  std::string host;
  std::vector<Message> sent;

  using RealtimeLink::Failed;
  using RealtimeLink::Lost;
  using RealtimeLink::Opened;
  using RealtimeLink::Received;
  using RealtimeLink::Resumed;
  using RealtimeLink::Retrying;

 private:
  void Open(const std::string& to, int) override { host = to; }
  void Close() override {}
  void Send(const Message& message) override { sent.push_back(message); }
};
