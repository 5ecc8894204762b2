// Small integers that people read and enter as texts, and the texts that users gave instead (COMBOINIT).

#include "foundation/main_var.h"
#include "tables/description/declared_fields.h"
#include "tables/rado_table.h"
#include "tables/rows_by_sql.h"
#include "tables/select/lookup_queries.h"

using namespace Qt::StringLiterals;

namespace {

constexpr qsizetype mostOverrides = 100;

// Each text ends with the separator: what follows the last one is none.
QStringList textsEndedBy(const QString &list, const QString &separator) {
    // "a|b|" splits into a, b and an empty rest, which is dropped. A list without the separator is
    // a single piece and gives nothing, which lets applyOverride try one separator after the
    // other.
    QStringList texts = list.split(separator);
    texts.removeLast();
    return texts;
}

// Users' lists replace the first entries; they never make a list longer.
void applyOverride(TSI &codes, const QString &texts, const QString &values) {
    for (const QString &separator : {u"\r\n"_s, u"|"_s}) {
        const QStringList newTexts = textsEndedBy(texts, separator);
        // With three own texts, a user's list of five replaces just these three; a list of two
        // leaves the third as it was.
        for (qsizetype i = 0; i < std::min({newTexts.size(), codes.Texts.size(), mostOverrides}); ++i)
            codes.Texts[i] = newTexts[i];

        const QStringList newValues = textsEndedBy(values, separator);
        for (qsizetype i = 0; i < std::min({newValues.size(), qsizetype(codes.Values.size()), mostOverrides});
             ++i) {
            bool isNumber = false;
            const int value = newValues[i].toInt(&isNumber);
            // Entries before the first one that is no number stay replaced, the rest keep their
            // values: "1|x|3|" changes only the first.
            if (!isNumber)
                break;
            codes.Values[size_t(i)] = value;
        }
    }
}

// A template so that it serves constant and changeable lists alike. The pointer leads into the
// list itself and must not be kept while entries are added or cleared; nullptr means no entry.
template <typename List>
auto entryOf(List &list, const QString &fieldName) {
    const auto found = std::ranges::find_if(
        list, [&](const TSI &codes) { return codes.FieldName.compare(fieldName, Qt::CaseInsensitive) == 0; });
    return found == list.end() ? nullptr : &*found;
}

} // namespace

const TSI *RADOTable::CodeTexts(const QString &FieldName) const { return entryOf(arrSI, FieldName); }

void RADOTable::SetSmallIntValTables(const QString &FieldName, const QStringList &Texts,
                                     const std::vector<int> &Values) {
    if (!FindField(FieldName))
        return;
    // An existing entry is overwritten, so a field has one entry however its name is capitalised.
    TSI *entry = entryOf(arrSI, FieldName);
    (entry ? *entry : arrSI.emplace_back()) = {FieldName, Texts, Values};
}

void RADOTable::ShowCodesAsTexts(TField &AField) {
    // Looks the entry up by name at each call instead of holding a pointer, because closing the
    // table may clear arrSI.
    showAsWords(AField, [this, name = AField.FieldName] { return CodeTexts(name); });
}

// A user's own field has all its texts from there already.
void RADOTable::GetSmallIntValField(TField &AField) {
    TSI *codes = entryOf(arrSI, AField.FieldName);
    TADOQuery *overrides = MainVar::mainLQC;
    if (!codes || !overrides || IsUserField(AField.FieldName))
        return;
    try {
        if (askLookupQuery(*overrides, {TableName, AField.FieldName}))
            applyOverride(*codes, overrides->FieldByName(u"STRINGS").AsString(),
                          overrides->FieldByName(u"VALUES").AsString());
    } catch (const DatabaseError &) {
        // The module's own texts serve.
    }
}

void RADOTable::GetSmallIntValTables() {
    // Texts set earlier win over the declared ones. The users' lists come after both, since
    // GetSmallIntValField only changes an entry that exists.
    for (const TSI &declared : DeclaredCodes)
        if (!CodeTexts(declared.FieldName))
            SetSmallIntValTables(declared.FieldName, declared.Texts, declared.Values);
    for (TField *field : Fields())
        if (field->DataType() == TFieldType::SmallInt)
            GetSmallIntValField(*field);
}

QStringList RADOTable::GetSmallIntVals(TField &AField) {
    const auto texts = findValue(
        commonDatabase,
        u"select [STRINGS] from COMBOINIT WHERE [TABLENAME]=:TableName AND [FIELDNAME]=:FieldName"_s,
        {{u"TableName"_s, TableName}, {u"FieldName"_s, AField.FieldName}});
    // Reads only lists separated by "|", straight from the database and without arrSI; no stored
    // row gives an empty list.
    return texts ? textsEndedBy(texts->toString(), u"|"_s) : QStringList();
}
