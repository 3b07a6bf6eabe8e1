// Until the edit box itself is here: no box is ever open.

#include "engine/control/EditBox.h"

namespace engine {

[[gnu::weak]] EditBox* EditBox::getOpenBox() { return nullptr; }
[[gnu::weak]] void EditBox::close() {}
[[gnu::weak]] void EditBox::insertText(const std::string&) {}
[[gnu::weak]] void EditBox::setComposition(const std::string&) {}
[[gnu::weak]] void EditBox::deleteBackward() {}
[[gnu::weak]] void EditBox::pressReturn() {}

}  // namespace engine
