#pragma once

#include <cstddef>
#include <utility>

namespace engine {

// A counted object. It starts with one reference, which `make` hands to the pool of the current frame: what nobody has
// retained by the end of the frame is gone. Main thread only.
class Ref {
public:
    Ref(const Ref&) = delete;
    Ref& operator=(const Ref&) = delete;

    void retain() { ++_references; }
    void release() {
        if (--_references > 0) return;
        _references = DYING;  // a destructor may still hand this object around
        delete this;
    }
    // Gives one reference up at the end of the frame.
    void autorelease();
    // Keeps the object until the frame ends, so that a call of it that is under way can finish.
    void keepForFrame() {
        retain();
        autorelease();
    }
    int getReferenceCount() const { return _references; }

protected:
    Ref() = default;
    virtual ~Ref();

private:
    friend class Scheduler;
    static constexpr int DYING = 1 << 30;

    int _references = 1;
    bool _hasTimers = false;
};

// Drains the pool that `autorelease` fills; the director calls it once a frame.
void drainAutoreleasePool();

// Keeps a counted object alive; for members and containers. Arguments and locals are plain pointers.
template <class T>
class RefPtr {
public:
    RefPtr() = default;
    RefPtr(std::nullptr_t) {}
    RefPtr(T* object) : _object(object) {
        if (_object) _object->retain();
    }
    RefPtr(const RefPtr& other) : RefPtr(other._object) {}
    template <class U>
    RefPtr(const RefPtr<U>& other) : RefPtr(other.get()) {}
    RefPtr(RefPtr&& other) noexcept : _object(std::exchange(other._object, nullptr)) {}
    ~RefPtr() {
        if (_object) _object->release();
    }

    // The new object comes by value and is retained before the old one is let go, so that they may be the same.
    RefPtr& operator=(RefPtr other) noexcept {
        std::swap(_object, other._object);
        return *this;
    }

    T* get() const { return _object; }
    T* operator->() const { return _object; }
    T& operator*() const { return *_object; }
    operator T*() const { return _object; }

private:
    T* _object = nullptr;
};

// Constructs an object and runs its `init` with the arguments. Null when `init` fails.
template <class T, class... Args>
T* make(Args&&... args) {
    struct Made : T {};  // reaches a protected constructor
    T* object = new Made();
    if (!object->init(std::forward<Args>(args)...)) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

}  // namespace engine
