#pragma once

namespace game {

class Character;

// The character that the player has chosen; null before that.
Character* myCharacter();

// Its numbers; 0 for what it lacks.
int myNo();
int myGuildNo();
int myJobNo();
int myJobSkinNo();
int myLevel();

// Whether a character is the player's, so that lists can mark it.
bool isMe(const Character& character);
bool isMe(int characterNo);

}  // namespace game
