#pragma once
// Allows the game to use the engine's names without a prefix. Most headers of the engine include this one,
// directly or through others.

namespace Engine {}
namespace Viza {
using namespace Engine;
}
