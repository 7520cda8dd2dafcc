/*
 * Collects the examples that sources register through static objects, and makes one button for
 * each when the gallery page first runs.
 */
#include "ui/GalleryExamples.h"
#include "engine/widgets/Controls.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Layouts.h"

DESCRIBED(GalleryExamples)

namespace {
std::vector<GalleryExample>& Examples() {
    // Created on first use, since static examples in other sources may be constructed in any
    // order, and never destroyed.
    static auto& examples = *new std::vector<GalleryExample>;
    return examples;
}
}

GalleryExample::GalleryExample(std::string name, std::function<void()> open)
    : name(std::move(name)), open(std::move(open)) {
    const auto isAfter = [this](const GalleryExample& other) { return other.name > this->name; };
    // Goes before the first greater name, which keeps the list sorted; equal names stay in order
    // of creation.
    Examples().insert(std::ranges::find_if(Examples(), isAfter), *this);
}

const std::vector<GalleryExample>& GalleryExample::All() {
    return Examples();
}

void GalleryExamples::OnFirstFrame() {
    for (const GalleryExample& example : GalleryExample::All()) {
        SceneObject* button = AddChild(grid, original);
        button->GetBelow<Label>(true)->SetText(example.name);
        button->Get<Button>()->onClick.Set({this, example.open});
    }
    grid->Get<Grid>()->RepositionNow();
}
