#pragma once

#include "foundation/addons/control_table.h"

#include <map>

// A window that answers about a control tells the control's place and state in its entry too. They are those
// of that moment, and no wish of the add-on's: applied later, they would hide a control again that the window
// has shown since. So what the entry held before comes back, unless the add-on has written something else.
class ToldStates {
public:
    // Around the answer.
    template <typename Tell>
    void tell(const TControlInfo &entry, Tell &&write) {
        takeBack(entry);
        const State before(entry);
        write();
        told.insert_or_assign(entry[TControlInfo::Name], Change(before, State(entry)));
    }
    void takeBack(const ControlTable &table); // before its entries are applied
    // What the add-on wants.
    void keepPlace(const TControlInfo &entry);
    void keepState(const TControlInfo &entry);

private:
    struct State {
        explicit State(const TControlInfo &entry);

        QString parent;
        std::array<qint32, 4> place;
        quint8 enabled, visible;
    };
    void takeBack(const TControlInfo &entry);

    using Change = std::pair<State, State>; // before the answer, and as it was told
    std::map<QString, Change> told;         // by the control's name
};
