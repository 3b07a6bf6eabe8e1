// texts --data FOLDER --out FOLDER: the text tables of all languages.

#include "TextTables.h"
#include "common/Tool.h"

int main(int argc, char** argv) {
    return tools::runTool(argc, argv, buildTextTables);
}
