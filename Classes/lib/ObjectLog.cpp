/*
 * Appends a line about a made or removed object to the text file for that event. The file is
 * opened and closed on each call; if that fails, a warning is logged instead.
 */
#include "lib/ObjectLog.h"

#include <fstream>
#include <string>

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "lib/Game.h"

namespace game {

void noteObject(ObjectEvent event, int number, std::string_view name) {
    const bool made = event == ObjectEvent::Made;
    const std::string path = Files::getInstance()->getWritablePath() + (made ? "memory_make.txt" : "memory_remove.txt");
    std::ofstream file(path, std::ios::app);
    if (!file) {
        LOG_WARNING("read not file %s", path.c_str());
        return;
    }
    file << (made ? "Make(" : "Remove(") << number << ") > " << name << '\n';
}

}  // namespace game
