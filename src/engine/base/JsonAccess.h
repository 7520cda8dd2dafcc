// How the sources of Json reach the parser behind it.
#pragma once
#include "engine/base/Json.h"
#include <simdjson.h>

struct JsonAccess {
    using Element = simdjson::dom::element;

    // Json holds the parser's element as two plain numbers, so that Json.h needs no simdjson. Call
    // this only for a value with a document: the zeros in a missing one are no element.
    static Element Get(const Json& json) {
        static_assert(sizeof(Element) == sizeof json.place_);
        return std::bit_cast<Element>(json.place_);
    }
    static Json Make(std::shared_ptr<const void> document, Element element) {
        Json json;
        json.document_ = std::move(document);
        json.place_ = std::bit_cast<std::array<uint64_t, 2>>(element);
        return json;
    }
    static Json Beside(const Json& json, Element element) { return Make(json.document_, element); }
};
