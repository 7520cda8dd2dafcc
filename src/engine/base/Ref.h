// Objects that may be destroyed while others still hold them, and the handles that notice it.
#pragma once
#include <compare>
#include <functional>
#include <type_traits>

class Object;
struct TypeInfo;

// Where an object can be found. Slots are never freed, only reused under a new id.
struct ObjectSlot {
    Object* object = nullptr;
    int id = 0;
};

// Base of everything held by handle: scene objects, components, assets. It is the first base of every derived class.
class Object {
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    int Id() const { return id_; } // Positive, never reused in a run.
    bool IsAlive() const { return slot_->id == id_ && slot_->object; }
    // Raised each time the nearest pooled object above goes back to its pool or is handed out.
    virtual int UseNumber() const { return 0; }
    // The use that a delegate bound now belongs to; 0: all of them.
    virtual int UseToBind() const { return UseNumber(); }
    virtual const TypeInfo& GetType() const;

protected:
    void Retire(); // Handles test as empty from now on, although the memory stays for a while.

private:
    template <class> friend class Ref;
    ObjectSlot* slot_;
    int id_;
};

// The target of a handle that is about to be used. Throws if the handle is empty, so that a template that lacks a part
// ends the hook or handler that needs it, not the program.
[[noreturn]] void ThrowNothingHeld(const char* signature); // Names the type.
template <class T> T* MustHold(T* target) {
    if (!target) [[unlikely]]
        ThrowNothingHeld(__PRETTY_FUNCTION__);
    return target;
}

// The only way to keep an object over a frame. Equal to nullptr once its target is destroyed; still equal to other
// handles of the same target, so that it stays a legal key and list entry until it is removed.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(const T* target) {
        if (target) slot_ = target->Object::slot_, id_ = target->Object::id_;
    }
    template <class U>
    requires(!std::is_same_v<T, U> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
        : slot_(other.slot_), id_(other.id_) {}

    T* Get() const { return slot_->id == id_ ? static_cast<T*>(slot_->object) : nullptr; }
    T* operator->() const { return MustHold(Get()); }
    T& operator*() const { return *MustHold(Get()); }
    operator T*() const { return Get(); }
    explicit operator bool() const { return Get(); }
    int Id() const { return id_; } // 0: never held anything.

    friend bool operator==(const Ref& a, const Ref& b) { return a.id_ == b.id_; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const Ref& a, T* b) { return a.Get() == b; }
    friend auto operator<=>(const Ref& a, const Ref& b) { return a.id_ <=> b.id_; }

private:
    template <class> friend class Ref;
    static inline ObjectSlot none_{nullptr, -1};
    ObjectSlot* slot_ = &none_;
    int id_ = 0;
};

// A described reference that templates may leave out. All others must have a target.
template <class T> class MaybeRef : public Ref<T> {
public:
    using Ref<T>::Ref;
    MaybeRef() = default;
    MaybeRef(const Ref<T>& other) : Ref<T>(other) {}
};

// Also empty as soon as a pooled object went back, so that a late timer can't touch its next owner.
template <class T> class UseRef {
public:
    UseRef() = default;
    UseRef(std::nullptr_t) {}
    UseRef(const T* target) : target_(target), use_(target ? target->UseNumber() : 0) {}
    UseRef(const Ref<T>& target) : UseRef(target.Get()) {}

    T* Get() const {
        T* target = target_.Get();
        return target && target->UseNumber() == use_ ? target : nullptr;
    }
    T* operator->() const { return MustHold(Get()); }
    T& operator*() const { return *MustHold(Get()); }
    operator T*() const { return Get(); }
    explicit operator bool() const { return Get(); }
    int Id() const { return target_.Id(); }

    friend bool operator==(const UseRef&, const UseRef&) = default;
    friend bool operator==(const UseRef& a, std::nullptr_t) { return !a.Get(); }
    friend bool operator==(const UseRef& a, const T* b) { return a.Get() == b; }
    friend bool operator==(const UseRef& a, T* b) { return a.Get() == b; }
    friend auto operator<=>(const UseRef&, const UseRef&) = default;

private:
    Ref<T> target_;
    int use_ = 0;
};

template <class T> struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const { return size_t(ref.Id()); }
};
template <class T> struct std::hash<UseRef<T>> {
    size_t operator()(const UseRef<T>& ref) const { return size_t(ref.Id()); }
};
