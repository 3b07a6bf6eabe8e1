#pragma once

#include "Cast.h"
#include "artwork/Image.h"

namespace figures {

// The ground on which battles are fought, seen from above: three colours of earth, small things lying about, and
// larger ones standing along the edges.
artwork::Image paintField(const Role& role, const ModelBook& book);

}  // namespace figures
