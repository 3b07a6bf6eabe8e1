#pragma once

namespace game {

// The folders in which shipped files are searched.
void setUpFiles();
// The stage's size and the pictures that every screen draws from; needs the files.
void setUpStage();
// So that the first screen to need them does not stutter.
void decodeAtlasesAhead();

}  // namespace game
