#pragma once

#include "platform/dataset/param.h"

// Finds parameters that are asked for in about the order in which they stand: a statement with hundreds of
// them would take long to search for each.
class ParamsInOrder {
public:
    explicit ParamsInOrder(TParams &params) : params(params) {}

    TParam *find(const QString &name) {
        if (next < params.Count() && params[next].Name == name)
            return &params[next++];
        return params.FindParam(name);
    }

private:
    TParams &params;
    int next = 0;
};
