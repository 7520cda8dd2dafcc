// A text as it is stored: stage maps, tables, data.
#pragma once
#include "engine/base/Files.h"
#include "engine/base/Reflect.h"

class TextAsset : public Asset {
public:
    explicit TextAsset(Bytes bytes) : bytes_(std::move(bytes)) {}
    std::string_view Text() const { return bytes_.Text(); }

private:
    Bytes bytes_;
    DESCRIBE(TextAsset, Asset)
};
