#pragma once

#include <memory>

// A position of a pay list asks the same questions in each lap and in many fields. What was read for one is
// kept until the interpreter starts on the next position; outside a pay list nothing is kept.

bool isComputingPayList();
inline int payComputationsBegun = 0;

template <typename Key, typename Content>
class KeptForPosition {
public:
    // What it gives out stays as it is for as long as somebody holds it.
    template <typename Read>
    std::shared_ptr<const Content> get(const Key &wanted, Read read) {
        if (!isComputingPayList()) {
            forget();
            return std::make_shared<const Content>(read());
        }
        if (!content || computation != payComputationsBegun || key != wanted) {
            content = std::make_shared<const Content>(read());
            computation = payComputationsBegun;
            key = wanted;
        }
        return content;
    }

    void forget() { content.reset(); }

private:
    std::shared_ptr<const Content> content;
    Key key{};
    int computation = 0;
};
