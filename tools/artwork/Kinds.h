#pragma once

#include <map>
#include <string>

#include "Picture.h"

namespace artwork {

// Draws one picture on an empty canvas of the picture's size.
using DrawFunction = void (*)(Canvas& canvas, const Picture& picture);
using Kinds = std::map<std::string, DrawFunction>;

// Each file of drawing functions gives its kinds by name. A new file adds one line here and one in Kinds.cpp.
Kinds panelKinds();
Kinds plateKinds();
Kinds buttonKinds();
Kinds iconKinds();
Kinds effectKinds();
Kinds letteringKinds();
Kinds sceneryKinds();
Kinds prologueKinds();
Kinds worldMapKinds();
Kinds villageKinds();
Kinds battleEffectKinds();
Kinds dungeonKinds();
Kinds emblemKinds();
Kinds modelKinds();
Kinds islandKinds();

// Finishes one line of a list. Throws ListError that names the line when an option is wrong.
Image drawPicture(const Picture& picture);

}  // namespace artwork
