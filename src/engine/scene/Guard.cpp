/*
 * Turns the exception being handled into a log line made of the object's path, if it has one, the
 * operation and the error's text.
 */
#include "engine/scene/Guard.h"
#include "engine/base/Log.h"
#include "engine/scene/Component.h"

namespace {
std::string PlaceOf(const Object* object) {
    if (const auto* component = dynamic_cast<const Component*>(object))
        return fmt::format("{}:{}: ", component->GetObject()->Path(), component->GetType().name);
    if (const auto* sceneObject = dynamic_cast<const SceneObject*>(object)) return sceneObject->Path() + ": ";
    return "";
}

std::string CaughtError() {
    try {
        // Throws the current exception again to reach its type; outside a catch block this would
        // end the program.
        throw;
    } catch (const std::exception& error) {
        return error.what();
    } catch (...) {
        return "an error of unknown type";
    }
}
}

void LogCaughtError(const Object* raisedBy, std::string_view operation) {
    Log::Error("{}{} failed: {}", PlaceOf(raisedBy), operation, CaughtError());
}
