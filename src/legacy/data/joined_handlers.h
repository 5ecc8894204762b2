#pragma once

#include "platform/dataset/dataset.h"

// A module's events have the handlers of the shared rules already. These add a step to them.

inline void runBefore(TDataSetNotifyEvent &event, const TDataSetNotifyEvent &step) {
    event = [step, shared = std::move(event)](TDataSet &table) {
        step(table);
        if (shared)
            shared(table);
    };
}

inline void runAfter(TDataSetNotifyEvent &event, const TDataSetNotifyEvent &step) {
    event = [step, shared = std::move(event)](TDataSet &table) {
        if (shared)
            shared(table);
        step(table);
    };
}
