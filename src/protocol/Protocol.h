// Helpers for all messages of the game service that the protocol compiler leaves out.
#pragma once
#include "protocol/Messages.h"
#include <cstdint>
#include <google/protobuf/any.pb.h>
#include <google/protobuf/timestamp.pb.h>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Protocol {
using google::protobuf::Any;
using google::protobuf::Message;
using google::protobuf::Timestamp;

struct Error : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string Encode(const Message& message);            // Leaves a float of -0 out like one of 0.
void Decode(std::string_view bytes, Message& message); // Throws Error.
template <class M> M Decode(std::string_view bytes) {
    M message;
    Decode(bytes, message);
    return message;
}

Any Pack(const Message& message);
void Unpack(const Any& payload, Message& message); // Throws Error, also for a message of another type.
template <class M> M Unpack(const Any& payload) {
    M message;
    Unpack(payload, message);
    return message;
}

// Floats are equal by their bits. An absent message differs from an empty one. Fields that the schema does not know
// count as well.
bool Equals(const Message& a, const Message& b);
int Hash(const Message& message);
std::string ToText(const Message& message); // JSON for people to read; payloads stay packed.

// Ticks are of 100 ns and count from the start of year 1. Both throw Error outside the years 1 to 9999.
Timestamp ToTimestamp(int64_t ticks);
int64_t ToTicks(const Timestamp& time);
}
