#pragma once
#include <string_view>

#include "engine/describe.h"

namespace Viza {

/// The texts of the tutorial. The values have the same names and order as their TextKeys.
DEFINE_ENUM(TutoTextKey, tutorialTexts_1_10, tutorialTexts_1_20, tutorialTexts_1_30, tutorialTexts_1_40,
            tutorialTexts_1_50, tutorialTexts_1_60, tutorialTexts_1_70, tutorialTexts_1_80,
            tutorialTexts_1_90, tutorialTexts_1_100, tutorialTexts_1_110, tutorialTexts_1_120,
            tutorialTexts_1_130, tutorialTexts_1_140, tutorialTexts_1_150, tutorialTexts_1_160,
            tutorialTexts_1_170, tutorialTexts_1_180, tutorialTexts_1_190, tutorialTexts_1_200,
            tutorialTexts_1_210, tutorialTexts_1_220, tutorialTexts_1_230, tutorialTexts_1_240,
            tutorialTexts_1_250, tutorialTexts_1_260, tutorialTexts_1_270, tutorialTexts_1_280,
            tutorialTexts_1_290)

namespace Texts {
std::string_view GetTutorialText(TutoTextKey key);
}  // namespace Texts

}  // namespace Viza
