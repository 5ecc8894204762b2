#pragma once

#include "documents/engine/rml.h"

// A document that users add: its template holds whatever they write.
class RMLUserDefined : public TRML {
public:
    static constexpr int firstNumber = 900, lastNumber = 999;

    RMLUserDefined(int _Ide, const QString &_Nazwa, const ctSet &_CommonTagsCollection);

    void AddBody() override;
    void DeclareTags() override;
    void SetTagsValues() override;
};
