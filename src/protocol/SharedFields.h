// Copies what a described record and a message have in common: the numbers (flags and enumerations among them) and the
// texts of the same name, whatever its case and underscores. All else is the caller's work: lists, times, messages in
// the message, and numbers that the other side holds as text.
#pragma once
#include "engine/base/Reflect.h"

namespace google::protobuf {
class Message;
}

namespace Protocol {
void CopyFields(const TypeInfo& type, const void* record, google::protobuf::Message& message);
void CopyFields(const google::protobuf::Message& message, const TypeInfo& type, void* record);

template <class R> void CopyFields(const R& record, google::protobuf::Message& message) {
    CopyFields(R::StaticType(), &record, message);
}
template <class R> void CopyFields(const google::protobuf::Message& message, R& record) {
    CopyFields(message, R::StaticType(), &record);
}
}
