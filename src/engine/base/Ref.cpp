/*
 * Gives each new object a slot and a fresh id, and takes the slot back when the object is
 * destroyed. A handle compares its id with the slot's, so it tests as empty once the slot is
 * cleared or reused.
 */
#include "engine/base/Ref.h"
#include "engine/base/Asset.h"
#include "engine/base/Reflect.h"
#include <deque>

namespace {
// Never destroyed: handles in static variables may outlive everything.
std::deque<ObjectSlot>& slots = *new std::deque<ObjectSlot>;
std::vector<ObjectSlot*>& freeSlots = *new std::vector<ObjectSlot*>;
int lastId = 0;
}

Object::Object() : id_(++lastId) {
    // A deque that grows at its end doesn't move its elements, so pointers to slots stay valid.
    if (freeSlots.empty()) freeSlots.push_back(&slots.emplace_back());
    slot_ = freeSlots.back();
    freeSlots.pop_back();
    *slot_ = {this, id_};
}

Object::~Object() {
    slot_->object = nullptr;
    freeSlots.push_back(slot_);
}

void Object::Retire() {
    // The slot isn't freed here: the destructor does that, and freeing it twice would give two
    // objects one slot.
    slot_->object = nullptr;
}

void ThrowNothingHeld(const char* signature) {
    constexpr std::string_view mark = "T = "; // "… [with T = Label]"
    const std::string_view text = signature;
    const size_t start = text.find(mark) + mark.size();
    throw std::logic_error(
        fmt::format("expected a {}, found none", text.substr(start, text.find_last_of(']') - start)));
}

const TypeInfo& Object::GetType() const {
    static const TypeInfo type{.name = "Object"};
    return type;
}

const TypeInfo& Asset::StaticType() {
    static const TypeInfo type{.name = "Asset"};
    return type;
}
