#include "tools/content/Atlases.h"
#include "engine/base/Files.h"
#include "engine/base/JsonRecord.h"
#include "engine/content/AtlasFile.h"
#include "tools/content/Packing.h"
#include <algorithm>
#include <cstring>
#include <map>

using std::filesystem::path;

namespace {
// So that the neighbours don't bleed in when a page is drawn at a quarter of its size.
constexpr int EdgeRepetitions = 4;
constexpr float PixelsPerUnit = 2; // As the art is drawn.

struct Drawing {
    float w = 0, h = 0, scale = 1;
    Vector2 pivot;
    Vector4 border, pad;

    DESCRIBE_RECORD(Drawing, void, w, h, scale, pivot, border, pad)
};

struct Area {
    int left, top, right, bottom;
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
};

struct Piece {
    SpriteFile sprite;
    Image image;
    Area filled;
};

Image ReadDrawing(const path& png) {
    auto image = ReadPng(png);
    if (!image) throw std::runtime_error(fmt::format("{}: expected a picture", png.string()));
    return std::move(*image);
}

bool IsClear(const Image& image, int x, int y) {
    return image.At(x, y)[3] == 0;
}

// The picture without its clear margins, but for one pixel of them, into which the edge fades.
Area FindFilled(const Image& image) {
    Area filled{image.width, image.height, 0, 0};
    for (int y = 0; y < image.height; y++)
        for (int x = 0; x < image.width; x++)
            if (!IsClear(image, x, y))
                filled = {std::min(filled.left, x), std::min(filled.top, y), std::max(filled.right, x + 1), y + 1};
    if (filled.right == 0) return {0, 0, 1, 1};
    return {std::max(filled.left - 1, 0), std::max(filled.top - 1, 0), std::min(filled.right + 1, image.width),
            std::min(filled.bottom + 1, image.height)};
}

Piece ReadPiece(const path& folder, const Json::Member& member) {
    Drawing drawing;
    ReadRecord(member.value, Drawing::StaticType(), &drawing);
    Piece piece;
    piece.image = ReadDrawing(folder / (member.name + ".png"));
    const bool stretches = drawing.border != Vector4();
    piece.filled = stretches ? Area{0, 0, piece.image.width, piece.image.height} : FindFilled(piece.image);

    SpriteFile& sprite = piece.sprite;
    sprite.name = member.name;
    sprite.fineness = PixelsPerUnit * drawing.scale;
    sprite.size = {drawing.w, drawing.h};
    sprite.offset = Vector2{float(piece.filled.left), float(piece.filled.top)} / sprite.fineness;
    sprite.pivot = drawing.pivot, sprite.border = drawing.border, sprite.pad = drawing.pad;
    return piece;
}

int WithEdges(int length) {
    const int whole = length + 2 * EdgeRepetitions;
    return (whole + 3) / 4 * 4; // The smaller levels of the page then begin a sprite on a whole pixel.
}

void Paste(const Piece& piece, Image& page) {
    const Area& from = piece.filled;
    const int left = int(piece.sprite.pixels.x), top = int(piece.sprite.pixels.y);
    for (int y = -EdgeRepetitions; y < from.Height() + EdgeRepetitions; y++)
        for (int x = -EdgeRepetitions; x < from.Width() + EdgeRepetitions; x++) {
            const int fromX = std::clamp(from.left + x, from.left, from.right - 1);
            const int fromY = std::clamp(from.top + y, from.top, from.bottom - 1);
            std::memcpy(page.At(left + x, top + y), piece.image.At(fromX, fromY), 4);
        }
}

// Whoever shows a sprite reads its whole page: most are small. What is seen together is drawn faster from few.
int LargestPageOf(const std::string& atlas) {
    static const std::set<std::string> together{"Board", "Chips", "Creatures", "Digits", "Effects", "Stage", "Ui"};
    const bool isPlace = atlas.starts_with("Zone") && atlas != "ZoneRoad"; // The lobby shows an arrow of that one.
    return isPlace || together.contains(atlas) ? 2048 : 512;               // Every device takes 2048.
}

void Place(const std::vector<Piece*>& pieces, int largestPage, std::vector<PageSize>& pages) {
    std::vector<Box> boxes;
    for (const Piece* piece : pieces)
        boxes.push_back({WithEdges(piece->filled.Width()), WithEdges(piece->filled.Height())});
    const auto added = PlaceOnPages(boxes, largestPage);
    for (size_t i = 0; i < pieces.size(); i++) {
        pieces[i]->sprite.page = int(pages.size()) + boxes[i].page;
        pieces[i]->sprite.pixels = {float(boxes[i].x + EdgeRepetitions), float(boxes[i].y + EdgeRepetitions),
                                    float(pieces[i]->filled.Width()), float(pieces[i]->filled.Height())};
    }
    pages.insert(pages.end(), added.begin(), added.end());
}

// Creatures are of many families ("Maple_Head", "Hat_Straw"), and few of them are ever seen at once: each large one has
// a page of its own, so that the others' are never read.
std::vector<PageSize> Place(std::vector<Piece>& pieces, const std::string& atlas) {
    const bool areCreatures = atlas == "Creatures";
    const int largestPage = LargestPageOf(atlas);
    constexpr int large = 200'000; // Pixels.
    std::map<std::string, std::vector<Piece*>> families;
    for (Piece& piece : pieces)
        families[areCreatures ? piece.sprite.name.substr(0, piece.sprite.name.find('_')) : ""].push_back(&piece);
    std::vector<Piece*> others;
    std::vector<PageSize> pages;
    for (const auto& [name, family] : families) {
        int size = 0;
        for (const Piece* piece : family) size += piece->filled.Width() * piece->filled.Height();
        if (size >= large)
            Place(family, largestPage, pages);
        else
            others.insert(others.end(), family.begin(), family.end());
    }
    if (!others.empty()) Place(others, largestPage, pages);
    return pages;
}

path PageFile(const path& pack, int number) {
    return path(pack).replace_extension().concat(fmt::format("_{}.pixels", number));
}
}

void WriteAtlas(const path& drawings, const std::set<std::string>& apart, const path& pack) {
    std::vector<Piece> pieces;
    for (const auto& member : Json::Parse(Files::Read(drawings / "atlas.json").Text()).Members())
        if (!apart.contains(member.name)) pieces.push_back(ReadPiece(drawings, member));

    AtlasFile atlas;
    for (const PageSize& size : Place(pieces, drawings.filename())) {
        const int number = int(atlas.pages.size());
        Image page(size.width, size.height);
        for (const Piece& piece : pieces)
            if (piece.sprite.page == number) Paste(piece, page);
        WritePixels(PageFile(pack, number), page);
        atlas.pages.push_back({size.width, size.height});
    }
    for (int i = int(atlas.pages.size()); std::filesystem::remove(PageFile(pack, i)); ++i) {} // Of one that was larger.
    for (Piece& piece : pieces) atlas.sprites.push_back(std::move(piece.sprite));
    Files::Replace(pack, ToJson(atlas)); // Last: it tells that the pages are there.
}

void WritePicture(const path& png, const path& pack) {
    const Image image = ReadDrawing(png);
    WritePixels(path(pack).replace_extension(".pixels"), image);
    Files::Replace(pack, ToJson(PictureFile{image.width, image.height}));
}
