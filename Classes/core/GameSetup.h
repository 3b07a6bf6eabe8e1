#pragma once

namespace game {

// Names the folders in which shipped files are searched.
void setUpFiles();
// Sets the stage's size and loads the pictures that every screen draws from; needs the files.
void setUpStage();
// Decodes the atlases on a worker, so that the first screen to need them does not stutter.
void decodeAtlasesAhead();

}  // namespace game
