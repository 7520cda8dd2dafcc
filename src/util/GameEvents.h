// The events that go over the bus.
#pragma once
#include "protocol/Enums.h"
#include "util/EventBus.h"
#include "util/TutorialTrigger.h"

// None comes first, so that a Kind which was never set, being zero, reads as None.
enum class PlayResultKind { None, ContinueFailure, BuyGoods, StageLevel, PlayGame };

// A field and its setter, which returns the event: GetEvent<…>().SetKind(…).SetValue(…).Raise().
#define EVENT_FIELD(Event, Type, Name)                                                                                 \
    Type Name{};                                                                                                       \
    Event& Set##Name(Type value) {                                                                                     \
        Name = std::move(value);                                                                                       \
        return *this;                                                                                                  \
    }

// An event names itself as the template argument, so listeners receive the concrete type.
struct ScreenChangedEvent : GameEvent<ScreenChangedEvent> {}; // Size, orientation or safe area.
struct TouchEvent : GameEvent<TouchEvent> {};

// If one raise sets Value to 5 and the next sets only Kind, listeners of the second still read 5.
struct PlayResultEvent : GameEvent<PlayResultEvent> {
    EVENT_FIELD(PlayResultEvent, PlayResultKind, Kind)
    EVENT_FIELD(PlayResultEvent, int, TimeStamp) // Server time in seconds.
    EVENT_FIELD(PlayResultEvent, int, Value)
};

struct TutorialTriggerEvent : GameEvent<TutorialTriggerEvent> {
    // Setters take their value by copy and move it into the field, so a temporary string isn't
    // copied again.
    EVENT_FIELD(TutorialTriggerEvent, TutorialTrigger, Trigger)
    EVENT_FIELD(TutorialTriggerEvent, std::string, TriggerValue)
};
// A signal that uses only one of the fields has to clear the other, or listeners get an old text
// with a new number.
struct TutorialSignalEvent : GameEvent<TutorialSignalEvent> {
    EVENT_FIELD(TutorialSignalEvent, std::string, Text)
    EVENT_FIELD(TutorialSignalEvent, int, Number)
};

#undef EVENT_FIELD
