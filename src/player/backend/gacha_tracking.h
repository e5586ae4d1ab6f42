#pragma once

namespace Viza {

struct AddedResult;
namespace Functions {
struct OpenGacha;
}

/// Tells the analytics what was opened, and what lay in it.
void TrackGacha(const Functions::OpenGacha& opened, const AddedResult& added);

}  // namespace Viza
