#pragma once

#include "platform/dataset/field_def.h"
#include "platform/system/variant.h"

#include <deque>
#include <functional>

// A parameter of a query, written ":Name" in its text.
struct TParam {
    QString Name;
    TFieldType DataType = TFieldType::Unknown; // Unknown: by the value
    bool Output = false;
    int Size = 0;
    Variant Value;
};

class TParams {
public:
    TParam &CreateParameter(const QString &name, TFieldType type, bool output = false, int size = 0,
                            const Variant &value = {});
    TParam *FindParam(QStringView name);   // letter case ignored; none when there is none
    TParam &ParamByName(QStringView name); // throws when there is none
    void SetValues(const std::vector<std::pair<QString, Variant>> &values); // by name
    void Clear() { params.clear(); }

    int Count() const { return int(params.size()); }
    TParam &operator[](int index); // throws when there is none
    auto begin() { return params.begin(); }
    auto end() { return params.end(); }

    // Before a parameter is found by its name or number: the owner may have values on their way into them.
    std::function<void()> BeforeAccess;

private:
    std::deque<TParam> params; // references stay good while parameters are added
};
