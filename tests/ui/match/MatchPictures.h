/*
 * Puts "Match-" before a picture's name: "Matching-team" becomes "Match-Matching-team".
 */
#pragma once

#include <string>

#include "fixtures/PanelPictures.h"

inline void SaveMatchPictures(InterfaceStage& stage, const std::string& name) {
    SavePanelPictures(stage, "Match-" + name);
}
