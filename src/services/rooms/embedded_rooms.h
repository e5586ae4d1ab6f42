#pragma once
#include <deque>
#include <map>
#include <memory>

#include "online/rooms/room_link.h"
#include "services/rooms/room_service.h"

namespace Viza {

/// The room service in the same process as its clients.
///
/// What worlds say in one turn is answered in the next, in the order of speaking, so that it does not matter
/// which of them takes its turn first.
class EmbeddedRooms {
 public:
  explicit EmbeddedRooms(RoomServiceHost host);
  /// Some connections are others' affair: those below a number. `send` leads to them.
  EmbeddedRooms(RoomServiceHost host, int others, RoomService::Send send);
  ~EmbeddedRooms();

  std::unique_ptr<RoomLink> Open();
  /// Once a turn, before the worlds; milliseconds of the services' clock. What was said in the turn before
  /// counts as said then.
  void Step(std::int64_t now);
  /// Ends a connection as a broken network would. They are numbered from 0 in the order of opening.
  void Cut(int connection);
  /// For the news of the others' connections.
  RoomService& Service() { return m_service; }

 private:
  struct Wire {
    std::deque<Bytes> arrived;
    bool isCut = false;
  };
  struct Said {
    int connection;
    Bytes message;
    bool isEnd = false;  // hung up
  };
  using Speech = std::vector<Said>;
  class Link;

  std::shared_ptr<Speech> m_speech = std::make_shared<Speech>();  // links may live longer than this
  std::map<int, std::shared_ptr<Wire>> m_wires;
  int m_nextConnection = 0;
  std::int64_t m_turn = 0;
  RoomService m_service;
};

}  // namespace Viza
