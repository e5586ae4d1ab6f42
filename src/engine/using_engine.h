#pragma once
// Allows the game to use the engine's names without a prefix.

namespace Engine {}
namespace Viza {
using namespace Engine;
}
