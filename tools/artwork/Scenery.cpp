#include "Kinds.h"
namespace artwork {
Kinds sceneryKinds() {
    return {};
}
}  // namespace artwork
