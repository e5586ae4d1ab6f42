#pragma once
// The game speaks the engine's words without a prefix. Each of the engine's headers includes this one, itself
// or through others.

namespace Engine {}
namespace Viza {
using namespace Engine;
}
