#pragma once

#include "Cast.h"
#include "FieldPlan.h"
#include "artwork/Image.h"

namespace figures {

// The ground on which battles are fought, as its plan says: earth, paths and water, small things lying about, and trees
// and rocks where nobody can go.
artwork::Image paintField(const Role& role, const FieldPlan& plan, const ModelBook& book);

}  // namespace figures
