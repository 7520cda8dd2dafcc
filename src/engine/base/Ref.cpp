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
    slot_->object = nullptr;
}

const TypeInfo& Object::GetType() const {
    static const TypeInfo type{.name = "Object"};
    return type;
}

const TypeInfo& Asset::StaticType() {
    static const TypeInfo type{.name = "Asset"};
    return type;
}
