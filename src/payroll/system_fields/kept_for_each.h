#pragma once

#include "personnel/pay_answers/kept_for_position.h"

#include <map>

// As KeptForPosition, for a question that one position asks about several things.
template <typename Key, typename Content>
class KeptForEach {
public:
    template <typename Read>
    Content get(const Key &wanted, Read read) {
        const auto answers = kept.get(0, [] { return std::make_shared<std::map<Key, Content>>(); });
        const auto known = (*answers)->find(wanted);
        return known != (*answers)->end() ? known->second : (*answers)->emplace(wanted, read()).first->second;
    }

private:
    KeptForPosition<int, std::shared_ptr<std::map<Key, Content>>> kept;
};
