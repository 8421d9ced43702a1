#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/event.h"
#include "engine/base/shared.h"
#include "engine/network/framing.h"

/// A connection to a real-time server. Events are only raised inside Deliver(). Dropping the last
/// reference closes the connection without raising any.
class RealtimeLink : public Tracked {
 public:
  /// Creates a link over TCP, or of the kind that was set.
  static Shared<RealtimeLink> Make();
  static void SetFactory(std::function<Shared<RealtimeLink>()> make);  // empty: TCP
  virtual ~RealtimeLink() = default;

  void Connect(const std::string& host, int port = realtimePort);
  void Disconnect();  // if connected, raises OnConnectionLost with the reason "manual"
  bool IsConnected() const { return state_ == State::Connected; }
  bool IsConnecting() const { return state_ == State::Connecting; }

  // These two do nothing while not connected.
  void Login(const std::string& zone, Json parameters);
  void Request(const std::string& command, Json parameters, const std::string& room = "");
  bool IsInRoom(std::string_view name) const;

  /// Raises the events that have occurred since the last call, in their order. To be called at each
  /// fixed step.
  void Deliver();

  Event<bool, std::string> OnConnection;  // whether it succeeded, and the message if not
  Event<std::string> OnConnectionLost;    // reason
  Event<> OnLogin;
  Event<std::string> OnLoginError;  // message
  Event<std::string> OnRoomJoined;  // room
  Event<std::string> OnRoomRemoved;
  Event<std::string, Json> OnExtensionResponse;  // command, parameters
  Event<> OnRetry;
  Event<std::string> OnResume;  // reason
  Event<std::string> OnAdminMessage;
  void RemoveAllListeners();

 protected:
  // Implemented by each kind of link.
  virtual void Open(const std::string& host, int port) = 0;
  virtual void Close() = 0;
  virtual void Send(const Message& message) = 0;
  virtual void Poll() {}  // called by each Deliver()

  // Called by the implementation when something happens.
  void ReportConnected();
  void ReportConnectError(std::string message);  // could not connect
  void ReportMessage(Message message);
  void ReportDisconnected(std::string reason);
  void ReportRetry();
  void ReportResume(std::string reason);

 private:
  enum class State { Closed, Connecting, Connected };

  void Raise(const Message& message);
  void QueueEvent(std::function<void()> raise) { pendingEvents_.push_back(std::move(raise)); }

  State state_ = State::Closed;
  std::vector<std::string> rooms_;
  std::vector<std::function<void()>> pendingEvents_;
};

/// A link for tests, which play the server.
class FakeLink : public RealtimeLink {
 public:
  std::string host;
  std::vector<Message> sent;

  using RealtimeLink::ReportConnected;
  using RealtimeLink::ReportConnectError;
  using RealtimeLink::ReportDisconnected;
  using RealtimeLink::ReportMessage;
  using RealtimeLink::ReportResume;
  using RealtimeLink::ReportRetry;

 private:
  void Open(const std::string& to, int) override { host = to; }
  void Close() override {}
  void Send(const Message& message) override { sent.push_back(message); }
};
