#pragma once

namespace Viza {

struct AddedResult;
namespace Functions {
struct OpenGacha;
}

/// Reports the opened chests and their contents to the analytics.
void TrackGacha(const Functions::OpenGacha& opened, const AddedResult& added);

}  // namespace Viza
