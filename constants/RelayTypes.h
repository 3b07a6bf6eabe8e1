#pragma once

namespace game {

// The "type" of a battle relay message ("bfb"), with what it reports.
inline constexpr const char* TYPE_MOVE = "1";                         // a unit walks
inline constexpr const char* TYPE_UPDATE_MATRIX = "2";                // the occupancy of the tile grid changes
inline constexpr const char* TYPE_DIE = "3";                          // a unit dies
inline constexpr const char* TYPE_NORMAL_ATTACK = "4";                // a normal attack
inline constexpr const char* TYPE_REVIVAL = "5";                      // a unit revives
inline constexpr const char* TYPE_REVIVAL_COUNT = "6";                // a unit revives at its start cell
inline constexpr const char* TYPE_REGENERATION = "7";                 // a regeneration tick
inline constexpr const char* TYPE_SYMBOL = "8";                       // a symbol starts on a unit
inline constexpr const char* TYPE_USE_QUICK_SLOT = "9";               // a quick-slot item is used
inline constexpr const char* TYPE_TILE_IMPACT = "10";                 // units struck by tile objects
inline constexpr const char* TYPE_END_BUFF = "11";                    // a buff ends
inline constexpr const char* TYPE_USE_SKILL = "12";                   // a skill is cast, cancelled, started or ended
inline constexpr const char* TYPE_END_COOL_TIME = "13";               // a cool time ends
inline constexpr const char* TYPE_DOT_CYCLE = "14";                   // one tick of a damage-over-time buff
inline constexpr const char* TYPE_END_TILE_OBJECT = "15";             // a tile object ends
inline constexpr const char* TYPE_SEND_AGGRO = "16";                  // an aggro report
inline constexpr const char* TYPE_SURRENDER = "17";                   // a surrender vote
inline constexpr const char* TYPE_BEGIN_TILE_ANIMATION = "18";        // a timed tile animation starts
inline constexpr const char* TYPE_SYNC_ERROR = "19";                  // a client's simulation disagrees
inline constexpr const char* TYPE_ACTION_ADD_EFFECT = "20";           // a skill's hit effect
inline constexpr const char* TYPE_ACTION_ADD_EFFECT_FOR_BUFF = "21";  // a buff skill's effect on cells and units
inline constexpr const char* TYPE_UPDATE_HP = "22";                   // hit-point results
inline constexpr const char* TYPE_UPDATE_MP = "23";                   // mana results
inline constexpr const char* TYPE_UPDATE_REVIVAL = "24";              // a unit comes back to life at the cell "x", "y"
inline constexpr const char* TYPE_UPDATE_REVIVAL_COUNT = "25";        // revival count and price
inline constexpr const char* TYPE_PROCESS_ERROR = "26";               // an error message for the player
inline constexpr const char* TYPE_PROCESS_MSG = "27";                 // a message in a grade colour
inline constexpr const char* TYPE_UPDATE_DIAMOND = "28";              // a character's diamonds
inline constexpr const char* TYPE_UPDATE_BUFF = "29";                 // buffs of the units of "recUnitList"
inline constexpr const char* TYPE_CODE_30 = "30";                     // unused
inline constexpr const char* TYPE_UPDATE_MAX_HP = "31";               // maximum hit points
inline constexpr const char* TYPE_UPDATE_AGGRO_EXCEPT_OWNER = "32";   // threat changes with their effect
inline constexpr const char* TYPE_UPDATE_AGGRO = "33";                // a monster's aggro values
inline constexpr const char* TYPE_UPDATE_TILE = "34";                 // the tile objects
inline constexpr const char* TYPE_RESET_AGGRO = "35";                 // a monster's aggro is cleared
inline constexpr const char* TYPE_UPDATE_LOCATION = "36";             // a unit is teleported
inline constexpr const char* TYPE_UPDATE_OWNER = "37";                // the room's owner changes
inline constexpr const char* TYPE_UPDATE_PATTERN = "38";              // a monster's attack-pattern step
inline constexpr const char* TYPE_UPDATE_CLEAR_TIME = "39";           // the clear time
inline constexpr const char* TYPE_UPDATE_MAX_MP = "40";               // maximum mana
inline constexpr const char* TYPE_EVENT_ITEM_DROP = "41";             // an event item drops from a unit
inline constexpr const char* TYPE_ADD_MONSTER = "42";                 // monsters join the battle

// Names of the relay messages. Only two travel as a "type": "syncError" is how this client reports its own error,
// "addMonster" is accepted beside its code.
inline constexpr const char* KEY_MOVE = "move";
inline constexpr const char* KEY_UPDATE_MATRIX = "updateMatrix";
inline constexpr const char* KEY_DIE = "die";
inline constexpr const char* KEY_REVIVAL = "revival";
inline constexpr const char* KEY_REVIVAL_COUNT = "revivalCount";
inline constexpr const char* KEY_NORMAL_ATTACK = "normalAttack";
inline constexpr const char* KEY_USE_SKILL = "useSkill";
inline constexpr const char* KEY_ACTION_ADD_EFFECT = "actionAddEffect";
inline constexpr const char* KEY_ACTION_ADD_EFFECT_FOR_BUFF = "actionAddEffectForBuff";
inline constexpr const char* KEY_REGENERATION = "regeneration";
inline constexpr const char* KEY_UPDATE_CLEAR_TIME = "updateClearTime";
inline constexpr const char* KEY_UPDATE_HP = "updateHp";
inline constexpr const char* KEY_UPDATE_MAX_HP = "updateMaxHp";
inline constexpr const char* KEY_UPDATE_MP = "updateMp";
inline constexpr const char* KEY_UPDATE_MAX_MP = "updateMaxMp";
inline constexpr const char* KEY_UPDATE_DIAMOND = "updateDiamond";
inline constexpr const char* KEY_UPDATE_REVIVAL_COUNT = "updateRevivalCount";
inline constexpr const char* KEY_UPDATE_REVIVAL = "updateRevival";
inline constexpr const char* KEY_UPDATE_BUFF = "updateBuff";
inline constexpr const char* KEY_UPDATE_COOL_TIME = "updateCoolTime";
inline constexpr const char* KEY_UPDATE_AGGRO = "updateAggro";
inline constexpr const char* KEY_UPDATE_AGGRO_EXCEPT_OWNER = "updateAggroExceptOwner";
inline constexpr const char* KEY_UPDATE_TILE = "updateTile";
inline constexpr const char* KEY_USE_QUICK_SLOT = "useQuickSlot";
inline constexpr const char* KEY_TILE_IMPACT = "tileImpact";
inline constexpr const char* KEY_END_BUFF = "endBuff";
inline constexpr const char* KEY_END_COOL_TIME = "endCoolTime";
inline constexpr const char* KEY_UPDATE_LOCATION = "updateLocation";
inline constexpr const char* KEY_END_TILE_OBJECT = "endTileObject";
inline constexpr const char* KEY_SYMBOL = "symbol";
inline constexpr const char* KEY_DOT_CYCLE = "dotCycle";
inline constexpr const char* KEY_SEND_AGGRO = "sendAggro";
inline constexpr const char* KEY_RESET_AGGRO = "resetAggro";
inline constexpr const char* KEY_SURRENDER = "surren";
inline constexpr const char* KEY_BEGIN_TILE_ANIMATION = "beginTileAnimation";
inline constexpr const char* KEY_UPDATE_PATTERN = "updatePattern";
inline constexpr const char* KEY_PROCESS_ERROR = "processError";
inline constexpr const char* KEY_PROCESS_MSG = "processMsg";
inline constexpr const char* KEY_SYNC_ERROR = "syncError";
inline constexpr const char* KEY_UPDATE_OWNER = "updateOwner";
inline constexpr const char* KEY_ADD_MONSTER = "addMonster";

}  // namespace game
