#include "engine/device/notifications.h"

#include <dbus/dbus.h>

#include <memory>
#include <sstream>

#include "engine/device/session_bus.h"

namespace Engine::Notifications {
namespace {

// How long Show() waits for a reply, in milliseconds. It blocks the game, which must not lose the connection
// to its room meanwhile.
constexpr int kReplyTimeoutMilliseconds = 500;

struct Unreference {
  void operator()(DBusMessage* message) const { dbus_message_unref(message); }
};
using Message = std::unique_ptr<DBusMessage, Unreference>;

Message CreateCallMessage(const char* method) {
  return Message(dbus_message_new_method_call("org.freedesktop.Notifications",
                                              "/org/freedesktop/Notifications",
                                              "org.freedesktop.Notifications", method));
}

void AddEmptyList(DBusMessageIter& all, const char* elements) {
  DBusMessageIter list;
  dbus_message_iter_open_container(&all, DBUS_TYPE_ARRAY, elements, &list);
  dbus_message_iter_close_container(&all, &list);
}

std::string SessionId(DBusConnection* bus) {
  const std::unique_ptr<char, void (*)(void*)> id(dbus_connection_get_server_id(bus), dbus_free);
  return id ? id.get() : "";
}

}  // namespace

std::string Show(const std::string& title, const std::string& text) {
  DBusConnection* bus = SessionBus();
  const Message call = CreateCallMessage("Notify");
  if (!bus || !call) return "";
  const char *game = "Tower Quorin", *icon = "", *head = title.c_str(), *body = text.c_str();
  const dbus_uint32_t replacedId = 0;
  const dbus_int32_t defaultTimeout = -1;
  DBusMessageIter all;
  dbus_message_iter_init_append(call.get(), &all);
  dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &game);
  dbus_message_iter_append_basic(&all, DBUS_TYPE_UINT32, &replacedId);
  dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &icon);
  dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &head);
  dbus_message_iter_append_basic(&all, DBUS_TYPE_STRING, &body);
  AddEmptyList(all, "s");     // no buttons
  AddEmptyList(all, "{sv}");  // no hints
  dbus_message_iter_append_basic(&all, DBUS_TYPE_INT32, &defaultTimeout);

  const Message reply(
      dbus_connection_send_with_reply_and_block(bus, call.get(), kReplyTimeoutMilliseconds, nullptr));
  dbus_uint32_t number = 0;
  if (!reply || !dbus_message_get_args(reply.get(), nullptr, DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID))
    return "";
  // The numbers start at 1 again in each session, and when the desktop's service is restarted. With the
  // number alone, the next run of the game could withdraw a notification of another program.
  return SessionId(bus) + ' ' + dbus_message_get_sender(reply.get()) + ' ' + std::to_string(number);
}

void Withdraw(const std::string& id) {
  std::string session, service;
  dbus_uint32_t number = 0;
  std::istringstream(id) >> session >> service >> number;
  DBusConnection* bus = SessionBus();
  const Message call = CreateCallMessage("CloseNotification");
  if (!bus || !call || session != SessionId(bus)) return;
  dbus_message_set_destination(call.get(), service.c_str());
  dbus_message_append_args(call.get(), DBUS_TYPE_UINT32, &number, DBUS_TYPE_INVALID);
  dbus_message_set_no_reply(call.get(), true);
  dbus_connection_send(bus, call.get(), nullptr);
  dbus_connection_flush(bus);
}

}  // namespace Engine::Notifications
