/*
 * Makes .json and .csv files content as plain text: the bytes are kept unparsed.
 */
#include "engine/content/TextAsset.h"
#include "engine/content/AssetKind.h"

DESCRIBED(TextAsset)

namespace {
std::shared_ptr<Asset> Read(const AssetFile& file) {
    return std::make_shared<TextAsset>(file.bytes);
}
const AssetKind data(TextAsset::StaticType(), ".json", Read);
const AssetKind tables(TextAsset::StaticType(), ".csv", Read);
}
