#include "payroll/interpreter/computing_order.h"

ComputingOrder ComputingOrder::of(int count, const EachRead &eachRead) {
    enum class State : char { waiting, begun, placed };
    std::vector<State> states(size_t(count), State::waiting);
    ComputingOrder order;
    order.places.reserve(size_t(count));
    const std::function<void(int)> place = [&](int wanted) {
        State &state = states[size_t(wanted)];
        if (state == State::begun)
            order.goesInCircles = true;
        if (state != State::waiting)
            return;
        state = State::begun;
        eachRead(wanted, place);
        state = State::placed;
        order.places.push_back(wanted);
    };
    for (int each = 0; each < count; ++each)
        place(each);
    return order;
}
