#include "engine/base/Ref.h"

#include <vector>

#include "engine/base/Director.h"

namespace engine {
namespace {

std::vector<Ref*>& pool() {
    static auto* objects = new std::vector<Ref*>();
    return *objects;
}

}  // namespace

Ref::~Ref() {
    if (_hasTimers) Director::getInstance()->getScheduler().forget(this);
}

void Ref::autorelease() {
    pool().push_back(this);
}

void drainAutoreleasePool() {
    // A destructor may put further objects into the pool.
    for (size_t i = 0; i < pool().size(); ++i) pool()[i]->release();
    pool().clear();
}

}  // namespace engine
