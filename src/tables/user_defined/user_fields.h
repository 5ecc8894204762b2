#pragma once

#include "platform/dataset/field_def.h"
#include "platform/system/variant.h"

#include <functional>

// Fields that users add to a table (USERFIELDS).

// Brings MainVar::mainUserFields up to date. Costs no statement while nobody has written the definitions.
void CheckUserFields();

namespace rado {

// Definitions of earlier versions began with a mark when they were statements, and with another when they
// were what triggers are now. They are converted when somebody opens their table.
inline constexpr QStringView formerStatementMark = u"SQL:", formerTriggerMark = u"EXEC:";

enum class UserFieldKind { column = 0, lookup = 1, computed = 2 }; // as stored in FIELDKIND

struct UserField {
    QString name, label;
    TFieldType type = TFieldType::Unknown;
    int size = 0; // of texts
    UserFieldKind kind = UserFieldKind::column;
    bool readOnly = false;
    QString lookupTable, key, lookupKey, lookupResult;
    QString expression; // by which the server computes the column
    // What the field gets at a moment of the edit.
    QString definition;
    bool isStatement = false; // else a formula, or a text as it stands
    int moment = 0;
    QString defaultText;
};

TFieldType userFieldType(int code); // Unknown for a code that stands for none

// What a new row gets. Throws when the text makes no sense for the type.
Variant defaultUserValue(TFieldType type, const QString &text);

bool takesFormula(TFieldType type);
// "{Cena}*{Ilosc}" as the evaluator wants it: "[4]*[2]". The number of an unknown field is negative.
QString withFieldNumbers(QString formula, const std::function<int(const QString &name)> &numberOf);

} // namespace rado
